/*
 * Turns a colour into hue, saturation and brightness and back. ChangeHSB chains the two:
 * FromColor, the change, then ToColor, with the alpha carried through as it was.
 */
#include "game/ui/colours/HSBColor.h"

#include <algorithm>

HSBColor HSBColor::FromColor(Colour c) {
  auto [least, most] = std::minmax({c.r, c.g, c.b});
  // Black leaves here, since the saturation below divides by most.
  if (most <= 0) return {0, 0, 0, c.a};
  float span = most - least;
  float degrees = span == 0     ? 0
                  : c.g == most ? 60 * (c.b - c.r) / span + 120
                  : c.b == most ? 60 * (c.r - c.g) / span + 240
                                : 60 * (c.g - c.b) / span;
  // Red 1, green 0, blue 0.5 gives -30, which becomes 330, a hue of about 0.917.
  if (degrees < 0) degrees += 360;
  return {degrees / 360, span / most, most, c.a};
}

Colour HSBColor::ToColor() const {
  float sixths = h * 6, low = b - b * s;
  auto mix = [&](float part) { return Lerp(low, b, part); };
  Vec3 c = s == 0        ? Vec3(b, b, b)
           : sixths < 1  ? Vec3(b, mix(sixths), low)
           : sixths < 2  ? Vec3(mix(2 - sixths), b, low)
           : sixths < 3  ? Vec3(low, b, mix(sixths - 2))
           : sixths < 4  ? Vec3(low, mix(4 - sixths), b)
           : sixths < 5  ? Vec3(mix(sixths - 4), low, b)
           : sixths <= 6 ? Vec3(b, low, mix(6 - sixths))
                         : Vec3();
  // A brightness factor above 1 can lift channels past 1, so they are cut off here.
  auto within = [](float channel) { return std::clamp(channel, 0.f, 1.f); };
  return {within(c.x), within(c.y), within(c.z), a};
}

Colour HSBColor::ChangeHSB(Colour colour, float hue, float saturation, float brightness) {
  HSBColor changed = FromColor(colour);
  if (hue != 0) changed.h = std::fmod(changed.h + hue, 1.f);
  changed.s *= saturation;
  changed.b *= brightness;
  return changed.ToColor();
}

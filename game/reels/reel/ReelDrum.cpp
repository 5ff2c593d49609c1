/*
 * Draws a turning ring of slots as flat pictures, without any real depth. Turn changes the angle,
 * and Draw works out from it where each slot stands and how much it is squashed.
 */
#include "game/reels/reel/ReelDrum.h"

#include <cmath>
#include <numbers>

#include "runtime/draw/Canvas.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ReelDrum, Widget)

void ReelDrum::Describe(ClassTable<ReelDrum>&) {}

// The remainder stays between -180 and 180, so the angle keeps its precision however long the reel
// spins: 170 + 20 becomes -170.
void ReelDrum::Turn(float degrees) { angle = std::remainder(angle + degrees, 360.f); }

void ReelDrum::Draw(Canvas& canvas) {
  constexpr float kFull = 2 * std::numbers::pi_v<float>;
  constexpr float kEdge = 0.12f;  // thinner ones are lost in the rim's shadow
  const Affine& place = Owner()->World();
  for (std::size_t i = 0; i < slots.size(); ++i) {
    const Slot& slot = slots[i];
    float at =
        kFull * static_cast<float>(i) / static_cast<float>(slots.size()) - angle * kFull / 360;
    float facing = std::cos(at);
    // Drops the back half too, where the cosine is negative; what is left reaches about 83 degrees
    // up and down.
    if (facing < kEdge) continue;
    auto area = [&](float stretch) {
      return Rect::Around({0, radius * std::sin(at)},
                          {symbolSize.x, symbolSize.y * facing * stretch});
    };
    if (slot.tile) canvas.Draw(slot.tile, place, area(1), {slot.tileColour * colour});
    if (slot.symbol && slot.colour.a > 0) {
      canvas.Draw(slot.symbol, place, area(slot.stretch), {slot.colour * colour});
    }
    // A sticker's distance from the symbol's middle shrinks with its height, so it keeps its place
    // on the symbol.
    for (const auto& [picture, flat] : slot.stickers) {
      const Vec2 middle = flat.Centre();
      canvas.Draw(picture, place,
                  Rect::Around({middle.x, radius * std::sin(at) + middle.y * facing},
                               {flat.width, flat.height * facing}),
                  {colour});
    }
  }
}

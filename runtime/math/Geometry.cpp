/*
 * Does the heavier arithmetic of rectangles and transforms, and turns points, colours and
 * rectangles into text and back. Each Read but that of a "#" colour goes through ReadNumbers,
 * which collects up to four numbers, and then decides which counts its type accepts. Text that
 * doesn't fit gives nullopt as a whole, never a half-filled value. An Affine is held as the images
 * of the three axes plus an origin; Make, Turn and Inverse all depend on that layout and on one
 * order of turns.
 */
#include "runtime/math/Geometry.h"

#include <algorithm>
#include <array>
#include <numbers>

#include "core/Text.h"

namespace {

constexpr float kDegree = std::numbers::pi_v<float> / 180;

struct Numbers {
  std::array<float, 4> value{};
  int count = 0;
};

// Any run of blanks, commas, tabs and newlines is one separator, so "10, 20" and "10 20" read
// alike. A fifth number refuses the whole text. Places that weren't filled stay 0, which is what
// gives a Vec3 of two numbers its z.
std::optional<Numbers> ReadNumbers(std::string_view text) {
  Numbers numbers;
  std::size_t at = 0;
  while ((at = text.find_first_not_of(" ,\t\n", at)) != text.npos) {
    std::size_t end = std::min(text.find_first_of(" ,\t\n", at), text.size());
    auto number = ParseFloat(text.substr(at, end - at));
    if (!number || numbers.count == 4) return std::nullopt;
    numbers.value[numbers.count++] = *number;
    at = end;
  }
  if (numbers.count == 0) return std::nullopt;
  return numbers;
}

}  // namespace

Rect Rect::Intersect(const Rect& o) const {
  float left = std::max(x, o.x), bottom = std::max(y, o.y);
  // Where the two don't meet, the difference is negative and becomes 0: x from 0 to 10 against x
  // from 20 to 25 gives 10 - 20, so width 0 at x 20.
  return {left, bottom, std::max(0.f, std::min(Right(), o.Right()) - left),
          std::max(0.f, std::min(Top(), o.Top()) - bottom)};
}

Affine Affine::Make(Vec3 position, Vec3 turn, Vec3 scale) {
  if (turn == Vec3()) {
    return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
  }
  float cx = std::cos(turn.x * kDegree), sx = std::sin(turn.x * kDegree);
  float cy = std::cos(turn.y * kDegree), sy = std::sin(turn.y * kDegree);
  float cz = std::cos(turn.z * kDegree), sz = std::sin(turn.z * kDegree);
  // These are the columns of the product turn y * turn x * turn z, each the image of one axis.
  // With 90 about z alone, right becomes 0, 1, 0 and up becomes -1, 0, 0. Turn() takes its angles
  // from these very terms, so the two must change together.
  Vec3 right{cy * cz + sy * sx * sz, cx * sz, cy * sx * sz - sy * cz};
  Vec3 up{sy * sx * cz - cy * sz, cx * cz, sy * sz + cy * sx * cz};
  Vec3 forward{sy * cx, -sx, cy * cx};
  return {right * scale.x, up * scale.y, forward * scale.z, position};
}

Vec3 Affine::Turn() const {
  Vec3 s = Scale();
  if (s.x == 0 || s.y == 0 || s.z == 0) return {};
  // Forward's y is -sin x, whatever the other turns are. Rounding may push the ratio a little past
  // 1, where asin would give NaN, hence the clamp. As asin stays within 90 degrees, a turn of 120
  // about x comes back as 60, with y and z half a circle round: other angles, the same axes.
  float sinX = std::clamp(-z.y / s.z, -1.f, 1.f);
  return {std::asin(sinX) / kDegree, std::atan2(z.x / s.z, z.z / s.z) / kDegree,
          std::atan2(x.y / s.x, y.y / s.y) / kDegree};
}

Affine Affine::Inverse() const {
  auto cross = [](Vec3 a, Vec3 b) {
    return Vec3{a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
  };
  auto dot = [](Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; };
  Affine full = *this;
  // An axis scaled to 0 would make the volume 0 and leave nothing to divide by; a unit axis takes
  // its place.
  if (full.x == Vec3()) full.x = {1, 0, 0};
  if (full.y == Vec3()) full.y = {0, 1, 0};
  if (full.z == Vec3()) full.z = {0, 0, 1};
  float volume = dot(full.x, cross(full.y, full.z));
  // The axes still lie in one plane, so only the shift can be undone.
  if (volume == 0) return {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, origin * -1};
  Vec3 a = cross(full.y, full.z) / volume, b = cross(full.z, full.x) / volume,
       c = cross(full.x, full.y) / volume;
  // a, b and c are the rows of the inverse, while an Affine holds columns, so they are laid in
  // crosswise.
  Affine inverse{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
  // Needs the inverse axes in place. With a scale of 2 and an origin at x 10, the new origin is
  // -5, and the world's 14 goes to 7 - 5 = 2.
  inverse.origin = inverse.Vector(origin) * -1;
  return inverse;
}

std::optional<Vec2> TextForm<Vec2>::Read(std::string_view text) {
  auto n = ReadNumbers(text);
  if (!n || n->count > 2) return std::nullopt;
  return n->count == 1 ? Vec2{n->value[0], n->value[0]} : Vec2{n->value[0], n->value[1]};
}
std::string TextForm<Vec2>::Write(const Vec2& v) { return Str(v.x, " ", v.y); }

std::optional<Vec3> TextForm<Vec3>::Read(std::string_view text) {
  auto n = ReadNumbers(text);
  if (!n || n->count > 3) return std::nullopt;
  if (n->count == 1) return Vec3{n->value[0], n->value[0], n->value[0]};
  return Vec3{n->value[0], n->value[1], n->value[2]};
}
std::string TextForm<Vec3>::Write(const Vec3& v) { return Str(v.x, " ", v.y, " ", v.z); }

std::optional<Colour> TextForm<Colour>::Read(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('#')) {
    unsigned bits = 0;
    const char* end = text.data() + text.size();
    auto [stop, error] = std::from_chars(text.data() + 1, end, bits, 16);
    // from_chars stops at the first character that isn't a hex digit, so it must have reached the
    // end, and only six or eight digits pass.
    if (error != std::errc() || stop != end || (text.size() != 7 && text.size() != 9)) {
      return std::nullopt;
    }
    // Six digits move up to make room for a full alpha: "#ff8000" becomes ff8000ff, which is 1,
    // 0.502, 0, 1.
    if (text.size() == 7) bits = bits << 8 | 0xff;
    auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255; };
    return Colour{part(24), part(16), part(8), part(0)};
  }
  auto n = ReadNumbers(text);
  if (!n || n->count < 3) return std::nullopt;
  return Colour{n->value[0], n->value[1], n->value[2], n->count == 4 ? n->value[3] : 1};
}
// Written as numbers, since two hex digits couldn't hold a channel above 1.
std::string TextForm<Colour>::Write(const Colour& c) {
  return Str(c.r, " ", c.g, " ", c.b, " ", c.a);
}

std::optional<Rect> TextForm<Rect>::Read(std::string_view text) {
  auto n = ReadNumbers(text);
  if (!n || n->count != 4) return std::nullopt;
  return Rect{n->value[0], n->value[1], n->value[2], n->value[3]};
}
std::string TextForm<Rect>::Write(const Rect& r) {
  return Str(r.x, " ", r.y, " ", r.width, " ", r.height);
}

#pragma once
// Points, rectangles, colours and transforms. The world's unit is a pixel of the 1920x1080
// reference screen; x goes right, y goes up, the screen's centre is 0, 0.
#include <cmath>
#include <optional>
#include <string>
#include <string_view>

template <class T>
struct TextForm;

struct Vec2 {
  float x = 0, y = 0;
  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
  constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
  constexpr bool operator==(const Vec2&) const = default;
  float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  constexpr Vec2 XY() const { return {x, y}; }
  constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
  constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  constexpr Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
  constexpr bool operator==(const Vec3&) const = default;
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }

// Red, green, blue and alpha from 0 to 1. Lights may exceed 1; drawing clamps.
struct Colour {
  float r = 1, g = 1, b = 1, a = 1;
  constexpr Colour operator*(Colour o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr bool operator==(const Colour&) const = default;
};
constexpr Colour Lerp(Colour a, Colour b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

// Left, bottom, width and height.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  constexpr float Right() const { return x + width; }
  constexpr float Top() const { return y + height; }
  constexpr Vec2 Centre() const { return {x + width / 2, y + height / 2}; }
  constexpr bool Contains(Vec2 p) const {
    return p.x >= x && p.x < Right() && p.y >= y && p.y < Top();
  }
  constexpr bool operator==(const Rect&) const = default;
  Rect Intersect(const Rect& o) const;  // empty (width or height 0) where they don't meet
  static constexpr Rect Around(Vec2 centre, Vec2 size) {
    return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
  }
};

// Where a local point lies in the world: three axes and an origin. A turn about x or y squashes
// what is drawn, which is all the depth that the game's 2D screens show.
struct Affine {
  Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;
  constexpr Vec3 Vector(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
  constexpr Vec3 Point(Vec3 p) const { return Vector(p) + origin; }
  constexpr Affine operator*(const Affine& o) const {
    return {Vector(o.x), Vector(o.y), Vector(o.z), Point(o.origin)};
  }
  Affine Inverse() const;  // a flattened axis counts as 1
  // Turns in degrees: about z first, then x, then y.
  static Affine Make(Vec3 position, Vec3 turn, Vec3 scale);
  Vec3 Turn() const;
  Vec3 Scale() const { return {x.Length(), y.Length(), z.Length()}; }
};

// "10 20", "10, 20, 5"; a missing z is 0, a single number fills all axes.
template <>
struct TextForm<Vec2> {
  static std::optional<Vec2> Read(std::string_view text);
  static std::string Write(const Vec2& v);
};
template <>
struct TextForm<Vec3> {
  static std::optional<Vec3> Read(std::string_view text);
  static std::string Write(const Vec3& v);
};
// "#rrggbb", "#rrggbbaa", or numbers "1 0.5 0 [alpha]".
template <>
struct TextForm<Colour> {
  static std::optional<Colour> Read(std::string_view text);
  static std::string Write(const Colour& c);
};
template <>
struct TextForm<Rect> {
  static std::optional<Rect> Read(std::string_view text);
  static std::string Write(const Rect& r);
};

#pragma once
// A piece of art by name, from the atlases below assets/art. It is drawn from its SVG text once at
// the size in which it shows and then kept; a handle costs nothing to copy.
#include <cstdint>
#include <string_view>

#include "runtime/math/Geometry.h"

struct Pixels;

class Picture {
 public:
  constexpr Picture() = default;  // none: draws nothing

  // "ui/panel": the art's path below the art folders. None when missing, logged once.
  static Picture Find(std::string_view name);
  static Picture Plain();  // white, for coloured areas and lines
  // Made from pixels: a downloaded photograph, a texture that was drawn into.
  static Picture FromPixels(int width, int height, const std::uint8_t* rgba);
  static Picture FromPixels(Pixels pixels);  // in its own size
  static Picture FromPixels(Pixels pixels, Vec2 size);
  static Picture FromFile(std::string_view path);  // PNG or JPEG; none when it can't be read
  // For those made from pixels only.
  void Update(Pixels pixels);
  void Discard();

  constexpr explicit operator bool() const { return id_ != 0; }
  constexpr bool operator==(const Picture&) const = default;
  Vec2 Size() const;    // as the artist meant it, in units of the reference screen
  Rect Border() const;  // left, bottom, right, top: what keeps its size when the rest is stretched
  std::string_view Name() const;

 private:
  friend class Art;
  constexpr explicit Picture(std::uint32_t id) : id_(id) {}
  std::uint32_t id_ = 0;
};

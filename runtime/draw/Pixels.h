#pragma once
// A picture in memory: rows from the top, each pixel 0xAARRGGBB with its colour already multiplied
// by its alpha, so that light, glass and soft edges mix without seams.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct Pixels {
  // Large pictures get pages of their own, which go back to the system at once. To trim a heap that
  // they lay in took longer than a frame may last.
  struct Memory {
    using value_type = std::uint32_t;
    template <class>
    struct rebind {
      using other = Memory;
    };
    std::uint32_t* allocate(std::size_t count);  // all zero
    void deallocate(std::uint32_t* place, std::size_t count);
    void construct(std::uint32_t*) {}
    void construct(std::uint32_t* pixel, std::uint32_t colour) { *pixel = colour; }
    bool operator==(const Memory&) const = default;
  };

  int width = 0, height = 0;
  std::vector<std::uint32_t, Memory> data;

  Pixels() = default;
  Pixels(int width, int height)
      : width(width), height(height), data(static_cast<std::size_t>(width) * height) {}
  explicit operator bool() const { return !data.empty(); }
  std::uint32_t* Row(int y) { return data.data() + static_cast<std::size_t>(y) * width; }
  const std::uint32_t* Row(int y) const {
    return data.data() + static_cast<std::size_t>(y) * width;
  }

  bool IsOpaque() const;
  Pixels Halved() const;
  // Any other size, without ringing; enlarged edges stay sharp.
  Pixels Resized(int newWidth, int newHeight) const;

  // From plain colours, as files and downloads have them.
  static Pixels FromRgba(int width, int height, const std::uint8_t* rgba);
  std::vector<std::uint8_t> ToRgba() const;
  // PNG or JPEG; empty when it can't be read.
  static Pixels Load(const std::string& path);
  static Pixels Decode(std::string_view file);  // the same from the file's bytes
  bool SavePng(const std::string& path) const;
  // A shorter form for the cache; a damaged one gives an empty picture.
  std::string Pack() const;
  static Pixels Unpack(std::string_view packed);
};

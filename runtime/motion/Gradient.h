#pragma once
// Colours over time, read as "0 #ffffff, 0.7 #ffcc33, 1 #ff000000"; a single colour stays itself.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/math/Geometry.h"

class Gradient {
 public:
  struct Key {
    float time = 0;
    Colour colour;
  };

  Gradient(Colour colour = {}) : keys_{{0, colour}} {}
  explicit Gradient(std::vector<Key> keys);  // in any order; white without any
  Colour At(float time) const;
  const std::vector<Key>& Keys() const { return keys_; }

 private:
  std::vector<Key> keys_;
};

template <>
struct TextForm<Gradient> {
  static std::optional<Gradient> Read(std::string_view text);
  static std::string Write(const Gradient& gradient);
};

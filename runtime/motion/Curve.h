#pragma once
// How a value runs over time: an ease, or key frames of an artist. A template writes one as text,
//   ease="BackOut"   ease="BackOut 5"   ease="0 0, 0.3 1.2, 1 1"   ease="reelStop"
// that is an ease with its strength, keys "time value" or "time value slope" (or "time value
// slopeBefore slopeAfter"), or a named curve of assets/curves.json. Code asks curve.At(0.3f).
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/motion/Ease.h"

template <class T>
struct TextForm;

class Curve {
 public:
  struct Key {
    float time = 0, value = 0;
    float before = 0, after = 0;  // slopes, in value per time
  };

  Curve(Ease ease = Ease::Linear, float strength = 0) : ease_(ease), strength_(strength) {}
  explicit Curve(std::vector<Key> keys);  // in any order

  // Before its first and after its last key a curve keeps their value.
  float At(float time) const { return keys_ ? AtKeys(time) : Evaluate(ease_, time, strength_); }
  float Length() const { return keys_ ? keys_->back().time : 1; }

 private:
  friend struct TextForm<Curve>;
  float AtKeys(float time) const;

  std::shared_ptr<const std::vector<Key>> keys_;
  Ease ease_ = Ease::Linear;
  float strength_ = 0;
};

template <>
struct TextForm<Curve> {
  static std::optional<Curve> Read(std::string_view text);
  static std::string Write(const Curve& curve);
};

#pragma once
// Sound as the speaker takes it: 16 bits, left and right in turn.
#include <cstdint>
#include <vector>

struct Samples {
  static constexpr int kRate = 44100;  // frames a second

  std::vector<std::int16_t> values;  // two a frame
  std::size_t Frames() const { return values.size() / 2; }
};

// Sound while it is being made.
struct Mix {
  std::vector<float> left, right;
  explicit Mix(std::size_t frames = 0) : left(frames), right(frames) {}
  std::size_t Frames() const { return left.size(); }
};

/*
 * Keeps colour keys in order of time and blends between the two around a given moment. The
 * constructor leaves at least one key, which At relies on when it takes the front and the back
 * unchecked.
 */
#include "runtime/motion/Gradient.h"

#include <algorithm>

#include "core/Convert.h"
#include "core/Text.h"

Gradient::Gradient(std::vector<Key> keys) : keys_(std::move(keys)) {
  if (keys_.empty()) keys_.push_back({});
  // Keys of equal time keep their given order and make a hard step: with red at 0 and 0.5 and blue
  // also at 0.5, At(0.5) is already blue.
  std::ranges::stable_sort(keys_, {}, &Key::time);
}

Colour Gradient::At(float time) const {
  if (time <= keys_.front().time) return keys_.front().colour;
  for (std::size_t i = 1; i < keys_.size(); ++i) {
    const Key &a = keys_[i - 1], &b = keys_[i];
    // The earlier tests put `time` at or after a.time, so the divisor is above 0.
    if (time < b.time) return Lerp(a.colour, b.colour, (time - a.time) / (b.time - a.time));
  }
  return keys_.back().colour;
}

std::optional<Gradient> TextForm<Gradient>::Read(std::string_view text) {
  if (auto colour = TextForm<Colour>::Read(text)) return Gradient(*colour);
  std::vector<Gradient::Key> keys;
  for (const std::string& item : SplitItems(text)) {
    std::size_t blank = std::min(item.find(' '), item.size());
    auto time = ParseFloat(item.substr(0, blank));
    auto colour = TextForm<Colour>::Read(item.substr(blank));
    if (!time || !colour) return std::nullopt;
    keys.push_back({*time, *colour});
  }
  return keys.empty() ? std::nullopt : std::optional(Gradient(std::move(keys)));
}

std::string TextForm<Gradient>::Write(const Gradient& gradient) {
  std::string text;
  for (const Gradient::Key& key : gradient.Keys()) {
    text += Str(text.empty() ? "" : ", ", key.time, " ", TextForm<Colour>::Write(key.colour));
  }
  return text;
}

/*
 * Reads, writes and evaluates curves made of keys, and passes plain eases on to Evaluate. Text is
 * tried as an ease first, then as keys, then as a name in curves.json. Keys without slopes get
 * them from Smooth; AtKeys then runs a cubic through each pair of neighbours. keys_ is either
 * null, which means an ease, or a sorted list with at least one key.
 */
#include "runtime/motion/Curve.h"

#include <algorithm>

#include "core/Convert.h"
#include "core/Json.h"
#include "core/Text.h"
#include "runtime/Resources.h"

namespace {

// A smooth way through the keys that never swings beyond a peak.
void Smooth(std::vector<Curve::Key>& keys) {
  auto slope = [&](std::size_t i) {  // from key i to the next
    float span = keys[i + 1].time - keys[i].time;
    return span > 0 ? (keys[i + 1].value - keys[i].value) / span : 0;
  };
  for (std::size_t i = 0; i < keys.size() && keys.size() > 1; ++i) {
    // The first and the last key have one neighbour only and take that slope for both sides.
    float before = slope(i == 0 ? 0 : i - 1), after = slope(std::min(i, keys.size() - 2));
    // The harmonic mean, which leans to the flatter side: slopes 1 and 3 give 1.5. Where the
    // direction changes or one side is flat it is 0, so a peak stays the highest point.
    float through = before * after <= 0 ? 0 : 2 * before * after / (before + after);
    keys[i].before = keys[i].after = through;
  }
}

std::optional<Curve> ReadKeys(std::string_view text) {
  std::vector<Curve::Key> keys;
  std::size_t sloped = 0;
  for (const std::string& item : SplitItems(text)) {
    float numbers[4];
    int count = 0;
    for (std::string_view part : Split(Trim(item), ' ')) {
      if (Trim(part).empty()) continue;
      auto number = ParseFloat(part);
      if (!number || count == 4) return std::nullopt;
      numbers[count++] = *number;
    }
    if (count < 2) return std::nullopt;
    Curve::Key key{numbers[0], numbers[1]};
    if (count > 2) {
      key.before = numbers[2];
      // With three numbers this is the same slope as before; with four it is the last one.
      key.after = numbers[count - 1];
      ++sloped;
    }
    keys.push_back(key);
  }
  // Slopes are given for all keys or for none, as Smooth would overwrite those that were written.
  if (keys.empty() || (sloped != 0 && sloped != keys.size())) return std::nullopt;
  if (sloped == 0) {
    // Smooth compares neighbours, so the order must be right before it runs.
    std::ranges::stable_sort(keys, {}, &Curve::Key::time);
    Smooth(keys);
  }
  return Curve(std::move(keys));
}

std::optional<Curve> ReadNamed(std::string_view name) {
  const Json& text = Resources::ReadJson("curves.json")[name];
  // The entry must hold keys; it can't name an ease or a further curve.
  return text.IsText() ? ReadKeys(text.AsText()) : std::nullopt;
}

}  // namespace

Curve::Curve(std::vector<Key> keys) {
  // Without keys the curve remains a Linear ease.
  if (keys.empty()) return;
  std::ranges::stable_sort(keys, {}, &Key::time);
  keys_ = std::make_shared<const std::vector<Key>>(std::move(keys));
}

float Curve::AtKeys(float time) const {
  const std::vector<Key>& keys = *keys_;
  if (time <= keys.front().time) return keys.front().value;
  if (time >= keys.back().time) return keys.back().value;
  // Strictly between the ends here, so `next` has a key before it, and the span is above 0.
  auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  const Key &a = next[-1], &b = *next;
  float span = b.time - a.time, t = (time - a.time) / span, u = 1 - t;
  // A cubic Hermite curve. The slopes are per unit of time while t runs from 0 to 1, hence the
  // span. From 0 at 0 with slope 4 to 1.2 at 0.3 with slope 0, halfway gives 0.6 + 0.15 = 0.75.
  return u * u * (1 + 2 * t) * a.value + t * t * (3 - 2 * t) * b.value +
         t * u * span * (u * a.after - t * b.before);
}

std::optional<Curve> TextForm<Curve>::Read(std::string_view text) {
  text = Trim(text);
  std::size_t blank = text.find(' ');
  if (auto ease = ParseEnum<Ease>(text.substr(0, blank));
      ease && !ParseFloat(text.substr(0, blank))) {
    if (blank == text.npos) return Curve(*ease);
    auto strength = ParseFloat(Trim(text.substr(blank)));
    // An ease with an unreadable strength fails here and isn't tried as a name.
    return strength ? std::optional(Curve(*ease, *strength)) : std::nullopt;
  }
  if (auto keys = ReadKeys(text)) return keys;
  return ReadNamed(text);
}

std::string TextForm<Curve>::Write(const Curve& curve) {
  if (!curve.keys_) {
    std::string name = EnumName(curve.ease_);
    return curve.strength_ > 0 ? Str(name, " ", curve.strength_) : name;
  }
  std::string text;
  for (const Curve::Key& key : *curve.keys_) {
    // Both slopes are always written, so that reading the text back doesn't smooth the keys anew.
    text +=
        Str(text.empty() ? "" : ", ", key.time, " ", key.value, " ", key.before, " ", key.after);
  }
  return text;
}

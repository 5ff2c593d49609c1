/*
 * Reads the named text styles from JSON at the first call of Find and answers from that table
 * afterwards. Each entry starts as a copy of the style that it is like, or as the default, and
 * then changes only the keys that it has.
 */
#include "runtime/draw/TextStyle.h"

#include <map>

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"
#include "runtime/Resources.h"

namespace {

// A missing key, or one whose text can't be read, leaves `value` as it was. That is how a style
// keeps what it took over.
template <class T>
void Read(const Json& style, const char* key, T& value) {
  const Json* found = style.Find(key);
  if (!found) return;
  if (auto read = TextForm<T>::Read(found->AsText())) {
    value = *read;
  } else {
    Log::WarnOnce(Str("Text styles: \"", found->AsText(), "\" is no ", key));
  }
}
void Read(const Json& style, const char* key, float& value) { value = style[key].AsFloat(value); }

void AddStyles(std::map<std::string, TextStyle>& styles, const std::string& file) {
  for (const auto& [name, json] : Resources::ReadJson(file).Entries()) {
    TextStyle style;
    // Only styles already in the table can be found, so the model has to be read before those like
    // it. An unknown one is passed over without a warning.
    if (auto like = styles.find(json["like"].AsText()); like != styles.end()) style = like->second;
    style.font = json["font"].AsText(style.font);
    // Read before the three below, so that an entry can give one colour and still set another end.
    // Without alpha, a middle taken over from the model no longer shows.
    if (json.Has("colour")) {
      Read(json, "colour", style.top);
      style.bottom = style.top;
      style.middle.a = 0;
    }
    Read(json, "top", style.top);
    Read(json, "middle", style.middle);
    Read(json, "bottom", style.bottom);
    Read(json, "outline", style.outline);
    Read(json, "outlineColour", style.outlineColour);
    Read(json, "shadow", style.shadow);
    Read(json, "shadowColour", style.shadowColour);
    Read(json, "glow", style.glow);
    Read(json, "glowColour", style.glowColour);
    Read(json, "spacing", style.spacing);
    Read(json, "bevel", style.bevel);
    // The first of a name stays, and a later one is dropped.
    if (!styles.emplace(name, style).second) {
      Log::WarnOnce(Str(file, ": there is a text style \"", name, "\" already"));
    }
  }
}

// The game's own first, so that those of a feature or machine can be like them.
std::map<std::string, TextStyle> ReadStyles() {
  std::map<std::string, TextStyle> styles;
  AddStyles(styles, "styles.json");
  for (const std::string& name : Resources::List("styles", ".json")) {
    AddStyles(styles, Str("styles/", name, ".json"));
  }
  return styles;
}

}  // namespace

const TextStyle& TextStyle::Find(const std::string& name) {
  // Both live until the program ends, so callers may keep the reference.
  static const std::map<std::string, TextStyle> styles = ReadStyles();
  static const TextStyle plain;
  auto found = styles.find(name);
  if (found != styles.end()) return found->second;
  if (!name.empty()) Log::WarnOnce(Str("No text style \"", name, "\""));
  return plain;
}

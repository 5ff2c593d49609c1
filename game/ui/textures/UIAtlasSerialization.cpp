/*
 * Writes the sprite list of an atlas as JSON and reads it back. Both directions walk the same
 * tables of keys and fields, so a key changed there changes for both. Reading is strict: each
 * level answers nullopt at the first value it can't use, and the atlas is replaced only after the
 * whole list was read.
 */
#include "game/ui/textures/UIAtlasSerialization.h"

#include <utility>

#include "core/Log.h"
#include "core/Text.h"

namespace {

using AtlasEntry = UIAtlas::Entry;

// Pairs a key with a pointer to the member that it fills, so one loop can serve reading and
// writing.
constexpr std::pair<const char*, float Rect::*> kRectKeys[] = {
    {"x", &Rect::x}, {"y", &Rect::y}, {"w", &Rect::width}, {"h", &Rect::height}};
constexpr std::pair<const char*, float AtlasEntry::*> kPaddingKeys[] = {
    {"paddingLeft", &AtlasEntry::paddingLeft},
    {"paddingRight", &AtlasEntry::paddingRight},
    {"paddingTop", &AtlasEntry::paddingTop},
    {"paddingBottom", &AtlasEntry::paddingBottom}};

// Stops at the first key that isn't a number. The fields before it are already filled by then, so
// callers drop the record on false.
bool ReadNumbers(const Json& map, const auto& keys, auto& record) {
  for (auto [key, field] : keys) {
    std::optional<float> number = ParseFloat(map[key].AsText());
    if (!number) return false;
    record.*field = *number;
  }
  return true;
}

}  // namespace

Json UIAtlasSerialization::GetSerializedRect(const Rect& rect) {
  Json map;
  for (auto [key, field] : kRectKeys) map.Set(key, rect.*field);
  return map;
}

Json UIAtlasSerialization::GetSerializedSpriteList(const UIAtlas::Entries& sprites) {
  Json list = Json::MakeList();
  for (const AtlasEntry& sprite : sprites) {
    Json map = Json::MakeMap({{"name", sprite.name},
                              {"outer", GetSerializedRect(sprite.outer)},
                              {"inner", GetSerializedRect(sprite.inner)},
                              {"rotated", sprite.rotated}});
    for (auto [key, field] : kPaddingKeys) map.Set(key, sprite.*field);
    list.Add(std::move(map));
  }
  return list;
}

std::string UIAtlasSerialization::GetSerializedSpriteData(const UIAtlas& atlas) {
  return GetSerializedSpriteList(atlas.spriteList).Write();
}

std::optional<Rect> UIAtlasSerialization::GetDeserializedRect(const Json& map) {
  Rect rect;
  return ReadNumbers(map, kRectKeys, rect) ? std::optional(rect) : std::nullopt;
}

std::optional<UIAtlas::Entries> UIAtlasSerialization::GetDeserializedSpriteList(const Json& list) {
  if (!list.IsList()) return std::nullopt;
  UIAtlas::Entries sprites;
  for (const Json& map : list.Items()) {
    auto outer = GetDeserializedRect(map["outer"]), inner = GetDeserializedRect(map["inner"]);
    // Compared as lower-case text, so that "True" is accepted as well as true; anything else
    // spoils the list.
    std::string rotated = ToLower(map["rotated"].AsText());
    if (!map.Has("name") || !outer || !inner || (rotated != "true" && rotated != "false")) {
      return std::nullopt;
    }
    // The entry goes in before its paddings are read, which are then filled in place. If one
    // fails, the list is dropped with it.
    sprites.push_back({map["name"].AsText(), *outer, *inner, rotated == "true"});
    if (!ReadNumbers(map, kPaddingKeys, sprites.back())) return std::nullopt;
  }
  return sprites;
}

bool UIAtlasSerialization::SetSpriteDataFromSerializedData(UIAtlas& atlas, std::string_view json) {
  auto sprites = GetDeserializedSpriteList(Json::Parse(json));
  if (sprites) {
    // An empty list is valid too and leaves the atlas without sprites.
    atlas.spriteList = *std::move(sprites);
  } else {
    Log::Error("The sprite list of an atlas can't be read");
  }
  return sprites.has_value();
}

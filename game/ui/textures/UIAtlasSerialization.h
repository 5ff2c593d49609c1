#pragma once
// The list that says where the sprites of a downloaded texture lie, as JSON:
//   [{"name": "wi", "outer": {"x": 0, "y": 0, "w": 200, "h": 200}, "inner": ..., "rotated": false,
//     "paddingLeft": 0, "paddingRight": 0, "paddingTop": 0, "paddingBottom": 0}]
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Json.h"
#include "runtime/math/Geometry.h"

struct UIAtlas {
  struct Entry {
    std::string name;
    Rect outer, inner;  // in pixels, from the top left; the inner one stretches
    bool rotated = false;
    float paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;  // trimmed away
  };
  using Entries = std::vector<Entry>;
  Entries spriteList;
};

namespace UIAtlasSerialization {
std::string GetSerializedSpriteData(const UIAtlas& atlas);
Json GetSerializedSpriteList(const UIAtlas::Entries& sprites);
Json GetSerializedRect(const Rect& rect);

// All or nothing: a damaged text is logged, and the atlas stays as it was.
bool SetSpriteDataFromSerializedData(UIAtlas& atlas, std::string_view json);
std::optional<UIAtlas::Entries> GetDeserializedSpriteList(const Json& sprites);
std::optional<Rect> GetDeserializedRect(const Json& rect);
}  // namespace UIAtlasSerialization

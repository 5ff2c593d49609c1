#pragma once
// The variant's own resources by a short name. What lies in its folder comes before what all
// variants share (runtime/Resources.h). What isn't there is none, without a word.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/draw/Picture.h"

class Object;

namespace SlotsResources {
// "Name", else "Name_Skarnholt".
std::optional<std::string> FindTemplate(std::string_view name);
Object* MakeTemplate(std::string_view name, Object* parent = nullptr);
std::vector<std::string> LoadAll(std::string_view folder);  // the paths of its templates

Picture LoadPicture(std::string_view name);  // "lobby/hall"
}  // namespace SlotsResources

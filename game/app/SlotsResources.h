#pragma once
// The variant's own resources by a short name. What lies in "game/<variant>/" comes before what all
// variants share.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Object;

namespace SlotsResources {
std::string gameResourcesPath();  // "game/Skarnholt/"

// "Name", or "Name_Skarnholt" where the variant has one of its own.
std::optional<std::string> FindTemplate(std::string_view name);
// None, without a word, when there is no such template.
Object* MakeTemplate(std::string_view name, Object* parent = nullptr);
}  // namespace SlotsResources

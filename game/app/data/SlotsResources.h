#pragma once
// Templates by a short name. What lies in the variant's folder comes before what all variants
// share.
#include <optional>
#include <string>
#include <string_view>

class Object;

namespace SlotsResources {
// "Name", or "Name_Skarnholt" where the variant has one of its own.
std::optional<std::string> FindTemplate(std::string_view name);
// None, without a word, when there is no such template.
Object* MakeTemplate(std::string_view name, Object* parent = nullptr);
}  // namespace SlotsResources

#pragma once
// Files of the game by path, from the variant's folder first ("game/<variant>/..."), then from the
// common ones. A missing file reads as none and is logged once.
//
// assets/mounts.json lets what belongs together lie together: {"../machines/*/art":
// "art/machines/*"} shows each machine's pictures among all others, under its name.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Json;

namespace Resources {
void SetRoot(std::string folder);  // by default $SKARNHOLT_ASSETS, else "assets" beside the program
const std::string& Root();
void SetVariant(std::string name);
void Mount(const std::string& folder, std::string_view path);  // downloaded files, until Forget

std::optional<std::string> FindFile(std::string_view path);  // the full path; logs nothing
std::optional<std::string> ReadText(std::string_view path);
const Json& ReadJson(std::string_view path);  // kept; none when missing or damaged
std::vector<std::string> List(std::string_view folder,
                              std::string_view ending);  // sorted, without it
void Forget();                                           // what was kept
}  // namespace Resources

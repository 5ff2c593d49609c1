#pragma once
// Files below $XDG_CACHE_HOME/skarnholt for what takes long to make: drawn pictures, played sounds.
// A damaged, missing or outdated file reads as none, and is then made again. Safe on any thread.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Cache {
std::string SetFolder(std::string folder);  // "" keeps nothing; answers the former one

// Sums up all that the result depends on; chain several with `more`.
std::uint64_t Hash(std::string_view inputs, std::uint64_t more = 0);

// "sounds/ui-click": one file a name, so that a new version replaces the old.
std::optional<std::string> Read(std::string_view name, std::uint64_t inputs);
void Write(std::string_view name, std::uint64_t inputs, std::string_view bytes);
void Close();  // for a program that ends amid its threads: no file is left half written
}  // namespace Cache

#include "runtime/AssetPath.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "core/Text.h"

namespace {

std::string FindAssets() {
  if (const char* named = std::getenv("SKARNHOLT_ASSETS")) return named;
  std::error_code error;
  // Beside the program or above it, as in a build folder; else from where it was started.
  for (std::filesystem::path start : {std::filesystem::read_symlink("/proc/self/exe", error),
                                      std::filesystem::current_path(error) / "."}) {
    for (auto at = start.parent_path(); at.has_relative_path(); at = at.parent_path()) {
      if (std::filesystem::exists(at / "assets" / "styles.json", error)) return at / "assets";
    }
  }
  return "assets";
}

}  // namespace

std::string AssetPath(std::string_view below) {
  static const std::string folder = FindAssets();
  return Str(folder, "/", below);
}

std::string ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

std::string ReadAsset(std::string_view below) { return ReadFile(AssetPath(below)); }

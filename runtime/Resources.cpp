#include "runtime/Resources.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <sstream>

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"

namespace fs = std::filesystem;

namespace {

std::string root, variant;
std::map<std::string, Json, std::less<>> documents;

// Beside the program or above it, as in a build folder.
std::string FindRoot() {
  if (const char* set = std::getenv("SKARNHOLT_ASSETS")) return set;
  std::error_code error;
  fs::path at = fs::read_symlink("/proc/self/exe", error).parent_path();
  for (; !at.empty(); at = at.parent_path()) {
    if (fs::is_directory(at / "assets", error)) return at / "assets";
    if (at == at.root_path()) break;
  }
  return "assets";
}

// The folders that are looked through, first the variant's.
std::vector<fs::path> Folders() {
  std::vector<fs::path> folders;
  if (!variant.empty()) folders.push_back(fs::path(Resources::Root()) / "game" / variant);
  folders.emplace_back(Resources::Root());
  return folders;
}

}  // namespace

void Resources::SetRoot(std::string folder) {
  root = std::move(folder);
  Forget();
}

const std::string& Resources::Root() {
  static std::once_flag once;
  std::call_once(once, [] {
    if (root.empty()) root = FindRoot();
  });
  return root;
}

void Resources::SetVariant(std::string name) {
  variant = std::move(name);
  Forget();
}

std::optional<std::string> Resources::FindFile(std::string_view path) {
  std::error_code error;
  for (const fs::path& folder : Folders()) {
    fs::path file = folder / path;
    if (fs::is_regular_file(file, error)) return file.string();
  }
  return std::nullopt;
}

std::optional<std::string> Resources::ReadText(std::string_view path) {
  auto file = FindFile(path);
  std::ifstream stream(file.value_or(""), std::ios::binary);
  if (!file || !stream) {
    Log::WarnOnce(Str("No file ", path));
    return std::nullopt;
  }
  std::ostringstream text;
  text << stream.rdbuf();
  return std::move(text).str();
}

const Json& Resources::ReadJson(std::string_view path) {
  if (auto found = documents.find(path); found != documents.end()) return found->second;
  Json document;
  if (auto text = ReadText(path)) {
    std::string error;
    document = Json::Parse(*text, &error);
    if (!error.empty()) Log::Error(Str(path, ": ", error));
  }
  return documents.emplace(path, std::move(document)).first->second;
}

std::vector<std::string> Resources::List(std::string_view folder, std::string_view ending) {
  std::vector<std::string> names;
  for (const fs::path& base : Folders()) {
    std::error_code error;
    for (fs::recursive_directory_iterator at(base / folder, error), end; !error && at != end;
         at.increment(error)) {
      std::string name = fs::relative(at->path(), base / folder).string();
      if (at->is_regular_file(error) && name.ends_with(ending)) {
        names.push_back(name.substr(0, name.size() - ending.size()));
      }
    }
  }
  std::sort(names.begin(), names.end());
  names.erase(std::unique(names.begin(), names.end()), names.end());
  return names;
}

void Resources::Forget() { documents.clear(); }

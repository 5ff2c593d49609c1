#include "runtime/Resources.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>

#include "core/File.h"
#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"

namespace fs = std::filesystem;

namespace {

std::string variant;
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

std::string& RootFolder() {
  static std::string root = FindRoot();
  return root;
}

// The folders that are looked through, first the variant's.
std::vector<std::string> Folders() {
  std::vector<std::string> folders;
  if (!variant.empty()) folders.push_back(Str(Resources::Root(), "/game/", variant, "/"));
  folders.push_back(Str(Resources::Root(), "/"));
  return folders;
}

// The files below a folder, by their path from there.
std::vector<std::string> FilesBelow(const fs::path& folder) {
  std::vector<std::string> files;
  const std::size_t start = (folder / "").native().size();
  std::error_code error;
  for (fs::recursive_directory_iterator at(folder, error), end; !error && at != end;
       at.increment(error)) {
    if (at->is_regular_file(error)) files.push_back(at->path().native().substr(start));
  }
  return files;
}

using MountedFiles = std::map<std::string, std::string, std::less<>>;  // path -> where it lies
std::mutex mounting;  // pictures and sounds are read on other threads, too
std::shared_ptr<const MountedFiles> mounted;

// Each folder is walked once, for all that is shown of it.
MountedFiles ReadMounts() {
  const Json mounts = Json::Parse(ReadFile(Resources::Root() + "/mounts.json").value_or(""));
  std::map<std::string, std::vector<std::string>> filesOf;
  MountedFiles shown;
  for (const auto& [from, to] : mounts.Entries()) {  // "../machines/*/art": "art/machines/*"
    const std::size_t star = from.find('*');
    const std::string home =
        fs::path(Resources::Root() + "/" + from.substr(0, star)).lexically_normal();
    const std::string_view part = std::string_view(from).substr(star + 1);
    const auto [files, isNew] = filesOf.try_emplace(home);
    if (isNew) files->second = FilesBelow(home);
    for (const std::string& file : files->second) {  // "Knight/art/Wild.svg"
      const std::size_t end = std::min(file.find('/'), file.size());
      std::string_view rest = std::string_view(file).substr(end);
      if (!rest.starts_with(part)) continue;
      rest.remove_prefix(part.size());
      if (!rest.empty() && rest[0] != '/') continue;
      shown.emplace(Str(Replace(to.AsText(), "*", file.substr(0, end)), rest), home + file);
    }
  }
  return shown;
}

std::shared_ptr<const MountedFiles> Mounted() {
  std::lock_guard lock(mounting);
  if (!mounted) mounted = std::make_shared<const MountedFiles>(ReadMounts());
  return mounted;
}

}  // namespace

void Resources::SetRoot(std::string folder) {
  RootFolder() = std::move(folder);
  Forget();
}

const std::string& Resources::Root() { return RootFolder(); }

void Resources::SetVariant(std::string name) {
  variant = std::move(name);
  documents.clear();  // what is mounted is every variant's
}

void Resources::Mount(const std::string& folder, std::string_view path) {
  auto files = std::make_shared<MountedFiles>(*Mounted());
  for (const std::string& file : FilesBelow(folder)) {
    (*files)[Str(path, "/", file)] = fs::path(folder) / file;
  }
  std::lock_guard lock(mounting);
  mounted = std::move(files);
}

std::optional<std::string> Resources::FindFile(std::string_view path) {
  for (std::string file : Folders()) {
    file += path;
    if (IsFile(file)) return file;
  }
  const auto files = Mounted();
  if (auto found = files->find(path); found != files->end()) return found->second;
  return std::nullopt;
}

std::optional<std::string> Resources::ReadText(std::string_view path) {
  std::optional<std::string> text;
  if (const auto file = FindFile(path)) text = ReadFile(*file);
  if (!text) Log::WarnOnce(Str("No file ", path));
  return text;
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
  auto offer = [&](std::string_view file) {
    if (file.ends_with(ending)) names.emplace_back(file.substr(0, file.size() - ending.size()));
  };
  for (const std::string& base : Folders()) {
    for (const std::string& file : FilesBelow(Str(base, folder))) offer(file);
  }
  const auto files = Mounted();
  const std::string start = (fs::path(folder) / "").string();
  for (auto at = files->lower_bound(start); at != files->end() && at->first.starts_with(start);
       ++at) {
    offer(std::string_view(at->first).substr(start.size()));
  }
  std::sort(names.begin(), names.end());
  names.erase(std::unique(names.begin(), names.end()), names.end());
  return names;
}

void Resources::Forget() {
  documents.clear();
  std::lock_guard lock(mounting);
  mounted.reset();
}

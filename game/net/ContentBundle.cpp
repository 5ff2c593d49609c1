#include "game/net/ContentBundle.h"

#include "core/Json.h"
#include "platform/LocalFile.h"

std::optional<ContentBundle> ContentBundle::Open(const std::string& folder) {
  auto manifest = LocalFile::Read(folder + "/manifest.json");
  if (!manifest) return std::nullopt;
  Json files = Json::Parse(*manifest);
  for (const Json& file : files.Items()) {
    if (!LocalFile::Exists(folder + "/" + LocalFile::SafeName(file.AsText()))) return std::nullopt;
  }
  ContentBundle bundle;
  bundle.folder_ = folder;
  return files.IsList() ? std::optional(bundle) : std::nullopt;
}

Picture ContentBundle::GetPicture(const std::string& name) const {
  for (const char* ending : {".png", ".jpg"}) {
    std::string file = folder_ + "/" + LocalFile::SafeName(name + ending);
    if (LocalFile::Exists(file)) return Picture::FromFile(file);
  }
  return {};
}

std::optional<std::string> ContentBundle::GetText(const std::string& name) const {
  return LocalFile::Read(folder_ + "/" + LocalFile::SafeName(name));
}

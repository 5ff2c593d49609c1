#include "game/storage/DataStoring.h"

#include <filesystem>

#include "core/Log.h"
#include "core/Text.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "runtime/Resources.h"

static std::string MainDirectory() { return Device::DataFolder() + "/config_files"; }

static std::string PathOf(const std::string& name) {
  return Str(MainDirectory(), "/", LocalFile::SafeName(name), ".txt");
}

bool DataStoring::SaveData(const Json& value, const std::string& name) {
  return !value.IsNone() && LocalFile::Write(PathOf(name), value.Write() + "\n");
}

Json DataStoring::LoadData(const std::string& name) {
  Json data = Json::Parse(LocalFile::Read(PathOf(name)).value_or(""));
  return data.IsMap() ? data : Json();
}

Json DataStoring::LoadFromResources(const std::string& name) {
  const std::string path = Str("data/", name, ".json");
  if (!Resources::FindFile(path)) return {};
  const Json& data = Resources::ReadJson(path);
  return data.IsMap() ? data : Json();
}

bool DataStoring::CreateBaseFile(const std::string& name) {
  return SaveData(Json::MakeMap({{"version", 0}}), name);
}

bool DataStoring::MainDirectoryExists() {
  std::error_code error;
  return std::filesystem::is_directory(MainDirectory(), error);
}

void DataStoring::CreateBaseDirectory() {
  std::error_code error;
  std::filesystem::create_directories(MainDirectory(), error);
}

void DataStoring::DeleteBaseDirectory() { DeleteFolder("config_files"); }

bool DataStoring::OwnsDataFolder() {
  const std::string& folder = Device::DataFolder();
  return std::filesystem::path(folder).is_absolute() &&
         LocalFile::Exists(folder + "/preferences.db");
}

void DataStoring::DeleteFolder(const std::string& name) {
  if (!OwnsDataFolder() || LocalFile::SafeName(name) != name) {
    return Log::Error(Str("Won't delete '", name, "' in '", Device::DataFolder(), "'"));
  }
  std::error_code error;
  std::filesystem::remove_all(Str(Device::DataFolder(), "/", name), error);
  if (error) Log::Error(Str("Can't delete ", name, ": ", error.message()));
}

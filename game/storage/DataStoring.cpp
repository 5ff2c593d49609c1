#include "game/storage/DataStoring.h"

#include "core/Text.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"

static std::string PathOf(const std::string& name) {
  return Str(Device::DataFolder(), "/config_files/", LocalFile::SafeName(name), ".txt");
}

bool DataStoring::SaveData(const Json& value, const std::string& name) {
  return !value.IsNone() && LocalFile::Write(PathOf(name), value.Write() + "\n");
}

Json DataStoring::LoadData(const std::string& name) {
  Json data = Json::Parse(LocalFile::Read(PathOf(name)).value_or(""));
  return data.IsMap() ? data : Json();
}

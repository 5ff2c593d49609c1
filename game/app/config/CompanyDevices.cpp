#include "game/app/config/CompanyDevices.h"

#include <cstdlib>
#include <optional>

#include "core/Json.h"
#include "platform/Device.h"
#include "runtime/Resources.h"

static std::optional<bool> companyDevice;

static bool Lists(const char* list, std::string_view text) {
  for (const Json& entry : Resources::ReadJson("config/company_devices.json")[list].Items()) {
    if (entry.AsText() == text || entry["id"].AsText() == text) return true;
  }
  return false;
}

bool CompanyDevices::CompanyDevice() {
  if (!companyDevice) {
    companyDevice = std::getenv("SKARNHOLT_STAFF") || Lists("deviceIds", Device::Id());
  }
  return *companyDevice;
}

bool CompanyDevices::isLowEndDevice() { return Lists("lowEndDevices", Device::Model()); }

std::string CompanyDevices::AllowedId() {
  return "AllowedId: " + (CompanyDevice() ? Device::Id() : "None");
}

bool CompanyDevices::ReturnType(bool value) { return *(companyDevice = value); }

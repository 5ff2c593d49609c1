/*
 * Passes each message on at its own level; the device is checked at every call, and elsewhere the
 * message is dropped silently.
 */
#include "game/app/logs/TMRLogger.h"

#include "core/Log.h"
#include "game/app/config/CompanyDevices.h"

void TMRLogger::Log(std::string_view message) {
  if (CompanyDevices::CompanyDevice()) ::Log::Info(message);
}
void TMRLogger::LogWarning(std::string_view message) {
  if (CompanyDevices::CompanyDevice()) ::Log::Warning(message);
}
void TMRLogger::LogError(std::string_view message) {
  if (CompanyDevices::CompanyDevice()) ::Log::Error(message);
}

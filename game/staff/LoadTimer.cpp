/*
 * Keeps start times by name and turns each into a line of text when its timer is stopped, either
 * by a call or after the next scene load. The slots do nothing unless the device is a company
 * device.
 */
#include "game/staff/LoadTimer.h"

#include "core/Decimal.h"
#include "core/Text.h"
#include "game/app/LoadTimerSlots.h"
#include "game/app/config/CompanyDevices.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(LoadTimer, Component)

static LoadTimer* StaffsTimer() {
  return CompanyDevices::CompanyDevice() ? LoadTimer::Instance() : nullptr;
}

FILL_SLOTS {
  LoadTimerSlots::StartTimer = [](const std::string& name, bool untilSceneLoaded) {
    if (LoadTimer* timer = StaffsTimer()) timer->StartTimer(name, untilSceneLoaded);
  };
  LoadTimerSlots::StopTimer = [](const std::string& name) {
    if (LoadTimer* timer = StaffsTimer()) timer->StopTimer(name);
  };
}

void LoadTimer::OnCreated() {
  Owner()->KeepAcrossLoads();
  // The load only sets a flag; the next OnFrame stops the timers that wait for it.
  Scenes::OnLoaded().Add(this, [this](const std::string&) { levelWasLoaded = true; });
}

void LoadTimer::StartTimer(const std::string& name, bool stopOnLevelLoaded) {
  if (name.empty()) return;
  timers.try_emplace(name, LoadTimerData{std::chrono::steady_clock::now(), stopOnLevelLoaded});
}

void LoadTimer::StopTimer(const std::string& name) {
  auto timer = timers.extract(name);
  // This stays when no timer has that name, and gives the line "error, -1000.0000ms".
  std::chrono::duration<double, std::milli> took(-1000);
  if (timer) took = std::chrono::steady_clock::now() - timer.mapped().startTime;
  loadTimes +=
      Str(timer ? name : "error", ", ", FormatNumber(Decimal(took.count()), "0.0000"), "ms\n");
}

void LoadTimer::OnFrame() {
  if (!std::exchange(levelWasLoaded, false)) return;
  // Goes through a copy, since StopTimer takes entries out of the map.
  for (const auto& [name, timer] : std::map(timers)) {
    if (timer.stopOnLevelLoaded) StopTimer(name);
  }
}

/*
 * Keeps the start times of temporary unlocks and counts one of them down on its badge. The times
 * live in a map that is read from the preferences on first use and written back by
 * saveDataToPrefs. The countdown does not consult that map: it works from startedTime, which has
 * to be set from outside. When it runs out, the badge removes its ticker and has the lobby check
 * its machines again.
 */
#include "game/tournaments/release/MachineNewTemporaryUnlock.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/app/time/GameClock.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// "Knight,2026-12-26 08:40:05.000," for each machine.
static constexpr const char* kUnlockTimesKey = "PREFS_machineNameToTemporaryTestTime_Key";

REGISTER_COMPONENT(MachineNewTemporaryUnlock, MachineDisplay)
void MachineNewTemporaryUnlock::Describe(ClassTable<MachineNewTemporaryUnlock>& t) {
  using Self = MachineNewTemporaryUnlock;
  t.Field("newUnlockedForLabel", &Self::newUnlockedForLabel);
  t.Field("unlockedTime", &Self::unlockedTime).Call("slowUpdate", &Self::slowUpdate);
}

void MachineNewTemporaryUnlock::OnCreated() {
  if (!newUnlockedForLabel) return;
  newUnlockedForLabel->SetText(Str("[FFFFFF]", Localization::Localize("NEW!"), "[-] ",
                                   Localization::Localize("tempUnlock_unlockFor")));
}

std::map<std::string, DateTime>& MachineNewTemporaryUnlock::machineNameToTemporaryTestTime() {
  // Read once per run; later calls share this map, so a change to the stored text alone goes
  // unnoticed.
  static std::map<std::string, DateTime> times = [] {
    std::map<std::string, DateTime> read;
    const std::string stored = Preferences::GetText(kUnlockTimesKey);
    auto parts = Split(stored, ',');
    // The stored text ends in a comma, which leaves an empty last piece.
    std::erase(parts, "");
    for (std::size_t i = 0; i + 1 < parts.size(); i += 2) {
      const auto time = DateTime::Parse(parts[i + 1]);
      // Drops times that cannot be parsed or that lie ahead. A start in the future would make the
      // elapsed time negative and stretch the unlock beyond two days.
      if (time && *time <= GameClock::UtcNow()) read[std::string(parts[i])] = *time;
    }
    return read;
  }();
  return times;
}

void MachineNewTemporaryUnlock::saveDataToPrefs() {
  std::string text;
  for (const auto& [machine, time] : machineNameToTemporaryTestTime()) {
    text += Str(machine, ",", time.ToText("yyyy-MM-dd HH:mm:ss.fff"), ",");
  }
  Preferences::Set(kUnlockTimesKey, text);
  Preferences::Save();
}

bool MachineNewTemporaryUnlock::isTemporaryTimeExpired(const std::string& machine) {
  const auto& times = machineNameToTemporaryTestTime();
  const auto unlocked = times.find(machine);
  // A machine without an entry counts as not expired, so false does not prove that it is unlocked.
  // At exactly two days the time is up.
  return unlocked != times.end() && GameClock::UtcNow() - unlocked->second >= temporaryFreeTime;
}

void MachineNewTemporaryUnlock::slowUpdate() {
  // Started 5 hours ago, this leaves 1 day and 19 hours, shown as "1 : 19 : 00 : 00".
  const TimeSpan left = temporaryFreeTime - (GameClock::UtcNow() - startedTime);
  if (left > TimeSpan()) {
    return unlockedTime->SetText(
        Format("{0} : {1:00} : {2:00} : {3:00}",
               {left.Days(), left.Hours(), left.Minutes(), left.Seconds()}));
  }
  // Otherwise each further tick would lock the machine again.
  if (auto* frameSkipper = Get<FrameSkipper>()) frameSkipper->Destroy();
  lockMachine();
}

void MachineNewTemporaryUnlock::lockMachine() {
  if (auto* lobby = MachineStateManager_03::Instance()) lobby->OnCheckMachineButtonStates();
  NotificationCenter::PostNotification(nullptr, kDataReady);
}

/*
 * Brings the player to a machine asked for by name. ShowScene decides whether it can open now, has
 * to be downloaded first or is not available; to open it, a ShowSceneTrigger is put into the
 * window queue, which launches the machine when its turn comes. Apart from this, promotional
 * unlocks are kept in the preferences as a JSON object from machine name to time.
 */
#include "game/lobby/links/ShowSceneManager.h"

#include "core/DateTime.h"
#include "core/Json.h"
#include "core/Log.h"
#include "game/app/time/GameClock.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/content/MachineLoader.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/storage/DaysAndMoments.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ShowSceneTrigger, Component)

bool ShowSceneManager::ShowScene(const std::string& scene) {
  if (!LevelManager::Instance() || !LevelManager::ContainsLevel(scene)) return false;
  const LevelDefinition* level = LevelManager::getLevelDefinition(scene);
  if (level->downloadOnly && !MachineLoader::MachineLoaded(scene, level->bundleVersion)) {
    // A machine still to be downloaded isn't opened; the lobby only moves to it. Without a lobby
    // the answer is false, so the caller can try again there.
    auto* lobby = MachineStateManager_03::Instance();
    if (lobby) lobby->OverrideCenterOnMachine(scene);
    return lobby != nullptr;
  }
  if (LevelManager::IsMachineTrulyAvailable(level)) {
    // Tournaments that aren't ready cost a warning but don't hold the machine back.
    if (!TryForceIntialization()) {
      Log::Warning("Loading a scene before BYOCTournamentManager has been init");
    }
    ShowSceneWithUI(scene);
  }
  return true;
}

void ShowSceneManager::ShowSceneWithUI(const std::string& scene) {
  auto* trigger =
      ConnectionlessPopupManager::EnableWindow<ShowSceneTrigger>(QConsts::ShowSceneTrigger, true);
  if (trigger) trigger->Setup(scene);
}

bool ShowSceneManager::IsTemporaryUnlockScene(const std::string& sceneName) {
  Json unlocks = Json::Parse(Preferences::GetText(TEMPORARY_UNLOCKED_SCENES, "{}"));
  if (!unlocks.Has(sceneName)) return false;
  const DateTime stored = DateTime::Parse(unlocks[sceneName].AsText()).value_or(DateTime());
  DateTime since = stored;
  Moment::Limit(since);
  // 86400 minutes are 60 days, and exactly 60 days still count as valid.
  const bool isOver = GameClock::UtcNow() - since > TimeSpan::Minutes(UNLOCK_VALID_TIME);
  // Leaves early when nothing has changed, which spares a write to the preferences at each query.
  // Below this, an entry is either dropped as over or stored with its limited time.
  if (!isOver && since == stored) return true;
  if (isOver)
    unlocks.Remove(sceneName);
  else
    unlocks.Set(sceneName, since.ToText());
  Preferences::Set(TEMPORARY_UNLOCKED_SCENES, unlocks.Write());
  Preferences::Save();
  return !isOver;
}

void ShowSceneTrigger::OnEnabled() {
  ShowMachine();
  // The trigger has done its work once the launch is under way, so it closes itself at once.
  SetActive(false);
}

void ShowSceneTrigger::ShowMachine() {
  if (machineName.empty()) return;
  if (auto* lobby = MachineStateManager_03::Instance())
    lobby->RunLaunchLevelSequence(machineName);  // its row may not stand yet
  else
    MachineStateManager_03::LaunchMachineFromAnyScene(machineName);
}

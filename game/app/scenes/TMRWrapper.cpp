/*
 * Settles which scene a request really means, then takes the steps around its load in a fixed
 * order.
 */
#include "game/app/scenes/TMRWrapper.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "runtime/scene/Scenes.h"

std::string TMRWrapper::Resolve(std::string_view scene) {
  const std::vector<std::string>& enabled = AppConfigs::Get().appConfig.EnabledScenes;
  // The fallbacks below read entries 1 and 2, so a shorter list leaves the name as it is.
  if (enabled.size() < 3) return std::string(scene);
  if (std::ranges::count(enabled, scene) && Scenes::Exists(scene)) return std::string(scene);
  // A name that isn't both listed and present falls back: "Shop" gives entry 1, "X_Game" entry 2
  // or its jackpot scene.
  if (!Contains(scene, "_Game")) return enabled[1];
  std::string jackpot = enabled[2] + "_GildmoorJackpot";
  bool isJackpot = SceneSlots::CurrentMachine() == "GildmoorJackpot" && Scenes::Exists(jackpot);
  return isJackpot ? jackpot : enabled[2];
}

void TMRWrapper::LoadLevel(std::string_view scene) {
  std::string name = Resolve(scene);
  SceneSlots::RequestDataFlush();
  // The active scene's name is read before the load, so the timer's title begins with the scene
  // being left.
  SceneSlots::StartLoadTimer(Str(Scenes::ActiveName(), " -> ", name));
  GameLevelLoadLogic::Execute(name);
  SceneSlots::CloseWindows();
  Scenes::Load(name);
  GameLevelLoadLogic::ExecuteAfter(name);
}

void TMRWrapper::QuitLevel(const std::string& scene) {
  GameLevelLoadLogic::ExecuteAfterUnload(scene);
}

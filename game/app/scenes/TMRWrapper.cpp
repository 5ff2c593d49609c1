#include "game/app/scenes/TMRWrapper.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "runtime/scene/Scenes.h"

std::string TMRWrapper::Resolve(std::string_view scene) {
  const std::vector<std::string>& enabled = AppConfigs::Get().appConfig.EnabledScenes;
  if (enabled.size() < 3 || std::count(enabled.begin(), enabled.end(), scene)) {
    return std::string(scene);
  }
  if (!Contains(scene, "_Game")) return enabled[1];
  bool jackpot = SceneSlots::CurrentMachine() == "GildmoorJackpot";
  return enabled[2] + (jackpot ? "_GildmoorJackpot" : "");
}

void TMRWrapper::LoadLevel(std::string_view scene) {
  std::string name = Resolve(scene);
  SceneSlots::RequestDataFlush();
  GameLevelLoadLogic::Execute(name);
  SceneSlots::CloseWindows();
  Scenes::Load(name);
  GameLevelLoadLogic::ExecuteAfter(name);
}

void TMRWrapper::QuitLevel(const std::string& scene) {
  GameLevelLoadLogic::ExecuteAfterUnload(scene);
}

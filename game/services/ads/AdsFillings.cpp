// What the adverts learn of the machine, the windows and the catalogue.
#include <algorithm>

#include "game/ads/AdsSlots.h"
#include "game/ads/AdsUIController.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/WindowStack.h"
#include "platform/ads/AdNetwork.h"

namespace {

bool IsSpecial(SpinType type) {
  return type == SpinType::FREESPIN || type == SpinType::BONUS || type == SpinType::RESPIN;
}

// True only when nothing more is to come from the last spin: the reels are idle, no feature is
// next, and no bonus, respin or free spins are running. Without a machine or reels the answer is
// false, so callers hold back.
bool IsSpinReallyOver() {
  SlotsEngine& engine = *SlotsEngine::Instance();
  ReelsManager* reels = ReelsManager::Instance();
  if (!engine.machine() || !reels || reels->GetSpinState() != ReelsSpinState::Idle) return false;
  // A scene without FreeSpinUI counts as having free spins disabled, which doesn't stand in the
  // way of a yes.
  FreeSpinStatus freeSpins =
      FreeSpinUI::Instance() ? FreeSpinUI::Instance()->status() : FreeSpinStatus::Disabled;
  return !IsFeatureNext() && engine.machine()->spinType != SpinType::BONUS &&
         !engine.HasState(SlotsEngineState::RESPIN) &&
         (freeSpins == FreeSpinStatus::Disabled || freeSpins == FreeSpinStatus::Ended);
}

// The overlay is known by its name, so adding and removing have to use the same one.
void HoldSpins(bool hold) {
  SlotsEngine* engine = SlotsEngine::Instance();
  hold ? engine->AddOverlay("Advert") : engine->RemoveOverlay("Advert");
}

// Searches the whole stack, not just the top window. The match is by class name, so renaming
// either class would end it without an error.
bool IsWheelOrRatingOpen() {
  return std::ranges::any_of(WindowStack::FromTop(), [](const Object* window) {
    return std::ranges::any_of(window->Components(), [](const auto& component) {
      std::string name = component->ClassName();
      return name == "BonusWheelWindowV2" || name == "ReviewPromptWindow";
    });
  });
}

// Only those that the player could go to at once.
std::vector<AdSubject> MachinesToPraise() {
  std::vector<AdSubject> subjects;
  for (const LevelDefinition* level : LevelManager::Instance()->GetTruelyAvailableMachines()) {
    // In a machine, the one being played is left out, as the player is already there. In the lobby
    // none is left out.
    if (GameLevelLoadLogic::InGame() && level == LevelManager::CurrentLevel()) continue;
    subjects.push_back({MachineFolder(level->levelName), level->hint, level->machineLevelColor});
  }
  return subjects;
}

}  // namespace

FILL_SLOTS {
  AdsSlots::IsSpecialSpin = [] {
    // Fetched at each call, as there may be no machine; then the answer is no.
    MachineFront* machine = SlotsEngine::Instance()->machine();
    return machine && IsSpecial(machine->spinType);
  };
  AdsSlots::IsSpecialSpinNext = [] {
    MachineFront* machine = SlotsEngine::Instance()->machine();
    return machine && IsSpecial(machine->NextToken());
  };
  AdsSlots::IsSpinReallyOver = IsSpinReallyOver;
  AdsSlots::CancelAutoSpin = [] { SceneSlots::CancelAutoSpin(); };
  AdsSlots::HoldSpins = HoldSpins;
  AdsSlots::ShowBetweenSpins = [](void (*show)()) {
    // The wait may outlast the visit to the machine, so InGame is asked again when the moment
    // comes, and the advert is dropped if the player has left.
    AdsUIController::Instance()->Start(ShowBetweenSpins([show] {
      if (GameLevelLoadLogic::InGame()) show();
    }));
  };
  AtRestSlots::IsPlayCovered.Add(BonusVideoController::IsAnswering);
  AdsSlots::IsBlockingWindowOpen.Add(IsWheelOrRatingOpen);
  AdNetwork::Subjects = MachinesToPraise;
}

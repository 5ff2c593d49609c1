#include "game/lobby/flow/TransitionUI.h"

#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineButton.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "runtime/draw/Art.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(TransitionUI, Component)
void TransitionUI::Describe(ClassTable<TransitionUI>& t) {
  t.Field("scenery", &TransitionUI::scenery).Field("hero", &TransitionUI::hero);
  t.Field("curtain", &TransitionUI::curtain).Field("machineStats", &TransitionUI::machineStats);
  t.Field("exitButton", &TransitionUI::exitButton).Field("playButton", &TransitionUI::playButton);
  t.Field("loadingGraphic", &TransitionUI::loadingGraphic);
  t.Field("title", &TransitionUI::title).Field("lines", &TransitionUI::lines);
  t.Field("hint", &TransitionUI::hint);
  t.Call("OnLevelLoadingSoon", &TransitionUI::OnLevelLoadingSoon);
  t.Call("OnMenuLoadingSoon", &TransitionUI::OnMenuLoadingSoon);
  t.Call("OnOtherLevelLoadingSoon", &TransitionUI::OnOtherLevelLoadingSoon);
  t.Call("OnClubsLoading", &TransitionUI::OnClubsLoading);
  t.Call("OnReelsInitialized", &TransitionUI::SceneIsReady);
  t.Call("OnCarouselReady", &TransitionUI::SceneIsReady);
  t.Call("DeactivateAllTransitions", &TransitionUI::DeactivateAllTransitions);
  t.Call("Play", &TransitionUI::Play).Call("Raise", &TransitionUI::Raise);
}

namespace {
constexpr float kFall = 0.28f, kRise = 0.4f;  // seconds
constexpr float kLongestWait = 3;             // for a scene that never says that it is ready
}  // namespace

void TransitionUI::OnCreated() {
  Owner()->KeepAcrossLoads();
  for (const char* notice : {"OnLevelLoadingSoon", "OnMenuLoadingSoon", "OnOtherLevelLoadingSoon",
                             "OnClubsLoading", "OnReelsInitialized", "OnCarouselReady"}) {
    NotificationCenter::AddObserver(this, notice);
  }
  Scenes::OnLoaded().Add(this, [this](const std::string&) {
    if (isActivated_) CallLater("Raise", kLongestWait);
  });
  curtain->SetActive(false);
}

std::string TransitionUI::SceneryOf(const std::string& machine) {
  return Str("machines/", machine, "/background");
}

void TransitionUI::OnLevelLoadingSoon() { Activate(LevelManager::CurrentLevel(), false); }

void TransitionUI::ShowTransitionInfo(const std::string& machine) {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine);
  if (Instance() && level) Instance()->Activate(level, true);
}

void TransitionUI::Activate(const LevelDefinition* machine, bool asInfo) {
  CancelCalls();
  machine_ = machine ? machine->levelName : "";
  SetActivated(!asInfo);
  scenery->SetPicture(machine ? SceneryOf(machine_) : "lobby/hall");
  machineStats->SetActive(machine != nullptr);
  if (machine) ShowStats(*machine);
  exitButton->SetActive(asInfo);
  playButton->SetActive(asInfo);
  loadingGraphic->SetActive(!asInfo);
  if (!curtain->IsActive()) {
    curtain->SetActive(true);
    Tween::Alpha(curtain, 0, 0).Complete();
  }
  Tween::Kill(curtain);
  Tween::Alpha(curtain, 1, kFall);
}

// Behind the curtain no key leads back.
void TransitionUI::SetActivated(bool activated) {
  if (std::exchange(isActivated_, activated) == activated) return;
  NotificationCenter::PostNotification(this, "OnTransitionToggle");
}

void TransitionUI::ShowStats(const LevelDefinition& machine) {
  hero->SetPicture(machine.Picture("hero"));
  title->SetText(ToUpper(Localization::Localize(machine.levelName, machine.Title())));
  auto rules = SlotMachine::CreateMachine(machine.machineType);
  if (rules && !rules->paytableLineInfo.empty()) {
    lines->SetText(rules->paytableLineInfo.front().header);
  }
  hint->SetText(Localization::Localize(machine.levelName + "_hint", machine.hint));
}

void TransitionUI::Play() {
  auto* lobby = MachineStateManager_03::Instance();
  MachineDisplayRoot_03* display = lobby ? lobby->GetAMachineForLevel(machine_) : nullptr;
  DeactivateAllTransitions();  // a locked machine answers on its poster
  if (auto* button = display ? display->Get<MachineButton>() : nullptr) button->FireAction();
}

void TransitionUI::SceneIsReady() {
  if (isActivated_) Start(RaiseWhenDrawn());
}

Routine TransitionUI::RaiseWhenDrawn() {
  auto drawn = [] { return Art::Waiting() == 0; };
  co_await Until(drawn);
  if (isActivated_) Raise();  // unless it took too long
}

void TransitionUI::Raise() {
  CancelCalls();
  SetActivated(false);
  DeactivateAllTransitions();
}

void TransitionUI::DeactivateAllTransitions() {
  if (isActivated_) return;
  Tween::Kill(curtain);
  Tween::Alpha(curtain, 0, kRise).OnComplete(this, [this] { curtain->SetActive(false); });
}

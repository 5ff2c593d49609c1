#include "game/machine_screens/base/HudDisplays.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/LobbySlots.h"
#include "game/player/Game.h"
#include "game/player/Neighbours.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(JackPotLevelsUIController, Component)
REGISTER_COMPONENT(ZovevezIziruraCashBack, Component)
REGISTER_COMPONENT(ToggleBasedOnGameEvent, Component)

// --- jackpot levels

void JackPotLevelsUIController::Describe(ClassTable<JackPotLevelsUIController>& t) {
  using Display = JackPotLevelsUIController;
  t.Field("starLevels", &Display::starLevels).Field("moneyLevels", &Display::moneyLevels);
  t.Field("jewelLevels", &Display::jewelLevels).Field("pot", &Display::pot);
  t.Field("levelColors", &Display::levelColors);
  t.Field("refreshOnEnable", &Display::refreshOnEnable);
}

void JackPotLevelsUIController::OnEnabled() {
  if (refreshOnEnable) refreshUI();
}

void JackPotLevelsUIController::refreshUI(int setTolevel) {
  constexpr int kGroup = 5;
  int level = setTolevel < 0 ? Game::CurrentJackpotLevelIndex() : setTolevel;
  if (std::exchange(previousLevel_, level) == level) return;
  for (const auto* markers : {&starLevels, &moneyLevels, &jewelLevels}) {
    int last = static_cast<int>(markers->size()) - 1, shown = std::min(level % kGroup, last);
    for (int i = 0; i <= last; ++i) {
      if (Object* marker = (*markers)[i]) marker->SetActive(i == shown);
    }
  }
  std::size_t group = level / kGroup;
  if (pot && group < levelColors.size()) pot->colour = levelColors[group];
}

// --- cash back

void ZovevezIziruraCashBack::Describe(ClassTable<ZovevezIziruraCashBack>& t) {
  t.Field("textLabel", &ZovevezIziruraCashBack::textLabel);
  t.Field("flyingUI", &ZovevezIziruraCashBack::flyingUI);
  t.Call("AnimationEnd", &ZovevezIziruraCashBack::AnimationEnd);
  t.Call("OnSlotsEngine_SpinEnded", &ZovevezIziruraCashBack::OnSlotsEngine_SpinEnded);
}

void ZovevezIziruraCashBack::OnStart() {
  const SlotMachine* machine = SlotsEngine::Instance()->machine();
  if (!machine || machine->type != MachineType::ZovevezIzirura) return;
  NotificationCenter::AddObserver(this, "OnSlotsEngine_SpinEnded");
}

void ZovevezIziruraCashBack::OnSlotsEngine_SpinEnded() {
  const Decimal& amount = PlayedMachine().minigameHitCreditValue;
  if (amount.Sign() <= 0) return;
  textLabel->SetText(FormatNumber(amount, Game::numberFormatInt));
  flyingUI->SetActive(true);
}

void ZovevezIziruraCashBack::AnimationEnd() {
  NotificationCenter::PostNotification(this, "UpdatePlayerStats");
}

// --- adventure mode

void ToggleBasedOnGameEvent::Describe(ClassTable<ToggleBasedOnGameEvent>& t) {
  t.Field("defaultState", &ToggleBasedOnGameEvent::defaultState);
  t.Field("stateWhenAdventureModeActive", &ToggleBasedOnGameEvent::stateWhenAdventureModeActive);
}

void ToggleBasedOnGameEvent::OnEnabled() {
  bool isAdventure = LobbySlots::IsAdventureMachine(MachineSlots::currentLevelName());
  SetActive(isAdventure ? stateWhenAdventureModeActive : defaultState);
}

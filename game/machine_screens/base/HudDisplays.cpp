#include "game/machine_screens/base/HudDisplays.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/lobby/LobbySlots.h"
#include "game/player/Game.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerSlots.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(ZovevezIziruraCashBack, Component)
REGISTER_COMPONENT(ToggleBasedOnGameEvent, Component)

// --- cash back

void ZovevezIziruraCashBack::Describe(ClassTable<ZovevezIziruraCashBack>& t) {
  t.Field("textLabel", &ZovevezIziruraCashBack::textLabel);
  t.Field("flyingUI", &ZovevezIziruraCashBack::flyingUI);
  t.Call("AnimationEnd", &ZovevezIziruraCashBack::AnimationEnd);
  t.Call(kSlotsEngineSpinEnded, &ZovevezIziruraCashBack::OnSlotsEngine_SpinEnded);
}

void ZovevezIziruraCashBack::OnStart() {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  if (!machine || machine->type != MachineType::ZovevezIzirura) return;
  NotificationCenter::AddObserver(this, kSlotsEngineSpinEnded);
}

void ZovevezIziruraCashBack::OnSlotsEngine_SpinEnded() {
  const Decimal& amount = PlayedMachine().minigameHitCreditValue;
  if (amount.Sign() <= 0) return;
  textLabel->SetText(FormatNumber(amount, Game::numberFormatInt));
  flyingUI->SetActive(true);
}

void ZovevezIziruraCashBack::AnimationEnd() {
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

// --- adventure mode

void ToggleBasedOnGameEvent::Describe(ClassTable<ToggleBasedOnGameEvent>& t) {
  t.Field("defaultState", &ToggleBasedOnGameEvent::defaultState);
  t.Field("stateWhenAdventureModeActive", &ToggleBasedOnGameEvent::stateWhenAdventureModeActive);
}

void ToggleBasedOnGameEvent::OnEnabled() {
  SetActive(LobbySlots::IsAdventureRunning() ? stateWhenAdventureModeActive : defaultState);
}

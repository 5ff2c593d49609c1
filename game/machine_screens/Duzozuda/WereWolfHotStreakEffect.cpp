#include "game/machine_screens/Duzozuda/WereWolfHotStreakEffect.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/machine_screens/base/HeldSymbols.h"
#include "game/machines/progress/WerewolfSlotMachine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/draw/Art.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(WereWolfHotStreakEffect, BaseMachineAnimationEffects)

void WereWolfHotStreakEffect::Describe(ClassTable<WereWolfHotStreakEffect>& t) {
  using Self = WereWolfHotStreakEffect;
  t.Field("warmingRoot", &Self::warmingRoot).Field("hotStreakRoot", &Self::hotStreakRoot);
  t.Field("fireSpinsRoot", &Self::fireSpinsRoot).Field("fireBG", &Self::fireBG);
  t.Field("fires", &Self::fires).Field("magics", &Self::magics);
  t.Field("winningsLabel", &Self::winningsLabel).Field("fireTemplate", &Self::fireTemplate);
}

bool WereWolfHotStreakEffect::IsMagic() {
  return PlayedMachine().type == MachineType::Zurevizi2 ||
         MachineLook::Current().levelName == "VezozaroVeduriv";
}

void WereWolfHotStreakEffect::Init() {
  werewolfMachine = dynamic_cast<WerewolfSlotMachine*>(&PlayedMachine());
  if (!werewolfMachine) return;
  ReelsManager::Instance()->onPostspinAnims.Add(this, [this] { OnSpinEndedEarly(); });
  for (Object* fire : fires) fire->SetActive(!IsMagic());
  for (Object* magic : magics) magic->SetActive(IsMagic());
  fireBG->SetActive(MachineLook::Current().useBGffects);
  if (MachineLook::Current().useBackgroundEffects) SetupFireBackground();
}

void WereWolfHotStreakEffect::SetupFireBackground() {
  const std::vector<Object*> tagged = Scenes::FindAllTag("ReelBG");
  if (tagged.size() != 1) {
    return Log::Error(Str("WereWolfHotStreak.SetupFireBackground(): ",
                          tagged.empty()
                              ? "Could not find game scene background (should be tagged 'ReelsBG')"
                              : "Found more than one object tagged as 'ReelsBG'!"));
  }
  machineBackground = tagged.front();
  fireBackground = Template::Make(fireTemplate, machineBackground->Parent());
  if (!fireBackground) return;
  fireBackground->SetLayer(machineBackground->Layer(), true);
  Art::PrepareLater({MachineLook::Current().Picture("background_Streak")});
}

void WereWolfHotStreakEffect::OnSpinEndedEarly() {
  if (werewolfMachine->hotStreak) {
    StartHotStreak();
  } else if (werewolfMachine->locksBet) {
    StartWarming();
  } else {
    StopHotStreak();
  }
}

void WereWolfHotStreakEffect::Enter(HotStreakState mood, const SoundClip& sound) {
  state = mood;
  HoldBet(mood != HotStreakState::Off);
  warmingRoot->SetActive(mood == HotStreakState::Warming);
  hotStreakRoot->SetActive(mood == HotStreakState::HotStreak);
  if (mood == HotStreakState::HotStreak) fireSpinsRoot->SetActive(true);
  SlotsSoundManager::PlaySFX(sound, {.delay = 0.3f});
}

void WereWolfHotStreakEffect::StartWarming() {
  if (state != HotStreakState::Off) return;
  Enter(HotStreakState::Warming, SlotsSoundManager::controls().betLockedWarm);
  ReelsManager::Instance()->AddExtraWaitTimeAfterResults(0.8f);
}

// Without warming, too: a streak may be played again, or find the bet locked already.
void WereWolfHotStreakEffect::StartHotStreak() {
  if (state == HotStreakState::HotStreak) return;
  Enter(HotStreakState::HotStreak, SlotsSoundManager::controls().betLockedFire);
  winningsLabel->FinishAt(0);
  FreeSpinUI::Instance()->PlayFreeSpinMusic();
  ReelsManager::Instance()->AddExtraWaitTimeAfterResults(3);
  ShowFireBackground(true);
}

// The result follows when this last respin is paid; the reel handler asks for it.
void WereWolfHotStreakEffect::StopHotStreak() {
  if (state == HotStreakState::Off) return;
  Enter(HotStreakState::Off, SlotsSoundManager::controls().betUnlocked);
  SlotsSoundManager::PlayConnection(MachineLook::Current().levelName);
  GameControlUI::Instance()->LockStatusBar(ControlsType::TopStatusBar, false);
  GameControlUI::Instance()->ShowStatusBar(ControlsType::TopStatusBar);
  ShowFireBackground(false);
}

// Whichever of the two backgrounds can't be seen isn't drawn.
void WereWolfHotStreakEffect::ShowFireBackground(bool show) {
  if (!fireBackground) return;
  machineBackground->SetActive(true);
  fireBackground->SetActive(true);
  auto* fire = fireBackground->Get<Sprite>();
  Tween::Kill(fire);
  Tween::Alpha(fire, show ? 1 : 0, show ? 2.5f : 0.7f).OnComplete(this, [this, show] {
    (show ? machineBackground : fireBackground)->SetActive(false);
  });
}

void WereWolfHotStreakEffect::OnPlayerWin(const Notification&) {
  Stop(updating_);
  updating_ = Start(UpdateTotal());
}

Routine WereWolfHotStreakEffect::UpdateTotal() {
  co_await Seconds(0.35f);
  if (fireSpinsRoot->IsActive()) winningsLabel->SetText(werewolfMachine->totalFreespinPayout);
}

// Until then it counts what the last respin has won.
void WereWolfHotStreakEffect::OnFreeSpinsEnd(const Notification&) {
  fireSpinsRoot->SetActive(false);
}

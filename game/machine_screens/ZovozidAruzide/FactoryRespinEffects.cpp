#include "game/machine_screens/ZovozidAruzide/FactoryRespinEffects.h"

#include <vector>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

static constexpr Notice<> kShowRespinCounter{"ShowRespinCounter"};

REGISTER_COMPONENT(ZovozidAruzideFreeSpinEffect, Component)
REGISTER_COMPONENT(RivOrerereFreeSpinEffect, ZovozidAruzideFreeSpinEffect)

void ZovozidAruzideFreeSpinEffect::Describe(ClassTable<ZovozidAruzideFreeSpinEffect>& t) {
  using Self = ZovozidAruzideFreeSpinEffect;
  t.Field("effectRoot", &Self::effectRoot).Field("animGroup", &Self::animGroup);
  t.Field("replayableAnimation", &Self::replayableAnimation);
  t.Field("respinDelay", &Self::respinDelay);
  t.Call("DisableAnimGroup", &Self::DisableAnimGroup).Call(kSpinEnded, &Self::OnSpinEnded);
}

void ZovozidAruzideFreeSpinEffect::OnCreated() {
  NotificationCenter::AddObserver(this, kSpinEnded);
}

void ZovozidAruzideFreeSpinEffect::OnSpinEnded() {
  if (PlayedMachine().NextToken() != SpinType::RESPIN) return HideEffect();
  if (PlayedMachine().spinType == SpinType::RESPIN && !replayableAnimation) return;
  OnRespinsWon();
  ReelsManager::Instance()->AddExtraWaitTimeAfterResults(respinDelay);
}

void ZovozidAruzideFreeSpinEffect::ShowEffect() {
  if (effectRoot->IsOn() && !replayableAnimation) return;
  Stop(ending_);
  animGroup->SetActive(false);  // so that its clip starts anew
  effectRoot->SetActive(true);
  animGroup->SetActive(true);
  SlotsSoundManager::PlaySound(SlotsSoundManager::GetMachineSound(MachineSoundNormalType::respin),
                               "UI");
}

void ZovozidAruzideFreeSpinEffect::HideEffect() {
  Stop(ending_);
  effectRoot->SetActive(false);
}

void ZovozidAruzideFreeSpinEffect::DisableAnimGroup() { ending_ = Start(EndAnnouncement()); }

Routine ZovozidAruzideFreeSpinEffect::EndAnnouncement() {
  NotificationCenter::PostNotification(this, kShowRespinCounter);
  co_await Seconds(0.6f);
  animGroup->SetActive(false);
}

namespace {

int RespinsLeft() { return PlayedMachine().GetTokenCount(SpinType::RESPIN); }

class TarvossenFreeSpinEffect : public ZovozidAruzideFreeSpinEffect {};
class DariZazidOduziFreeSpinEffect : public ZovozidAruzideFreeSpinEffect {};

// Tells how often the win is played again.
class ZezevidarIzivuzFreeSpinEffect : public ZovozidAruzideFreeSpinEffect {
 public:
  static void Describe(ClassTable<ZezevidarIzivuzFreeSpinEffect>& t) {
    t.Field("multiplierLabel", &ZezevidarIzivuzFreeSpinEffect::multiplierLabel);
  }
  std::vector<Ref<Label>> multiplierLabel;

 private:
  void OnRespinsWon() override {
    ShowEffect();
    for (Label* label : multiplierLabel) label->SetText(Str(RespinsLeft(), "X"));
  }
};

// The respins that are still to come, from the end of their announcement on. Only the games that
// can win several at once have one.
class RivOrerereRespinCounter : public Component {
 public:
  static void Describe(ClassTable<RivOrerereRespinCounter>& t) {
    using Self = RivOrerereRespinCounter;
    t.Field("respinCountLabel", &Self::respinCountLabel).Field("objectToggle", &Self::objectToggle);
    t.Field("lastRespin", &Self::lastRespin);
    t.Call(kSpinStarted, &Self::SetLabel).Call(kSpinEnded, &Self::OnSpinEnded);
    t.Call(kShowRespinCounter, &Self::ShowRespinCounter);
  }
  Ref<Label> respinCountLabel;
  Ref<Object> objectToggle;
  Ref<Object> lastRespin;  // in place of the count, when none is left

  void OnCreated() override {
    NotificationCenter::AddObserver(this, {kSpinStarted, kSpinEnded, kShowRespinCounter});
  }

 private:
  void ShowRespinCounter() {
    objectToggle->SetActive(true);
    SetLabel();
  }
  void OnSpinEnded() {
    SetLabel();
    if (RespinsLeft() == 0) objectToggle->SetActive(false);
  }
  void SetLabel() {
    respinCountLabel->SetActive(RespinsLeft() > 0);
    lastRespin->SetActive(RespinsLeft() == 0);
    respinCountLabel->SetText(Str(RespinsLeft()));
  }
};

}  // namespace

REGISTER_COMPONENT(TarvossenFreeSpinEffect, ZovozidAruzideFreeSpinEffect)
REGISTER_COMPONENT(DariZazidOduziFreeSpinEffect, ZovozidAruzideFreeSpinEffect)
REGISTER_COMPONENT(ZezevidarIzivuzFreeSpinEffect, ZovozidAruzideFreeSpinEffect)
REGISTER_COMPONENT(RivOrerereRespinCounter, Component)

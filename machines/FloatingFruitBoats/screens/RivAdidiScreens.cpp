// Floating Fruit Boats
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/PlayerNotices.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/FloatingFruitBoats/RivAdidiSlotMachine.h"
#include "machines/FloatingFruitBoats/screens/RivAdidiAllPayoutEffect.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Music.h"
#include "runtime/widgets/Label.h"

// --- nine of a kind

REGISTER_COMPONENT(RivAdidiAllPayoutEffect, Component)
void RivAdidiAllPayoutEffect::Describe(ClassTable<RivAdidiAllPayoutEffect>& t) {
  using Self = RivAdidiAllPayoutEffect;
  t.Field("payoutTypeLabel", &Self::payoutTypeLabel);
  t.Field("payoutMuliplierLabel", &Self::payoutMuliplierLabel);
  t.Field("payoutFallingCoins", &Self::payoutFallingCoins);
  t.Field("payoutTweenAwayPos", &Self::payoutTweenAwayPos).Field("payoutShine", &Self::payoutShine);
  t.Call("PayoutEffectEnd", &Self::PayoutEffectEnd).Call("PayoutEnd", &Self::PayoutEnd);
  t.Call("PayoutTweenAway", &Self::PayoutTweenAway);
}

void RivAdidiAllPayoutEffect::OnEnabled() {
  const SlotsEngine* engine = SlotsEngine::Instance();
  const auto* machine = engine ? dynamic_cast<RivAdidiSlotMachine*>(engine->machine()) : nullptr;
  const Symbol similar = machine ? machine->GetSymbolSimilar() : Symbol();
  if (!similar) return SetActive(false);
  const Symbol family = machine->specialFamilies[similar];
  payoutTypeLabel->SetText(family == "ab"   ? Localization::Get("allbars_upper")
                           : family == "af" ? Localization::Get("alltreasures_upper")
                                            : Localization::Get("allsevens_upper"));
  payoutMuliplierLabel->SetText(Str(machine->GridPay(similar), "x"));
  payoutFallingCoins->SetActive(false);
  payoutTweenAwayPos->Owner()->SetPosition(Vec2{});
}

void RivAdidiAllPayoutEffect::PayoutEffectEnd() {
  payoutShine->Restart(true);
  payoutFallingCoins->SetActive(true);
  CallLater("PayoutTweenAway", PAYOUT_EFFECT_END);
}

void RivAdidiAllPayoutEffect::PayoutTweenAway() {
  payoutTweenAwayPos->Restart(true);
  payoutShine->Restart(false);
}

void RivAdidiAllPayoutEffect::PayoutEnd() {
  if (!PlayedMachine().bigWin) NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  SetActive(false);
}

// --- the streak of respins

// A banner calls it; the flames beside the reels and its music stay for as long as it lasts.
class RivAdidiHotStreakUI : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<RivAdidiHotStreakUI>& t) {
    using Self = RivAdidiHotStreakUI;
    t.Field("hotStreakGroup", &Self::hotStreakGroup).Field("readingTime", &Self::readingTime);
  }
  Ref<Object> hotStreakGroup;
  float readingTime = 1.5f;  // that the first respin waits

 private:
  void OnSpinEnded(const Notification&) override {
    using enum MachineSoundNormalType;
    const bool goesOn = dynamic_cast<RivAdidiSlotMachine&>(PlayedMachine()).respinTriggered;
    if (goesOn == hotStreakGroup->IsOn()) return;
    hotStreakGroup->SetActive(goesOn);
    if (goesOn) {
      SlotsSoundManager::PlayMachineSound(freeSpinsMusic, true);
      ReelsManager::Instance()->AddExtraWaitTimeAfterResults(readingTime);
    } else if (!SlotsSoundManager::PlayMachineSound(backgroundMusic, true)) {
      Music::Stop();
    }
  }
};
REGISTER_COMPONENT(RivAdidiHotStreakUI, BaseMachineAnimationEffects)

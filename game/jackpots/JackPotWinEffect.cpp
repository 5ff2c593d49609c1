// The windows of a jackpot that was won: the amount counts up under running lights.
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/player/PlayerNotices.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"

namespace {

class JackPotWinEffect : public Component {
 public:
  static void Describe(ClassTable<JackPotWinEffect>& t) {
    using Self = JackPotWinEffect;
    t.Field("lightEffects", &Self::lightEffects).Field("coinLabel", &Self::coinLabel);
    t.Field("countDuration", &Self::countDuration);
    t.Field("finalResultsDuration", &Self::finalResultsDuration);
  }
  Ref<LightEffects> lightEffects;
  Ref<CountUpLabel> coinLabel;
  float countDuration = 5, finalResultsDuration = 1.5f;

  void OnCreated() override {
    coinLabel->onCountUpComplete.Add(this, [this] { OnCounted(); });
  }
  void OnEnabled() override { Start(Play(ProgressiveJackpot::ClaimedTotalValue)); }
  void OnDisabled() override {
    countUpSound_.Stop();
    lightEffects->ForceStopAllAnimations();
  }

 private:
  Routine Play(Decimal target) {
    coinLabel->UpdateCoinLabel(0);
    co_await NextFrame();  // all parts are awake
    lightEffects->Idle1();
    countUpSound_ =
        SlotsSoundManager::PlaySFX(SlotsSoundManager::wins().bigWinCountUp, {.loop = true});
    coinLabel->countDuration = countDuration;
    coinLabel->SetText(target, 0);
    co_await Seconds(countDuration + finalResultsDuration);
    SetActive(false);
    NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  }

  void OnCounted() {
    Tween::PunchPosition(coinLabel->Owner(), {0, 10, 0}, 0.5f);
    if (SlotsSoundManager::wins().bigWinCountUp.empty()) return;
    countUpSound_.Stop();
    SlotsSoundManager::PlaySound(SlotsSoundManager::wins().bigWinSound, "UI");
  }

  SoundHandle countUpSound_;
};

// Windows are found by their class, and these have looks of their own.
class JackPotWinEffectMega : public JackPotWinEffect {};
class JackPotWinEffectEpic : public JackPotWinEffect {};

// Keeps their place in the queue.
class JackpotWrapper : public Component {
 public:
  JackpotTier currentJackpotType = JackpotTier::Standard;

  void OnEnabled() override {
    ConnectionlessPopupManager::EnableWindow(
        currentJackpotType == JackpotTier::Mega   ? "JackPotWinEffectMega"
        : currentJackpotType == JackpotTier::Epic ? "JackPotWinEffectEpic"
                                                  : "JackPotWinEffect",
        128, true);
    SetActive(false);
  }
};

}  // namespace

REGISTER_COMPONENT(JackPotWinEffect, Component)
REGISTER_COMPONENT(JackPotWinEffectMega, JackPotWinEffect)
REGISTER_COMPONENT(JackPotWinEffectEpic, JackPotWinEffect)
REGISTER_COMPONENT(JackpotWrapper, Component)

FILL_SLOTS {
  ProgressiveJackpotSlots::ShowWin = [](JackpotTier tier) {
    auto* wrapper =
        dynamic_cast<JackpotWrapper*>(ConnectionlessPopupManager::GetWindow("JackpotWrapper"));
    if (!wrapper) return;
    wrapper->currentJackpotType = tier;
    ConnectionlessPopupManager::EnableWindow("JackpotWrapper", 128, true);
  };
}

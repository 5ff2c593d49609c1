// The windows of a jackpot that was won: the amount counts up under running lights.
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/player/PlayerNotices.h"
#include "game/reels/celebrations/BigWinEffect.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Panel.h"

namespace {

// A showing runs by itself: OnEnabled starts Play, which counts, fades out and switches the window
// off. The label calls OnCounted when it reaches the amount, while Play goes by its own clock.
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
    // Added once at creation. In OnEnabled each further showing would add another handler, and the
    // punch and the sound would come several times.
    coinLabel->onCountUpComplete.Add(this, [this] { OnCounted(); });
  }
  void OnEnabled() override {
    Get<Panel>()->SetAlpha(0);
    Tween::Alpha(Get<Panel>(), 1, 0.2f);
    Start(Play(PlayedMachine().jackpotCreditValue));
  }
  void OnDisabled() override {
    // The sound loops, so a window switched off in the middle of the count has to end it here.
    countUpSound_.Stop();
    lightEffects->ForceStopAllAnimations();
  }

 private:
  Routine Play(Decimal target) {
    // Takes away the amount of the last win before the panel has faded in.
    coinLabel->UpdateCoinLabel(0);
    co_await NextFrame();  // all parts are awake
    lightEffects->Idle1();
    countUpSound_ =
        SlotsSoundManager::PlaySFX(SlotsSoundManager::wins().bigWinCountUp, {.loop = true});
    // Set before SetText, which hands over the amount to count to.
    coinLabel->countDuration = countDuration;
    coinLabel->SetText(target, 0);
    constexpr float kFade = 0.4f;
    // The fade is part of the time for the result. With 5 and 1.5 seconds it waits 6.1 and then
    // fades for 0.4.
    co_await Seconds(countDuration + finalResultsDuration - kFade);
    co_await Finished(Tween::Alpha(Get<Panel>(), 0, kFade));
    SetActive(false);
    // Else the balance waits for the coins, which fall now.
    if (!BigWinEffect::showCoinStack()) {
      NotificationCenter::PostNotification(this, kUpdatePlayerStats);
    }
  }

  void OnCounted() {
    Tween::PunchPosition(coinLabel->Owner(), {0, 10, 0}, 0.5f);
    // Without a counting sound the closing one is left out too; the label still jumps.
    if (SlotsSoundManager::wins().bigWinCountUp.empty()) return;
    countUpSound_.Stop();
    SlotsSoundManager::PlaySound(SlotsSoundManager::wins().bigWinSound, "UI");
  }

  SoundHandle countUpSound_;
};

// Windows are found by their class, and these have looks of their own.
class JackPotWinEffectMega : public JackPotWinEffect {};
class JackPotWinEffectEpic : public JackPotWinEffect {};

// Keeps their place in the queue, until the player has seen the symbols that have won.
class JackpotWrapper : public Component {
 public:
  JackpotTier currentJackpotType = JackpotTier::Standard;

  void OnEnabled() override { Start(LoadWindow()); }

 private:
  Routine LoadWindow() {
    co_await Seconds(1.2f);
    // Any tier but Mega and Epic gets the plain window.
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
  // A win counts as shown from the wrapper's 1.2 seconds on, not just once its own window is up.
  ProgressiveJackpotSlots::IsWinShown = [] {
    return Scenes::Find<JackpotWrapper>() || Scenes::Find<JackPotWinEffect>();
  };
  ProgressiveJackpotSlots::ShowWin = [](JackpotTier tier) {
    auto* wrapper =
        dynamic_cast<JackpotWrapper*>(ConnectionlessPopupManager::GetWindow("JackpotWrapper"));
    // No window of that name, or one of another class, means that this win isn't shown.
    if (!wrapper) return;
    // The tier goes in before the window is enabled, because LoadWindow picks the window by it.
    wrapper->currentJackpotType = tier;
    ConnectionlessPopupManager::EnableWindow("JackpotWrapper", 128, true);
  };
}

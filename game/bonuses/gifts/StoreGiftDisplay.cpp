// The store gift where it is collected, and the hint on the way there.
#include <vector>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/time/FrameSkipper.h"
#include "game/bonuses/BonusCountdown.h"
#include "game/bonuses/gifts/StoreGiftManager.h"
#include "game/player/Game.h"
#include "game/store/StoreRootOnDemand.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

// Shows the gift's size with either a countdown or the collect button. UpdateLogic reads all of it
// from StoreGiftManager each time, so no copy here has to be kept in step.
class StoreGiftDisplay : public FrameSkipper {
 public:
  static void Describe(ClassTable<StoreGiftDisplay>& t) {
    using Self = StoreGiftDisplay;
    t.Field("collectButton", &Self::collectButton).Field("tapFlyout", &Self::tapFlyout);
    t.Field("amountLabels", &Self::amountLabels).Field("timerLabel", &Self::timerLabel);
    t.Field("collectCoinsEffectTransform", &Self::collectCoinsEffectTransform);
    t.Call("OnGiftButtonClicked", &Self::OnGiftButtonClicked);
    t.Call("OnCollectButtonClicked", &Self::OnCollectButtonClicked);
    t.Call("HideFlyout", &Self::HideFlyout);
  }

  Ref<Object> collectButton, tapFlyout, collectCoinsEffectTransform;
  std::vector<Ref<Label>> amountLabels;
  Ref<Label> timerLabel;

  void OnEnabled() override {
    HideFlyout();
    UpdateLogic();
  }

  void UpdateLogic() override {
    // The server may answer while the store is open, and a new player's gift is then a larger one.
    const Decimal amount = StoreGiftManager::Instance()->GetCollectAmount();
    for (Label* label : amountLabels) label->SetText(FormatNumber(amount, Game::numberFormatInt));
    timerLabel->SetText(FormatBonusTimeRemaining(StoreGiftManager::GetTimeSpanRemaining()));
    SetReadyToCollect(StoreGiftManager::ReadyToCollect());
  }

 private:
  void SetReadyToCollect(bool ready) {
    timerLabel->SetActive(!ready);
    collectButton->SetActive(ready);
    // The flyout answers a tap that came too early, so it goes as soon as the gift is ready.
    if (ready) HideFlyout();
  }

  void HideFlyout() { tapFlyout->SetActive(false); }

  void OnGiftButtonClicked() {
    StoreGiftManager::ReadyToCollect() ? OnCollectButtonClicked() : tapFlyout->SetActive(true);
  }

  void OnCollectButtonClicked() {
    // HandleCollect moves the next gift ahead, so a second tap ends here. The test also covers a
    // button drawn before the last change.
    if (!StoreGiftManager::ReadyToCollect()) return;
    Sound::Play("gifts/unwrap");
    CoinsEffectsManager::Instance()->PlayEffect(collectCoinsEffectTransform,
                                                StoreViewUI::Instance()->bankPos, true,
                                                StoreRootOnDemand::UseOldStore() ? 3.5f : 2.5f);
    StoreGiftManager::Instance()->HandleCollect();
    // Swaps the button for the countdown at once, without waiting for the next refresh.
    UpdateLogic();
  }
};
REGISTER_COMPONENT(StoreGiftDisplay, FrameSkipper)

class StoreGiftHint : public FrameSkipper {
 public:
  static void Describe(ClassTable<StoreGiftHint>& t) {
    using Self = StoreGiftHint;
    t.Field("displayToControl", &Self::displayToControl);
    t.Field("attentionGettingTween", &Self::attentionGettingTween);
    t.Field("minAttentionIntervalSecs", &Self::minAttentionIntervalSecs);
    t.Field("maxAttentionIntervalSecs", &Self::maxAttentionIntervalSecs);
  }

  Ref<Object> displayToControl;
  Ref<Tweener> attentionGettingTween;
  // Limits in seconds for the random wait between two tweens.
  float minAttentionIntervalSecs = 30, maxAttentionIntervalSecs = 60;

  void UpdateLogic() override {
    // Read before SetActive, because the states before and after tell a hint that has just
    // appeared from one that was there already.
    const bool wasShown = displayToControl->IsOn();
    displayToControl->SetActive(StoreGiftManager::ReadyToCollect());
    // Without a gift nothing more happens. A hint that has just appeared goes on to get its first
    // time, but no tween; one that was there waits for its time, then plays the tween and draws
    // the next. Appearing at second 100 with a draw of 45, it first moves at the first refresh
    // from 145 on.
    if (!displayToControl->IsOn() || (wasShown && Time::Now() < nextAttentionTime)) return;
    if (wasShown) attentionGettingTween->Restart(true);
    nextAttentionTime =
        Time::Now() + Random::Looks().Range(minAttentionIntervalSecs, maxAttentionIntervalSecs);
  }

 private:
  double nextAttentionTime = 0;
};
REGISTER_COMPONENT(StoreGiftHint, FrameSkipper)

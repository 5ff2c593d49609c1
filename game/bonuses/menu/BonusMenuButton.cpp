// The lobby's way to the bonus menu: a jumping coin while something waits, else the time until
// then.
#include "game/app/time/FrameSkipper.h"
#include "game/bonuses/BonusCountdown.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Has two states, ready and counting down, and UpdateLogic chooses between them anew at each call.
// The jump runs as a routine of its own, which jumping_ keeps hold of so that the countdown can
// end it.
class BonusMenuButton : public FrameSkipper {
 public:
  static void Describe(ClassTable<BonusMenuButton>& t) {
    using Self = BonusMenuButton;
    t.Field("bonusReadyGroup", &Self::bonusReadyGroup)
        .Field("countDownGroup", &Self::countDownGroup);
    t.Field("countDownTimer", &Self::countDownTimer).Field("coinSprite", &Self::coinSprite);
    t.Field("raysTexture", &Self::raysTexture).Field("coinJumpDuration", &Self::coinJumpDuration);
    t.Field("coinTopHeight", &Self::coinTopHeight)
        .Field("coinBottomHeight", &Self::coinBottomHeight);
    t.Field("raysBigScale", &Self::raysBigScale).Field("raysSmallScale", &Self::raysSmallScale);
    t.Call("OnSelfClicked", &Self::OnSelfClicked);
  }

  Ref<Object> bonusReadyGroup, countDownGroup, coinSprite, raysTexture;
  Ref<Label> countDownTimer;
  float coinTopHeight = 45, coinBottomHeight = 16, coinJumpDuration = 0.8f;
  float raysBigScale = 1, raysSmallScale = 300.0f / 550;

  void OnEnabled() override { UpdateLogic(); }

  void UpdateLogic() override {
    // Without a controller both groups stay as they were.
    if (!BonusMenuController::Instance()) return;
    const bool ready = BonusMenuController::CheckForAnyReadyBonus();
    bonusReadyGroup->SetActive(ready);
    countDownGroup->SetActive(!ready);
    if (!ready) return SetCountDown();
    // UpdateLogic can run again while a bonus is still waiting. A second loop would pull at the
    // same coin, so one is started only when none is running.
    if (!jumping_.IsRunning()) jumping_ = Start(DoCoinJump());
  }

 private:
  void OnSelfClicked() { BonusMenuController::ShowMenu(); }

  void SetCountDown() {
    countDownTimer->SetText(FormatBonusTimeRemaining(BonusMenuController::GetShortestTimeLeft()));
    // The routine is stopped before the tween is killed, and the coin is set down last. A tween
    // left alive would go on moving the coin after it had been put back.
    Stop(jumping_);
    Tween::Kill(coinSprite);
    coinSprite->SetPosition(Vec2{0, coinBottomHeight});
  }

  Routine DoCoinJump() {
    for (;;) {
      coinSprite->SetPosition(Vec2{0, coinBottomHeight});
      Tween::MoveY(coinSprite, coinTopHeight, coinJumpDuration).Ease(Ease::CubicOut);
      Tween::Scale(raysTexture, raysBigScale, coinJumpDuration).Ease(Ease::CubicOut);
      co_await Seconds(coinJumpDuration);
      Tween::MoveY(coinSprite, coinBottomHeight, coinJumpDuration).Ease(Ease::CubicIn);
      Tween::Scale(raysTexture, raysSmallScale, coinJumpDuration).Ease(Ease::CubicIn);
      // Twice the duration covers the fall and an equally long rest. With the default of 0.8
      // seconds, a round is 0.8 up, 0.8 down and 0.8 still, 2.4 in all.
      co_await Seconds(2 * coinJumpDuration);
    }
  }

  RoutineHandle jumping_;
};
REGISTER_COMPONENT(BonusMenuButton, FrameSkipper)

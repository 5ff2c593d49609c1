/*
 * Shows the three sevens and, after the cards, the prize, in one window that is used for both
 * visits. Init or ReturnFromMiniGame sets the state, and OnEnabled then plays what fits it: a
 * seven that fills, or the purse. With progress 1 or 2 the window closes by itself after five
 * seconds; with 0 it stays until a tap. That tap opens the cards on the first visit and starts
 * Collect on the second, told apart by playedMysteryGame.
 */
#include "game/goals/mystery_box/MysteryBoxProgressUpdate.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/goals/mystery_box/MysteryBoxController.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(MysteryBoxProgressUpdate, Component)
void MysteryBoxProgressUpdate::Describe(ClassTable<MysteryBoxProgressUpdate>& t) {
  using Self = MysteryBoxProgressUpdate;
  t.Field("mySevens", &Self::mySevens).Field("sevenFillEffect", &Self::sevenFillEffect);
  t.Field("progressText", &Self::progressText).Field("openText", &Self::openText);
  t.Field("collectText", &Self::collectText).Field("finalRewardText", &Self::finalRewardText);
  t.Field("coinCollectSystem", &Self::coinCollectSystem);
  t.Field("coinsStartPos", &Self::coinsStartPos).Field("collectCoinsPos", &Self::collectCoinsPos);
  t.Field("closedBox", &Self::closedBox).Field("openBox", &Self::openBox);
  t.Call("OnClick", &Self::OnClick).Call("OnBackKey", &Self::OnBackKey);
}

void MysteryBoxProgressUpdate::Init(int progress) {
  myProgress = progress;
  playedMysteryGame = false;
  // Progress 1, 2 and 0 fill the sevens at 0, 1 and 2.
  WhichSevenToFill = progress == 0 ? 2 : progress - 1;
  progressText->SetText(
      Localization::Localize(progress == 1 ? "mystery_box_two_more" : "mystery_box_one_more"));
  Get<WindowFrame>()->SetTitle(Localization::Localize("mystery_box_title"));
  progressText->SetActive(progress != 0);
  openText->SetActive(progress == 0);
  closedBox->SetActive(true);
  for (Object* later : {collectText.Get(), coinCollectSystem.Get(), openBox.Get()}) {
    later->SetActive(false);
  }
  finalRewardText->SetActive(false);
  // The sevens before the one due start full and the rest empty. With progress 2 that is 1, 0, 0,
  // and OnEnabled then fills the middle one.
  for (int i = 0; i < std::ssize(mySevens); ++i) mySevens[i]->SetFill(i < WhichSevenToFill);
}

void MysteryBoxProgressUpdate::ReturnFromMiniGame(const Decimal& rewardValue) {
  // Comes first, as it clears playedMysteryGame and hides the parts that are shown below.
  Init(0);
  playedMysteryGame = true;
  reward_ = rewardValue;
  Get<WindowFrame>()->SetTitle("");  // the purse comes down there
  mySevens.back()->SetFill(1);
  openText->SetActive(false);
  closedBox->SetActive(false);
  openBox->SetActive(true);
  collectText->SetActive(true);
  finalRewardText->SetActive(true);
  finalRewardText->SetText(FormatNumber(reward_, "#,##"));
}

void MysteryBoxProgressUpdate::OnEnabled() {
  sevenFillEffect->Stop();
  for (const auto& seven : mySevens) {  // a tap may have caught one shaking
    // FillImage takes the place it finds as its start, so a leftover shake would become the
    // seven's new home.
    seven->Owner()->SetPosition(Vec3());
    seven->Owner()->SetScale(1);
  }
  Sound::Play(playedMysteryGame ? "mystery_box/open" : "mystery_box/fill");
  if (playedMysteryGame) return CoinsEffectsManager::Instance()->ShowBank(collectCoinsPos, false);
  Start(mySevens[WhichSevenToFill]->FillImage(sevenFillEffect));
  if (myProgress != 0) {
    Start(CloseAfter(5));
  } else if (GameLevelLoadLogic::InGame()) {
    // The box waits for a tap, so the reels mustn't spin on by themselves.
    if (ButtonAutoSpin* spin = ButtonAutoSpin::Instance()) spin->CancelAutoSpin();
  }
}

void MysteryBoxProgressUpdate::OnClick() {
  if (myProgress != 0) return;
  // Any value but 0 would do: it makes OnClick return at once, and OnBackKey no longer passes the
  // key on.
  myProgress = 1;  // no second tap
  if (playedMysteryGame) {
    Start(Collect());
  } else {
    MysteryBoxController::Instance()->OpenMiniGame();
    SetActive(false);
  }
}

void MysteryBoxProgressUpdate::OnBackKey() {
  if (myProgress == 0) return OnClick();
  // While the prize is being collected the key does nothing, and Collect closes the window itself.
  if (!playedMysteryGame) SetActive(false);
}

Routine MysteryBoxProgressUpdate::Collect() {
  constexpr float kCountDown = 2;
  // Pays before the show, so the prize doesn't hang on the countdown being played to its end.
  MysteryBoxController::Instance()->CollectReward();
  CoinsEffectsManager::Instance()->PlayEffect(coinsStartPos, nullptr, true, 2.5f);
  collectText->SetActive(false);
  coinCollectSystem->SetActive(true);
  // The label falls evenly with the time left: a prize of 7000 reads 3500 after one second. The
  // loop ends without writing a 0, so the label is hidden afterwards.
  for (float left = kCountDown; left > 0; left -= Time::Delta()) {
    finalRewardText->SetText(FormatNumber(reward_ * Decimal(double{left / kCountDown}), "#,##"));
    co_await NextFrame();
  }
  coinCollectSystem->Get<Particles>()->Stop();
  finalRewardText->SetActive(false);
  co_await CloseAfter(1);
}

Routine MysteryBoxProgressUpdate::CloseAfter(float seconds) {
  co_await Seconds(seconds);
  CoinsEffectsManager::Instance()->HideBank();
  SetActive(false);
}

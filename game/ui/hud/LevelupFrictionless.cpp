/*
 * Shows a new level in a sliding panel and keeps its reward in rewardAmount until it is paid.
 * TurnOn sets the amount, fills the labels and starts the timer; RewardAndClose pays and slides
 * the panel out. RewardPlayer is the one place that pays, and it also runs when the component is
 * disabled or the next level arrives, so an unpaid amount isn't lost.
 */
#include "game/ui/hud/LevelupFrictionless.h"

#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/phone/SpecialsManager.h"
#include "game/player/Economy.h"
#include "game/player/Neighbours.h"
#include "game/player/Player.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LevelupFrictionless, Component)

void LevelupFrictionless::Describe(ClassTable<LevelupFrictionless>& t) {
  t.Field("tweenPos", &LevelupFrictionless::tweenPos);
  t.Field("levelLabel", &LevelupFrictionless::levelLabel);
  t.Field("amountLabel", &LevelupFrictionless::amountLabel);
  t.Field("reward", &LevelupFrictionless::reward);
  t.Field("closesAfter", &LevelupFrictionless::closesAfter);
  t.Call("OnLevelUp", &LevelupFrictionless::TurnOn).Call("TurnOn", &LevelupFrictionless::TurnOn);
  t.Call("RewardAndClose", &LevelupFrictionless::RewardAndClose);
}

void LevelupFrictionless::OnCreated() { NotificationCenter::AddObserver(this, "OnLevelUp"); }

void LevelupFrictionless::TurnOn() {
  // This must come before the next statement, which overwrites the amount that is still owed.
  RewardPlayer();  // of a level before, that still shows
  rewardAmount = Economy::levelCreditBonus() *
                 (SpecialsManager::IsActive(SpecialsManager::double_levelup_reward) ? 2 : 1);
  levelLabel->SetText(
      Format(Localization::Localize("level_x", "LEVEL {0}"), {Player::Instance().level()}));
  reward->SetActive(rewardAmount > 0);
  tweenPos->SetActive(true);
  tweenPos->Restart(true);
  if (rewardAmount > 0) amountLabel->SetText(rewardAmount, 0);
  Sound::Play("wins/level-up", {.group = "UI"});
  // The timer of an earlier level would otherwise close the panel too soon for this one.
  CancelCalls();
  if (closesAfter > 0) CallLater("RewardAndClose", closesAfter);
}

void LevelupFrictionless::RewardAndClose() {
  CancelCalls();
  RewardPlayer();
  tweenPos->PlayBackward();
  tweenPos->OnceFinished(this, [this] {
    // A level that arrives while the panel slides out turns the tween forward again; the panel
    // must then stay on.
    if (!tweenPos->IsForward()) tweenPos->SetActive(false);
  });
}

// Takes the amount out before anything else happens, so a second call finds 0 and returns. The
// credits are added and saved before the message goes out, so those who hear it read the new
// balance.
void LevelupFrictionless::RewardPlayer() {
  Decimal amount = std::exchange(rewardAmount, 0);  // never twice, whoever hears of it
  if (amount <= 0) return;
  Player::Instance().AddCredits(amount, "LevelUpReward");
  Player::Instance().SoftSave();
  NotificationCenter::PostNotification(this, "UpdatePlayerStats");
}

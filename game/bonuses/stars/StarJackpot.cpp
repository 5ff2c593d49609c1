// The controller's star jackpot: stars are collected, a spin is earned, its prize is ready, and
// collecting it begins anew.
#include "core/Random.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/logs/TMRLogger.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/tracking/Events.h"
#include "runtime/Preferences.h"

PlayerLevelStarData& PlayerLevelUpController::Stars() {
  if (!levelStarData_) {
    levelStarData_ =
        PlayerLevelStarData::FromJson(Json::Parse(Preferences::GetText(playerStarDataPrefKey)));
  }
  if (!levelStarData_) ResetWheel();
  return *levelStarData_;
}

void PlayerLevelUpController::SaveStars() {
  Preferences::Set(playerStarDataPrefKey, Stars().ToJson().Write());
  Preferences::Save();
  TMRLogger::Log("Level Star Data Saved");
}

void PlayerLevelUpController::ResetWheel() {
  levelStarData_ = PlayerLevelStarData();
  TMRLogger::Log("Resetting wheel");
  SaveStars();
}

void PlayerLevelUpController::UpdateWedgeData() {
  Stars().UpdateWedgeData();
  SaveStars();
}

void PlayerLevelUpController::AddStarAndSave(int level) {
  Stars().AddStar(level, Player::Instance().level());
  SaveStars();
}

void PlayerLevelUpController::ValidateStars() {
  const PlayerLevelStarData& stars = Stars();
  if (!stars.timerStarted || stars.spinAvailable || stars.rewardReady) return;
  if (stars.GetTimeSpanRemaining() >= TimeSpan()) return;
  TMRLogger::Log("Time up for level stars, clearing them up.");
  ResetWheel();
}

void PlayerLevelUpController::SetSpinAvailable() {
  Stars().spinAvailable = true;
  SaveStars();
}

int PlayerLevelUpController::SpinWheel() {
  PlayerLevelStarData& stars = Stars();
  const int index = guaranteeBestRewardAvailable ? stars.GetBestRewardIndex()
                                                 : Random::Rules().Next(stars.kWedges);
  stars.wheelRewardToCollect = stars.wedgeData[index];
  SaveStars();
  return index;
}

void PlayerLevelUpController::SetRewardReady() {
  PlayerLevelStarData& stars = Stars();
  if (!stars.wheelRewardToCollect) return;
  stars.spinAvailable = false;
  stars.rewardReady = true;
  SaveStars();
}

void PlayerLevelUpController::CollectStarJackpotReward() {
  if (!Stars().rewardReady) return;
  const PlayerLevelStarData spun = Stars();
  ResetWheel();
  if (spun.spinAvailable) SetSpinAvailable();  // one that was earned while this prize waited
  Player::Instance().AddCredits(
      spun.wheelRewardToCollect->amount, Events::STARJACKPOT_COLLECT,
      Json::MakeMap({{"StarJackpot Slices", spun.collectedStars.size()}}));
  Player::Instance().SoftSave();
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

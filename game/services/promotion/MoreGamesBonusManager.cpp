#include "game/services/promotion/MoreGamesBonusManager.h"

#include <algorithm>
#include <cstdint>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/GameNames.h"
#include "game/app/time/GameClock.h"
#include "game/phone/outside/InstalledAppsPlugin.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/store/StoreSlots.h"
#include "game/tracking/Events.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(MoreGamesBonusManager, Component)
void MoreGamesBonusManager::Describe(ClassTable<MoreGamesBonusManager>& t) {
  t.Call(InstalledAppsPlugin::ON_INSTALLEDAPPS_RESPONDED, &MoreGamesBonusManager::DelayedRefresh);
}

static void QueueMoreGamesPopup() {
  ConnectionlessPopupManager::EnableWindow("MoreGamesPopup", 0, true);
}

FILL_SLOTS {
  StoreSlots::ShowMoreGames = [] {
    const bool canShow = MoreGamesBonusManager::CanShowMoreGames();
    if (canShow) QueueMoreGamesPopup();
    return canShow;
  };
}

void MoreGamesBonusManager::OnStart() {
  if (CanShowMoreGames()) DelayedRefresh();
  NotificationCenter::AddObserver(this, InstalledAppsPlugin::ON_INSTALLEDAPPS_RESPONDED);
}

// The player may come back from installing one.
void MoreGamesBonusManager::OnAppPause(bool paused) {
  if (!paused && CanShowMoreGames()) DelayedRefresh();
}

bool MoreGamesBonusManager::FeatureCanBeShown() {
  return FeatureLocker::FeatureCanBeShown(FeatureNames::MORE_GAMES_BONUS);
}

bool MoreGamesBonusManager::CanShowMoreGames() {
  return GlobalGameNames::currentGame != GlobalGameNames::GameNames::Drosshal &&
         FeatureLocker::IsFeatureUnlocked(FeatureNames::MORE_GAMES_BONUS);
}

TimeSpan MoreGamesBonusManager::GetTimeRemaining() {
  return Player::Instance().properties.last_more_games_bonus + collectInterval -
         GameClock::UtcNow();
}

void MoreGamesBonusManager::AwardPlayer() {
  Player& player = Player::Instance();
  player.properties.last_more_games_bonus = GameClock::UtcNow();
  player.AddCredits(GetTotalBonus(), Events::MOREGAMES);
}

void MoreGamesBonusManager::HardReset() {
  Player::Instance().properties.ResetLastMoreGames();
  Preferences::Save();
}

int MoreGamesBonusManager::BonusFor(int games) {
  return static_cast<int>(
      std::min<std::int64_t>(std::int64_t{games} * amountPerInstall, maxReward));
}

std::string MoreGamesBonusManager::BonusRatioString() {
  return Str("$", GetTotalBonus(), " / $", BonusFor(gamesPossible));
}

std::string MoreGamesBonusManager::GamesInstalledRatio() {
  return Str(gamesInstalled, " / ", gamesPossible);
}

void MoreGamesBonusManager::OpportuneRefresh() {
  InstalledAppsPlugin::UpdateInstalledApps();
  const auto& games = InstalledAppsPlugin::PackagesToCheck();
  amountPerInstall = Economy::moreGamesAmountPerInstall;
  maxReward = Economy::moreGamesMaxReward;
  gamesPossible = static_cast<int>(games.size());
  gamesInstalled =
      static_cast<int>(std::ranges::count_if(games, &InstalledAppsPlugin::GameApp::isInstalled));
  refreshRatio.Emit();
}

void MoreGamesBonusManager::ShowNetworkBonusPrompt() {
  if (CanShowMoreGames()) QueueMoreGamesPopup();
}

void MoreGamesBonusManager::GoIncreaseBonus() {
  if (Object* button = Scenes::FindTag("MoreGamesButton")) button->Send("OnClick");
}

namespace {

class MoreGamesButtonRefresh : public Component {
 public:
  static void Describe(ClassTable<MoreGamesButtonRefresh>& t) {
    t.Call("OnClick", &MoreGamesButtonRefresh::OnClick);
  }
  virtual void OnClick() { MoreGamesBonusManager::OpportuneRefresh(); }
};
REGISTER_COMPONENT(MoreGamesButtonRefresh, Component)

class MoreGamesButton : public MoreGamesButtonRefresh {
  void OnClick() override {
    MoreGamesButtonRefresh::OnClick();
    QueueMoreGamesPopup();
  }
};
REGISTER_COMPONENT(MoreGamesButton, MoreGamesButtonRefresh)

}  // namespace

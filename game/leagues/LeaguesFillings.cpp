// What the floors below ask of the leagues. Without a manager every answer is the neutral one.
#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "game/bonuses/menu/BonusMenuItemSlots.h"
#include "game/engine/controller/SlotsGameSessionEventTracker.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/goals/daily/DailyGoalLeagueSlots.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesTracker.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/perks/PerkSlots.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/tracking/UserProperties.h"
#include "game/ui/windows/WindowSlots.h"

namespace {

LeaguesPowerPlay* ThePowerPlay() {
  return LeaguesManager::Instance() ? &LeaguesManager::Instance()->PowerPlay : nullptr;
}

bool IsPowerPlayEnabled() { return ThePowerPlay() && ThePowerPlay()->enabled; }

bool IsLeaguePro() {
  return LeaguesManager::DAO() && LeaguesManager::DAO()->MyProfile()->isProMembershipActive;
}

void DescribeEventVisit(Json& summary) {
  if (!LeaguesManager::DAO()) return;
  summary.Set("Event Entry Point", Replace(EnumName(LeaguesManager::EventEntryPoint), "_", " "));
  summary.Set("Event Machine in League Tier", true);
  if (GuildRef club = LeaguesManager::DAO()->MyGuild())
    summary.Set("Event League Tier", club->tier);
  summary.Set("Event Current Stage", SlotsGameSessionEventTracker::CurrentStage);
  summary.Set("Event Winnings Contributed", SlotsGameSessionEventTracker::EventContribution);
}

void DescribePowerPlays(Json& user) {
  if (!LeaguesManager::IsAvailableAndInGuild()) return;
  user.Set("Total Power Play Free Start", LeaguesPowerPlay::FreePowerPlayPurchaseTotalTimes());
  user.Set("Total Power Play Extension", LeaguesPowerPlay::ExtensionPowerPlayPurchaseTotalTimes());
  user.Set("Free Power Play", ThePowerPlay()->IsInFreePowerPlay());
  user.Set("Paid Power Play", ThePowerPlay()->IsInPaidPowerPlay());
}

}  // namespace

// Play.
FILL_SLOTS {
  SpinSlots::ContributeLeaguePoints = [](const Decimal& winnings, const std::string& machine) {
    LeaguesManager::ContributePointsFromWinnings(winnings, machine);
  };
  LobbySlots::HasLeagueEvent = LeaguesManager::IsLeagueEventActiveForMachine;
  LobbySlots::LeagueEventMachineHighlight = LeaguesManager::LeagueEventMachineHighlight;
  DailyGoalLeagueSlots::CanJoinAClub = [] {
    return LeaguesManager::IsAvailable() && LeaguesManager::Instance()->InitialResponseSuccess &&
           !LeaguesManager::DAO()->MyGuild() && !LeaguesDataController::PrefSaysIsInGuild();
  };
  DailyGoalLeagueSlots::OpenClubScreenOrPromotion =
      LeaguesManager::IfThere<&LeaguesManager::ChallengeJoinClubButtonPressed>();
  WindowSlots::UpdateMyProfileInfo = [] {
    if (LeaguesManager::DAO()) LeaguesManager::DAO()->UpdateMyProfileInfo();
  };
}

// Power play.
FILL_SLOTS {
  PowerPlaySlots::IsAvailable = LeaguesManager::IsAvailable;
  PowerPlaySlots::IsAvailableAndInGuild = LeaguesManager::IsAvailableAndInGuild;
  PowerPlaySlots::enabled = IsPowerPlayEnabled;
  PowerPlaySlots::PowerPlayRemainningTime = []() -> double {
    return IsPowerPlayEnabled() ? ThePowerPlay()->SecondsLeft() : 0;
  };
  PowerPlaySlots::extension = [] { return ThePowerPlay() ? ThePowerPlay()->extension : 0; };
  PowerPlaySlots::multiplier = []() -> float {
    return ThePowerPlay() ? ThePowerPlay()->multiplier : LeaguesPowerPlay::DEFAULT_MULTIPLIER;
  };
  PowerPlaySlots::CheckAndUpdateStatus = [] {
    if (ThePowerPlay()) ThePowerPlay()->CheckAndUpdateStatus();
  };
  PowerPlaySlots::ExtensionPowerPlayActive = [](int minutes) {
    if (ThePowerPlay()) ThePowerPlay()->ExtensionPowerPlayActive(minutes);
  };
  VideoSlots::Of(VideoAdType::freePowerPlay).Completed = [] {
    if (ThePowerPlay()) ThePowerPlay()->FreePowerPlayActive();
  };
}

// Pro membership.
FILL_SLOTS {
  LeagueProMenuSlots::FeatureCanBeShown = LeaguesManager::IsAvailable;
  LeagueProMenuSlots::HasGuild = LeaguesManager::IsAvailableAndInGuild;
  LeagueProMenuSlots::isProMembershipActive = IsLeaguePro;
  LeagueProMenuSlots::OpenClubScene = LeaguesManager::IfThere<&LeaguesManager::OpenClubScene>();
  LeagueProMenuSlots::OfferProMembership = LeaguesManager::OfferProMembership;
  LeagueProMenuSlots::RequestInitialData =
      LeaguesManager::IfThere<&LeaguesManager::RequestInitialData>();
  BonusMenuSlots::Of(Bonuses::LEAGUE_PASS).IsReady = [] {
    return IsLeaguePro() && !LeaguesManager::DAO()->MyProfile()->hasCollectedProRewardToday;
  };
  BonusMenuSlots::Of(Bonuses::LEAGUE_PASS).TimeRemaining = [] {
    return IsLeaguePro() ? LeaguesManager::DAO()->GetProTimeUntilCollect() : TimeSpan::Max();
  };
  WindowSlots::IsProMember = IsLeaguePro;
  WindowSlots::OpenManageLink = LeaguesProSubscription::OpenManageLink;
  PurchaseSlots::SetLeaguesProTrialDays = [](int days) {
    LeaguesProSubscription::TrialDays = days;
  };
}

// Analytics.
FILL_SLOTS {
  VisitSlots::AddLeagueEvent = DescribeEventVisit;
  UserProperties::Collect.Add(LeaguesTracker::InjectLeaguesPlayerGlobals);
  UserProperties::Collect.Add(DescribePowerPlays);
  PurchaseSlots::DescribeTransaction.Add([](Json& properties, const PurchaseModel&) {
    if (IsPowerPlayEnabled() && !properties.Has("TS_LPP")) {
      properties.Set("TS_LPP", ThePowerPlay()->PurchaseWhenActive);
    }
    if (LeaguesManager::Instance() && GameLevelLoadLogic::InGame()) {
      properties.Set("League Event", LeaguesManager::EVENTS_API()->IsEventMachine(
                                         LevelManager::currentLevelName()));
    }
  });
}

/*
 * Connects the daily goals with the rest of the game: it decides whether a goal can be done now,
 * supplies machine names for its parameters, writes its texts and carries out its button. The
 * goal's identifier steers all of this, partly through GoalKind's table and partly through direct
 * comparisons, so a new identifier may need both. UpdateGoal writes the description before the
 * caption, and the first step may also fill in the social goal's text key. Most actions clear the
 * open and queued windows before they show something else.
 */
#include "game/goals/daily/SlotsDailyGoalsHelper.h"

#include <algorithm>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/app/AppComponent.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/goals/daily/DailyGoalLeagueSlots.h"
#include "game/goals/daily/GoalKind.h"
#include "game/goals/daily/SlotsGameplayGoalSet.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/lobby/content/MachineLoader.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/phone/outside/SharePlugin.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/store/StoreController.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/text/Ordinal.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"

namespace {

// Stands for the daily goals among the app's services. Their manager comes with their button.
class SlotsDailyGoalsComponent : public AppComponent {};
REGISTER_CLASS(SlotsDailyGoalsComponent, AppComponent)

constexpr std::string_view kSocialGoal = "goal_do_facebook_action";
constexpr std::string_view kVipPointsGoal = "goal_earn_num_vip_points";
constexpr std::string_view kVipLevelsGoal = "goal_gain_num_vip_levels";

bool IsSocialLoginOffered() {
  return FacebookPlugin::TaskAvailable(FacebookPlugin::FBTasks::TASK_LOGIN);
}

// --- machines

// None whose spins have to be earned by videos.
std::string getRandomMachine() {
  std::vector<std::string> open;
  for (const LevelDefinition* level : LevelManager::Instance()->VisibleLevels()) {
    // A machine must pass every test, so that the goal doesn't send the player to one that is
    // unavailable, lacks its art or is locked by VIP level, league or adventure.
    if (level->IsAvailableRightNow() && LevelManager::IsArtHere(*level) &&
        !MachineTypeDefinition::Get(level->machineType).isVideoJackpot &&
        !LevelManager::IsVipLocked(*level) && !LobbySlots::IsLeagueExclusive(level->levelName) &&
        !LobbySlots::IsAdventureLocked(level->levelName)) {
      open.push_back(level->levelName);
    }
  }
  // With no candidate the current level's name is used, without any of the tests above.
  if (open.empty()) return LevelManager::currentLevelName();
  return open[Random::Looks().Next(static_cast<int>(open.size()))];
}

// Goes by the order of the visible levels, not by the lowest unlock level: at level 10, with
// machines unlocking at 5, 20 and 15, it returns the one for 20. The result is empty when nothing
// is locked by level.
std::string getFirstLockedMachine() {
  for (const LevelDefinition* level : LevelManager::Instance()->VisibleLevels()) {
    if (level->unlockLevel > Player::Instance().level()) return level->levelName;
  }
  return {};
}

// --- texts

std::string GoalValueText(const Decimal& value, GoalKind::Value kind) {
  // A level is written without digit grouping, unlike the counts, where 12500 reads "12,500".
  if (kind == GoalKind::Value::Level) return value.ToText();
  if (kind == GoalKind::Value::Amount && Game::useMetricDisplay())
    return MetricSystem::Abbreviate(value);
  // An amount is shortened only when the metric display is on; otherwise it falls through to the
  // grouped form at the end.
  if (kind == GoalKind::Value::Place) {
    // First place gets no "or better" text, since no place is better.
    return Str(Ordinal::GetOrdinalFormat(value.ToInt()), " ",
               value == 1 ? "" : Localization::Localize("or_better_lower"));
  }
  return FormatNumber(value, "#,##0");
}

std::string getTaskLocalization(GoalInfo& goal) {
  const GoalKind& kind = GoalKind::Of(goal.identifier);
  if (goal.identifier == kSocialGoal) {
    // While login isn't offered the key is left empty, so a later update can still settle on the
    // connect text. Once set, the key is kept in the goal and used from then on.
    if (goal.localization.empty() && !IsSocialLoginOffered())
      return Localization::Localize("goal_facebook_loading");
    if (goal.localization.empty()) goal.localization = "goal_facebook_connect";
    return Localization::Localize(goal.localization, goal.defaultDescription);
  }
  const std::string many = Localization::Localize(goal.identifier, goal.defaultDescription);
  // The general text serves as the fallback for the lookup made with the flag for a value of 1, so
  // a goal without a singular text still reads properly.
  const std::string text = Localization::Localize(goal.identifier, many, goal.goalValue == 1);
  // Such goals have no number to show, so their text skips the formatting.
  if (kind.value == GoalKind::Value::Unnamed) return text;
  const std::string machine = kind.task == ChallengeType::SpinOnMachine
                                  ? SlotsDailyGoalsHelper::getMachineDisplayName(goal.Machine())
                                  : "";
  // The value is argument 0 and the machine's name argument 1; the name is blank for other tasks
  // than SpinOnMachine.
  return Format(text, {GoalValueText(goal.goalValue, kind.value), machine});
}

std::string getButtonLocalization(const GoalInfo& goal) {
  // A goal tied to a machine shows that machine's name, ahead of any caption in the table.
  if (!goal.Machine().empty()) return SlotsDailyGoalsHelper::getMachineDisplayName(goal.Machine());
  const bool logsIn = goal.identifier == kSocialGoal && IsSocialLoginOffered();
  // While login is offered, the social goal borrows the caption of the connect goal. The reference
  // outlives the temporary string passed in, because Of returns a row of its static table.
  const GoalKind& kind = GoalKind::Of(logsIn ? "goal_connect_to_facebook" : goal.identifier);
  return kind.captionKey.empty() ? "" : Localization::Localize(kind.captionKey);
}

// --- what the buttons do

void CloseAndClearWindows() {
  if (auto* windows = OtherWindowsManager::Instance()) windows->ClearQueueAndDisableCurrentWindow();
}

// The tracker is told as soon as the share intent is shown; no result is awaited.
void TweetForGoal() {
  const GameConfig& config = AppConfigs::Get().gameConfig;
  IntentPlugin::showIntent(IntentPlugin::Network::TWITTER,
                           config.twitterViralText + " " + config.recommenderUrl, {});
  ChallengeTracker::SharedToTwitter();
}

void OpenStoreForGoal() {
  CloseAndClearWindows();
  // Set before the buy window opens, so that the purchase point is already in place when the store
  // shows.
  PurchaseProxy::CurrentPurchasePoint = AdsSlots::IsAdventureMachineRunning()
                                            ? TrackerPurchasePoints::Adventure_daily_goals_store
                                            : TrackerPurchasePoints::Daily_Goals_Popup;
  StoreController::ShowBuyWindow();
  TrackerManager::track(Events::BUY_BUTTON);
}

void OpenMachineForGoal(const std::string& machine) {
  CloseAndClearWindows();
  // If the player is already on this machine, closing the windows is enough and a reload is
  // avoided. The same machine running as an adventure doesn't count as being there.
  const bool isThere = GameLevelLoadLogic::InGame() && !AdsSlots::IsAdventureMachineRunning() &&
                       LevelManager::currentLevelName() == machine;
  if (!isThere) MachineLoader::Instance()->TryLoadingMachine(machine);
}

// Online, the click is recorded before the link opens. Offline, the notice is given this same
// function to run again, so a retry repeats the connection check.
void OpenChannelForGoal() {
  if (JsonApiRequester::Instance().Reachable()) {
    ChallengeTracker::ClickLinkToCorbelltideYoutube();
    Device::OpenUrl(SlotsGameplayGoalSet::ChannelLink());
    return;
  }
  CloseAndClearWindows();
  NoConnectionPopup::ShowPopup("OnClickDailyGoalCorbelltide", Localization::Localize("no_internet"),
                               NoConnectionPopup::Again(OpenChannelForGoal));
}

// --- what may be drawn

// By the words of the catalogue.
bool IsMet(const std::string& condition) {
  auto isOnline = [] { return JsonApiRequester::Instance().Reachable(); };
  if (condition == "corbelltide") return isOnline() && !Preferences::Has("SubscribeCorbelltide");
  if (condition == "club") return isOnline() && DailyGoalLeagueSlots::CanJoinAClub();
  if (condition == "email") return Player::Instance().email.empty();
  if (condition == "twitter")
    return IntentPlugin::isAppInstalledInDevice(IntentPlugin::Network::TWITTER);
  // An unknown word counts as met, so it doesn't keep a goal from being drawn.
  return true;
}

// VIP goals end there.
bool IsBelowTopVipLevel(const GoalInfo& goal) {
  if (goal.identifier != kVipPointsGoal && goal.identifier != kVipLevelsGoal) return true;
  const int top = VipHandler::GetMaxVIPLevel(), levelsLeft = top - VipHandler::EarnedLevel();
  // At the top level both VIP goals are ruled out, whatever their targets.
  if (levelsLeft <= 0) return false;
  const std::vector<Decimal> targets = goal.GetPossibleValuesFromRange();
  // Only the first target is compared: with two levels left, a first target of 2 passes and 3
  // fails. A goal without targets passes.
  if (goal.identifier == kVipLevelsGoal) return targets.empty() || levelsLeft >= targets.front();
  // Each target is added to the points the player has now, and one that would lead past the top
  // level rules the goal out. Without targets the goal passes.
  return std::ranges::none_of(targets, [&](const Decimal& points) {
    return VipHandler::GetActualVIPLevel(points.ToInt() + VipHandler::TotalPlayerPoints()) > top;
  });
}

}  // namespace

namespace SlotsDailyGoalsHelper {

bool isDailyGoalsAvailable() {
  return FeatureLocker::IsFeatureUnlocked(FeatureNames::DAILYGOALS, 1);
}

bool CanBeDone(const GoalInfo& goal) {
  // A goal without conditions passes the first test, as all_of is true for an empty list.
  return std::ranges::all_of(goal.conditions, IsMet) && IsBelowTopVipLevel(goal);
}

// A name other than the two known ones gives an empty string.
std::string getParameter(std::string_view name) {
  if (name == "machine") return getRandomMachine();
  return name == "machine_first_locked" ? getFirstLockedMachine() : "";
}

void UpdateGoal(GoalInfo& goal) {
  goal.description = getTaskLocalization(goal);
  goal.buttonDescription = getButtonLocalization(goal);
}

// Falls back to a name derived from the identifier both when the level is unknown and when its
// display name is blank, but warns only in the first case.
std::string getMachineDisplayName(const std::string& machine) {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine);
  if (!level) {
    Log::Warning(Str("SlotsDailyGoalsHelper.getMachineDisplayName() - Couldn't find level ",
                     machine, ". Returning best default name we can regex."));
  }
  return level && !level->displayName.empty() ? level->displayName
                                              : IntentPlugin::defaultMachineName(machine);
}

// Identifiers without a branch do nothing. The comparisons use the identifier and not GoalKind's
// task, so a goal added to that table gets no action until it is given a branch here.
void dispatchAction(const GoalInfo& goal) {
  const std::string& id = goal.identifier;
  if (id == "goal_spin_num_times_on_machine") {
    OpenMachineForGoal(goal.Machine());
  } else if (id == kVipPointsGoal || id == kVipLevelsGoal) {
    OpenStoreForGoal();
  } else if (id == "goal_subscribe_by_email") {
    CloseAndClearWindows();
    ConnectionlessPopupManager::EnableWindow("EmailCollectionPopUp", 128, true);
  } else if (id == "daily_goals_join_a_club") {
    CloseAndClearWindows();
    DailyGoalLeagueSlots::OpenClubScreenOrPromotion();
  } else if (id == "goal_sub_corbelltide_youtube") {
    OpenChannelForGoal();
  } else if (id == "goal_post_tweet") {
    TweetForGoal();
  } else if (id == kSocialGoal) {
    FacebookPlugin::PerformFirstAvailableTask();
  }
}

}  // namespace SlotsDailyGoalsHelper

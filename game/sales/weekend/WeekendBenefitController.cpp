/*
 * Follows the server's weekend event and answers which benefit is running. When event data
 * arrives, Initialize looks the event up and Run stores it, renews the player's record if the
 * event is new, reads the benefit, grants a status boost and tries the popup. Other features ask
 * through the slots filled here. Activity is worked out from the end time at each question, so a
 * weekend runs out without any further call.
 */
#include "game/sales/weekend/WeekendBenefitController.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/events/GameEventsManager.h"
#include "game/lobby/LobbySlots.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tracking/UserProperties.h"
#include "game/ui/hud/HudSlots.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowSlots.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(WeekendBenefitController, Component)
void WeekendBenefitController::Describe(ClassTable<WeekendBenefitController>& t) {
  t.Call(kGameEventDataReceived, &WeekendBenefitController::Initialize);
}

// Turns each benefit into a function without arguments, which is the form the slots are filled
// with.
template <BenefitType type>
static bool IsWeekendOf() {
  return WeekendBenefitController::IsWeekendBenefitActive(type);
}

FILL_SLOTS {
  using Weekend = WeekendBenefitController;
  PerkSlots::IsVaultPurchasesWeekend = IsWeekendOf<BenefitType::VaultPurchases>;
  WindowSlots::IsStatusBoostWeekend = IsWeekendOf<BenefitType::StatusBoost>;
  PerkSlots::IsLevelRewardWeekend = IsWeekendOf<BenefitType::LevelReward>;
  HudSlots::IsJackpotOpenToAllBets = IsWeekendOf<BenefitType::OpenJackpot>;
  // The server's list mostly comes before the lobby does.
  LobbySlots::LobbyIsOpen.Add([] {
    // The popup is tried both here and in Run, because either the lobby or the event may come
    // first; shownThisSession keeps it from opening twice.
    if (Weekend::Instance()) Weekend::Instance()->ShowWeekendBenefitPopup();
  });
  UserProperties::Collect.Add([](Json& user) {
    // The activity is asked first because WkendBenefitType names VaultPurchases even when there is
    // no weekend.
    user.Set("Weekend Benefit Active",
             Weekend::IsThisActive() ? EnumName(Weekend::WkendBenefitType()) : "None");
  });
}

void WeekendBenefitController::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, kGameEventDataReceived);
}

bool WeekendBenefitController::IsWeekendBenefitActive(BenefitType benefitType) {
  return IsThisActive() && benefitType == WkendBenefitType();
}

TimeSpan WeekendBenefitController::GetTimeLeft() {
  if (!Instance() || !Instance()->IsAvailable()) return {};
  // Turns negative once the end has passed, so those who display it have to cut it off at zero.
  return Instance()->weekendBenefitEvent->timeEnd - GameClock::UtcNow();
}

BenefitType WeekendBenefitController::WkendBenefitType() {
  return Instance() ? Instance()->wkendBenefitType : BenefitType::VaultPurchases;
}

void WeekendBenefitController::Initialize() {
  FD::RegisterManager(this);
  Run(GameEventsManager::Instance()->getEvent(WEEKEND_BENEFIT_TYPE_ID));
}

void WeekendBenefitController::Run(GameEventRef event) {
  // Stored even when null: that makes IsAvailable false and ends a running weekend.
  weekendBenefitEvent = event;
  if (!event) return;
  PlayerProperties& properties = Player::Instance().properties;
  // The server's timestamp tells one weekend from another. The same event after a restart keeps
  // its record, so the boost isn't granted again. This has to precede InitWeekendBenefit, which
  // goes on to read weekendBenefitExtended.
  if (properties.weekendBenefitTimeStamp != event->serverTimestamp) {
    properties.InitNewWeekendBenefitData();
    properties.weekendBenefitTimeStamp = event->serverTimestamp;
    properties.Save();
    shownThisSession = false;
  }
  InitWeekendBenefit(event->eventDataJson);
  ShowWeekendBenefitPopup();
}

void WeekendBenefitController::InitWeekendBenefit(const std::string& json) {
  auto named = ParseEnum<BenefitType>(Json::Parse(json)["benefit_perk"].AsText());
  // An empty optional compares less than any value, so an unreadable name fails the first test and
  // is never dereferenced.
  bool isKnown = named >= BenefitType::VaultPurchases && named <= BenefitType::OpenJackpot;
  wkendBenefitType = isKnown ? *named : BenefitType::VaultPurchases;
  // The benefit must be set by now, as the grant depends on it. The notice goes out last, so
  // observers already read the new benefit.
  CheckWeekendBenefit();
  NotificationCenter::PostNotification(this, Notification_OnWeekendBenefitDataReceived);
}

void WeekendBenefitController::CheckWeekendBenefit() {
  PlayerProperties& properties = Player::Instance().properties;
  if (properties.weekendBenefitExtended > 0) return;
  // No minutes would mean the perk's own duration: a whole day.
  int minutes = static_cast<int>(GetTimeLeft().TotalMinutes());
  // Minutes are cut down to whole ones: 90.9 grant 90, and less than one grants nothing.
  if (wkendBenefitType == BenefitType::StatusBoost && minutes > 0) {
    TimedSalesHandler::GrantSale(SaleType::TimedSale13_VipStatusBoost, minutes);
  }
  // Set for every benefit, granted or not, so this step is done once for each event.
  properties.weekendBenefitExtended = 1;
  properties.Save();
  Preferences::Save();
}

void WeekendBenefitController::ShowWeekendBenefitPopup() {
  // Tested before the flag is set, so an attempt outside the lobby doesn't use up the session's
  // one showing.
  if (shownThisSession || !GameLevelLoadLogic::InLobby() || !IsThisActive()) return;
  shownThisSession = true;
  ConnectionlessPopupManager::EnableWindow("WeekendBenefitPopup", 128, true);
}

GameEventRef WeekendBenefitController::GetTestData() {
  auto event = std::make_shared<GameEventV2>();
  const DateTime today = Day::Today().Begin();
  event->id = 888;
  event->type = WEEKEND_BENEFIT_TYPE_ID;
  event->timeStart = today - TimeSpan::Days(1);
  event->timeEnd = today + TimeSpan::Days(1);
  event->timeExpire = today + TimeSpan::Days(2);
  // The timestamp is fixed, so running this data a second time counts as the same weekend and
  // renews nothing.
  event->serverTimestamp = 222;
  event->eventDataJson = R"({"benefit_perk": "LevelReward"})";
  return event;
}

/*
 * Holds the club's events and the player's uncollected event rewards, and sends the requests about
 * them. Answers come in through ProcessServerCall, which updates CurrentEvents and merges rewards
 * into PendingRewards. Rewards are written to the preferences after each change made here and read
 * back in OnCreated. A second stored list has the marks of those already paid, so that a reward
 * which the server lists again isn't offered twice. ConsumeAllPendingReward moves rewards from the
 * first list to the second and returns their coins.
 */
#include "game/leagues/requests/LeaguesEventsController.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/logs/D.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesTracker.h"
#include "game/player/Player.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesEventsController, LeaguesServerController)

namespace {

constexpr const char* kPendingRewardsKey = "pp_event_reward";
constexpr const char* kPaidRewardsKey = "pp_event_reward_paid";
constexpr std::size_t kPaidRewardsKept = 100;

// The date tells a stage from the same one of the machine's next event, and the player's id from
// one that another server gave at the same time.
Json MarkOf(const LeagueEventReward& reward) {
  return Str(reward.machine, " ", reward.stage, " ", reward.date, " ", reward.player);
}

Json::List PaidRewards() {
  return Json::Parse(Preferences::GetText(kPaidRewardsKey, "[]")).Items();
}

// The newest first, and neighbours of one machine by stage.
void SortRewards(LeagueEventRewards& rewards) {
  // The machines stay in the order of their dates, because only within a run of one machine is the
  // list sorted again, with the highest stage first.
  std::ranges::stable_sort(rewards, std::greater(), &LeagueEventReward::date);
  for (auto run = rewards.begin(); run != rewards.end();) {
    auto end = std::find_if(run, rewards.end(),
                            [&](const LeagueEventReward& r) { return r.machine != run->machine; });
    std::ranges::stable_sort(run, end, std::greater(), &LeagueEventReward::stage);
    run = end;
  }
}

}  // namespace

// Stored rewards take the same way as the server's, so those marked as paid are dropped here too.
void LeaguesEventsController::OnCreated() {
  const Json stored = Json::Parse(Preferences::GetText(kPendingRewardsKey, "[]"));
  if (stored.Size() > 0) ParseEventRewards(stored);
}

// --- requests and answers

void LeaguesEventsController::GetEvents(Member me, Reply reply) {
  DoRequest(RequestType::GET, "/events/", AsMember(me), reply);
}

void LeaguesEventsController::BuyEvent(Member me, const Json& receipt, Reply reply) {
  DoRequest(RequestType::POST, "/events/", AsMember(me, {{"receipt", receipt}}), reply);
}

// Without an event for the machine no request goes out, so neither callback of the reply is
// called.
void LeaguesEventsController::ContributeCoinsToEvent(Member me, const std::string& machine,
                                                     const Decimal& multiplier, Reply reply) {
  if (const LeagueEvent* event = FindEventByMachine(machine)) {
    DoRequest(RequestType::PUT, Str("/events/", event->Id),
              AsMember(me, {{"coins", multiplier.ToText()}}), reply);
  } else if (Logger::Leagues) {
    Log::Info("LeaguesEventsController.ContributeCoinsToEvent(): No active event for machine: " +
              machine);
  }
}

void LeaguesEventsController::ProcessServerCall(const Json& answer) {
  if (answer.Has("event_rewards")) ParseEventRewards(answer["event_rewards"]);
  if (answer["events"].IsList()) {
    // The full list replaces what is held, and a single event is merged in after it; in the other
    // order the clearing would lose that event.
    CurrentEvents.clear();
    for (const Json& event : answer["events"].Items()) UpdateEvent(event);
    LeaguesTracker::SetNumCompletedEvents(static_cast<int>(GetCompletedEvents().size()));
    LeaguesTracker::CheckDailyRollover();
  }
  if (answer.Has("event")) UpdateEvent(answer["event"]);
  ActiveEventMachinesCount = answer["active"].AsInt(ActiveEventMachinesCount);
}

// There is one event a machine: a new answer for a known machine is decoded into the entry held,
// even when its id has changed.
void LeaguesEventsController::UpdateEvent(const Json& object) {
  const auto event = LeagueEvent::From(object);
  if (!event || event->Machine.empty()) return;
  auto known = std::ranges::find(CurrentEvents, event->Machine, &LeagueEvent::Machine);
  if (known == CurrentEvents.end()) {
    CurrentEvents.push_back(*event);
  } else {
    known->Decode(object);
  }
}

// --- events

const LeagueEvent* LeaguesEventsController::FindEventByMachine(std::string_view machine) const {
  auto found = std::ranges::find(CurrentEvents, machine, &LeagueEvent::Machine);
  return found == CurrentEvents.end() ? nullptr : &*found;
}

bool LeaguesEventsController::IsEventCompleted(std::string_view machine) const {
  const LeagueEvent* event = FindEventByMachine(machine);
  return event && event->IsComplete();
}

LeagueEvents LeaguesEventsController::GetCompletedEvents() const {
  // Works on a copy, so CurrentEvents keeps its contents and order.
  LeagueEvents events = CurrentEvents;
  std::erase_if(events, [](const LeagueEvent& event) { return !event.IsComplete(); });
  return events;
}

LeagueEvents LeaguesEventsController::GetSortedIncompleteEvents() const {
  LeagueEvents events = CurrentEvents;
  std::erase_if(events, [](const LeagueEvent& event) { return event.IsComplete(); });
  std::ranges::stable_sort(events, std::greater(), &LeagueEvent::GetCoins);
  return events;
}

// --- rewards

void LeaguesEventsController::ParseEventRewards(const Json& list) {
  const Json::List paid = PaidRewards();
  for (const Json& object : list.Items()) {
    const auto reward = LeagueEventReward::From(object);
    if (!reward || reward->machine.empty() || reward->GetAmount() <= 0) continue;
    // This has to come before the mark is made, as the player's id is part of it. Otherwise the
    // same reward would have two marks, with and without the id.
    if (reward->player.empty()) reward->player = Player::Instance().id;
    // Without a date the mark would be the same for the machine's next event, so undated rewards
    // aren't held against the paid list.
    if (reward->date != 0 && std::ranges::count(paid, MarkOf(*reward))) continue;
    // When stages are combined, any pending reward of the machine takes the new one in. Otherwise
    // only an equal mark counts as known, and such a repeat is left out.
    auto pending = std::ranges::find_if(PendingRewards, [&](const LeagueEventReward& other) {
      return combineRewardTiers ? other.machine == reward->machine
                                : MarkOf(other) == MarkOf(*reward);
    });
    if (pending == PendingRewards.end()) {
      PendingRewards.push_back(*reward);
    } else if (combineRewardTiers) {
      pending->Combine(*reward);
    }
  }
  SortRewards(PendingRewards);
  StoreRewards();
}

// The list is taken by value because a caller may pass PendingRewards itself, from which the loop
// erases.
Decimal LeaguesEventsController::ConsumeAllPendingReward(LeagueEventRewards rewards) {
  Json::List paid = PaidRewards();
  Decimal coins;
  for (const LeagueEventReward& reward : rewards) {
    auto pending = std::ranges::find(PendingRewards, MarkOf(reward), MarkOf);
    // A reward that is no longer pending adds no coins, so consuming the same list twice returns 0
    // the second time.
    if (pending == PendingRewards.end()) continue;
    coins += pending->GetAmount();
    paid.insert(paid.begin(), MarkOf(reward));
    PendingRewards.erase(pending);
  }
  // New marks go in at the front, so the cut drops the oldest: 99 kept and 3 paid make 102, of
  // which the last 2 go. The minimum keeps resize from padding a shorter list.
  paid.resize(std::min(paid.size(), kPaidRewardsKept));
  // Set before StoreRewards, whose Save then covers both lists. A reward is thus not saved as gone
  // from one without its mark in the other.
  Preferences::Set(kPaidRewardsKey, Json(paid).Write());
  StoreRewards();
  return coins;
}

void LeaguesEventsController::StoreRewards() const {
  Json list = Json::MakeList();
  for (const auto& reward : PendingRewards) list.Add(reward.Encode(TemplateModel::Preferences));
  Preferences::Set(kPendingRewardsKey, list.Write());
  Preferences::Save();
}

#include "game/challenges/ChallengeTracker.h"

#include <algorithm>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/player/VipHandler.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ChallengeTracker, Component)
void ChallengeTracker::Describe(ClassTable<ChallengeTracker>& t) {
  t.Call(kDataReady, &ChallengeTracker::CheckStatusSoon)
      .Call("setInitialChallengeStatus", &ChallengeTracker::setInitialChallengeStatus);
}

FILL_SLOTS {
  VipChallengeSlots::VIPPointsEarned = ChallengeTracker::VIPPointsEarned;
  VipChallengeSlots::VIPLeveledUp = ChallengeTracker::VIPLeveledUp;
  GoalSlots::CreditBalance = ChallengeTracker::CreditBalance;
  GoalSlots::LeveledUp = ChallengeTracker::LeveledUp;
  GoalSlots::PlayedNewMachine = [](const std::string&) { ChallengeTracker::PlayedNewMachine(); };
  GoalSlots::WonTwinvale = [](const Decimal&) { ChallengeTracker::WonTwinvale(); };
}

namespace {
constexpr const char* kTasksKey = "ChallengeTrackerData";
constexpr const char* kNextIdKey = "ChallengeTrackerNextId";
constexpr const char* kWinKey = "ChallengeTrackerWin";
constexpr const char* kBalanceKey = "ChallengeTrackerBalance";
constexpr const char* kStreakStartKey = "ChallengeTrackerLoginStart";
constexpr const char* kStreakNextKey = "ChallengeTrackerLoginNext";
}  // namespace

// --- life

void ChallengeTracker::OnCreated() {
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(this, kDataReady);
  Scenes::OnLoaded().Add(this, [this](const std::string&) { storeData(); });
  init();
}

void ChallengeTracker::init() {
  if (Preferences::Has(kTasksKey)) {
    Json stored = Json::Parse(Preferences::GetText(kTasksKey));
    nextId_ = Preferences::GetInt(kNextIdKey, nextId_);
    for (const Json& entry : stored.Items()) {
      if (auto task = ChallengeTask::deserialize(entry))
        taskList_.push_back(std::make_shared<ChallengeTask>(*std::move(task)));
      else
        Log::Warning("A stored challenge is damaged and left out: " + entry.Write());
    }
    recordWinAmount_ = Decimal::ParseOr(Preferences::GetText(kWinKey), recordWinAmount_);
    recordCreditBalance_ =
        Decimal::ParseOr(Preferences::GetText(kBalanceKey), recordCreditBalance_);
    loginStreakStart_ = Day::Parse(Preferences::GetText(kStreakStartKey));
    loginStreakNext_ = Day::Parse(Preferences::GetText(kStreakNextKey));
  }
  initialized_ = true;
}

void ChallengeTracker::storeData() const {
  if (!initialized_) return;
  Json tasks = Json::MakeList();
  for (const Task& task : taskList_) tasks.Add(task->serialize());
  Preferences::Set(kTasksKey, tasks.Write());
  Preferences::Set(kNextIdKey, nextId_);
  Preferences::Set(kWinKey, recordWinAmount_.ToText());
  Preferences::Set(kBalanceKey, recordCreditBalance_.ToText());
  Preferences::Set(kStreakStartKey, loginStreakStart_.ToText());
  Preferences::Set(kStreakNextKey, loginStreakNext_.ToText());
  Preferences::Save();
}

void ChallengeTracker::resetData() {
  for (const char* key :
       {kTasksKey, kNextIdKey, kWinKey, kBalanceKey, kStreakStartKey, kStreakNextKey}) {
    Preferences::Remove(key);
  }
  taskList_.clear();
}

// --- tasks; their owners store ids at once, so every change of the list is stored with them

int ChallengeTracker::addChallenge(ChallengeType subject, Notice<ChallengeTask*> notif,
                                   const Decimal& target, const Decimal& param, std::string extra,
                                   bool sticky, bool accumulate) {
  int id = nextId_++;
  Decimal progress = subject == ChallengeType::ReturnDaysInARow ? 1 : 0;
  taskList_.push_back(std::make_shared<ChallengeTask>(
      ChallengeTask{id, subject, progress, target, sticky, accumulate, param, std::move(extra),
                    std::string(notif)}));
  storeData();
  CheckStatusSoon();
  return id;
}

void ChallengeTracker::removeChallenge(int id) {
  if (std::erase(taskList_, Find(id)) > 0) storeData();
}

ChallengeTracker::Task ChallengeTracker::Find(int id) const {
  auto found = std::ranges::find(taskList_, id, &ChallengeTask::id);
  return found == taskList_.end() ? nullptr : *found;
}

float ChallengeTracker::getChallengePercent(int id) const {
  Task task = Find(id);
  return task ? task->getPercent() : 0;
}

bool ChallengeTracker::isChallengeComplete(int id) const {
  Task task = Find(id);
  return task && task->isComplete();
}

void ChallengeTracker::CompleteChallenge(int id) {
  Apply(Find(id), [](ChallengeTask& task) { return task.gainProgress(task.target); });
}

// --- walks

void ChallengeTracker::Apply(Task task, const Step& step) {
  bool isListed = std::ranges::find(taskList_, task) != taskList_.end();
  if (!isListed || !step(*task)) return;
  storeData();
  NotificationCenter::PostNotification({this, task->notif, {{"ChallengeTask", task.get()}}});
}

void ChallengeTracker::Walk(ChallengeType subject, const Step& step) {
  ChallengeTracker* tracker = Instance();
  if (!tracker) return;
  std::vector<Task> tasks;  // a copy, since observers may change the list
  std::ranges::copy_if(tracker->taskList_, std::back_inserter(tasks),
                       [&](const Task& task) { return task->subject == subject; });
  for (const Task& task : tasks) tracker->Apply(task, step);
}

void ChallengeTracker::Gain(ChallengeType subject, const Decimal& amount) {
  Walk(subject, [&](ChallengeTask& task) { return task.gainProgress(amount); });
}

void ChallengeTracker::GainIfAbove(ChallengeType subject, const Decimal& value) {
  Walk(subject, [&](ChallengeTask& task) { return task.param <= value && task.gainProgress(1); });
}

void ChallengeTracker::Set(ChallengeType subject, const Decimal& value) {
  Walk(subject, [&](ChallengeTask& task) { return task.setProgress(value); });
}

Routine ChallengeTracker::SetProgress(ChallengeType subject, Decimal value) {
  std::vector<Task> tasks = taskList_;
  Step set = [value](ChallengeTask& task) { return task.setProgress(value); };
  for (const Task& task : tasks) {
    if (task->subject == subject) Apply(task, set);
    co_await NextFrame();
  }
}

// --- what happens in the game

void ChallengeTracker::Spun(const std::string& machine, std::string_view spinType,
                            bool inFreeTime) {
  Gain(ChallengeType::Spin);
  if (spinType == "NORMAL" && !inFreeTime) Gain(ChallengeType::PaidSpins);
  Walk(ChallengeType::SpinOnMachine,
       [&](ChallengeTask& task) { return task.extra == machine && task.gainProgress(1); });
  Walk(ChallengeType::PlayAnyAmountMachines, [&](ChallengeTask& task) {
    // By whole names: one machine's may be a part of another's.
    if (Contains("," + task.extra, "," + machine + ",")) return false;
    task.extra += machine + ",";
    return task.gainProgress(1);
  });
}

void ChallengeTracker::Bet(const Decimal& bet) { GainIfAbove(ChallengeType::BetAboveAmount, bet); }

void ChallengeTracker::Won(const Decimal& win) {
  ChallengeTracker* tracker = Instance();
  if (!tracker) return;
  GainIfAbove(ChallengeType::WinAboveAmount, win);
  tracker->recordWinAmount_ = std::max(tracker->recordWinAmount_, win);
  Set(ChallengeType::RecordWinAmount, tracker->recordWinAmount_);
}

void ChallengeTracker::GotBigWin(const Decimal& win) {
  Gain(ChallengeType::GetBigWin);
  GainIfAbove(ChallengeType::BigWinAboveAmount, win);
}

void ChallengeTracker::FreespinsWon(const Decimal& total) {
  GainIfAbove(ChallengeType::WinAboveAmountInFreeSpins, total);
}

void ChallengeTracker::PlacedInTournament(int place) {
  Walk(ChallengeType::PlaceInTournament,
       [&](ChallengeTask& task) { return place <= task.param && task.gainProgress(1); });
}

void ChallengeTracker::CreditBalance(const Decimal& balance) {
  ChallengeTracker* tracker = Instance();
  if (!tracker) return;
  tracker->recordCreditBalance_ = std::max(tracker->recordCreditBalance_, balance);
  GainIfAbove(ChallengeType::HaveAmountCredits, balance);
  Set(ChallengeType::RecordCreditBalance, tracker->recordCreditBalance_);
}

void ChallengeTracker::LeveledUp(int level) {
  Gain(ChallengeType::LevelUp);
  Set(ChallengeType::RecordPlayerLevel, level);
}

void ChallengeTracker::VIPLeveledUp(int level) {
  Set(ChallengeType::RecordVIPLevel, level);
  Gain(ChallengeType::GainVIPLevel);
}

void ChallengeTracker::ClickLinkToCorbelltideYoutube() {
  Preferences::Set("SubscribeCorbelltide", 1);
  Gain(ChallengeType::SubscribeCorbelltide);
}

// --- where the player stands

void ChallengeTracker::CheckStatusSoon() {
  if (!IsCallPending("setInitialChallengeStatus")) CallLater("setInitialChallengeStatus", 1);
}

void ChallengeTracker::setInitialChallengeStatus() {
  const Player& player = Player::Instance();
  CreditBalance(player.credits());
  if (std::optional<int> level = HousePrizePlayerLevel())
    Start(SetProgress(ChallengeType::RecordHousePrizeLevel, *level));
  if (player.properties.queensFavorLevel == 100)
    Start(SetProgress(ChallengeType::RecordHousePrizeLevel, 100));
  Start(SetProgress(ChallengeType::RecordPlayerLevel, player.level()));
  Start(SetProgress(ChallengeType::RecordVIPLevel,
                    VipSlots::GetVIPLevel(-1, player.vip_econ, false)));
  Start(SetProgress(ChallengeType::RecordWinAmount, recordWinAmount_));
  PlayerReturned();
}

void ChallengeTracker::PlayerReturned() {
  const Day today = Day::Today();
  if (today > loginStreakNext_) {
    loginStreakStart_ = today;
    Walk(ChallengeType::ReturnDaysInARow, [](ChallengeTask& task) {
      task.progress = 0;
      return task.gainProgress(1);
    });
  } else if (today == loginStreakNext_) {
    Gain(ChallengeType::ReturnDaysInARow);
  }
  loginStreakNext_ = today + 1;
  TrackRetention(today);
  storeData();
}

// A day counts for a player who has come back on every day since the first.
void ChallengeTracker::TrackRetention(Day today) const {
  constexpr std::pair<int, Events::Name> kDays[] = {{1, Events::RETENTION_D1},
                                                    {2, Events::RETENTION_D2},
                                                    {3, Events::RETENTION_D3},
                                                    {7, Events::RETENTION_D7}};
  int streak = today - loginStreakStart_;
  int age = today - Day::Of(Player::Instance().created_at);
  for (auto [day, event] : kDays) {
    std::string key = Str("ret_d", day);
    if (age != day || Preferences::Has(key)) continue;
    if (streak == day) TrackerManager::track(event);
    if (streak == day || day == 1) Preferences::Set(key, 1);
  }
}

void ChallengeTracker::debugLoginDayAdvance() {
  loginStreakStart_ = loginStreakStart_ - 1;
  loginStreakNext_ = loginStreakNext_ - 1;
}

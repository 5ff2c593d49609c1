#pragma once
// The one store of progress tasks. Goals, achievements and missions add theirs and keep the ids;
// the game reports what happens; a task that reaches its target posts its own notification:
//
//   id = ChallengeTracker::Instance()->addChallenge(ChallengeType::Spin, kSpunEnough, 30);
//   ChallengeTracker::Bet(price);
//   notice.Get(kSpunEnough)->id == id      in the observer
//
// Observers may add and remove tasks. It also keeps the record win, the record balance and the
// streak of logins, and reports retention.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/Slot.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/challenges/ChallengeTask.h"
#include "game/storage/DaysAndMoments.h"

class ChallengeTracker : public SelfGeneratingSingleton<ChallengeTracker> {
 public:
  static void Describe(ClassTable<ChallengeTracker>& t);

  // --- for the owners of tasks; an unknown id is no error
  int addChallenge(ChallengeType subject, Notice<ChallengeTask*> notif, const Decimal& target,
                   const Decimal& param = 0, std::string extra = {}, bool sticky = true,
                   bool accumulate = true);
  ChallengeTask* getChallenge(int id) const { return Find(id).get(); }
  void removeChallenge(int id);
  float getChallengePercent(int id) const;
  bool isChallengeComplete(int id) const;
  void CompleteChallenge(int id);
  void storeData() const;
  void resetData();  // the next id and the records stay

  // --- what happens in the game
  static void Spun(const std::string& machine, std::string_view spinType, bool inFreeTime);
  static void Bet(const Decimal& bet);
  static void Won(const Decimal& win);
  static void GotBigWin(const Decimal& win);
  static void FreespinsWon(const Decimal& total);
  static void FreeSpinsEarned(int count) { Gain(ChallengeType::EarnFreeSpins, count); }
  static void RespunFreeSpins() { Gain(ChallengeType::RespinFreeSpins); }
  static void WonJackpot() { Gain(ChallengeType::WinJackpot); }
  static void WonTwinvale() { Gain(ChallengeType::WinTwinvale); }
  static void WonMultiplierWheel10x() { Gain(ChallengeType::Win10XMultiplierWheel); }
  static void PlayedNewMachine() { Gain(ChallengeType::PlayNewMachine); }
  static void PlacedInTournament(int place);  // 1 is the first
  static void CreditBalance(const Decimal& balance);
  static void LeveledUp(int level);
  static void VIPPointsEarned(int points) { Gain(ChallengeType::EarnVIPPoints, points); }
  static void VIPLeveledUp(int level);
  static void HousePrizeLeveledUp(int level) { Set(ChallengeType::RecordHousePrizeLevel, level); }
  static void CollectedLoginBonus() { Gain(ChallengeType::CollectLoginBonus); }
  static void SilverDailyGoalsCompleted() { Gain(ChallengeType::CompleteSilverDailys); }
  static void FacebookAction() { Gain(ChallengeType::FacebookTask); }
  static void EmailAdded() { Gain(ChallengeType::RecordEmailAdded); }
  static void SharedToTwitter() { Gain(ChallengeType::ShareToTwitter); }
  static void ClickLinkToCorbelltideYoutube();
  static void JoinClub() { Gain(ChallengeType::JoinClub); }
  void PlayerReturned();

  // --- for the staff
  void debugMakeComplete(int id) { CompleteChallenge(id); }
  void debugLoginDayAdvance();
  Day loginStreakStart() const { return loginStreakStart_; }
  Day loginStreakNext() const { return loginStreakNext_; }

  // The level of the house prize, while its manager exists.
  static inline constinit Slot<std::optional<int>()> HousePrizePlayerLevel;

  bool Initialized() const { return initialized_; }
  void OnCreated() override;
  void OnAppPause(bool) override { storeData(); }
  void OnAppQuit() override { storeData(); }

 private:
  using Task = std::shared_ptr<ChallengeTask>;       // outlives its removal by an observer
  using Step = std::function<bool(ChallengeTask&)>;  // true when that completed it

  static void Walk(ChallengeType subject, const Step& step);
  static void Gain(ChallengeType subject, const Decimal& amount = 1);
  static void GainIfAbove(ChallengeType subject, const Decimal& value);
  static void Set(ChallengeType subject, const Decimal& value);
  Routine SetProgress(ChallengeType subject, Decimal value);  // one task a frame
  void Apply(Task task, const Step& step);
  Task Find(int id) const;

  void init();
  void CheckStatusSoon();
  void setInitialChallengeStatus();
  void TrackRetention(Day today) const;

  std::vector<Task> taskList_;
  int nextId_ = 1;
  Decimal recordWinAmount_, recordCreditBalance_;
  Day loginStreakStart_, loginStreakNext_;
  bool initialized_ = false;
};

// Of the missions and the daily goals.
inline constexpr Notice<ChallengeTask*> kChallengeTaskComplete{"ChallengeTaskComplete",
                                                               "ChallengeTask"};

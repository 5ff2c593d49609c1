#include "game/app/bus/NotificationCenter.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/player/Player.h"
#include "runtime/scene/Describe.h"
#include "tests/game/app/AppTest.h"
#include "tests/game/tracking/TrackedEvents.h"

namespace {

using enum ChallengeType;
using Challenges = ChallengeTracker;
constexpr Notice<ChallengeTask*> kDone{"OnDone", "ChallengeTask"};

class TaskOwner : public Component {
 public:
  static void Describe(ClassTable<TaskOwner>& t) { t.Call(kDone, &TaskOwner::OnDone); }
  void OnCreated() override { NotificationCenter::AddObserver(this, kDone); }
  void OnDone(const Notification& notice) {
    if (then) then();
    done.push_back(notice.Get(kDone)->id);
  }
  std::function<void()> then;
  std::vector<int> done;
};
REGISTER_COMPONENT(TaskOwner, Component)

int AddTask(ChallengeType type, int target, int param = 0, std::string extra = {},
            bool sticky = true) {
  return Challenges::Instance()->addChallenge(type, kDone, target, param, extra, sticky);
}
std::string ProgressOf(int id) {
  return Challenges::Instance()->getChallenge(id)->progress.ToText();
}

class ChallengeTest : public AppTest {
 protected:
  TaskOwner* owner = Object::Make("Owner")->Add<TaskOwner>();
};

TEST_F(ChallengeTest, EachKindCountsWhatIsItsOwn) {
  struct {
    ChallengeType type;
    int param;
    const char* progress;
    const char* extra = "";
  } cases[] = {{Spin, 0, "4"},
               {PaidSpins, 0, "2"},
               {SpinOnMachine, 0, "1", "Age1"},
               {PlayAnyAmountMachines, 0, "2"},
               {BetAboveAmount, 500, "1"},
               {WinAboveAmount, 70, "1"},
               {RecordWinAmount, 0, "70"},
               {GetBigWin, 0, "1"},
               {BigWinAboveAmount, 71, "0"},
               {PlaceInTournament, 3, "2"},
               {HaveAmountCredits, 40, "2"},
               {RecordCreditBalance, 0, "50"},
               {EarnFreeSpins, 0, "100"},
               {LevelUp, 0, "1"},
               {RecordPlayerLevel, 0, "9"},
               {ReturnDaysInARow, 0, "1"}};
  for (auto& c : cases) AddTask(c.type, 100, c.param, c.extra);
  Challenges::Spun("Age10", "NORMAL", false);
  Challenges::Spun("Age10", "NORMAL", true);
  Challenges::Spun("Age10", "FREESPIN", false);
  Challenges::Spun("Age1", "NORMAL", false);
  for (int bet : {499, 500}) Challenges::Bet(bet);
  for (int win : {70, 69}) Challenges::Won(win);
  Challenges::GotBigWin(70);
  for (int place : {1, 3, 4}) Challenges::PlacedInTournament(place);
  for (int balance : {50, 40, 39}) Challenges::CreditBalance(balance);
  for (int count : {101, 5}) Challenges::FreeSpinsEarned(count);
  Challenges::LeveledUp(9);
  int id = 0;
  for (auto& c : cases) EXPECT_EQ(ProgressOf(++id), c.progress) << EnumName(c.type);
  EXPECT_EQ(owner->done, std::vector{13});
}

TEST_F(ChallengeTest, OnlyALooseTaskTellsAgain) {
  int sticky = AddTask(RecordPlayerLevel, 5), loose = AddTask(RecordPlayerLevel, 5, 0, "", false);
  for (int level : {4, 5, 6}) Challenges::LeveledUp(level);
  EXPECT_EQ(owner->done, (std::vector{sticky, loose, loose}));
}

TEST_F(ChallengeTest, AnObserverMayChangeTheList) {
  int first = AddTask(JoinClub, 1), removed = AddTask(JoinClub, 1), last = AddTask(JoinClub, 1);
  owner->then = [&] {
    for (int id : {first, removed}) Challenges::Instance()->removeChallenge(id);
    AddTask(JoinClub, 1);
  };
  Challenges::JoinClub();
  EXPECT_EQ(owner->done, (std::vector{first, last}));
}

TEST_F(ChallengeTest, ATaskOutlivesAKillAndItsProgressAPause) {
  auto kill = [] {
    Challenges::Instance()->Owner()->Destroy();
    Frame::Step();
  };
  int id = AddTask(PlayAnyAmountMachines, 3);
  kill();
  EXPECT_EQ(AddTask(Spin, 1), id + 1);
  Challenges::Spun("A", "NORMAL", false);
  Challenges::Spun("B", "NORMAL", false);
  Frame::Pause(true);
  Frame::Pause(false);
  std::string stored = Preferences::GetText("ChallengeTrackerData");
  Preferences::Set("ChallengeTrackerData", R"([{"id": 9, "pr": "x"},)" + stored.substr(1));
  kill();
  EXPECT_EQ(ProgressOf(id), "2");
  EXPECT_EQ(Challenges::Instance()->getChallenge(id)->extra, "A,B,");
  EXPECT_FALSE(Challenges::Instance()->getChallenge(9));
}

TEST_F(ChallengeTest, AStreakOfLoginsGrowsBreaksAndReportsRetention) {
  TrackedEvents events;
  Player::Instance().created_at = SystemClock::ToUtc(DateTime(2026, 3, 3, 18, 30));
  int id = AddTask(ReturnDaysInARow, 7);
  const std::pair<DateTime, const char*> visits[] = {
      {DateTime(2026, 3, 3, 18, 30), "1"}, {DateTime(2026, 3, 4, 7, 10), "2"},
      {DateTime(2026, 3, 4, 23, 59), "2"}, {DateTime(2026, 3, 5, 12, 30), "3"},
      {DateTime(2026, 3, 6, 22, 45), "4"}, {DateTime(2026, 3, 8, 0, 10), "1"}};
  for (const auto& [time, days] : visits) {
    SystemClock::Freeze(SystemClock::ToUtc(time));
    Challenges::Instance()->PlayerReturned();
    EXPECT_EQ(ProgressOf(id), days) << time.ToText();
  }
  EXPECT_EQ(events.count, (std::map<std::string, int>{
                              {"retention_d1", 1}, {"retention_d2", 1}, {"retention_d3", 1}}));
}

}  // namespace

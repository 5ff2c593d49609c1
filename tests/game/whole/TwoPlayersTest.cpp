// Two copies of the game, each a process with a data folder of its own, meet on one server that
// demands their signature.
#include <gtest/gtest.h>
#include <sys/mman.h>

#include <atomic>
#include <chrono>

#include "core/Text.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/player/Player.h"
#include "game/social/donations/Donations25Manager.h"
#include "game/social/profiles/ProfilesManager.h"
#include "platform/Device.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

constexpr int kWeek = 7 * 86400, kPatience = 60000;  // frames, as the other copy may be slow
constexpr const char* kNames[] = {"Hanna", "Gustav"};

// Each process raises only its own entry of arrived and reads the other's. isOff tells the other
// side to stop waiting once one has failed.
struct Meeting {  // shared by both processes
  std::atomic<int> arrived[2];
  std::atomic<bool> isOff;
};

// One player's half of the script. Both processes run the same steps with me as 0 or 1, and keep
// in step through WaitForTheOther, so both branches must call it equally often.
class Friend {
 public:
  Friend(Meeting& meeting, int me, LocalServer& server)
      : me_(me),
        meeting_(meeting),
        server_(server),
        game_({.server = server.url, .save = Device::DataFolder() + "/save.db"}) {}

  void Play() {
    MeetInAClub();
    // ASSERT only leaves the function it stands in, so each stage has to ask whether the one
    // before it broke off.
    if (!testing::Test::HasFatalFailure()) ChatAndContribute();
    if (!testing::Test::HasFatalFailure()) SeeAndDonate();
    if (!testing::Test::HasFatalFailure()) EndTheSeason();
    // A failed EXPECT counts here as well. Without this the other copy would wait out its whole
    // patience.
    if (testing::Test::HasFailure()) meeting_.isOff = true;
  }

 private:
  static LeaguesDataController& Data() { return *LeaguesManager::DAO(); }
  static ADonationsHandler& Donations() { return *Donations25Manager::Handler(); }
  static Decimal Purse() { return Player::Instance().credits(); }
  static Decimal Pack() { return Donations25Manager::BasePackSize(); }

  bool Await(const std::function<bool()>& happened) {
    // A meeting called off ends the wait at once, yet it counts as a failure and not as the
    // awaited event.
    return PlayUntil([&] { return meeting_.isOff || happened(); }, kPatience) && !meeting_.isOff;
  }
  // Asks again and again, as the screens do.
  bool AskUntil(const std::function<void()>& ask, const std::function<bool()>& answered) {
    int frame = 0;
    return Await([&] {
      // Asks on frame 0, 500, 1000 and so on, while the answer is looked for on every frame.
      if (frame++ % 500 == 0) ask();
      return answered();
    });
  }
  bool WaitForTheOther() {
    const int step = ++meeting_.arrived[me_];
    // At least as many, not equal: the other may already have reached its next meeting point
    // before this side looks.
    return Await([&] { return meeting_.arrived[1 - me_] >= step; });
  }

  // One to a question from before the club may come late, and takes the member out of it again
  // until the next.
  bool OldAnswersAreThrough() {
    using Clock = std::chrono::steady_clock;
    // Measured in real time, since the answers come from a server that doesn't follow the game's
    // frames. The club must be known at a moment after the three seconds, not just at some time
    // within them.
    const auto end = Clock::now() + std::chrono::seconds(3);
    return AskUntil([] { LeaguesManager::Instance()->RequestInitialData(); },
                    [end] { return Clock::now() > end && Data().MyGuild(); });
  }

  void MeetInAClub() {
    ASSERT_TRUE(game_.EnterLobby());
    game_.SetLevel(22);
    Player::Instance().SetCredits(Pack() * 100);
    ProfileServerController& profiles = *ProfilesManager::PROFILES();
    ASSERT_TRUE(AskUntil([&] { profiles.SendMyProfile(); },
                         [&] { return profiles.MyProfile()->ServerId > 0; }));
    profiles.MyProfile()->Name = PlainText(kNames[me_]);
    profiles.SendMyProfile();
    ASSERT_TRUE(AskUntil([] { LeaguesManager::Instance()->RequestInitialData(); },
                         [] { return Data().MyId != -1; }));
    if (me_ == 0) {
      ASSERT_TRUE(Data().PurchaseGuild(3, "Wren & Owl", "", false, 0));
      ASSERT_TRUE(Await([] { return Data().MyGuild() != nullptr; }));
      // The first meeting says that the club exists, the second that the other has joined it.
      ASSERT_TRUE(WaitForTheOther() && WaitForTheOther());
    } else {
      ASSERT_TRUE(WaitForTheOther());
      // The server is asked for a part of the name; the lookup among the known clubs then uses all
      // of it in lower case, so neither may depend on case.
      const auto found = [] { return Data().GetKnownGuildsByName("wren & owl"); };
      ASSERT_TRUE(AskUntil([] { Data().GetGuildsByName("wr"); }, [&] { return !found().empty(); }));
      Data().JoinGuild(found()[0]->Id());
      ASSERT_TRUE(Await([] { return Data().MyGuild() != nullptr; }));
      ASSERT_TRUE(WaitForTheOther());
    }
    ASSERT_TRUE(OldAnswersAreThrough());
    EXPECT_EQ(Data().MyGuild()->Name, "Wren & Owl");
  }

  void ChatAndContribute() {
    Data().SendChatMessage(Str("Hello from ", kNames[me_]));
    auto hears = [this] {
      const Conversation& chat = Data().MyGuild()->chat;
      return std::ranges::any_of(chat, [this](const PlainText& line) {
        return line.Raw().ends_with(Str("Hello from ", kNames[1 - me_]));
      });
    };
    ASSERT_TRUE(AskUntil([] { Data().GetGuildChat(); }, hears));

    const Decimal before = Purse();
    Data().ContributeCoins(1);
    // Each side gives 1, so 2 is reached only when the server has booked both. The purse below
    // falls by one pack, this player's own share.
    auto isFull = [] { return Data().MyGuild()->GetLeagueContributedCoins() >= 2; };
    ASSERT_TRUE(AskUntil([] { Data().GetMembersAndUpdateMyGuild(); }, isFull));
    EXPECT_EQ(Purse(), before - Pack());
  }

  void SeeAndDonate() {
    int other = -1;
    ASSERT_TRUE(AskUntil([] { Data().GetMembersAndUpdateMyGuild(); },
                         [&] {
                           for (const GuildMemberRef& member : Data().MyGuild()->GetMembers()) {
                             if (member->name == kNames[1 - me_]) other = member->Id();
                           }
                           return other != -1;
                         }));
    ProfileRef seen;
    ProfilesManager::PROFILES()->GetProfile(other, [&](ProfileRef got) { seen = got; });
    ASSERT_TRUE(Await([&] { return seen != nullptr; }));
    EXPECT_EQ(seen->Name, kNames[1 - me_]);

    ASSERT_TRUE(AskUntil([] { Donations().SyncDonations(); },
                         [&] { return Donations().GetProfileFromDonationId(other) != nullptr; }));
    Donations().SelectDonorTarget(other);
    Decimal before = Purse();
    SpinSlots::ContributeDonation(4000, false);
    // Of the 4,000 handed in, a quarter leaves the purse. The other copy does the same, and its
    // gift is what is collected below.
    EXPECT_EQ(Purse(), before - 1000);
    ASSERT_TRUE(AskUntil([] { Donations().UpdateDonationsProgression(); },
                         [] { return Donations().ReadyToCollect(); }));
    before = Purse();
    Donations().CollectDonations({other}, false, "");
    // Collected twice on purpose: the purse may grow by 1,000 only once.
    Donations().CollectDonations({other}, false, "");
    EXPECT_EQ(Purse(), before + 1000);
  }

  void EndTheSeason() {
    SpinSlots::ContributeLeaguePoints(Pack() * 5000, "Age1");
    ASSERT_TRUE(Await([] { return Data().MyProfile()->leaguePoints > 0; }));
    // Both must have points before the season ends, or the slower one would miss the reward.
    ASSERT_TRUE(WaitForTheOther());
    // The server is shared, so one side moves its clock for both.
    if (me_ == 0) server_.Set(Json::MakeMap({{"time_shift", kWeek}, {"season_pause", 0}}));
    ASSERT_TRUE(AskUntil([] { Data().GetEvents(); }, [] { return Data().SeasonRewardAmount > 0; }));
    EXPECT_EQ(Data().LastSeasonRank, 1);
    const Decimal before = Purse();
    const Decimal paid = Data().CollectSeasonReward("Season");
    EXPECT_GE(paid, Pack());
    // Fresh answers are fetched before the second attempt, so that the reward must be gone for the
    // server too and not just in this copy's memory.
    Data().GetEvents();
    LeaguesManager::Instance()->RequestInitialData();
    ASSERT_TRUE(Await([] { return !LeaguesManager::Instance()->inInitialRequest; }));
    EXPECT_EQ(Data().CollectSeasonReward("Season"), 0);
    EXPECT_EQ(Purse(), before + paid);
    ASSERT_TRUE(WaitForTheOther());
  }

  const int me_;
  Meeting& meeting_;
  LocalServer& server_;
  WholeGame game_;
};

}  // namespace

TEST(TwoPlayers, ShareAClubADonationAndASeason) {
  LocalServer server;
  // Mapped as shared and before the fork; ordinary memory would be duplicated, and neither side
  // would see the other arrive.
  void* shared =
      mmap(nullptr, sizeof(Meeting), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  Meeting& meeting = *new (shared) Meeting{};
  const std::string home = Device::DataFolder();
  const pid_t second = fork();
  // fork returns 0 in the child, which makes it player 1, Gustav; the parent is player 0, Hanna.
  const int me = second == 0;
  // Must come before Friend is built, as its constructor takes the path of the save from this
  // folder.
  Device::SetDataFolder(Str(home, "/", kNames[me]));
  ASSERT_TRUE(Device::ClaimDataFolder());
  Friend(meeting, me, server).Play();
  if (second == 0) {
    // _exit skips the destructors and the rest of the test run, which belong to the parent. It
    // doesn't flush the output either, so that is done first.
    std::fflush(nullptr);
    _exit(HasFailure());
  }
  int status = 0;
  waitpid(second, &status, 0);
  // The child's exit code is its own HasFailure, so 0 means that it ended normally and without a
  // failed check.
  EXPECT_EQ(status, 0) << "the other copy";
  munmap(shared, sizeof(Meeting));
}

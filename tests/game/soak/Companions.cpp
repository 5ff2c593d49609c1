/*
 * Lets several players share one local server for some evenings, and then holds what each of them
 * has and sees against the server's database. Each player runs in a forked process of his own and
 * lives through several lives, many of which end in a kill. A Ledger in each life sums up what he
 * gave and got, and is saved together with his balance. At the end of an evening everybody first
 * settles what is open and then writes a view into his folder; only then does the parent compare.
 * The processes know each other by the member numbers they put into shared memory.
 */
#include "tests/game/soak/Companions.h"

#include <sqlite3.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <set>
#include <thread>
#include <vector>

#include "core/Text.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/leagues/LeaguesManager.h"
#include "game/player/CreditsMoved.h"
#include "game/player/Player.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/social/donations/Donations25Manager.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/sync/ServerHandler.h"
#include "game/tracking/Events.h"
#include "platform/LocalFile.h"
#include "runtime/Preferences.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/soak/RestlessPlayer.h"

namespace {

// The array has one place more than there are players, for the old computer, which plays under the
// number company.players. So there can be at most eight players.
constexpr int kMostPlayers = 8;
using Members =
    std::array<std::atomic<int>, kMostPlayers + 1>;  // by the server's numbers; 0: unknown

// A shared anonymous mapping survives a fork, so a number that one child writes is seen by the
// parent and by the children of later evenings too. It has to be made before the first fork.
Members& SharedMembers() {  // with the processes that are forked from now on
  void* shared =
      mmap(nullptr, sizeof(Members), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  return *new (shared) Members{};
}

ADonationsHandler& Donations() { return *Donations25Manager::Handler(); }
ProfileServerController& Letters() { return *ProfilesManager::PROFILES(); }
Json Pending() { return Json::Parse(Preferences::GetText("donations_pending")); }

// --- what went between him and the others, saved in one write with his balance

class Ledger : public Living {
 public:
  // The replaced functions capture nothing and reach the ledger through its_, so there can be one
  // ledger at a time in a process. They raise isGiving_ around the real call, and Add counts
  // untracked credits that move meanwhile as given.
  Ledger() {
    its_ = this;
    CreditsMoved().Add(this, [this](auto& amount, auto& source) { Add(amount, source); });
    Preferences::BeforeWrite([self = Ref<Ledger>(this)] {
      // The ledger may be gone by the time of a write. Before it is loaded, its sums are empty and
      // would overwrite the saved ones.
      if (self && self->isLoaded_) self->Write();
    });
    // What a spin gives away, and free spins that are played again take back.
    SpinSlots::ContributeDonation.Replace([](const Decimal& won, bool inFreeSpins) {
      its_->isGiving_ = true;
      Donations().ContributeDonation(won, inFreeSpins);
      its_->isGiving_ = false;
    });
    FreeSpinResultSlots::RetryDonation.Replace([] {
      its_->isGiving_ = true;
      Donations().RetryFreeSpinDonation();
      its_->isGiving_ = false;
    });
  }
  const Json& Sums() {
    Load();
    return sums_;
  }
  // Counts as loaded from here on, or the next Load would replace these sums by what is on this
  // disk.
  void Continue(Json sums) {  // from another computer
    sums_ = std::move(sums);
    isLoaded_ = true;
  }

 private:
  static constexpr const char *kKey = "ledger", *kOnTheWay = "on the way";

  void Load() {
    if (!std::exchange(isLoaded_, true)) sums_ = Json::Parse(Preferences::GetText(kKey, "{}"));
  }
  void Write() {
    // The donations still pending are kept beside the sums, so that a later life can tell which of
    // them have left the list since.
    sums_.Set(kOnTheWay, Pending()["list"]);
    Preferences::Set(kKey, sums_.Write());
  }
  void Enter(const char* kind, const Decimal& amount) {
    sums_.Set(kind, (sums_[kind].AsDecimal() + amount).ToText());
  }

  void Add(const Decimal& amount, const std::string& source) {
    Load();
    if (source == Events::DONATION) Enter("got", amount);
    if (source == Events::AWARD) Enter("letters", amount);
    // Club payments are counted and not summed up, because the server's side is a number of rows.
    if (source == "league_coins_contribution" || source == Events::LEAGUES_PRO_BONUS ||
        (source.empty() && amount < 0)) {
      Enter("club payments", 1);
    }
    // The sign turns: a gift of 500 moves -500 and enters 500, and when it is refused, 500 come
    // back and enter -500, which leaves 0.
    if (source == Events::DO_NOT_TRACK && (isGiving_ || IsRefused(amount))) Enter("given", -amount);
  }
  // Whether it comes back from a donation that is no longer on its way.
  bool IsRefused(const Decimal& amount) const {
    auto amountOf = [](const Json& one) { return one["amount"].AsDecimal(); };
    // The saved list is that of the last write, and this one is as it is now. A refund matches a
    // donation that stands in the first and no longer in the second.
    const Json still = Pending()["list"];
    return std::ranges::any_of(sums_[kOnTheWay].Items(), [&](const Json& one) {
      return Donations25Manager::ToCredits(amountOf(one)) == amount &&
             std::ranges::count(still.Items(), amountOf(one), amountOf) == 0;
    });
  }

  static inline Ledger* its_ = nullptr;
  Json sums_;
  bool isLoaded_ = false, isGiving_ = false;
};

// --- a player

struct HasLedger {  // before the game begins to pay
  Ledger ledger_;
};

// Bases are built in the order in which they are listed, so the ledger already listens when
// RestlessPlayer sets up the game. Each public method is one whole life and ends in Die; those
// that end in good order set leaves_ before it.
class Companion : private HasLedger, public RestlessPlayer {
 public:
  Companion(Diary& diary, const Options& options, Members& members, int number)
      : RestlessPlayer(diary, options),
        folder_(options.folder),
        members_(members),
        number_(number) {
    game_->WaitUntil(&WholeGame::InLobby, 60);
  }

  void PlayUntilKilled(int acts) {
    Meet();
    DieWithin(acts);
    // There are twice as many rounds as acts given to DieWithin, so death should come somewhere
    // inside them. The last line ends the life if it hasn't.
    for (int i = 0; i < 2 * acts; ++i) {
      if (Any(2) == 0) Mingle();
      Play(1 + Any(2));
    }
    Die();
  }

  // All that he has begun comes to its end.
  void Conclude() {
    ComesToRest();
    game_->EnterLobby();
    // The counter lives in the lambda from call to call: at frames 0, 300, 600 and so on it asks
    // the server again, and in between it only looks whether both lists are empty.
    auto isSettled = [this, frame = 0]() mutable {
      if (frame++ % 300 == 0) {
        Donations().UpdateDonationsProgression();
        if (LeaguesManager::DAO()) LeaguesManager::DAO()->SendConfirmations();
      }
      return Pending()["list"].Size() == 0 &&
             Json::Parse(Preferences::GetText("league_payments", "{}")).Size() == 0;
    };
    if (!game_->WaitUntil(isSettled, 120)) Report("what he gave doesn't arrive");
    leaves_ = true;
    Die();
  }

  // On a new computer: what he had seen on the old one is his again, also after a kill in between.
  void Restore(const Json& seen, const std::string& support, const std::string& code, bool dies) {
    Json sums = seen;
    sums.Set("club payments", 0);  // are counted for each computer
    ledger_.Continue(sums);
    // A single blank stands for an id that isn't known yet.
    game_->WaitUntil([] { return Player::Instance().id != " "; }, 60);
    ServerHandler::Instance()->importProgress(support, code);
    // The kill comes within 60 frames after the import was asked for. The next life in the same
    // folder imports once more, and must end up as the same member.
    if (dies) {
      game_->Step(Any(60));
      Die();
    }
    if (!game_->WaitUntil([&] { return Letters().MyProfile()->ServerId == seen["member"]; }, 60)) {
      Report("he has restored his progress, and is somebody else");
    }
    books_->Accept();
    leaves_ = true;
    Die();
  }

  // The old computer, which has to learn that he has left.
  void PlayOn(const Json& seen, int acts) {
    // The number has to change before he plays, because PlayUntilKilled notes the new one for the
    // others to find.
    if (!game_->WaitUntil([&] { return Letters().MyProfile()->ServerId != seen["member"]; }, 60)) {
      Report("the old computer still plays as the member who has left it");
    }
    PlayUntilKilled(acts);
  }

  // Writes into his folder what he has and sees.
  void LookAround() {
    game_->EnterLobby();
    Look();
    LocalFile::Write(folder_ + "/view.json", View().WritePretty());
    leaves_ = true;
    Die();
  }

 private:
  void Meet() {
    // Sends the profile every 300 frames until the server has given him a number. The number goes
    // into the shared array, where the others find him; if none comes in time, his place stays as
    // it was.
    auto isKnown = [this, frame = 0]() mutable {
      if (frame++ % 300 == 0) Letters().SendMyProfile();
      return Letters().MyProfile()->ServerId != 0;
    };
    if (game_->WaitUntil(isKnown, 60)) members_[number_] = Letters().MyProfile()->ServerId;
  }

  // Gives 0 while nobody else is known, as may happen early on the first evening.
  int Other() {
    std::vector<int> others;
    for (const int member : members_) {
      if (member != 0 && member != members_[number_]) others.push_back(member);
    }
    return others.empty() ? 0 : others[Any(static_cast<int>(others.size()))];
  }

  void Mingle() {
    const int other = Other();
    if (other == 0) return;
    LeaguesDataController* clubs = LeaguesManager::IsAvailable() ? LeaguesManager::DAO() : nullptr;
    SocialManager& people = *SocialManager::Instance();
    // The bounds are running sums of percentages: below 25 he gives, from 25 to 32 he collects,
    // and so on. The last 31 of 100 go to the clubs, and to nothing when those aren't available.
    const int what = Any(100);
    if (what < 25) {
      Donations().SelectDonorTarget(other);
      const Decimal won = 1 + Any(1000000);
      // The win is paid out first, so that he has the credits of which a part is given away.
      Player::Instance().AddCredits(won, "Staff");
      // This is the function that the ledger has replaced. Calling Donations() directly would move
      // the credits without counting them as given.
      SpinSlots::ContributeDonation(won, false);
    } else if (what < 33) {
      std::vector<int> givers;
      for (const auto& [id, gift] : Donations().UncollectedDonations()) givers.push_back(id);
      Donations().CollectDonations(givers, Any(3) == 0, "Thank you!");
    } else if (what < 45) {
      Letters().SendPrivateMessage(other, Str("Letter ", Any(1 << 30)));
    } else if (what < 52) {
      for (const auto& [partner, letter] : Letters().KnownHeadlines()) {
        if (Any(3) == 0) Letters().GetConversation(partner);
      }
      Letters().CollectAllAwards(Letters().AwardList());
    } else if (what < 60) {
      people.FollowMember(Str(other));
    } else if (what < 63) {
      people.UnfollowMember(Str(other));
    } else if (what < 64) {
      people.BlockMember(Str(other));
    } else if (what < 68) {
      people.UnblockMember(Str(other));
    } else if (what < 69) {
      people.SendDonation(Str(other), 500000, "new_gift");
    } else if (clubs) {
      VisitClubs(*clubs, other);
    }
  }

  void VisitClubs(LeaguesDataController& clubs, int other) {
    const GuildMemberRef friendOfMine = clubs.GetGuildMember(other);
    // Without a club only the first three cases can come up, as the others need one. With a club
    // there are twelve, of which 7 and 8 pay coins and 9 to 11 fall through to the chat.
    switch (Any(clubs.MyGuild() ? 12 : 3)) {
      case 0:
        Letters().GetProfile(other, [&clubs](const ProfileRef& profile) {
          const int club = profile->GuildServerId;
          if (club == -1 || club == clubs.MyProfile()->GuildServerId) return;
          // The club is loaded first and joined from the callback. Its number is captured by
          // value, since the answer may come after this function has returned.
          clubs.GetGuildAndMembers(club, [&clubs, club](bool) { clubs.JoinGuild(club); });
        });
        return;
      case 1:
        if (Any(4) == 0) clubs.PurchaseGuild(3, Str("Club ", Any(1 << 30)), "", false, 0);
        return;
      case 2:
        return clubs.UpdateMyGuildInvites();
      case 3:
        if (Any(4) == 0) clubs.RemoveGuildMember(clubs.MyProfile());
        return;
      case 4:
        if (friendOfMine)
          Any(2) ? clubs.PromoteMember(friendOfMine) : clubs.DemoteMember(friendOfMine);
        return;
      case 5:
        return clubs.InviteMemberToMyGuild(other);
      case 6:
        return clubs.ContributePoints(1 + Any(50));
      case 7:
      case 8:
        return clubs.ContributeCoins(0.1_d * (1 + Any(5)));
      default:
        // The word "Line" marks what players wrote themselves. Both View and Compare pick the chat
        // by it, so other messages in the club don't count.
        return clubs.SendChatMessage(Str("Line ", Any(1 << 30)));
    }
  }

  // --- what he sees at the end

  void Look() {
    // Asks for everything anew, because View only reads what the game already holds. The waits
    // give the answers time to arrive, and the profile comes before the members since it tells the
    // club.
    SocialManager& people = *SocialManager::Instance();
    people.GetPlayerProfile("");
    Donations().SyncDonations();
    if (LeaguesDataController* clubs = LeaguesManager::DAO()) {
      clubs->UpdateMyProfileInfo();
      game_->Wait(2);
      clubs->GetMembersAndUpdateMyGuild();
      clubs->GetGuildChat();
    }
    Letters().GetHeadlines();
    game_->Wait(3);
    // A partner may have left the shared array by changing his number, so those known from letters
    // are added.
    std::set<int> partners(members_.begin(), members_.end());
    for (const auto& [partner, letter] : Letters().KnownHeadlines()) partners.insert(partner);
    for (const int partner : partners) {
      if (partner != 0 && partner != members_[number_]) Letters().GetConversation(partner);
      game_->Wait(0.2f);
    }
    game_->Wait(5);
    HearComplaints();
  }

  Json View() {
    Json view = ledger_.Sums();
    view.Set("id", Player::Instance().id);
    view.Set("member", members_[number_].load());
    // What waits to be collected belongs to him too: with 3000 credited and 500 still held, he has
    // got 3500.
    Decimal held, inLetters;
    for (const auto& [id, gift] : Donations().UncollectedDonations()) {
      held += Donations25Manager::ToCredits(gift.donation);
    }
    for (const Message& letter : Letters().AwardList()) {
      if (letter.AwardType == MessageAwardType::COINS) inLetters += letter.GiftAmount;
    }
    view.Set("got", (view["got"].AsDecimal() + held).ToText());
    view.Set("letters", (view["letters"].AsDecimal() + inLetters).ToText());
    view.Set("pack", Donations25Manager::BasePackSize().ToText());

    Json follows, letters, mates, chat = Json::MakeList();
    const GuildRef club = LeaguesManager::DAO() ? LeaguesManager::DAO()->MyGuild() : nullptr;
    for (const int other : members_) {
      if (other == 0) continue;
      const GuildMemberRef mate = club ? club->members.Find(other) : nullptr;
      // The ranks are put as the numbers that the server keeps in its role column. He stands among
      // the mates himself, so this comes before his own number is skipped.
      if (mate) mates.Set(Str(other), mate->GuildMaster ? 2 : mate->Officer ? 1 : 0);
      if (other == members_[number_]) continue;
      const auto me = SocialManager::Instance()->GetCachedProfile("me");
      follows.Set(Str(other),
                  me && (me->IsFollowingMember(Str(other)) || me->IsFriend(Str(other))));
      Json written = Json::MakeList();
      for (const Message& letter : Letters().KnownConversation(other)) {
        // Sender and text are joined just as Compare's query joins them, since the lists are
        // compared as text.
        written.Add(Str(letter.SenderId, ": ", letter.MessageText.Raw()));
      }
      letters.Set(Str(other), written);
    }
    if (club) {
      for (const PlainText& line : club->chat) {
        if (Contains(line.Raw(), ": Line ")) chat.Add(line);
      }
    }
    view.Set("club", club ? club->Id() : -1);
    view.Set("mates", mates);
    view.Set("chat", chat);
    view.Set("follows", follows);
    view.Set("conversations", letters);
    return view;
  }

  const std::string folder_;
  Members& members_;
  const int number_;
};

// --- what the server says

class ServersBook {
 public:
  explicit ServersBook(const std::string& file) { sqlite3_open(file.c_str(), &data_); }
  ~ServersBook() { sqlite3_close(data_); }

  using Row = std::vector<std::string>;
  // SQLite calls back through a plain function pointer, so the lambda captures nothing and gets
  // the rows as its first argument. NULL becomes an empty text, and returning 0 asks for the next
  // row. After an error the rows read so far are returned.
  std::vector<Row> Read(const std::string& sql) {
    std::vector<Row> rows;
    auto add = [](void* all, int count, char** texts, char**) {
      Row& row = static_cast<std::vector<Row>*>(all)->emplace_back();
      for (int i = 0; i < count; ++i) row.emplace_back(texts[i] ? texts[i] : "");
      return 0;
    };
    char* error = nullptr;
    sqlite3_exec(data_, sql.c_str(), add, &rows, &error);
    if (error) std::fprintf(stderr, "FAULT %s in %s\n", error, sql.c_str());
    sqlite3_free(error);
    return rows;
  }
  // Adds up the first column in Decimal rather than by SQL's SUM, which may go through floating
  // point. A text that isn't a number counts as 0.
  Decimal Sum(const std::string& sql) {
    Decimal sum;
    for (const Row& row : Read(sql)) sum += Decimal::ParseOr(row[0], 0);
    return sum;
  }
  Json Column(const std::string& sql) {
    Json column = Json::MakeList();
    for (const Row& row : Read(sql)) column.Add(row[0]);
    return column;
  }

 private:
  sqlite3* data_ = nullptr;
};

int Compare(const Json& view, ServersBook& book, const Members& members) {
  int faults = 0;
  const std::string me = view["member"].AsText();
  // Compares the written JSON, so the order of lists matters as well as their content.
  auto expect = [&](const std::string& what, const Json& seen, const Json& said) {
    if (seen.Write() == said.Write()) return;
    ++faults;
    std::fprintf(stderr, "FAULT member %s, %s: he has %s, the server says %s\n", me.c_str(),
                 what.c_str(), seen.Write().c_str(), said.Write().c_str());
  };
  auto expectCoins = [&](const char* what, const Decimal& said) {
    const Decimal had = view[what].AsDecimal();
    // Less than one credit is let pass, as fractions can be lost in saving: 1500.4 agrees with
    // 1500, but 1501 doesn't.
    if (had - said >= 1 || said - had >= 1) expect(what, had.ToText(), said.ToText());
  };
  const Decimal pack = view["pack"].AsDecimal();
  // The server counts donations in packs: with a pack of 1000, rows of 2 and 0.5 make 2500
  // credits.
  expectCoins("given", pack * book.Sum("SELECT amount FROM donations WHERE donor = " + me));
  expectCoins("got", pack * book.Sum("SELECT amount FROM donations WHERE receiver = " + me));
  expectCoins("letters", book.Sum("SELECT value FROM messages WHERE gift = 'credits' AND claimed "
                                  "AND receiver = " +
                                  me));
  expectCoins("club payments", book.Sum("SELECT COUNT(*) FROM league_payments WHERE done AND "
                                        "user = '" +
                                        view["id"].AsText() + "'"));

  const std::string club = view["club"].AsText();
  expect("club", club, book.Column("SELECT club FROM league_members WHERE id = " + me)[0]);
  Json mates;
  for (const int other : members) {
    if (other == 0) continue;
    const std::string id = Str(other);
    // Having no club is written as -1 on both sides. Without the first condition, all members
    // without a club would be each other's mates.
    for (const auto& row : book.Read("SELECT role FROM league_members WHERE club >= 0 AND club = " +
                                     club + " AND id = " + id)) {
      mates.Set(id, std::stoi(row[0]));
    }
    if (id == me) continue;
    expect("follows " + id, view["follows"][id],
           !book.Read("SELECT 1 FROM follows WHERE member = " + me + " AND other = " + id).empty());
    // The inner query takes the newest 100 lines in both directions and the outer one puts them
    // back in order: of 130 lines, 31 to 130 are expected.
    expect("letters with " + id, view["conversations"][id],
           book.Column("SELECT line FROM (SELECT sender || ': ' || text AS line, id FROM messages "
                       "WHERE (sender, receiver) IN (VALUES(" +
                       me + ", " + id + "), (" + id + ", " + me +
                       ")) ORDER BY id DESC LIMIT 100) ORDER BY id"));
  }
  expect("mates", view["mates"], mates);
  const Json said = book.Column(
      "SELECT line FROM league_lines WHERE book = 'chat' AND line LIKE '%: Line %' AND club = " +
      club + " ORDER BY rowid");
  // The server may have dropped old lines that he still holds. With 12 heard and 10 kept, the
  // first two are taken off before the comparison.
  Json::List heard = view["chat"].Items();
  while (heard.size() > said.Size()) heard.erase(heard.begin());  // gone by now
  expect("chat", heard, said);
  return faults;
}

}  // namespace

bool LiveTogether(const std::string& folder, const Company& company) {
  std::filesystem::remove_all(folder);
  std::vector<Diary*> diaries;
  for (int i = 0; i < company.players; ++i) {
    diaries.push_back(&Diary::Shared());
    std::filesystem::create_directories(Str(folder, "/", i));
  }
  diaries.push_back(&Diary::Shared());  // of an old computer that somebody else plays on
  Members& members = SharedMembers();
  LocalServer server(Json(), folder + "/server");
  Random dice(company.seed);
  DateTime evening(2026, 12, 14, 18);
  // Lives take consecutive seeds. With 3 as the company's seed they start at 3,000,000, far from
  // those of a run with 4.
  std::uint64_t seed = company.seed * 1'000'000;
  int lives = 0, faults = 0;

  using Life = std::function<void(Companion&)>;
  auto live = [&](const std::string& home, int number, std::uint64_t itsSeed, const Life& life) {
    Diary& diary = *diaries[number];
    diary.clock = evening.Ticks();
    LiveAlone(diary, itsSeed, [&] {
      const RestlessPlayer::Options options = {
          .folder = home, .seed = itsSeed, .online = false, .server = server.url};
      Companion player(diary, options, members, number);
      life(player);
    });
  };
  auto homeOf = [&](int number) { return Str(folder, "/", number); };
  auto liveAtOnce = [&](int count, const Life& life) {
    // Text still in the buffers would be copied into each child and could be printed twice.
    std::fflush(nullptr);
    std::vector<pid_t> processes;
    // Only the parent gets to the next round and moves the seed on. With count 3 the first player
    // lives with seeds s to s + 2, and the second begins at s + 3.
    for (int number = 0; number < company.players; ++number, seed += count) {
      processes.push_back(fork());
      if (processes.back() != 0) continue;
      for (int i = 0; i < count; ++i) live(homeOf(number), number, seed + i, life);
      // The child must not go on in the parent's loop, where it would fork players of its own, nor
      // clean up what belongs to the parent.
      _exit(0);
    }
    lives += count * company.players;
    while (!processes.empty()) {
      // With WNOHANG the answer is 0 while a child still runs; when it has ended, or can't be
      // waited for, it leaves the list.
      std::erase_if(processes, [](pid_t one) { return waitpid(one, nullptr, WNOHANG) != 0; });
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
      // One round in 50 stops the server, which is about every five seconds, for up to half a
      // second. With a single life each it stays up, so that everything can settle and be seen.
      if (count == 1 || dice.Next(50) != 0) continue;
      server.Stop();
      std::this_thread::sleep_for(std::chrono::milliseconds(dice.Next(500)));
      server.Start();
    }
  };
  // One of them gets a new computer. The old one is a further player from then on.
  auto replaceComputer = [&](int number) {
    // The seed grows with each life, so the old folder gets a name that wasn't used before. The
    // view has to be read before the folder is moved.
    const std::string home = homeOf(number), old = Str(folder, "/old-", seed);
    const Json seen = Json::Parse(LocalFile::Read(home + "/view.json").value_or(""));
    const auto codes = ServersBook(folder + "/server/data.db")
                           .Read("SELECT support, link_code FROM users WHERE id = '" +
                                 seen["id"].AsText() + "'")[0];
    std::filesystem::rename(home, old);
    std::filesystem::create_directories(home);
    // The old computer keeps the balance it was left with, and the new one starts with -1, for not
    // known.
    diaries.back()->leftWith = std::exchange(diaries[number]->leftWith, -1);
    for (const bool dies : {true, false}) {
      live(home, number, seed++,
           [&](Companion& player) { player.Restore(seen, codes[0], codes[1], dies); });
    }
    live(old, company.players, seed++,
         [&](Companion& player) { player.PlayOn(seen, company.acts); });
    lives += 3;
  };

  for (int i = 0; i < company.evenings; ++i, evening = evening + TimeSpan::Days(1)) {
    // The server runs on real time, so it is told how many seconds the evening lies ahead, and the
    // players' clocks and its own agree.
    const double ahead = evening.ToUnix() - static_cast<double>(std::time(nullptr));
    server.Set(Json::MakeMap({{"letters", true}, {"time_shift", static_cast<int>(ahead)}}));
    // Not on the first evening, as a move needs the view.json that an evening leaves behind.
    if (i > 0 && dice.Next(3) == 0) replaceComputer(dice.Next(company.players));
    liveAtOnce(company.lives, [&](Companion& player) { player.PlayUntilKilled(company.acts); });
    liveAtOnce(1, [](Companion& player) { player.Conclude(); });
    liveAtOnce(1, [](Companion& player) { player.LookAround(); });

    ServersBook book(folder + "/server/data.db");
    int ofPlayers = 0;
    for (int number = 0; number < company.players; ++number) {
      const auto view = LocalFile::Read(homeOf(number) + "/view.json");
      faults += Compare(Json::Parse(view.value_or("")), book, members);
    }
    // The diaries keep their counts over the evenings, so this sum starts from 0 each time. All
    // the numbers printed are totals up to now.
    for (const Diary* diary : diaries) ofPlayers += diary->faults;
    std::printf("%s: %d lives, %d faults between the players, %d of their own\n",
                evening.ToText("yyyy-MM-dd").c_str(), lives, faults, ofPlayers);
    std::fflush(stdout);
  }
  return faults == 0 && std::ranges::all_of(diaries, [](Diary* one) { return one->faults == 0; });
}

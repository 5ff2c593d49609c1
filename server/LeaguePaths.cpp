// What the game may ask of the leagues. Each answer to a known member brings "myself" up to date.
#include <algorithm>

#include "core/Utf8.h"
#include "server/Allowance.h"
#include "server/LeagueWorld.h"
#include "server/Profiles.h"
#include "server/Purchases.h"

namespace {

using Member = LeagueWorld::Member;
using Club = LeagueWorld::Club;
using enum LeagueWorld::Role;

constexpr int kListed = 30, kLongestName = 32, kLongestLine = 300, kHighestVip = 101;
constexpr int kPaymentsKept = 500;
constexpr int kNewClubsADay = 5;  // of an account
// The game sells none while one runs. Those whose answers were late run one after the other.
constexpr int kPassesAtOnce = 4;
constexpr Decimal kMostCoins = 1'000'000'000_d;

void Require(bool right, const char* why = "Forbidden", int club = -1) {
  if (!right) throw LeagueRefusal{why, club};
}

// One line of at most so many characters.
std::string LineOf(const Json& value, int longest) {
  std::string line;
  for (unsigned char byte : value.AsText()) {
    if ((byte & 0xC0) != 0x80 && longest-- == 0) break;
    line += byte < ' ' ? ' ' : static_cast<char>(byte);
  }
  return std::string(Trim(line));
}

// Without markup, and marks that show nothing or turn what stands around them.
bool IsPlain(const std::string& name) {
  return std::ranges::none_of(Decode(name), [](char32_t c) {
    return c < ' ' || c == '<' || c == '[' || c == 0x200B || c == 0x200E || c == 0x200F ||
           (c >= 0x202A && c <= 0x202E) || (c >= 0x2060 && c <= 0x206F) || c == 0xFEFF ||
           c == 0xFFFD;
  });
}

// One request. Its operations fill `answer`.
class Visit {
 public:
  Visit(LeagueWorld& world, const Question& question, const Json& values)
      : world(world), question(question), values(values) {}

  Json Serve(void (Visit::*operation)()) {
    if (values.Has("payment")) Require(Remember(values["payment"], true), "Done before");
    (this->*operation)();
    if (asker != -1) {
      const Member me = world.MemberById(asker);
      answer.Set("myself", world.Describe(me));
      answer.Set("rolling", world.IsCounting());
      answer.Set("first_guild", me.firstJoinedAt == 0);
      answer.Set("first_rew", me.hasFirstReward);
    }
    return answer;
  }

  // The game had no answer to a request that moves credits. If it hasn't come by now, it is refused
  // when it does.
  void EndOfPayment() {
    const Member me = User();
    const Json& payment = values["unanswered"];
    Remember(payment, false);
    answer.Set("done",
               world.Any("SELECT 1 FROM league_payments WHERE id = ? AND user = ? AND done = 1",
                         payment.AsText(), me.user));
    if (me.club != LeagueWorld::kNoClub) ShowClub(me.club);
  }

  // --- looking around

  void Begin() {
    const Member me = User();
    if (me.club != LeagueWorld::kNoClub) ShowClub(me.club);
    Json counts;  // Bronze, Silver, Gold, Platinum, Diamond, Master
    for (auto [from, to] : {std::pair{10, 15}, {7, 9}, {4, 6}, {3, 3}, {2, 2}, {1, 1}}) {
      counts.Add(
          world.Ids("SELECT COUNT(*) FROM league_clubs WHERE tier BETWEEN ? AND ?", from, to)[0]);
    }
    answer.Set("economy", LeagueWorld::Economy());
    answer.Set("season_remaining", world.Remaining(LeagueWorld::kSeason));
    answer.Set("events_remaining", world.Remaining(LeagueWorld::kDay));
    answer.Set("clubs_counts", counts);
    HandOutNews(me);
  }

  void OpenClubs() {
    const Member me = User();
    std::vector<int> open;
    for (int id : world.Ids("SELECT id FROM league_clubs WHERE NOT private AND vip_required <= ? "
                            "ORDER BY tier DESC, points DESC",
                            me.vip)) {
      if (const Club club = world.ClubById(id); club.members < club.Seats()) open.push_back(id);
      if (open.size() == kListed) break;
    }
    ShowClubs(open);
  }

  void Search() {
    User();
    const std::string start = ToLowerUtf8(values["q"].AsText());
    std::vector<int> found;
    for (const auto& row : world.Run("SELECT name, id FROM league_clubs ORDER BY name")) {
      if (found.size() < kListed && ToLowerUtf8(row[0]).starts_with(start)) {
        found.push_back(std::stoi(row[1]));
      }
    }
    ShowClubs(found);
  }

  void RanksOfClub() { ShowClubs(world.Ranking(world.ClubById(PathId()).tier)); }
  void RanksOfTier() {
    User();
    ShowClubs(world.Ranking(values["tier"].AsInt()));
  }

  void ClubWithMembers() {
    const Member me = values.Has("membership_id") ? Asker() : User();
    ShowClub(PathId());
    Json members = Json::MakeList();
    for (int id : world.MembersOf(PathId())) members.Add(world.Describe(world.MemberById(id)));
    answer.Set("memberships", members);
    if (me.club != PathId()) return;
    answer.Set("invites",
               me.role >= kCoLeader ? world.DescribeRequests(me.club) : Json::MakeList());
  }

  // --- a club

  void Found() {
    const Member me = User();
    Require(me.club == LeagueWorld::kNoClub, "Already in a club");
    TakeFromAllowance(world.Server(), question, "clubs", kNewClubsADay);
    world.Run("INSERT INTO league_clubs(tier) VALUES(?)", LeagueWorld::kTiers);
    const int club = world.LastId();
    StoreClub(club);
    world.Join(me, club, kLeader);
    ShowClub(club);
  }

  void Edit() {
    StoreClub(Insider(kCoLeader).club);
    ShowClub(PathId());
  }

  void Join() {
    const Member me = User();
    const Club club = world.ClubById(PathId());
    if (me.club != club.id && !IsInvited(me, club.id)) {
      Require(!club.isPrivate, "Private club", club.id);
      RequireVip(me, club);
    }
    world.Join(me, club.id);
    ShowClub(club.id);
  }

  void Remove() {
    const Member me = Insider(), other = Fellow(me, "membership_id_to_remove");
    Require(other.id == me.id || me.role > other.role);
    world.Leave(other, other.id == me.id ? "left the Club." : "was removed from the Club.");
  }

  void Promote() { Appoint(kCoLeader, "| is now a Co-Leader."); }
  void Demote() { Appoint(kMember, "| is no longer a Co-Leader."); }

  // --- requests to join, and invitations

  void AskToJoin() {
    const Member me = User();
    const Club club = world.ClubById(values["guild_id"].AsInt(-1));
    Require(me.club != club.id, "Already in a club");
    RequireVip(me, club);
    world.Leave(me, "left the Club.");
    world.Run("INSERT OR REPLACE INTO league_requests(club, member) VALUES(?, ?)", club.id, me.id);
  }

  void AcceptRequest() {
    const auto [club, sender] = TakeRequest();
    world.Join(world.MemberById(sender), club);
    ShowClub(club);
    answer.Set("invites", world.DescribeRequests(club));
    answer.Set("membership", world.Describe(world.MemberById(sender)));
  }
  void RejectRequest() { TakeRequest(); }

  void Invite() {
    const Member me = Insider(kCoLeader);
    const Member guest = world.MemberById(values["invited_membership_id"].AsInt(-1));
    Require(!IsBlockBetween(world.Server(), me.id, guest.id));
    Require(guest.club == LeagueWorld::kNoClub, "Already in a club");
    world.Run("INSERT OR REPLACE INTO league_invites VALUES(?, ?, 0)", me.club, guest.id);
  }

  void Invitations() {
    ShowClubs(world.Ids("SELECT club FROM league_invites WHERE member = ? AND NOT declined",
                        Player(PathId()).id));
  }

  void AcceptInvitation() {
    const Member me = Owner();
    const int club = values["guild_id"].AsInt(-1);
    Require(IsInvited(me, club));
    world.Join(me, club);
    ShowClub(club);
  }

  void RejectInvitation() {
    world.Run("UPDATE league_invites SET declined = 1 WHERE member = ? AND club = ?", Owner().id,
              values["guild_id"].AsInt(-1));
  }

  // --- contributions

  void Points() {
    const Member me = Insider();
    Require(values["points"].AsInt() > 0, "Invalid amount");
    const Decimal points = (world.PointsFactor(me) * values["points"].AsInt()).Floor();
    world.Run("UPDATE league_members SET points = points + ? WHERE id = ?", points, me.id);
    world.Run("UPDATE league_clubs SET points = points + ? WHERE id = ?", points, me.club);
    ShowClub(me.club);
  }

  void Coins() {
    const Member me = Insider();
    Require(world.Now() - me.contributedAt >= LeagueWorld::kDay, "Already contributed");
    world.Contribute(me, CoinsGiven());
    ShowClub(me.club);
  }

  // --- chat and log

  void Chat() {
    const int club = Insider().club;
    world.SayWhatIsDue(club);
    answer.Set("chat", world.Read(club, "chat"));
  }
  void Log() { answer.Set("log", world.Read(Insider().club, "log")); }
  void Say() {
    const Member me = Insider();
    const std::string message = LineOf(values["message"], kLongestLine);
    Require(!message.empty(), "Empty message");
    world.Write(me.club, "chat", Str(me.name, ": ", message));
    world.AnswerInChat(me, message);
    Chat();
  }

  // --- events

  void Events() {
    const Member me = Asker();
    Json events = Json::MakeList();
    for (int id : world.EventsOf(me.club)) events.Add(world.DescribeEvent(id));
    answer.Set("active", LeagueWorld::EventMachines());
    answer.Set("events", events);
    HandOutNews(me);
  }

  void BuyEvent() {
    const Member me = Asker();
    Require(!world.EventsOf(me.club).empty());
    if (Redeem(me, "leagues_event")) {
      Require(world.AddEvent(me.club, true), "No machine left");
      world.Write(me.club, "log", me.name + "| added an Event.");
    }
    Events();
  }

  void FeedEvent() {
    const Member me = Asker();
    world.FeedEvent(PathId(), me, CoinsGiven());
    answer.Set("event", world.DescribeEvent(PathId()));
    HandOutNews(me);
  }

  // --- a membership

  void UpdateProfile() {
    const Member me = Owner();
    // A chat line is split at its first colon.
    const std::string name = Replace(LineOf(values["name"], kLongestName), ":", "");
    const bool hasReward = me.hasFirstReward || (me.firstJoinedAt && values["first_rew"].AsBool());
    world.Run(
        "UPDATE league_members SET name = ?, avatar = ?, fbid = ?, vip = ?, first_reward = ? "
        "WHERE id = ?",
        name.empty() ? me.name : name, values["avatar"].AsInt(me.avatar),
        LineOf(values["fbid"], kLongestLine), std::clamp(values["vip"].AsInt(), 0, kHighestVip),
        int{hasReward}, me.id);
  }

  void BuyPass() {
    const Member me = Player(PathId());
    const int level = values["level"].AsInt(-1);
    Require(level >= 0 && level <= 2, "No such pass");
    if (!Redeem(me, Str("leagues_pro", level))) return;
    world.Run("UPDATE league_members SET pro_level = ?, pro_until = ? WHERE id = ?", level,
              std::max(me.proUntil, world.Now()) + LeagueWorld::PassDays() * LeagueWorld::kDay,
              me.id);
  }

  // What a pass brings on its last day can be collected after its end, as a game may show it still.
  void CollectPass() {
    const Member me = Player(PathId());
    const long long day = std::min(world.Now(), me.proUntil - 1) / LeagueWorld::kDay;
    Require(me.proUntil > 0 && me.proDay != day, "Nothing to collect");
    world.Run("UPDATE league_members SET pro_day = ? WHERE id = ?", day, me.id);
  }

  void Reset() {
    const Member me = Owner();
    if (values["fields"].AsText() == "pro_reward") {
      world.Run("UPDATE league_members SET pro_day = 0 WHERE id = ?", me.id);
    }
    if (values["fields"].AsText() == "donations") {
      world.Run("DELETE FROM donations WHERE donor = ?1 OR receiver = ?1", me.id);
    }
    if (values["fields"].AsText() == "add_donations") {
      world.Run(
          "INSERT INTO donations(donor, receiver, amount, at) "
          "SELECT m_id, ?, (1 + ABS(RANDOM() % 20)) / 100.0, ? FROM profiles "
          "WHERE user IS NULL ORDER BY RANDOM() LIMIT 12",
          me.id, world.Now());
    }
    if (values.Has("fields")) return;
    world.Leave(me, "left the Club.");
    world.Run(
        "UPDATE league_members SET contributed_at = 0, first_joined_at = 0, first_reward = 0, "
        "pro_level = -1, pro_until = 0, pro_day = 0 WHERE id = ?",
        me.id);
    world.Run("DELETE FROM league_requests WHERE member = ?", me.id);
    world.Run("DELETE FROM league_results WHERE member = ?", me.id);
    answer.Set("data_flush", true);
  }

 private:
  int PathId() const { return ParseInt(question.parts[1]).value_or(-1); }

  // --- who asks, and with what right
  Member Player(int id) {
    Member member = world.MemberById(id);
    // Member ids are known to all, the user's to its owner alone. Nobody speaks for the made-up.
    Require(!member.user.empty() && member.user == values["user_id"].AsText());
    asker = id;
    return member;
  }
  Member User() { return Player(world.MemberOfUser(values["user_id"].AsText()).id); }
  Member Asker() { return Player(values["membership_id"].AsInt(-1)); }
  Member Owner() {  // of the membership in the path
    Member me = User();
    Require(me.id == PathId());
    return me;
  }
  Member Insider(int role = kMember) {  // of the club in the path
    Member me = Asker();
    Require(me.club != LeagueWorld::kNoClub && me.club == PathId() && me.role >= role);
    return me;
  }
  Member Fellow(const Member& me, const char* key) {
    Member other = world.MemberById(values[key].AsInt(-1));
    Require(other.club == me.club);
    return other;
  }
  bool IsInvited(const Member& me, int club) {
    return world.Any("SELECT 1 FROM league_invites WHERE member = ? AND club = ? AND NOT declined",
                     me.id, club);
  }
  static void RequireVip(const Member& me, const Club& club) {
    Require(me.vip >= club.vipRequired, "Vip level required", club.id);
  }

  bool Remember(const Json& payment, bool done) {  // false: it was known
    const std::string user = values["user_id"].AsText();
    const bool isNew =
        world.Any("INSERT OR IGNORE INTO league_payments VALUES(?, ?, ?) RETURNING id",
                  NameIn(payment), user, int{done});
    world.Server().Data().KeepNewest(kPaymentsKept, "league_payments", "user = ?", {user});
    return isNew;
  }

  // False when the receipt has been counted, and only the answer was lost.
  bool Redeem(const Member& me, const std::string& product) {
    const Json& receipt = values["receipt"];
    const Json& sold = receipt["product_id"];
    Require(Contains(sold.AsText(), product) && IsSoundReceipt(world.Server(), receipt, sold),
            "No receipt");
    const std::string token = receipt["token"].AsText();
    if (world.Any("INSERT OR IGNORE INTO league_receipts VALUES(?, ?) RETURNING token", token,
                  me.id)) {
      return true;
    }
    Require(world.Any("SELECT 1 FROM league_receipts WHERE token = ? AND member = ?", token, me.id),
            "No receipt");
    return false;
  }

  void HandOutNews(const Member& me) {
    world.HandOutNews(me.id, values["news_taken"].AsText(), answer);
  }

  Decimal CoinsGiven() const {
    const Decimal coins = values["coins"].AsDecimal();
    Require(coins > 0 && coins <= kMostCoins, "Invalid amount");
    return coins.Round(8);
  }

  // Only what its leaders choose; points, level and tier are the server's.
  void StoreClub(int id) {
    const Json& club = values["guild"];
    const std::string name = LineOf(club["name"], kLongestName);
    Require(!name.empty(), "Name required");
    Require(IsPlain(club["name"].AsText()), "Name not allowed");
    world.Run(
        "UPDATE league_clubs SET name = ?, avatar = ?, motto = ?, private = ?, "
        "vip_required = ? WHERE id = ?",
        name, std::max(club["avatar"].AsInt(), 0), LineOf(club["motto"], kLongestLine),
        int{club["private"].AsBool()}, std::clamp(club["vip_req"].AsInt(), 0, kHighestVip), id);
  }

  void Appoint(int role, const char* news) {
    const Member other = Fellow(Insider(kLeader), "co_leader_membership_id");
    Require(other.role != kLeader);
    if (other.role == role) return;
    world.Run("UPDATE league_members SET role = ? WHERE id = ?", role, other.id);
    world.Write(other.club, "log", other.name + news);
  }

  std::pair<int, int> TakeRequest() {  // its club and its sender
    const Member me = Asker();
    const auto senders = world.Ids("SELECT member FROM league_requests WHERE id = ? AND club = ?",
                                   PathId(), me.club);
    Require(me.role >= kCoLeader && !senders.empty());
    world.Run("DELETE FROM league_requests WHERE id = ?", PathId());
    return {me.club, senders[0]};
  }

  void ShowClub(int id) { answer.Set("guild", world.Describe(world.ClubById(id))); }
  void ShowClubs(const std::vector<int>& ids) { answer.Set("guilds", world.DescribeClubs(ids)); }

  LeagueWorld& world;
  const Question& question;
  const Json& values;
  int asker = -1;
  Json answer = Json::MakeMap({{"success", true}});
};

struct Path {
  const char *method, *pattern;  // "#" stands for an id
  void (Visit::*operation)();
};

constexpr Path kPaths[] = {
    {"GET", "/clubs/", &Visit::Begin},
    {"POST", "/clubs/", &Visit::Found},
    {"GET", "/clubs/open/", &Visit::OpenClubs},
    {"GET", "/clubs/search/", &Visit::Search},
    {"GET", "/clubs//ranks/", &Visit::RanksOfTier},
    {"GET", "/clubs/#/ranks/", &Visit::RanksOfClub},
    {"GET", "/clubs/#", &Visit::ClubWithMembers},
    {"PUT", "/clubs/#", &Visit::Edit},
    {"POST", "/clubs/#/join/", &Visit::Join},
    {"DELETE", "/clubs/#/members/", &Visit::Remove},
    {"POST", "/clubs/#/co_leaders/", &Visit::Promote},
    {"DELETE", "/clubs/#/co_leaders/", &Visit::Demote},
    {"POST", "/clubs/#/invites/", &Visit::Invite},
    {"POST", "/clubs/#/points/", &Visit::Points},
    {"POST", "/clubs/#/coins/", &Visit::Coins},
    {"GET", "/clubs/#/chat/", &Visit::Chat},
    {"POST", "/clubs/#/chat/", &Visit::Say},
    {"GET", "/clubs/#/log/", &Visit::Log},
    {"POST", "/payments/", &Visit::EndOfPayment},
    {"POST", "/invites/", &Visit::AskToJoin},
    {"POST", "/invites/#/accept/", &Visit::AcceptRequest},
    {"POST", "/invites/#/reject/", &Visit::RejectRequest},
    {"PUT", "/memberships/#", &Visit::UpdateProfile},
    {"GET", "/memberships/#/invites/", &Visit::Invitations},
    {"POST", "/memberships/#/invites/accept", &Visit::AcceptInvitation},
    {"POST", "/memberships/#/invites/reject", &Visit::RejectInvitation},
    {"POST", "/memberships/#/pro/", &Visit::BuyPass},
    {"POST", "/memberships/#/pro/collect", &Visit::CollectPass},
    {"PUT", "/resets/#", &Visit::Reset},
    {"GET", "/events/", &Visit::Events},
    {"POST", "/events/", &Visit::BuyEvent},
    {"PUT", "/events/#", &Visit::FeedEvent},
};

Json Answer(GameServer& server, const Path& path, const Question& question) {
  Json values = question.body;
  for (const auto& [name, value] : question.parameters) values.Set(name, value);
  LeagueWorld world(server);
  world.Run("UPDATE profiles SET seen = ? WHERE user = ?", world.Now(), values["user_id"].AsText());
  world.CatchUp();
  Json answer;
  try {
    server.Data().Transact([&] { answer = Visit(world, question, values).Serve(path.operation); });
  } catch (const LeagueRefusal& refusal) {
    return Json::MakeMap(
        {{"success", false}, {"errors", Json::MakeList({refusal.why})}, {"guild", refusal.club}});
  }
  return answer;
}

const Feature leagues([](GameServer& server) {
  EnsureProfiles(server);
  LeagueWorld::CreateTables(server.Data());
  server.LimitTimes({"league_members", "contributed_at"});
  server.LimitTimes({"league_members", "first_joined_at"});
  server.LimitTimes({"league_members", "pro_until", 1,
                     kPassesAtOnce * LeagueWorld::PassDays() * LeagueWorld::kDay});
  server.LimitTimes({"league_members", "pro_day", LeagueWorld::kDay});
  server.LimitTimes({"league_newcomers", "at"});
  LeagueWorld world(server);
  if (world.Run("SELECT at FROM league_clock").empty()) {
    server.Data().Transact([&] { world.CatchUp(); });  // peopling it takes longer than a game waits
  }
  for (const Path& path : kPaths) {
    server.On(
        path.method, Str("(/api/league", Replace(path.pattern, "#", "(-?[0-9]+)"), ")"),
        [&server, &path](const Question& question) { return Answer(server, path, question); });
  }
});

}  // namespace

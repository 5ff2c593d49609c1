// The social graph: follows, blocks, walls, donors and who is online. A player is "me" to
// themselves, and an answer lists every member whom it names under "related_memberships".
#include <map>
#include <set>

#include "core/Text.h"
#include "server/LeagueWorld.h"
#include "server/PlayerGifts.h"
#include "server/Profiles.h"

namespace {

// Answers the requests under /api/social/. For each one a fresh SocialCall works out who asks and
// about whom, and Answer runs the step that the table of paths at the end gives for it. Steps read
// and write the tables directly, and hand out members' ids through Named, which remembers them.
// Answer then describes the remembered members and adds the time and the success flag, unless the
// step declined. So a step must have named everybody before it returns.
constexpr int kLongestPost = 200, kLongestWall = 50, kNewPlayersToWelcome = 3;
constexpr Decimal kLargestDonation = 1000000000000000000_d;

// One request, whose sender is known.
class SocialCall {
 public:
  SocialCall(GameServer& server, const Question& question)
      : server_(server), data_(server.Data()), asked_(ParametersOf(question)) {
    // The sender comes first, as "me" in membership_id stands for them.
    me_ = MemberOf(server, asked_["user_id"].AsText());
    const Json& about = asked_["membership_id"];
    member_ = about.AsText() == "me" ? me_ : about.AsInt();
  }

  using Step = Json (SocialCall::*)();
  // Turns away members without a profile before any step runs, so the steps needn't check for it.
  // A step that has nothing to tell returns an empty Json, which becomes a map as the fields below
  // are set.
  Json Answer(Step step) {
    if (ProfileOf(server_, member_).IsNone()) return Declined("No such member.");
    Json answer = (this->*step)();
    // A refusal goes out as it is, without the success flag or the members.
    if (answer.Has("errors")) return answer;
    Json related = Json::MakeList();
    for (int member : named_) related.Add(Membership(member));
    answer.Set("related_memberships", related);
    answer.Set("srv_time", server_.Now());
    answer.Set("success", true);
    return answer;
  }

  // The membership is always given, even across a block; the other lists come only when "fields"
  // names them. A field that is unknown, or not for this sender, is left out without an error.
  Json Read() {
    Json answer = Json::MakeMap({{"membership", FullMembership()}});
    VipGiftList gifts;
    // Gifts are looked up only on one's own profile and when asked for. Otherwise the list stays
    // empty, and Following finds no points in it.
    if (member_ == me_ && asked_.Has("vip_gifts")) {
      const int heard = asked_["vip_gifts"].AsInt();
      gifts = VipGiftsFor(server_, me_, heard);
      answer.Set("vip_gifts", Json::MakeMap({{"after", heard}, {"till", gifts.newest}}));
    }
    const Json& fields = asked_["fields"];
    // The fields may come as a list, or as text that holds one in JSON.
    const Json wanted = fields.IsText() ? Json::Parse(fields.AsText()) : fields;
    std::set<std::string> named;  // each once, however often it is
    for (const Json& item : wanted.Items()) named.insert(item.AsText());
    for (const std::string& field : named) {
      // Block lists are for their owner only. They stand before the test for a block, which hides
      // everything below it.
      if (field == "blocked" && member_ == me_) answer.Set(field, Blocked());
      if (field == "blockers" && member_ == me_) answer.Set(field, Blockers());
      if (IsBarred()) continue;
      if (field == "followers") answer.Set(field, Followers());
      if (field == "following") answer.Set(field, Following(gifts));
      if (field == "wall_posts") answer.Set(field, Wall());
      // Merged, since donors bring several keys of their own and none is called "donations".
      if (field == "donations") answer.Merge(Donors());
    }
    return answer;
  }

  Json Create() { return member_ == me_ ? Read() : Declined("Not your profile."); }

  // Stores what the sender tells of themselves, under the profile's own names: location becomes
  // hometown, win becomes big_win and achievement_level becomes abl. The answer is read after the
  // update, so it shows what was really kept.
  Json Update() {
    if (member_ != me_) return Declined("Not your profile.");
    UpdateProfile(server_, me_,
                  Json::MakeMap({{"m_id", asked_["m_id"]},
                                 {"name", asked_["name"]},
                                 {"hometown", asked_["location"]},
                                 {"avatar", asked_["avatar"]},
                                 {"fbid", asked_["fbid"]},
                                 {"balance", asked_["balance"]},
                                 {"big_win", asked_["win"]},
                                 {"abl", asked_["achievement_level"]}}));
    Json answer = Read(), refused;
    // A name or location that was sent but isn't what the profile now holds is reported with the
    // kept value. If "Ann" was sent and the profile still says "Bob", "objectionables" holds "Bob"
    // under "name".
    for (const char* key : {"name", "location"}) {
      const Json& kept = answer["membership"][key];
      if (asked_.Has(key) && !(asked_[key] == kept)) refused.Set(key, kept);
    }
    if (refused.IsMap()) answer.Set("objectionables", refused);
    return answer;
  }

  Json Reset() {
    if (member_ != me_) return Declined("Not your profile.");
    // Without a list of fields both are reset; with one, only those in it, and unknown ones are
    // passed over.
    const Json fields = asked_.Has("fields")
                            ? asked_["fields"]
                            : Json::MakeList({"achievement_level", "donations_received"});
    for (const Json& field : fields.Items()) {
      if (field.AsText() == "achievement_level") {
        UpdateProfile(server_, me_, Json::MakeMap({{"abl", 0}}));
      } else if (field.AsText() == "donations_received") {
        data_.Run("DELETE FROM social_donations WHERE receiver = ?", {Str(me_)});
      }
    }
    return {};
  }

  Json Follow() {
    if (member_ == me_ || IsBarred()) return Declined("This member can't be followed.");
    // The pair is the table's primary key, so following twice changes nothing.
    data_.Run("INSERT OR IGNORE INTO follows VALUES(?1, ?2)", Pair());
    // The choice hangs on the id alone and so is the same each time: member 7 follows back, as 7 %
    // 3 is 1, and member 9 doesn't.
    if (IsSimulated(server_, member_) && member_ % 3 != 0) {  // most return the favour
      data_.Run("INSERT OR IGNORE INTO follows VALUES(?2, ?1)", Pair());
    }
    return {};
  }
  Json Unfollow() {
    data_.Run("DELETE FROM follows WHERE member = ?1 AND other = ?2", Pair());
    return {};
  }

  // Blocking also ends the follows in both directions, and Unblock doesn't bring them back. Both
  // lists are returned, so the game needn't ask for them again.
  Json Block() {
    if (member_ == me_ || member_ == kStaffMember) return Declined("This member can't be blocked.");
    data_.Run("INSERT OR IGNORE INTO blocks VALUES(?1, ?2)", Pair());
    data_.Run("DELETE FROM follows WHERE member = ?1 AND other = ?2 OR member = ?2 AND other = ?1",
              Pair());
    return Json::MakeMap({{"blocked", Blocked()}, {"blockers", Blockers()}});
  }
  Json Unblock() {
    data_.Run("DELETE FROM blocks WHERE member = ?1 AND other = ?2", Pair());
    return Json::MakeMap({{"blocked", Blocked()}, {"blockers", Blockers()}});
  }

  // In the insert, MAX(at) + 1 wins when the clock stands at or behind the newest post: with that
  // at 1000 and the time 990, the post gets 1001. An empty wall still yields one row, whose NULL
  // becomes 0, so the time itself is taken. The "+ 0" makes a number of the bound text, which
  // SQLite would otherwise rank above every integer.
  Json Post() {
    const std::string message = asked_["message"].AsText();
    if (IsBarred()) return Declined("This member can't be reached.");
    if (!IsFitText(message, kLongestPost)) return Declined("Not a fit message.");
    // A post is known by its time, so no two of a wall share one.
    data_.Run(
        "INSERT INTO wall_posts SELECT ?1, ?2, ?3, MAX(?4 + 0, IFNULL(MAX(at) + 1, 0)) "
        "FROM wall_posts WHERE wall = ?1",
        {Str(member_), Str(me_), message, Str(server_.Now())});
    // Trimmed per wall, so a busy wall can't push out the posts of another.
    data_.KeepNewest(kLongestWall, "wall_posts", "wall = ?", {Str(member_)});
    return {};
  }
  // The wall's owner may delete any post on it, others only their own. The timestamp picks out the
  // post, which works because Post gives no two on a wall the same one.
  Json DeletePost() {
    const bool isGone = !data_
                             .Run(
                                 "DELETE FROM wall_posts WHERE wall = ?1 AND at = ?2 "
                                 "AND (wall = ?3 OR poster = ?3) RETURNING 1",
                                 {Str(member_), asked_["timestamp"].AsText(), Str(me_)})
                             .empty();
    return isGone ? Json() : Declined("Not a post of yours.");
  }

  // Across a block only the membership is told, without donors.
  Json Donations() {
    Json answer = IsBarred() ? Json() : Donors();
    answer.Set("membership", FullMembership());
    return answer;
  }
  // Keeps at most one older sum for a pair beside this month's donations. If 100 and 50 were given
  // in earlier months and 20 is given now, the two old rows are deleted, 150 is stored in their
  // place and 20 is added as a row of its own.
  Json Donate() {
    const Decimal amount = asked_["amount"].AsDecimal();
    if (member_ == me_ || IsBarred()) return Declined("This member can't be reached.");
    if (amount <= 0 || amount > kLargestDonation) return Declined("Not an amount.");
    // What a pair gave before this month is kept as one sum.
    const long long month = server_.StartOfMonth();
    Decimal before;
    for (const Database::Row& row :
         data_.Run("DELETE FROM social_donations WHERE donor = ? AND receiver = ? AND at < ? "
                   "RETURNING amount",
                   {Str(me_), Str(member_), Str(month)})) {
      before += Decimal::ParseOr(row[0], 0);
    }
    auto keep = [&](const Decimal& sum, long long at) {
      data_.Run("INSERT INTO social_donations VALUES(?, ?, ?, ?)",
                {Str(me_), Str(member_), sum.ToText(), Str(at)});
    };
    // One second before the month begins, so SumDonors counts it in the lifetime sum but not in
    // the monthly one. Nothing is stored when there was nothing before.
    if (before > 0) keep(before, month - 1);
    keep(amount, server_.Now());
    if (asked_["source"] == "new_gift") WelcomeWithCredits(server_, me_, member_, amount);
    return {};
  }

  // The members are described in the list itself and not through Named, so "related_memberships"
  // stays empty here.
  Json Online() {
    Json online = Json::MakeList();
    for (int member : OnlineMembers(server_, me_)) online.Add(Membership(member));
    return Json::MakeMap({{"online", online}, {"count", online.Size()}});
  }

  // Offers up to three players below level 10 whom the sender may welcome. Left out are the
  // sender, the staff, those in the sender's own club and those who already have the sender's
  // welcome message. The -1 is tested by itself, or a sender without a club would find nobody else
  // without one.
  Json NewPlayers() {
    LeagueWorld(server_).CatchUp();  // with newcomers, also before the leagues open
    Json players = Json::MakeList();
    // Real ones first, and each once: a second welcome wouldn't reach them.
    for (const Database::Row& row :
         data_.Run("SELECT m_id FROM profiles WHERE level < 10 AND m_id NOT IN (?1, ?2) "
                   "AND (guild_id = -1 OR guild_id != "
                   "(SELECT guild_id FROM profiles WHERE m_id = ?1)) "
                   "AND m_id NOT IN (SELECT receiver FROM messages WHERE name = 'welcome-' || ?1) "
                   "ORDER BY user IS NULL, m_id DESC LIMIT 20",
                   {Str(me_), Str(kStaffMember)})) {
      const int member = std::stoi(row[0]);
      // The query gives up to 20 so that, when some are dropped for a block, others can fill the
      // three places.
      if (players.Size() < kNewPlayersToWelcome && !IsBlockBetween(server_, me_, member)) {
        players.Add(Named(member));
      }
    }
    return Json::MakeMap({{"rewardable_players", players}});
  }

 private:
  // For SQL with numbered parameters: ?1 is the sender and ?2 the other member. Swapping the
  // numbers turns the direction round, as Follow does for the return follow.
  std::vector<std::string> Pair() const { return {Str(me_), Str(member_)}; }
  bool IsBarred() const { return IsBlockBetween(server_, me_, member_); }

  // Every id that a step puts in its answer should pass through here, or Answer won't describe
  // that member.
  std::string Named(int member) {
    named_.insert(member);
    return member == me_ ? "me" : Str(member);
  }
  // The SQL must take one parameter, the member, and select the ids as its first column.
  Json NamedBy(const char* sql, int member) {
    Json ids = Json::MakeList();
    for (const Database::Row& row : data_.Run(sql, {Str(member)})) {
      ids.Add(Named(std::stoi(row[0])));
    }
    return ids;
  }
  // These two always look from the sender's side, while Followers and Following look at the member
  // asked about.
  Json Blocked() { return NamedBy("SELECT other FROM blocks WHERE member = ?", me_); }
  Json Blockers() { return NamedBy("SELECT member FROM blocks WHERE other = ?", me_); }
  Json Followers() {
    return NamedBy("SELECT member FROM follows WHERE other = ? ORDER BY rowid", member_);
  }
  // The ids are listed in the order in which the follows were made, each with the points that the
  // gift list holds for that member.
  Json Following(VipGiftList& gifts) {
    Json list = Json::MakeList();
    const Json ids = NamedBy("SELECT other FROM follows WHERE member = ? ORDER BY rowid", member_);
    for (const Json& id : ids.Items()) {
      list.Add(Json::MakeMap({{"following", id}, {"vip_points_gifted", gifts.points[id.AsInt()]}}));
    }
    return list;
  }

  // Newest first. The timestamp is also what DeletePost needs to find the post again.
  Json Wall() {
    Json posts = Json::MakeList();
    for (const Database::Row& row :
         data_.Run("SELECT poster, message, at FROM wall_posts WHERE wall = ? ORDER BY at DESC",
                   {Str(member_)})) {
      posts.Add(Json::MakeMap({{"poster", Named(std::stoi(row[0]))},
                               {"message", row[1]},
                               {"timestamp", std::stoll(row[2])}}));
    }
    return posts;
  }

  // Adds the list of those who gave since then, and gives their sum.
  std::string SumDonors(const char* period, long long since, Json& answer) {
    // Several donations of one donor become one entry, and the donors come out in the order of
    // their ids. The amounts are stored as text and added as Decimal here, as SQLite's SUM would
    // turn text into floating point and lose digits of large ones.
    std::map<int, Decimal> given;
    for (const Database::Row& row :
         data_.Run("SELECT donor, amount FROM social_donations WHERE receiver = ? AND at >= ?",
                   {Str(member_), Str(since)})) {
      given[std::stoi(row[0])] += Decimal::ParseOr(row[1], 0);
    }
    Json donors = Json::MakeList();
    Decimal total;
    for (const auto& [donor, amount] : given) {
      // The period names both the sum within an entry and the list: "monthly" gives "monthly" and
      // "monthly_donors".
      donors.Add(Json::MakeMap({{"donor", Named(donor)}, {period, amount.ToText()}}));
      total += amount;
    }
    answer.Set(Str(period, "_donors"), donors);
    return total.ToText();
  }
  Json Donors() {
    Json answer;
    // SumDonors sets the list in the answer itself and returns the sum, which is set under a key
    // of its own. The second call starts from 0 and so takes in every donation kept.
    answer.Set("monthly", SumDonors("monthly", server_.StartOfMonth(), answer));
    answer.Set("total_received_donations", SumDonors("lifetime", 0, answer));
    return answer;
  }

  // The short form that goes to others too, so fbid is filled in only for its owner or when the
  // profile has use_fb set.
  Json Membership(int member) const {
    const Json profile = ProfileOf(server_, member);
    const bool showsPhotograph = member == me_ || profile["use_fb"].AsBool();
    return Json::MakeMap({{"m_id", Str(member)},
                          {"me", member == me_},
                          {"name", profile["name"]},
                          {"avatar", profile["avatar"]},
                          {"fbid", showsPhotograph ? profile["fbid"] : Json("")},
                          {"vip", profile["vip"]},
                          {"achievement_level", profile["abl"]}});
  }
  // The short form with more of the profile. Reading balance[0][0] relies on Answer having turned
  // away members without a profile.
  Json FullMembership() const {
    const Json profile = ProfileOf(server_, member_);
    const auto balance = data_.Run("SELECT balance FROM profiles WHERE m_id = ?", {Str(member_)});
    Json membership = Membership(member_);
    membership.Merge(Json::MakeMap({{"location", profile["hometown"]},
                                    {"level", profile["level"]},
                                    {"win", profile["big_win"]},
                                    {"balance", balance[0][0]}}));
    // When no club matches, both club fields are left out.
    for (const Database::Row& club : data_.Run("SELECT name, id FROM league_clubs WHERE id = ?",
                                               {profile["guild_id"].AsText()})) {
      membership.Merge(Json::MakeMap({{"club_name", club[0]}, {"club_public_id", club[1]}}));
    }
    if (member_ == me_) membership.Set("my_m_id", Str(me_));
    return membership;
  }

  GameServer& server_;
  Database& data_;
  const Json asked_;
  int me_, member_;  // who asks, and about whom
  // Filled by Named during the step and read by Answer after it.
  std::set<int> named_;
};

const Feature social([](GameServer& server) {
  EnsureProfiles(server);
  for (const char* table :
       {"follows(member INTEGER, other INTEGER, PRIMARY KEY(member, other))",
        "wall_posts(wall INTEGER, poster INTEGER, message TEXT, at INTEGER)",
        "social_donations(donor INTEGER, receiver INTEGER, amount TEXT, at INTEGER)"}) {
    server.Data().Run(Str("CREATE TABLE IF NOT EXISTS ", table));
  }
  for (const char* table : {"wall_posts", "social_donations"}) server.LimitTimes({table, "at"});

  struct Path {
    const char *method, *object;
    SocialCall::Step step;
  };
  // The numbers at the end of some paths are matched but not captured; the member comes from the
  // parameters.
  for (const Path& path :
       std::initializer_list<Path>{{"GET", "profile", &SocialCall::Read},
                                   {"POST", "profile", &SocialCall::Create},
                                   {"PUT", "profile", &SocialCall::Update},
                                   {"PUT", "reset", &SocialCall::Reset},
                                   {"POST", "follows", &SocialCall::Follow},
                                   {"DELETE", "follows/1", &SocialCall::Unfollow},
                                   {"POST", "blocks", &SocialCall::Block},
                                   {"DELETE", "blocks/1", &SocialCall::Unblock},
                                   {"POST", "wall_posts", &SocialCall::Post},
                                   {"DELETE", "wall_posts/[0-9]+", &SocialCall::DeletePost},
                                   {"GET", "donations", &SocialCall::Donations},
                                   {"POST", "donations", &SocialCall::Donate},
                                   {"GET", "online", &SocialCall::Online},
                                   {"GET", "new_player_gifts", &SocialCall::NewPlayers}}) {
    // The path is captured by copy, since the list it comes from is gone once the loop ends, while
    // requests come later.
    server.On(path.method, Str("/api/social/", path.object), [&server, path](const Question& q) {
      return SocialCall(server, q).Answer(path.step);
    });
  }
});

}  // namespace

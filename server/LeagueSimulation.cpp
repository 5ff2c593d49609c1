// The made-up clubs and players, so that one player alone finds the leagues alive. All of them
// score; those who share a club with a real player also chat, give, and play its events. Time comes
// in ticks of ten minutes.
#include <algorithm>

#include "server/LeagueWorld.h"
#include "server/Profiles.h"

namespace {

constexpr int kTicksADay = 144, kClubAvatars = 24;
constexpr int kSeatsLeftFree = 3;                        // for real players
constexpr long long kLongAway = 14 * LeagueWorld::kDay;  // then nothing goes on in a player's club
constexpr int kUsualPace = 200,
              kPaceBesidePlayers = 160;     // points of a club's day in the lowest tier
constexpr int kVipTiers[] = {0, 3, 6, 10};  // the levels with which one begins

constexpr const char* kClubAdjectives[] = {
    "Golden", "Lucky",  "Midnight", "Royal",  "Wild",    "Velvet",   "Roaring", "Silver",
    "Merry",  "Cosmic", "Emerald",  "Daring", "Blazing", "Northern", "Jolly",   "Crimson"};
constexpr const char* kClubNouns[] = {
    "Sevens",  "Cherries", "Dragons", "Spinners", "Foxes",  "Bells",  "Comets",  "Aces",
    "Rollers", "Owls",     "Crowns",  "Pirates",  "Tigers", "Jokers", "Clovers", "Lanterns"};
constexpr const char* kMottos[] = {"One more spin!",           "Friends first, jackpots second.",
                                   "Play daily, rise weekly.", "All welcome. Bring luck.",
                                   "Next stop: the top.",      "Slow and steady hits the bonus."};
template <std::size_t N>
const char* AnyOf(Random& random, const char* const (&texts)[N]) {
  return texts[random.Next(N)];
}

}  // namespace

// Their pace is the points of a day in the lowest tier.
LeagueWorld::Member LeagueWorld::MakeUpPlayer() {
  const auto idle =
      Ids("SELECT m_id FROM profiles INDEXED BY profiles_by_club WHERE guild_id = -1 "
          "AND user IS NULL AND m_id != ? AND m_id NOT IN (SELECT id FROM league_members) LIMIT 1",
          kStaffMember);
  return Enrol(idle.empty() ? NewSimulatedPlayer(server_) : idle[0], random_.Next(5, 40));
}

void LeagueWorld::FoundMadeUpClub(int tier) {
  std::string name;
  for (int attempt = 0; attempt < 20; ++attempt) {
    name = Str(AnyOf(random_, kClubAdjectives), " ", AnyOf(random_, kClubNouns));
    if (!Any("SELECT 1 FROM league_clubs WHERE name = ?", name)) break;
  }
  const int height = kTiers - tier;
  const int seasons = random_.Next(1, 15);  // it has a past, as all clubs of its tier
  Run("INSERT INTO league_clubs(name, avatar, motto, tier, private, vip_required, coins, seasons, "
      "total_coins, past_points) VALUES(?, ?, ?, ?, 0, ?, ?, ?, ?, ?)",
      name, random_.Next(kClubAvatars), AnyOf(random_, kMottos), tier, kVipTiers[height / 4],
      height * height * 5 + random_.Next(10), seasons,
      0.05_d * (seasons * (height + 2) * random_.Next(1, 11)),
      seasons * (height * height + 6) * random_.Next(150, 300));
  const int club = LastId();
  Run("UPDATE league_clubs SET private = id % 5 = 0 WHERE id = ?", club);
  for (int i = random_.Next(5, 13); i > 0; --i) {
    Run("UPDATE league_members SET club = ?, vip = MAX(vip, ? + 0), role = ? WHERE id = ?", club,
        kVipTiers[height / 4],
        int{i == 1   ? kLeader
            : i == 2 ? kCoLeader
                     : kMember},
        MakeUpPlayer().id);
  }
}

// More go down than up, so made-up clubs come and go to keep the tiers at their size.
void LeagueWorld::Populate() {
  // Every tenth is in no club, so that a real player finds somebody to invite.
  for (int loner : Ids("SELECT m_id FROM profiles WHERE m_id <= ? AND m_id % 10 = 0 "
                       "AND m_id NOT IN (SELECT id FROM league_members)",
                       kSimulatedPlayers)) {
    Enrol(loner, random_.Next(5, 40));
  }
  for (int tier = 1; tier <= kTiers; ++tier) {
    int count = static_cast<int>(Ranking(tier).size());
    for (; count < kClubsInATier; ++count) FoundMadeUpClub(tier);
    for (int club : Ids("SELECT id FROM league_clubs WHERE tier = ? AND id NOT IN "
                        "(SELECT club FROM league_members WHERE user IS NOT NULL) LIMIT ?",
                        tier, count - kClubsInATier)) {
      Dissolve(club);
    }
  }
  // Some have League Pro for the season.
  Run("UPDATE league_members SET pro_level = abs(random() % 3), pro_until = ? "
      "WHERE user IS NULL AND random() % 6 = 0",
      now_ + kSeason);
}

void LeagueWorld::Simulate(long long ticks) {
  // Every club scores alike but for its form, however many play in it: what its real players add is
  // what lifts a club. The small ones of real players have to find members first.
  for (const Database::Row& club :
       Run("SELECT c.id, tier, c.form, SUM(pace), COUNT(user) FROM league_clubs c "
           "JOIN league_members m ON m.club = c.id GROUP BY c.id HAVING SUM(pace) > 0")) {
    const int height = kTiers - std::stoi(club[1]), pace = std::stoi(club[3]);
    const bool isMadeUp = club[4] == "0";
    const double points = (isMadeUp ? kUsualPace : kPaceBesidePlayers) *
                          (1 + height * height / 6.0) * std::stoi(club[2]) / 3 *
                          static_cast<double>(ticks) / kTicksADay;
    // The random part rounds fairly, however short the time. Real players have no pace.
    Run("UPDATE league_members SET gain = CAST(pace * form / 2.0 * ? + abs(random() % 1000) / "
        "1000.0 "
        "AS INTEGER) WHERE club = ?",
        points / (isMadeUp ? pace : std::max(pace, kUsualPace)), club[0]);
  }
  Run("UPDATE league_members SET points = points + gain WHERE user IS NULL AND club != -1");
  Run("UPDATE league_clubs SET points = points + "
      "(SELECT COALESCE(SUM(gain), 0) FROM league_members WHERE club = league_clubs.id)");
  for (int club : Ids("SELECT DISTINCT club FROM league_members m JOIN profiles p ON p.m_id = m.id "
                      "WHERE m.user IS NOT NULL AND club != -1 AND seen > ?",
                      now_ - kLongAway)) {
    Recruit(ClubById(club), ticks);
    Enliven(club, ticks);
  }
  AnswerRequests();
  InviteTheClubless();
}

int LeagueWorld::HowOften(long long ticks, int onceIn, int most) {
  return static_cast<int>(std::min<long long>((ticks + random_.Next(onceIn)) / onceIn, most));
}

void LeagueWorld::Enliven(int club, long long ticks) {
  const auto players =
      Run("SELECT id, gain FROM league_members WHERE club = ? AND user IS NULL", club);
  if (players.empty()) return;
  auto anybody = [&] {
    return MemberById(std::stoi(players[random_.Next(static_cast<int>(players.size()))][0]));
  };
  const std::vector<std::string> topics = Topics(ClubById(club));
  for (int i = HowOften(ticks, 3, 6); i > 0; --i) Write(club, "chat", Remark(club, topics));
  for (int i = HowOften(ticks, 18, 12); i > 0; --i) {
    const Member giver = anybody();
    if (now_ - giver.contributedAt >= kDay) Contribute(giver, 0.05_d * random_.Next(1, 6));
  }
  // Half of their winnings, at twenty points a pack, come from the events' machines.
  const std::vector<int> events = EventsOf(club);
  for (const auto& player : players) {
    if (player[1] == "0") continue;
    FeedEvent(events[random_.Next(static_cast<int>(events.size()))],
              MemberById(std::stoi(player[0])), Decimal::ParseOr(player[1], 0) / 40);
  }
}

// A small club finds members sooner.
void LeagueWorld::Recruit(const Club& club, long long ticks) {
  const int asking =
      static_cast<int>(Ids("SELECT id FROM league_requests WHERE club = ?", club.id).size());
  const int room = std::max(club.Seats() - kSeatsLeftFree - club.members - asking, 0);
  for (int i = HowOften(ticks, club.members + asking, std::min(room, 4)); i > 0; --i) {
    const Member player = MakeUpPlayer();
    Run("UPDATE league_members SET vip = ? WHERE id = ?", std::max(player.vip, club.vipRequired),
        player.id);
    if (club.isPrivate) {
      Run("INSERT INTO league_requests(club, member) VALUES(?, ?)", club.id, player.id);
    } else {
      Join(player, club.id);
    }
  }
}

// Made-up leaders take whoever asks, and made-up players follow an invitation, while there is room.
void LeagueWorld::AnswerRequests() {
  for (const auto& row :
       Run("SELECT r.club, r.member FROM league_requests r JOIN league_members leader "
           "ON leader.club = r.club AND leader.role = ? AND leader.user IS NULL UNION "
           "SELECT MIN(i.club), i.member FROM league_invites i JOIN league_members guest "
           "ON guest.id = i.member AND guest.user IS NULL AND guest.club = -1 GROUP BY i.member",
           int{kLeader})) {
    if (!Any("SELECT 1 FROM league_clubs WHERE id = ?", row[0])) continue;
    const Club club = ClubById(std::stoi(row[0]));
    if (club.members < club.Seats()) Join(MemberById(std::stoi(row[1])), club.id);
  }
}

void LeagueWorld::InviteTheClubless() {
  Run("INSERT INTO league_invites(club, member) SELECT c.id, m.id FROM league_members m, "
      "(SELECT id FROM league_clubs WHERE tier = ? AND id NOT IN "
      " (SELECT club FROM league_members WHERE user IS NOT NULL) ORDER BY random() LIMIT 1) c "
      "WHERE m.user IS NOT NULL AND m.club = -1 AND m.id NOT IN (SELECT member FROM "
      "league_invites)",
      kTiers);
}

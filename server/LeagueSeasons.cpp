// The numbers of the leagues, their events and their seasons. A season is a week from Monday
// 00:00 UTC, and each of its days has events of its own. Each tier is one group.
#include <algorithm>

#include "server/Assets.h"
#include "server/LeagueWorld.h"
#include "server/Profiles.h"

namespace {

constexpr long long kFirstMonday = 4 * LeagueWorld::kDay, kTick = 600;
constexpr int kMvps = 3, kFreeEvents = 3;
constexpr const char* kTierNames[] = {"Master I",   "Diamond I", "Platinum I", "Gold I",
                                      "Gold II",    "Gold III",  "Silver I",   "Silver II",
                                      "Silver III", "Bronze I",  "Bronze II",  "Bronze III",
                                      "Bronze IV",  "Bronze V",  "Bronze VI"};
constexpr const char* kEventMachines[] = {"Knight",  "Stacked",  "Bees",      "Sorrelwick",
                                          "WaysOne", "RerudUve", "ZadideRor", "RivOrereres"};

struct Pass {
  Decimal dailyCoins, pointsBonus;
};
constexpr Pass kPasses[] = {{2_d, 0.15_d}, {4_d, 0.5_d}, {6_d, 1_d}};

struct Stage {
  Decimal requirement, coins;
  int points;
};
Stage StageOf(int level, int stage) {
  constexpr Stage kFirstLevel[] = {{1_d, 0.02_d, 15}, {3_d, 0.03_d, 35}, {7_d, 0.07_d, 70}};
  const Stage& first = kFirstLevel[stage];
  return {first.requirement * (level + 3) / 4, first.coins * (level + 9) / 10,
          first.points * (level + 3) / 4};
}

struct RankGroup {
  const char* key;
  int lastRank;
  Decimal share;
};
constexpr RankGroup kRankGroups[] = {
    {"1_2", 2, 1_d}, {"3_5", 5, 0.6_d}, {"6_11", 11, 0.3_d}, {"12", 1 << 30, 0.1_d}};

Decimal SeasonPay(int tier, int rank) {
  const auto* group =
      std::ranges::find_if(kRankGroups, [&](const RankGroup& g) { return rank <= g.lastRank; });
  return group->share * (LeagueWorld::kTiers + 2 - tier) / 2;
}

long long StartOf(long long period, long long time) {
  return time - (time - kFirstMonday) % period;
}

}  // namespace

// --- the economy

const Json& LeagueWorld::Levels() {
  static const Json levels = ReadAsset("leagues/club_levels.json")["definition"];
  return levels;
}

int LeagueWorld::PassDays() { return 7; }

Json LeagueWorld::Economy() {
  Json events, seasons, passes;
  for (int level = 1; level <= static_cast<int>(Levels().Size()); ++level) {
    Json stages;
    for (int i = 0; i < kStages; ++i) {
      const Stage stage = StageOf(level, i);
      stages.Add(Json::MakeMap({{"requirement", stage.requirement.ToText()},
                                {"coins", stage.coins.ToText()},
                                {"points", stage.points}}));
    }
    events.Add(Json::MakeMap({{"stages", stages}}));
  }
  for (int tier = 1; tier <= kTiers; ++tier) {
    Json pay;
    for (const RankGroup& group : kRankGroups) {
      pay.Set(group.key, SeasonPay(tier, group.lastRank).ToText());
    }
    seasons.Set(kTierNames[tier - 1], pay);
  }
  for (const Pass& pass : kPasses) {
    passes.Add(Json::MakeMap(
        {{"coins", pass.dailyCoins.ToText()}, {"points", pass.pointsBonus.ToText()}}));
  }
  return Json::MakeMap(
      {{"win_per_point", "0.05"},
       {"events", Json::MakeMap({{"definition", events}})},
       {"season_rewards", seasons},
       {"club_members_coins", Json::MakeMap({{"definition", Levels()}})},
       {"power_play", Json::MakeMap({{"enabled", true},
                                     {"free_minutes", 7},
                                     {"multiplier", 2},
                                     {"extension_minutes", 120},
                                     {"free_power_play", false}})},
       {"pro", Json::MakeMap({{"passes", passes}, {"league_pass_duration", PassDays()}})}});
}

Decimal LeagueWorld::PointsFactor(const Member& member) const {
  return member.proUntil > now_ ? 1 + kPasses[member.proLevel].pointsBonus : 1;
}

long long LeagueWorld::Remaining(long long period) const {
  return StartOf(period, now_) + period - now_;
}

bool LeagueWorld::IsCounting() const {
  constexpr int kPause = 600;  // seconds
  return now_ - StartOf(kSeason, now_) < server_.Settings()["season_pause"].AsInt(kPause);
}

// --- events

int LeagueWorld::EventMachines() { return std::size(kEventMachines); }

std::vector<int> LeagueWorld::EventsOf(int club) {
  if (club == kNoClub) return {};
  const auto free = Ids("SELECT id FROM league_events WHERE club = ? AND NOT paid", club);
  for (auto count = free.size(); count < kFreeEvents; ++count) AddEvent(club, false);
  return Ids("SELECT id FROM league_events WHERE club = ?", club);
}

bool LeagueWorld::AddEvent(int club, bool paid) {
  const std::size_t first = club + StartOf(kDay, now_) / kDay * kFreeEvents;
  for (std::size_t i = 0; i < std::size(kEventMachines); ++i) {
    const char* machine = kEventMachines[(first + i) % std::size(kEventMachines)];
    if (Any("SELECT 1 FROM league_events WHERE club = ? AND machine = ?", club, machine)) continue;
    Run("INSERT INTO league_events(club, machine, level, paid) VALUES(?, ?, ?, ?)", club, machine,
        ClubById(club).Level(), int{paid});
    return true;
  }
  return false;
}

void LeagueWorld::FeedEvent(int event, const Member& member, const Decimal& coins) {
  const auto rows = Run(
      "SELECT machine, level, coins, stage, shares FROM league_events WHERE id = ? AND club = ?",
      event, member.club);
  if (rows.empty()) throw LeagueRefusal{"Forbidden"};
  const Database::Row& row = rows[0];
  const int level = std::stoi(row[1]);
  int stage = std::stoi(row[3]);
  if (stage == kStages) return;

  const Decimal total = Decimal::ParseOr(row[2], 0) + coins;
  Json shares = Json::Parse(row[4]);
  shares.Set(Str(member.id), (shares[Str(member.id)].AsDecimal() + coins).ToText());
  while (stage < kStages && total >= StageOf(level, stage).requirement) {
    const Stage done = StageOf(level, stage++);
    Run("UPDATE league_clubs SET points = points + ?1, event_points = event_points + ?1, "
        "total_coins = ?2 WHERE id = ?3",
        done.points, ClubById(member.club).totalCoins + done.coins, member.club);
    Write(member.club, "log", Str("The Club completed stage ", stage, " of an Event!"));
    for (int id : MembersOf(member.club)) {
      Tell(id, "event_rewards",
           Json::MakeMap({{"machine", row[0]},
                          {"coins_multiple", done.coins.ToText()},
                          {"stage", stage},
                          {"date", now_}}));
    }
  }
  Run("UPDATE league_events SET coins = ?, stage = ?, shares = ? WHERE id = ?", total, stage,
      shares.Write(), event);
  Run("UPDATE league_members SET event_coins = ? WHERE id = ?", member.eventCoins + coins,
      member.id);
}

Json LeagueWorld::DescribeEvent(int event) {
  const Database::Row row =
      Run("SELECT coins, machine, paid, stage, level, shares FROM league_events WHERE id = ?",
          event)[0];
  return Json::MakeMap({{"id", event},
                        {"current", true},
                        {"coins", row[0]},
                        {"machine", row[1]},
                        {"paid", row[2] == "1"},
                        {"stage", std::stoi(row[3])},
                        {"level", std::stoi(row[4])},
                        {"mvps", Json::Parse(row[5])}});
}

// --- what waits for a player

void LeagueWorld::Tell(int member, const char* key, const Json& news) {
  Run("INSERT INTO league_results(member, key, news) SELECT id, ?, ? FROM league_members "
      "WHERE id = ? AND user IS NOT NULL",
      key, news.Write(), member);
}

void LeagueWorld::HandOutNews(int member, const std::string& taken, Json& answer) {
  if (IsCounting()) return;
  // A device that has changed its player still says how far the one before had got, and an older
  // game how far it had got on another server.
  const std::string own = Str(MemberById(member).user, "/", member, "/");
  if (taken.starts_with(own)) {
    Run("DELETE FROM league_results WHERE member = ? AND id <= CAST(? AS INTEGER)", member,
        taken.substr(own.size()));
  }
  Json eventRewards;
  Decimal seasonPay;
  for (const auto& row :
       Run("SELECT key, news, id FROM league_results WHERE member = ? ORDER BY id", member)) {
    answer.Set("news", Json::MakeMap({{"after", taken}, {"last", own + row[2]}}));
    Json news = Json::Parse(row[1]);
    if (row[0] == "event_rewards") {
      eventRewards.Add(std::move(news));
      continue;
    }
    // After several seasons away a player sees the last, and is paid for all.
    seasonPay += news["season_rewards"]["reward"].AsDecimal();
    news.Merge(
        Json::MakeMap({{"season_rewards", Json::MakeMap({{"reward", seasonPay.ToText()}})}}));
    answer.Merge(news);
  }
  if (eventRewards.IsList()) answer.Set("event_rewards", eventRewards);
}

// --- seasons

void LeagueWorld::CatchUp() {
  const long long present = now_, lastTick = StartOf(kTick, present);
  if (!Any("SELECT 1 FROM league_clock")) {
    Run("INSERT INTO league_clock VALUES(?)", lastTick);
    Populate();
    BeginDay();
    return Simulate((lastTick - StartOf(kSeason, present)) / kTick);
  }
  // What lies further ahead was stored by a wrong clock, or is right and the clock is wrong now. A
  // time a little ahead counts only where none is past, or a season would end late.
  const auto clock = Run(
      "SELECT at FROM league_clock WHERE at <= ?1 + ?2 ORDER BY at > ?1, at DESC", present, kDay);
  if (clock.empty()) Run("INSERT INTO league_clock VALUES(?)", lastTick);
  now_ = clock.empty() ? lastTick : std::stoll(clock[0][0]);
  while (now_ < lastTick) {
    const long long from = now_;
    now_ = std::min(lastTick, StartOf(kDay, from) + kDay);
    Simulate((now_ - from) / kTick);
    if (now_ == StartOf(kDay, now_)) {
      BeginDay();
      // Visits every day or two reach a time that was stored ahead, which must not skip a season.
      Run("UPDATE league_clock SET at = ?1 WHERE at < ?1 + ?2", now_, 3 * kDay);
    }
    if (now_ == StartOf(kSeason, now_)) {
      EndSeason();
      now_ = StartOf(kSeason, present);  // weeks in which nobody came are not played
    }
  }
  Run("UPDATE league_clock SET at = ?1 WHERE at < ?1", now_);
  now_ = std::max(now_, present);  // a clock that is set back ends no season twice
}

void LeagueWorld::BeginDay() {
  // An event that was paid for stays until it is won.
  Run("DELETE FROM league_events WHERE NOT paid OR stage = ?", int{kStages});
  Run("DELETE FROM league_invites WHERE declined");  // another club may ask
  Run("UPDATE league_clubs SET form = 1 + abs(random() % 5)");
  Run("UPDATE league_members SET form = abs(random() % 5) WHERE user IS NULL");
  LetSimulatedPlayersLiveADay(server_);
  Run("UPDATE league_members SET vip = MAX(vip, (SELECT vip FROM profiles WHERE m_id = id)) "
      "WHERE user IS NULL");
}

void LeagueWorld::EndSeason() {
  Run("DELETE FROM league_mvps");
  std::vector<std::pair<int, int>> newTiers;  // all are ranked before any moves
  for (int tier = 1; tier <= kTiers; ++tier) {
    const std::vector<int> ranked = Ranking(tier);
    const Json ranking = DescribeClubs(ranked);
    for (int id : ranked) {
      const Club club = ClubById(id);
      const int step = club.rank <= kPromoted ? -1 : club.rank >= kFirstDemoted ? 1 : 0;
      newTiers.emplace_back(id, std::clamp(tier + step, 1, kTiers));
      PaySeason(club, newTiers.back().second, ranking);
    }
  }
  for (auto [id, tier] : newTiers) Run("UPDATE league_clubs SET tier = ? WHERE id = ?", tier, id);
  Run("UPDATE league_clubs SET past_points = past_points + points, points = 0, event_points = 0, "
      "seasons = seasons + 1");
  Run("UPDATE league_members SET points = 0, coins = '0', event_coins = '0'");
  Run("DELETE FROM league_newcomers");
  Populate();
}

void LeagueWorld::PaySeason(const Club& club, int newTier, const Json& ranking) {
  const Decimal pay = SeasonPay(club.tier, club.rank);
  Run("UPDATE league_clubs SET total_coins = ? WHERE id = ?", club.totalCoins + pay, club.id);
  if (!Any("SELECT 1 FROM league_members WHERE club = ? AND user IS NOT NULL", club.id)) return;
  Write(club.id, "log",
        Str("The Club finished the season as number ", club.rank, " in ", kTierNames[club.tier - 1],
            "."));

  // The best members get days of a seventh of the pay on top: three, two and one.
  const std::vector<int> members = MembersOf(club.id);
  Json best = Json::MakeList();
  Decimal scored;
  for (int id : members) {
    const Member member = MemberById(id);
    const int days = member.points > 0 ? std::max(kMvps - static_cast<int>(best.Size()), 0) : 0;
    if (days > 0) Run("INSERT INTO league_mvps VALUES(?, ?)", id, days);
    best.Add(Describe(member));
    scored += member.points;
  }
  for (const Json& member : best.Items()) {
    // A member of the last day is paid for playing as much as the others, not for joining.
    if (member["points"].AsDecimal() * members.size() < scored &&
        Any("SELECT 1 FROM league_newcomers WHERE member = ? AND at > ?", member["id"].AsInt(),
            now_ - kDay)) {
      continue;
    }
    const Decimal reward = pay + (pay * member["mvp_rew"].AsInt() / 7).Round(4);
    const Json result = Json::MakeMap({{"reward", reward.ToText()},
                                       {"promoted", newTier < club.tier},
                                       {"demoted", newTier > club.tier},
                                       {"last_rank", club.rank},
                                       {"last_tier", club.tier}});
    Tell(member["id"].AsInt(), "season",
         Json::MakeMap(
             {{"season_rewards", result}, {"season_ranks", ranking}, {"mvp_ranks", best}}));
  }
}

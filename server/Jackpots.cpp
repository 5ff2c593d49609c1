// The pools that all players share. Of each the server keeps only its last win: the pool has grown
// from its seed since then, and after a while a made-up player wins it, if no real one does.
#include <algorithm>
#include <fstream>

#include "core/Random.h"
#include "core/Text.h"
#include "server/Assets.h"
#include "server/GameServer.h"
#include "server/Profiles.h"

namespace {

constexpr Decimal kTickSeconds = 0.3_d;
constexpr int kMinute = 60, kHour = 60 * kMinute;
constexpr std::size_t kLongestName = 100;
constexpr const char* kWinnerNames[] = {"Marit",  "Otto",   "Priya", "Quentin", "Rosa",
                                        "Sven",   "Tamar",  "Umar",  "Vilma",   "Wendy",
                                        "Xavier", "Yasmin", "Zoltan"};
constexpr const char* kWinningMachines[] = {"Knight", "Age1",    "Age2",
                                            "Age4",   "Stacked", "Sorrelwick"};

// As the game reckons them: in its cheapest packs of credits.
struct Pool {
  std::string name, machine;
  Decimal pack, seed, limit, leastStep, greatestStep;

  // About how long it goes unwon: a larger prize is a rarer one.
  int Patience() const {
    if (name == "standard") return 6 * kMinute;
    if (name == "mega") return kHour;
    return seed < 1 ? kHour : seed < 100 ? 6 * kHour : 96 * kHour;
  }
  Decimal ValueAfter(long long seconds) const {
    Decimal grown = seed + (leastStep + greatestStep) / 2 * std::max(seconds, 0LL) / kTickSeconds;
    return (std::min(grown, limit) * pack).Round();
  }
};

std::vector<Pool> ReadPools() {
  std::string game;
  std::ifstream(AssetsFolder() / "config/current_game.txt") >> game;
  const Json store = ReadAsset("store/packages.json");
  const Json ladder = ReadAsset("economy/" + game + ".json")["ladder"];
  const Json& multipliers = store["creditMultipliers"];
  Decimal pack = store["credits"][0]["credits"].AsDecimal(1) *
                 multipliers[game].AsDecimal(multipliers["default"].AsDecimal(1));
  Decimal bet =
      ladder.Has("unit") ? ladder["unit"].AsDecimal() / pack : ladder["unitInPacks"].AsDecimal();

  std::vector<Pool> pools;
  const Json table = ReadAsset("economy/jackpot_pools.json");
  for (const auto& entry : table.Entries()) {
    auto term = [&](const char* key) { return entry.second[key].AsDecimal(); };
    std::string machine = entry.second["machine"].AsText();
    if (machine.empty()) {
      pools.push_back({entry.first, machine, pack, term("default"), term("max"), term("inc_min"),
                       term("inc_max")});
    } else {
      pools.push_back({entry.first, machine, pack, term("BaseValue") * bet,
                       term("ValueLimit") * bet, term("Contrib") * bet,
                       term("Contrib") * bet * 10});
    }
  }
  return pools;
}

const std::vector<Pool>& Pools() {
  static const std::vector<Pool> pools = ReadPools();
  return pools;
}

Json Win(const Json& member, const Decimal& value, const std::string& machine, long long time) {
  return Json::MakeMap({{"last_win_membership", member},
                        {"last_win_value", value.ToText()},
                        {"last_win_machine", machine},
                        {"last_win_time", time}});
}

void StoreWin(GameServer& server, const Pool& pool, const Json& win) {
  server.Data().Run("INSERT OR REPLACE INTO jackpot_wins VALUES(?, ?)", {pool.name, win.Write()});
}

long long TimeOf(const Json& win) { return win["last_win_time"].AsDecimal().ToInt64(); }

// The same whenever it is asked for.
Json MadeUpWinAfter(const Pool& pool, long long time) {
  Random dice(std::hash<std::string>()(Str(pool.name, time)));
  auto oneOf = [&](const auto& names) { return names[dice.Next(std::ssize(names))]; };
  int wait = dice.Next(pool.Patience() / 3, pool.Patience() * 2);
  Json member = Json::MakeMap(
      {{"name", Str(oneOf(kWinnerNames), " ", static_cast<char>('A' + dice.Next(26)), ".")},
       {"avatar", dice.Next(12)},
       {"fbid", ""},
       {"m_id", Str("winner-", time + wait)}});
  bool isTier = pool.machine.empty();
  int percent = isTier ? 100 + 10 * dice.Next(8) : 100;  // by the winner's jackpot level
  std::string machine = isTier ? oneOf(kWinningMachines) : pool.machine;
  return Win(member, (pool.ValueAfter(wait) * percent / 100).Round(), NameOfMachine(machine),
             time + wait);
}

Json LastWin(GameServer& server, const Pool& pool, long long now) {
  auto rows = server.Data().Run("SELECT win FROM jackpot_wins WHERE pool = ?", {pool.name});
  const Json stored = rows.empty() ? Json() : Json::Parse(rows[0][0]);
  // After a long pause, the wins of all that time needn't be made up one by one.
  long long longAgo = now - 4 * pool.Patience();
  Json win = stored;
  if (TimeOf(win) < longAgo || TimeOf(win) > now) win = MadeUpWinAfter(pool, longAgo);
  for (Json next; TimeOf(next = MadeUpWinAfter(pool, TimeOf(win))) <= now;) win = next;
  if (win != stored) StoreWin(server, pool, win);
  return win;
}

Json AllPools(GameServer& server) {
  Json answer = Json::MakeMap({{"success", true}, {"inc_rate", kTickSeconds}});
  long long now = server.Now();
  for (const Pool& pool : Pools()) {
    Json state = LastWin(server, pool, now);
    state.Merge(Json::MakeMap({{"value", pool.ValueAfter(now - TimeOf(state)).ToText()},
                               {"default", pool.seed.ToText()},
                               {"inc_min", pool.leastStep.ToText()},
                               {"inc_max", pool.greatestStep.ToText()},
                               {"max", pool.limit.ToText()}}));
    answer.Set(pool.name, std::move(state));
  }
  return answer;
}

Json ClaimPool(GameServer& server, const Json& claim) {
  auto pool = std::ranges::find(Pools(), claim["type"].AsText(), &Pool::name);
  Decimal value = claim["value"].AsDecimal();
  const std::string machine = claim["machine_name"].AsText();  // everybody is told of it
  if (pool == Pools().end() || value.Sign() <= 0 || machine.size() > kLongestName) {
    throw Refusal(400, "no claim of a jackpot");
  }
  const int winner = MemberOf(server, claim["user_id"].AsText());
  const Json profile = ProfileOf(server, winner);
  Json member = Json::MakeMap({{"name", profile["name"]},
                               {"avatar", profile["avatar"]},
                               {"fbid", ""},
                               {"m_id", Str(winner)}});
  StoreWin(server, *pool, Win(member, value, machine, server.Now()));
  return AllPools(server);
}

const Feature jackpots([](GameServer& server) {
  EnsureProfiles(server);
  server.Data().Run("CREATE TABLE IF NOT EXISTS jackpot_wins(pool TEXT PRIMARY KEY, win TEXT)");
  server.On("GET", "/api/jackpots", [&](const Question&) { return AllPools(server); });
  server.On("POST", "/api/jackpots", [&](const Question& q) { return ClaimPool(server, q.body); });
});

}  // namespace

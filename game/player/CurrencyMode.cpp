/*
 * Keeps a map of bet to spin count for each session, newest first, and weighs them by age to find
 * the favourite bet. Load puts an empty map before the stored ones, so each load ages them by a
 * place; spins go into the front map.
 */
#include "game/player/CurrencyMode.h"

#include <map>
#include <string>
#include <vector>

#include "core/Json.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char* kKey = "Mode_CreditBetSessions";
// What a spin counts, by age of its session. The last place gathers all that is older.
constexpr int kWeights[] = {5, 5, 5, 4, 4, 4, 3, 3, 2, 2, 0};

// Bet to number of spins; the current session first.
std::vector<Json> sessions = {Json::MakeMap()};

void Add(Json& session, const std::string& bet, int spins) {
  session.Set(bet, session[bet].AsInt() + spins);
}

}  // namespace

void CurrencyMode::Load() {
  sessions = {Json::MakeMap()};
  Json stored = Json::Parse(Preferences::GetText(kKey, "[]"));
  for (const Json& session : stored.Items()) {
    if (session.Size() == 0) continue;
    if (sessions.size() < std::size(kWeights)) {
      sessions.push_back(session);
    } else {
      for (const auto& [bet, spins] : session.Entries()) Add(sessions.back(), bet, spins.AsInt());
    }
  }
}

void CurrencyMode::makeCreditBet(const Decimal& bet) {
  Add(sessions.front(), (useExpoScale ? snapToExpoScale(bet) : bet).Truncate().ToText(), 1);
}

Decimal CurrencyMode::snapToExpoScale(const Decimal& bet) {
  auto next = [](const Decimal& step) { return ((step + 1) * 1.3_d).Round(); };
  // A bet of 10 climbs over 3 and 5 to 8 and stays there, as the next step is 12. Bets below 3
  // count as 1.
  Decimal step = 1;
  while (next(step) <= bet) step = next(step);
  return step;
}

Decimal CurrencyMode::getCreditBetMode() {
  std::map<std::string, long long> totals;
  Decimal mode = 0.1_d;
  long long highest = 0;
  for (std::size_t age = 0; age < sessions.size(); ++age) {
    for (const auto& [bet, spins] : sessions[age].Entries()) {
      auto amount = Decimal::Parse(bet);
      // Ten spins of this session count 50 and beat twelve from four sessions ago, which count 48.
      long long total = totals[bet] += 1ll * spins.AsInt() * kWeights[age];
      // On a tie the bet that got there first stays, and a total of 0 can't win.
      if (!amount || total <= highest) continue;
      mode = *amount;
      highest = total;
    }
  }
  return mode;
}

void CurrencyMode::storeData() { Preferences::Set(kKey, Json(sessions).Write()); }

void CurrencyMode::resetData() {
  Preferences::Remove(kKey);
  Load();
}

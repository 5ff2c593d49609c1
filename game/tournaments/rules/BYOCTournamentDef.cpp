#include "game/tournaments/rules/BYOCTournamentDef.h"

#include <algorithm>

#include "game/app/time/GameClock.h"
#include "game/lobby/LobbySlots.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"
#include "game/tournaments/rules/StrictReader.h"

namespace {

constexpr std::string_view kProfileNames[BYOCBot::kProfiles] = {
    "dopp",  "dopp2", "dopp5", "dopp10", "pace",   "quarter1", "half1",
    "base1", "base4", "base9", "base19", "base49", "base99"};

// A row for each level, a column for each profile.
constexpr int kBuiltInDifficulties[][BYOCBot::kProfiles] = {
    {40, 41, 10, 5, 0, 0, 0, 0, 0, 0, 0, 3, 1},  {40, 41, 10, 5, 0, 0, 0, 0, 0, 0, 0, 3, 1},
    {30, 40, 15, 5, 5, 0, 0, 0, 0, 0, 0, 3, 2},  {30, 40, 15, 5, 5, 0, 0, 0, 0, 0, 0, 3, 2},
    {20, 35, 25, 5, 10, 0, 0, 0, 0, 0, 0, 2, 3}, {0, 20, 35, 25, 15, 0, 0, 0, 0, 0, 0, 2, 3},
    {0, 0, 40, 40, 15, 0, 0, 0, 0, 0, 0, 0, 5},  {0, 0, 20, 60, 15, 0, 0, 0, 0, 0, 0, 0, 5},
    {0, 0, 10, 80, 5, 0, 0, 0, 0, 0, 0, 0, 5},   {0, 0, 0, 95, 0, 0, 0, 0, 0, 0, 0, 0, 5},
};

std::optional<BYOCTournament::Difficulty> ReadDifficulty(const Json& level) {
  if (!level.IsMap()) return {};
  BYOCTournament::Difficulty weights;
  for (const auto& [profile, weight] : level.Entries()) {
    if (weight.GetKind() != Json::Kind::Int) return {};
    auto known = std::ranges::find(kProfileNames, ToLower(profile));
    if (known == std::end(kProfileNames) || weight.AsInt() < 1) continue;
    if (!weights.emplace(known - kProfileNames + 1, weight.AsInt()).second) return {};
  }
  return weights;
}

}  // namespace

std::optional<BYOCTournamentDef> BYOCTournamentDef::loadDefObject(const Json& defobj) {
  BYOCTournamentDef def;
  def.name = defobj[0].AsText(def.name);
  StrictReader read;
  int position = 1;
  auto readInTurn = [&](auto&... fields) { (read.Optional(defobj[position++], fields), ...); };
  readInTurn(def.durationSeconds, def.cycleStartOffset, def.machineList, def.initialPrize,
             def.initialBotCountLow, def.initialBotCountHigh, def.botPlayRate, def.botDropOutChance,
             def.newBotCreateRate, def.newBotCreateBaseLow, def.newBotCreateBaseHigh,
             def.newBotCreateRange, def.betContribution, def.maxContribFactor);
  const Json& levels = defobj[position];
  const bool hasRanges = def.initialBotCountLow <= def.initialBotCountHigh &&
                         def.newBotCreateBaseLow <= def.newBotCreateBaseHigh &&
                         def.newBotCreateRange >= 0;
  if (!defobj.IsList() || !read.IsSound() || !hasRanges || !(levels.IsNone() || levels.IsList()))
    return {};
  def.durationSeconds = std::max(def.durationSeconds, 1);

  for (const Json& level : levels.Items()) {
    auto weights = ReadDifficulty(level);
    if (!weights) return {};
    def.difficulties.push_back(std::move(*weights));
  }
  if (!def.difficulties.empty()) return def;
  for (const auto& row : kBuiltInDifficulties) {
    auto& weights = def.difficulties.emplace_back();
    for (int i = 0; i < BYOCBot::kProfiles; ++i) weights[i + 1] = row[i];
  }
  return def;
}

TournamentRef BYOCTournamentDef::createTourney() const {
  auto tourney = std::make_shared<BYOCTournament>();
  tourney->name = name;
  tourney->prize = initialPrize;
  const std::size_t level = BYOCTournamentManager::currentTourneyDifficulty;
  tourney->assignBotProfileWeights(difficulties.at(std::min(level, difficulties.size()) - 1));
  for (int n = RandomSet::singleInRange(initialBotCountLow, initialBotCountHigh); n > 0; --n)
    tourney->addBot();
  updateTourney(*tourney);
  std::erase_if(tourney->machineList,
                [](const std::string& machine) { return LobbySlots::HasReleaseEvent(machine); });

  const DateTime now = GameClock::UtcNow();
  const TimeSpan duration = TimeSpan::Seconds(durationSeconds);
  DateTime anchor = Day::Of(now).Begin() + TimeSpan::Minutes(cycleStartOffset);
  if (now > anchor) {
    const std::int64_t roundsOver = ((now - anchor).Ticks() - 1) / duration.Ticks();
    anchor = anchor + TimeSpan::Ticks(roundsOver * duration.Ticks());
  }
  tourney->lastTimestamp = anchor;
  tourney->timeEnd = anchor + duration + TimeSpan::Seconds(5);
  // Overdue from the start, so that a tournament that is joined late is the busier.
  tourney->secondsTilBotsPlay = static_cast<std::int64_t>((anchor - now).TotalSeconds());
  tourney->secondsTilNewBots = tourney->secondsTilBotsPlay + newBotCreateRate;
  return tourney;
}

void BYOCTournamentDef::updateTourney(BYOCTournament& tourney) const {
  if (tourney.name != name) return;
  tourney.machineList = machineList;
  tourney.botPlayRate = botPlayRate;
  tourney.botDropOutChance = botDropOutChance;
  tourney.newBotInterval = newBotCreateRate;
  tourney.newBotCountBase = RandomSet::singleInRange(newBotCreateBaseLow, newBotCreateBaseHigh);
  tourney.newBotCountRange = newBotCreateRange;
  tourney.betContribution = betContribution;
  tourney.maxContribFactor = maxContribFactor;
}

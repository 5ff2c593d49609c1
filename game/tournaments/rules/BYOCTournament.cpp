#include "game/tournaments/rules/BYOCTournament.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/lobby/LobbySlots.h"
#include "game/player/Game.h"
#include "game/tournaments/rules/StrictReader.h"

namespace {

// Percent of the pool for each place, where the top 50, 25 or 10 are paid.
struct PrizeBracket {
  int first, last;
  std::array<Decimal, 3> percent;
};
constexpr PrizeBracket kPrizeBrackets[] = {
    {1, 1, {30, 35, 40}},   {2, 2, {15, 20, 25}}, {3, 3, {7.5_d, 10, 12.5_d}}, {4, 5, {5, 5, 5}},
    {6, 10, {2, 2, 2.5_d}}, {11, 25, {1, 1, 0}},  {26, 50, {0.5_d, 0, 0}}};

const PrizeBracket* FindPrizeBracket(int place) {
  for (const PrizeBracket& bracket : kPrizeBrackets) {
    if (place >= bracket.first && place <= bracket.last) return &bracket;
  }
  return nullptr;
}

}  // namespace

// --- the field

void BYOCTournament::assignBotProfileWeights(const Difficulty& difficulty) {
  std::vector<int> weights(BYOCBot::kProfiles);
  for (auto [profile, weight] : difficulty) weights.at(profile - 1) = weight;
  setupBotProfileWeights(std::move(weights));
}

void BYOCTournament::setupBotProfileWeights(std::vector<int> bpw) {
  botProfileWeights = std::move(bpw);
  botProfileRoller = RandomSet(true);
  for (int i = 0; i < std::min<int>(std::ssize(botProfileWeights), BYOCBot::kProfiles); ++i)
    botProfileRoller.add(i + 1, botProfileWeights[i]);
}

// A profile that has more than its share sits this draw out. The two richest never do.
int BYOCTournament::rollProfileEnforcingDistribution() {
  const int activeBots = static_cast<int>(botList.size()) - botProfileCounts[BYOCBot::Inactive];
  for (int profile = BYOCBot::Doppel; profile <= BYOCBot::Base19; ++profile) {
    const int weight = botProfileRoller.getWeight(profile), count = botProfileCounts[profile];
    if (weight > 0 && count > 0 && count * 100 / activeBots > weight) botProfileRoller.use(profile);
  }
  if (botProfileRoller.count() == 0) botProfileRoller.reset();
  const int drawn = botProfileRoller.roll();
  botProfileRoller.reset();
  return drawn;
}

void BYOCTournament::addBot() {
  const int profile = rollProfileEnforcingDistribution();
  botList.emplace_back(0, profile);
  ++botProfileCounts[profile];
  ++totalPlayers;
}

int BYOCTournament::SecondsBehind() const {
  const double seconds = (std::min(GameClock::UtcNow(), timeEnd) - lastTimestamp).TotalSeconds();
  return static_cast<int>(std::clamp(seconds, 0.0, 1e9));
}

void BYOCTournament::performTime(int maxCatchUpSeconds) {
  const int behind = SecondsBehind();
  if (behind < 1) return;
  const int seconds = std::min(behind, maxCatchUpSeconds);
  for (int i = 0; i < seconds; ++i) {
    if ((secondsTilBotsPlay -= 1) <= 0) {
      for (BYOCBot& bot : botList) ++bot.playsToMake;
      botsNeedToPlay = true;
      secondsTilBotsPlay += botPlayRate;
    }
    if ((secondsTilNewBots -= 1) <= 0) {
      for (int n = newBotCountBase + RandomSet::singleInRange(0, newBotCountRange); n > 0; --n)
        addBot();
      secondsTilNewBots += newBotInterval;
    }
  }
  lastTimestamp =
      seconds == behind ? GameClock::UtcNow() : lastTimestamp + TimeSpan::Seconds(seconds);
}

void BYOCTournament::runBots() {
  if (!std::exchange(botsNeedToPlay, false)) return;
  auto weakestQuitter = botList.end();
  for (auto bot = botList.begin(); bot != botList.end(); ++bot) {
    if (bot->behavior != BYOCBot::Inactive)
      incPrize(bot->runBot(botDropOutChance, playerScore, highestPlayerBet));
    else if (weakestQuitter == botList.end() || bot->score < weakestQuitter->score)
      weakestQuitter = bot;
  }
  // Behind the player for good, it no longer matters.
  if (weakestQuitter != botList.end() && weakestQuitter->score <= playerScore)
    botList.erase(weakestQuitter);
  RankAndCountBots();
}

void BYOCTournament::CatchUp() {
  performTime(SecondsBehind());
  runBots();
}

void BYOCTournament::RankAndCountBots() {
  std::ranges::stable_sort(botList, std::greater(), &BYOCBot::score);
  botProfileCounts = {};
  for (const BYOCBot& bot : botList) ++botProfileCounts[bot.behavior];
}

bool BYOCTournament::detectTimeCheat() const {
  return lastTimestamp - GameClock::UtcNow() > TimeSpan::Seconds(10);
}

void BYOCTournament::Move(TimeSpan span) {
  lastTimestamp = lastTimestamp + span;
  timeEnd = timeEnd + span;
  if (firstPlayed != DateTime()) firstPlayed = firstPlayed + span;
}

// --- money and places

void BYOCTournament::incPrize(const Decimal& spend) {
  prize += std::min(spend * betContribution, maxContribFactor * Game::base199CreditPackSize());
}

void BYOCTournament::playerPaidSpin(const Decimal& amount) {
  totalPlayerSpent += amount;
  ++totalPlayerPaidSpins;
}

int BYOCTournament::getPlayerPlace() const {
  if (playerScore <= 0) return totalPlayers;
  auto isAhead = [this](const BYOCBot& bot) { return bot.score > playerScore; };
  return 1 + static_cast<int>(std::ranges::count_if(botList, isAhead));
}

const BYOCBot* BYOCTournament::getBotAtPlace(int place) const {
  if (botList.empty()) return nullptr;
  const int index = getPlayerPlace() >= place ? place - 1 : place - 2;
  return &botList[std::clamp<int>(index, 0, std::ssize(botList) - 1)];
}

Decimal BYOCTournament::getPlayerPayout() const {
  return playerScore > 0 ? getPayoutAtPlace(getPlayerPlace()) : Decimal();
}

Decimal BYOCTournament::Payout(int place, int table) const {
  const PrizeBracket* bracket = FindPrizeBracket(place);
  return bracket ? (prize * bracket->percent[table] / 100).Truncate() : Decimal();
}

std::string BYOCTournament::BracketOf(int place) {
  const PrizeBracket* bracket = FindPrizeBracket(place);
  return bracket && bracket->first < bracket->last ? Str(bracket->first, " - ", bracket->last)
                                                   : Str(place);
}

// --- the stored form

Json BYOCTournament::serialize() const {
  Json::List bots;     // their scores, by profile
  Json::List numbers;  // in the order of their places
  for (const BYOCBot& bot : botList) {
    while (std::ssize(bots) <= bot.behavior) bots.push_back(Json::MakeList());
    bots[bot.behavior].Add(bot.score.Round(0, Rounding::AwayFromZero).ToText());
    numbers.push_back(bot.botNumber);
  }
  Json record =
      Json::MakeMap({{"n", name},
                     {"lt", Moment::ToText(lastTimestamp)},
                     {"te", Moment::ToText(timeEnd)},
                     {"stnb", secondsTilNewBots.ToText()},
                     {"stbp", secondsTilBotsPlay.ToText()},
                     {"ps", playerScore.ToText()},
                     {"p", prize.ToText()},
                     {"bpr", botPlayRate.ToText()},
                     {"bdoc", botDropOutChance.ToText()},
                     {"nbi", newBotInterval.ToText()},
                     {"nbcb", newBotCountBase},
                     {"nbcr", newBotCountRange},
                     {"bc", betContribution.ToText()},
                     {"mcf", maxContribFactor.ToText()},
                     {"ml", Json::List(machineList.begin(), machineList.end())},
                     {"tp", totalPlayers},
                     {"fp", Moment::ToText(firstPlayed)},
                     {"lmp", lastMachinePlayed.empty() ? Json() : Json(lastMachinePlayed)},
                     {"hpb", highestPlayerBet.ToText()},
                     {"bots", std::move(bots)},
                     {"bpw", Json::List(botProfileWeights.begin(), botProfileWeights.end())}});
  if (prizeDoubledFromPerk) record.Set("x2", 1);
  record.Set("tps", totalPlayerSpent.ToText());
  record.Set("tpps", totalPlayerPaidSpins);
  record.Set("bn", std::move(numbers));
  return record;
}

BYOCTournament::BYOCTournament(const Json& record) {
  if (deserialize(record)) return;
  playerScore = 0;
  lastTimestamp = timeEnd = {};
}

bool BYOCTournament::deserialize(const Json& data) {
  StrictReader read;
  read.Required(data["n"], name).Required(data["lt"], lastTimestamp).Required(data["te"], timeEnd);
  read.Required(data["stnb"], secondsTilNewBots).Required(data["stbp"], secondsTilBotsPlay);
  read.Required(data["ps"], playerScore).Required(data["p"], prize);
  read.Required(data["bpr"], botPlayRate).Required(data["bdoc"], botDropOutChance);
  read.Required(data["nbi"], newBotInterval).Required(data["nbcb"], newBotCountBase);
  read.Required(data["nbcr"], newBotCountRange).Optional(data["bc"], betContribution);
  read.Optional(data["mcf"], maxContribFactor).Required(data["ml"], machineList);
  read.Required(data["tp"], totalPlayers).Optional(data["fp"], firstPlayed);
  read.Optional(data["lmp"], lastMachinePlayed).Optional(data["hpb"], highestPlayerBet);
  read.Optional(data["tps"], totalPlayerSpent).Optional(data["tpps"], totalPlayerPaidSpins);
  std::vector<int> weights, numbers;
  std::vector<std::vector<Decimal>> scores;
  read.Optional(data["bpw"], weights).Optional(data["bots"], scores).Optional(data["bn"], numbers);
  if (!read.IsSound() || scores.size() > botProfileCounts.size() || newBotCountRange < 0)
    return false;

  std::erase_if(machineList, [](const std::string& m) { return LobbySlots::HasReleaseEvent(m); });
  prizeDoubledFromPerk = data.Has("x2");
  setupBotProfileWeights(std::move(weights));
  for (int profile = 0; profile < std::ssize(scores); ++profile) {
    for (const Decimal& score : scores[profile]) botList.emplace_back(score, profile);
  }
  RankAndCountBots();
  for (std::size_t i = 0; i < std::min(botList.size(), numbers.size()); ++i)
    botList[i].TakeNumber(numbers[i]);
  return true;
}

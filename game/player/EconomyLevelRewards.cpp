// The level-ups of the variants in which a level brings more than experience. `currentLevel` is the
// new level already.
#include <algorithm>
#include <array>
#include <initializer_list>

#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"

namespace {

bool IsOneOf(int value, std::initializer_list<int> list) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

// The amount of the first band that reaches the level; the last one has no end.
struct Band {
  int to;
  Decimal amount;
};
// Bands must be sorted by `to`. The search stops short of the last entry, so when none of the
// others reaches the level, find_if returns that last one and its `to` is never read. In
// Brisvane's bet table level 12 gives 2.5 and level 60 gives 500.
template <std::size_t N>
const Decimal& BandAmount(const std::array<Band, N>& bands, int level) {
  auto band =
      std::find_if(bands.begin(), bands.end() - 1, [&](const Band& b) { return level <= b.to; });
  return band->amount;
}

}  // namespace

// Apart from the minigame value at every tenth level, each level from 2 on is given one reward, by
// its place in a cycle of 30. periodicCreditBonus is added to, so this must run once for each
// level.
void Economy::GainLevelQuillfen() {
  if (currentLevel % 10 == 0) independentMinigameValue = std::min(currentLevel * 100, 10000);
  incLevelCreditBonus = incPeriodicBonus = doubleXP20Spins = false;
  doubleCredits = bonusGame = nextPurchase2X = false;
  // Level 1 would give a remainder of -1 below and fall into the default reward.
  if (currentLevel < 2) return;

  auto doubleExperience = [] {
    doubleXP20Spins = true;
    // Set to 20 again; spins still left are not added on top.
    Game::double_xp_spins = 20;
  };
  // Level 4 gives 2 and level 34 gives 32 % 30 = 2 again, so both raise the periodic bonus.
  switch ((currentLevel - 2) % 30) {
    case 2:
    case 13:
    case 22:
      incPeriodicBonus = true;
      periodicCreditBonus += 15;
      break;
    case 4:
    case 14:
    case 24:
      doubleExperience();
      break;
    case 7:
    case 20:
      (Player::Instance().credits() > 10000 ? incLevelCreditBonus : doubleCredits) = true;
      break;
    case 8:
    case 18:
    case 28:
      bonusGame = true;
      break;
    case 10:
    case 25:
      // Only the first lap differs: levels 12 and 27 have rewards of their own, while 42 and 57,
      // with the same remainders, get nextPurchase2X.
      if (currentLevel == 12)
        doubleExperience();
      else if (currentLevel == 27)
        incLevelCreditBonus = true;
      else
        nextPurchase2X = true;
      break;
    default:
      incLevelCreditBonus = true;
  }
}

// rubyPerSpin and xpNeeded grow from their present values, so a second call for the same level
// would add its rewards twice.
void Economy::GainLevelThornquay() {
  int level = currentLevel;
  int bet = level >= 2 && level <= 5                       ? 1
            : IsOneOf(level, {12, 17, 19, 22, 23})         ? 5
            : IsOneOf(level, {27, 30, 32, 37, 40, 43, 47}) ? 10
            : level == 57                                  ? 20
            : level == 62                                  ? 30
            : level == 68                                  ? 50
                                                           : 0;
  incMaxBet = bet > 0;
  if (incMaxBet) AddBet(bets.back() + bet);

  int rubies = IsOneOf(level, {13, 25, 34, 44, 50, 54, 64, 69, 70}) ? 1
               : level == 72                                        ? 2
               : level == 74                                        ? 3
               : IsOneOf(level, {75, 77, 79})                       ? 5
               : level == 80                                        ? 20
                                                                    : 0;
  incRubyPerSpin = rubies > 0;
  rubyPerSpin += rubies;
  incLevelCreditBonus = level % 10 == 5;
  giveSuperSpin = level % 10 == 0;
  // Level 30 gives 3 and level 80 gives 10 instead of 8; between the tens the last multiplier
  // stays.
  if (giveSuperSpin) superSpinMult = level == 80 ? 10 : level / 10;

  struct Step {
    int experience;
    std::initializer_list<int> levels;
  };
  static const Step steps[] = {
      {50, {1, 2, 3, 4, 5, 7}},
      {100, {6, 10, 11}},
      {200, {9, 12}},
      {500, {13, 15}},
      {1000, {17, 19, 20, 22, 23, 24}},
      {2000, {25, 26}},
      {3000, {27}},
      {5000, {29, 30, 33, 40, 42, 48, 52}},
      {10000, {32, 34, 37, 38, 41, 43, 47, 49, 53, 54, 57, 58}},
      {30000, {59}},
      {25000, {64, 67, 68, 69}},
      {50000, {62, 70, 72, 73, 75}},
      {100000, {74}},
      {150000, {76}},
      {300000, {77, 78}},
      {1000000, {79}},
      {2500000, {80}},
  };
  for (const Step& step : steps) {
    if (IsOneOf(level, step.levels)) xpNeeded += step.experience;
  }

  // Integer division truncates toward zero, so within a machine's own decade the last digits 1 to
  // 3 give 2, 4 to 6 give 1 and 7 to 9 give 0. At level 27 machine 2 gets (1 - 7) / 3 + 2 = 0 and
  // the others 1. Multiples of ten lie in no decade.
  for (int machine = 0; machine < static_cast<int>(thornquayReelsModel.size()); ++machine) {
    bool inItsDecade = level > 10 * machine && level < 10 * machine + 10;
    thornquayReelsModel[machine] = inItsDecade ? (1 - level % 10) / 3 + 2 : 1;
  }
  thornquayUnlockMachine = level <= 71 && level % 10 == 1;
}

// The order matters: the old symbol worth is kept first, xpNeeded is worked out with the new bet
// but the ruby multiplier from before this level, and maxRubyPerSymbol comes after both have
// changed.
void Economy::GainLevelBrisvane() {
  int level = currentLevel;
  auto symbolWorth = [] { return bets.back() * rubyMults.front() * 30; };
  lastMaxRubyPerSymbol = symbolWorth();

  incMaxBet = level % 2 == 0;
  if (incMaxBet) {
    static const std::array<Band, 8> steps = {
        {{3, 0.25_d}, {11, 0.5_d}, {13, 2.5_d}, {15, 5}, {17, 15}, {23, 25}, {59, 50}, {0, 500}}};
    AddBet(bets.back() + BandAmount(steps, level));
  }
  // Up to level 10 the base is ten times the level. From then on it builds on the last one: 100
  // more at each of levels 11 to 20, 200 at 21 to 30, and 1000 at most.
  baseXpNeeded_ =
      level < 11 ? Decimal(level * 10) : baseXpNeeded_ + std::min((level - 1) / 10 * 100, 1000);
  xpNeeded = level == 1 ? 100 : baseXpNeeded_ + symbolWorth() * rubyCurveMult;

  incRubyPerSymbol = level % 10 == 3 || level % 10 == 7;
  if (incRubyPerSymbol) {
    static const std::array<Band, 12> steps = {{{3, 2},
                                                {17, 4},
                                                {23, 14},
                                                {27, 20},
                                                {33, 30},
                                                {37, 40},
                                                {43, 60},
                                                {47, 120},
                                                {53, 150},
                                                {57, 250},
                                                {63, 300},
                                                {0, 500}}};
    rubyMults.front() += BandAmount(steps, level);
  }
  maxRubyPerSymbol = symbolWorth();

  incPeriodicBonus = level % 10 == 5 || level % 10 == 9;
  if (incPeriodicBonus) periodicCreditBonus += 25;
  incLevelCreditBonus = level % 10 == 2 || level % 10 == 7;
  if (incLevelCreditBonus) baseLevelCredits = std::min(baseLevelCredits + 25, 5000);
  incLevelCreditAvalanche = level % 10 == 1;
  if (incLevelCreditAvalanche) levelCreditAvalanche += 150;
}

void Economy::GainLevelSandmire() {
  int level = currentLevel;
  auto symbolWorth = [] {
    return bets.back() * rubyMults.back() * idolRubyMult_ * 25 * rubyEarnMult;
  };
  lastMaxRubyPerSymbol = symbolWorth();
  // Must come before the countdown is set to 5 below: a ruby idol of level 40 then reaches
  // idolRubyMult5LevsAgo_ at level 45. The counter goes on falling past 0 and does not match again
  // until it is reset.
  if (idolLevsToIncOldRubyMult_-- == 1) ++idolRubyMult5LevsAgo_;

  // Every tenth level brings one idol.
  idolDecBonusTimer = IsOneOf(level, {30, 150, 300, 450, 600, 750, 900});
  idolIncBonusMult = IsOneOf(level, {70, 200, 350, 500, 650, 800, 950});
  idolIncPurchaseBonus = IsOneOf(level, {100, 250, 400, 550, 700, 850, 1000});
  idolIncRubyMult =
      level % 10 == 0 && !idolDecBonusTimer && !idolIncBonusMult && !idolIncPurchaseBonus;
  if (idolIncRubyMult) {
    idolLevsToIncOldRubyMult_ = 5;
    ++idolRubyMult_;
  }
  if (idolDecBonusTimer) {
    int seconds = periodicIntervalSeconds;
    // From 14400 seconds, for example, one idol after another would lead to 12600, 12000, 11400,
    // 10200, 9600 and then 300 less each time.
    periodicIntervalSeconds -= seconds > 12600                       ? 1800
                               : seconds > 10200 && seconds <= 11400 ? 1200
                               : seconds <= 9600                     ? 300
                                                                     : 600;
  }
  if (idolIncBonusMult) idolBonusMult += idolBonusMult < 4 ? 0.5_d : 1_d;
  if (idolIncPurchaseBonus) {
    idolPurchaseBonus = idolPurchaseBonus < 0.1_d ? 0.1_d : idolPurchaseBonus + 0.05_d;
  }

  // Eight levels in twelve raise the bet: 2, 3, 4, 6, 7, 9, 11 and 13, then 14 and so on. At level
  // 1 the flag keeps its former value.
  if (level >= 2) incMaxBet = IsOneOf((level - 2) % 12, {0, 1, 2, 4, 5, 7, 9, 11});
  incRubyPerSymbol = incMaxBet;
  if (incMaxBet) {
    // Taken before the new bet goes in, as both the multiplier and the bet are chosen by how many
    // bets there were. There must be at least one.
    int count = static_cast<int>(bets.size());
    rubyMults.push_back(rubyMults.back() + (count == 3 || count > 17 ? 1_d : 0.5_d));
    static const Decimal first[] = {600, 750, 1000, 1500, 2500, 5000};
    static const std::array<Band, 9> steps = {{{10, 5000},
                                               {11, 0},
                                               {14, 15000},
                                               {20, 20000},
                                               {36, 50000},
                                               {51, 100000},
                                               {241, 250000},
                                               {291, 500000},
                                               {0, 1000000}}};
    // With up to 6 bets, or with 11, the new bet is an absolute amount; otherwise it builds on the
    // last one, so 7 bets ending in 5000 are followed by 10000.
    AddBet(count <= 6    ? first[count - 1]
           : count == 11 ? Decimal(35000)
                         : bets.back() + BandAmount(steps, count));
  }
  maxRubyPerSymbol = symbolWorth();
  baseXpNeeded_ = std::max(level - 2, 0) * 1000;
  // Uses the delayed ruby multiplier, so an idol raises maxRubyPerSymbol at once but the
  // experience needed only five levels later.
  xpNeeded = level == 1   ? 1500
             : level == 2 ? 2500
                          : baseXpNeeded_ + bets.back() * rubyMults.back() * idolRubyMult5LevsAgo_ *
                                                25 * rubyCurveMult;
  levelRubyBonus = level % 10 == 0 ? (xpNeeded * 0.5_d).Truncate() : 0;
}

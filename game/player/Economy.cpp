/*
 * Builds the economy of a variant from its JSON file and carries it forward level by level. The
 * state lives in static fields: ReadAmounts writes the file's amounts into them, and gainLevel
 * works out the next level from the values of the one before. Order therefore matters: the file
 * first, then the levels, and last UpdateMaxBet, which cuts or stretches the ladder of bets. The
 * lifetime average, the pace of levelling and the secret pot are kept in Preferences instead and
 * outlive a rebuild.
 */
#include "game/player/Economy.h"

#include <algorithm>
#include <deque>
#include <map>
#include <numeric>
#include <variant>

#include "core/Json.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/TallowmereUtils.h"
#include "game/app/logs/D.h"
#include "game/phone/SpecialsManager.h"
#include "game/player/Game.h"
#include "game/player/LevelCurve.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/storage/KnobsModel.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"

namespace {

// The parts of a variant's file that every level-up asks again.
struct Variant {
  std::string name;
  // The first gives the next xpNeeded, the second the next xpThrottle, each from the value before
  // and the new level.
  LevelCurve curve, throttle;
  bool hasGentleCurve = false;
  bool hasMachineLevelLadder = false;
  // A bet that joins the ladder when exactly this level is reached.
  struct Unlock {
    Decimal bet;
    int level;
  };
  std::vector<Unlock> unlocks;
};
// Replaced as a whole by initEconFor, so no curve or unlock of an earlier variant stays behind.
Variant variant;

const Json& Common() { return Resources::ReadJson("economy/common.json"); }

std::string VariantName() {
  std::string name = CurrentGameName();
  // An edition without a file of its own plays by Mirelane's.
  return Resources::FindFile(Str("economy/", name, ".json")) ? name : "Mirelane";
}

template <class T>
std::vector<T> ReadList(const Json& list) {
  std::vector<T> items;
  for (const Json& item : list.Items()) {
    if constexpr (std::is_same_v<T, int>)
      items.push_back(item.AsInt());
    else
      items.push_back(item.AsDecimal());
  }
  return items;
}

// What a file counts in packs of the store, in whole credits.
Decimal InCredits(const Json& packs) {
  return (Game::base199CreditPackSize() * packs.AsDecimal()).Truncate();
}

// A ladder starts with eleven steps; from there on every step is ten times the one four before it.
std::vector<Decimal> MakeLadder(const Json& rule) {
  constexpr int kFirstSteps[] = {1, 2, 4, 10, 20, 40, 60, 100, 200, 300, 400};
  std::vector<Decimal> ladder;
  // With entries the ladder gets exactly that many steps, even fewer than eleven. Without, it
  // takes all eleven and then grows until its last step reaches upTo.
  int entries = rule["entries"].AsInt();
  Decimal upTo = rule["upTo"].AsDecimal();
  for (int step : kFirstSteps) {
    if (entries > 0 && static_cast<int>(ladder.size()) == entries) return ladder;
    ladder.push_back(rule.Has("unit") ? rule["unit"].AsDecimal() * step
                                      : InCredits(rule["unitInPacks"].AsDecimal() * step));
  }
  while (entries > 0 ? static_cast<int>(ladder.size()) < entries : ladder.back() < upTo) {
    // With a unit of 1 the twelfth step looks back to 100 and becomes 1000; 2000, 3000, 4000 and
    // 10000 follow.
    ladder.push_back(ladder[ladder.size() - 4] * 10);
  }
  return ladder;
}

// An index outside the list gives the nearest end. The list must not be empty, which callers check
// first.
template <class T>
const T& Clamped(const std::vector<T>& list, int index) {
  return list[static_cast<std::size_t>(std::clamp(index, 0, static_cast<int>(list.size()) - 1))];
}

// The highest prize of a wheel has 10 chances against 526 of each other.
std::vector<int> FirstIsRare(std::size_t count) {
  // The weights are relative: among five values the first has 10 chances in 2114.
  std::vector<int> weights(count, 526);
  if (count > 0) weights.front() = 10;
  return weights;
}

std::deque<std::string> debugLogicLogs;

}  // namespace

// --- the variant and the level

void Economy::initEconFor(const std::string& name) {
  initialized_ = true;
  variant = {name};
  const Json& file = Resources::ReadJson(Str("economy/", variant.name, ".json"));
  variant.curve = LevelCurve(file["curve"]);
  variant.throttle = LevelCurve(file["throttle"]);
  variant.hasGentleCurve = file["hasGentleCurve"].AsBool();
  variant.hasMachineLevelLadder = file["hasMachineLevelLadder"].AsBool();
  for (const Json& unlock : file["bets"].Items()) {
    variant.unlocks.push_back({unlock["bet"].AsDecimal(), unlock["level"].AsInt()});
  }

  // Starts below the first level, so that the gainLevel at the end reaches level 1 and brings that
  // level's unlocks.
  currentLevel = 0;
  incMaxBet = false;
  bets.clear();
  if (file.Has("ladder")) bets = MakeLadder(file["ladder"]);
  ReadAmounts(file["amounts"]);
  // Read after the plain amounts, so an amount given both ways takes the value in packs.
  for (const auto& [amount, packs] : file["amountsInPacks"].Entries()) {
    ReadAmounts(Json::MakeMap({{amount, InCredits(packs)}}));
  }
  // Values in credits stand before those in packs, and the first of the joined list gets the rare
  // weight.
  std::vector<Decimal> wheel = ReadList<Decimal>(file["wheel"]);
  for (const Json& packs : file["wheelInPacks"].Items()) wheel.push_back(InCredits(packs));
  initBonusWheelValues(wheel, FirstIsRare(wheel.size()));
  if (file["skipsFirstTimePhases"].AsBool()) OutcomeSlots::SkipFirstTimePhases();
  gainLevel();
}

// Writes each entry into the static field that the table pairs with its name, converted to the
// type of that field. Fields that the file doesn't name keep their value. A name outside the table
// is logged and skipped, so a new amount needs a row here.
void Economy::ReadAmounts(const Json& amounts) {
  using Field = std::variant<int*, Decimal*, bool*, std::vector<Decimal>*>;
  static const std::map<std::string_view, Field> fields = {
      {"initialCredits", &initialCredits},
      {"periodicCreditBonus", &periodicCreditBonus},
      {"periodicIntervalSeconds", &periodicIntervalSeconds},
      {"xpThrottle", &xpThrottle},
      {"xpNeeded", &xpNeeded},
      {"clubIncentiveMultiplier", &clubIncentiveMultiplier},
      {"moreGamesAmountPerInstall", &moreGamesAmountPerInstall},
      {"moreGamesMaxReward", &moreGamesMaxReward},
      {"pinterestAward", &pinterestAward},
      {"machineXPThrottle", &machineXPThrottle},
      {"keyDropRate", &keyDropRate},
      {"independentMinigameValue", &independentMinigameValue},
      {"lastMachineLevelValue", &lastMachineLevelValue_},
      {"mustDisplayMaxBetIncrease", &mustDisplayMaxBetIncrease},
      {"rubyPerSpin", &rubyPerSpin},
      {"rubyMults", &rubyMults},
      {"rubySymbolsPerSpinPercent", &rubySymbolsPerSpinPercent},
      {"rubyCurveMult", &rubyCurveMult},
      {"rubyEarnMult", &rubyEarnMult},
      {"baseLevelCredits", &baseLevelCredits},
      {"levelCreditAvalanche", &levelCreditAvalanche},
      {"idolRubyMult5LevsAgo", &idolRubyMult5LevsAgo_},
      {"idolRubyMult", &idolRubyMult_},
      {"idolLevsToIncOldRubyMult", &idolLevsToIncOldRubyMult_},
      {"idolBonusMult", &idolBonusMult},
      {"idolPurchaseBonus", &idolPurchaseBonus},
      {"levelupBonusInitial", &levelupBonusInitial},
      {"levelupBonusIncrement", &levelupBonusIncrement},
      {"levelupBonusMax", &levelupBonusMax},
      {"gameOfTheWeekBonusMultiplier", &gameOfTheWeekBonusMultiplier},
  };
  for (const auto& [name, value] : amounts.Entries()) {
    auto field = fields.find(name);
    if (field == fields.end()) {
      D::LogClientError(Str("Economy: ", variant.name, " sets an unknown amount ", name));
      continue;
    }
    if (auto* whole = std::get_if<int*>(&field->second)) **whole = value.AsInt();
    if (auto* exact = std::get_if<Decimal*>(&field->second)) **exact = value.AsDecimal();
    if (auto* flag = std::get_if<bool*>(&field->second)) **flag = value.AsBool();
    if (auto* list = std::get_if<std::vector<Decimal>*>(&field->second)) {
      **list = ReadList<Decimal>(value);
    }
  }
}

// Levels can't be taken back one by one, so a lower level means building anew: going from 7 to 5
// starts again at level 1 and gains four levels.
void Economy::setLevel(int level, bool forceSet) {
  if (forceSet || !initialized_ || level < currentLevel) initEconFor(VariantName());
  while (currentLevel < level) gainLevel();
  // Comes after the levels, because a ladder from machine levels replaces the bets and would undo
  // the cap.
  UpdateMaxBet();
}

// Without a curve in the file the shared level table decides. The gentle curve needs both the
// variant's flag and a pace other than 1; otherwise the variant's own curve is used.
static Decimal NextExperience(const Decimal& experience, int newLevel) {
  if (variant.curve.IsEmpty()) return Economy::GetNextXPNeeded(newLevel);
  if (!variant.hasGentleCurve || Economy::LevelCurveEcon() == 1) {
    return variant.curve.Step(experience, newLevel);
  }
  static const LevelCurve gentle(Common()["gentleCurve"]);
  return gentle.Step(experience, newLevel);
}

// Takes the same steps as gainLevel, but on a copy, so the economy stays as it is. The first value
// belongs to currentLevel: at level 3, asking up to 5 gives three values, and asking for a lower
// level gives none. The three variants named here have their own way of gaining levels, which
// these steps don't follow, so they get an empty list.
std::vector<Decimal> ExperienceOfLevelsUpTo(int level) {
  for (const char* other : {"Thornquay", "Brisvane", "Sandmire"}) {
    if (variant.name == other) return {};
  }
  std::vector<Decimal> levels;
  Decimal experience = Economy::xpNeeded;
  for (int at = Economy::currentLevel; at <= level;) {
    levels.push_back(experience);
    experience = NextExperience(experience, ++at);
  }
  return levels;
}

void Economy::gainLevel() {
  // Raised first, since everything below goes by the level just reached.
  ++currentLevel;
  // These three replace the common steps entirely, whereas Quillfen adds its own after them.
  if (variant.name == "Thornquay") return GainLevelThornquay();
  if (variant.name == "Brisvane") return GainLevelBrisvane();
  if (variant.name == "Sandmire") return GainLevelSandmire();

  // Must come before the unlocks: a new machine ladder overwrites bets, and a bet added earlier
  // would be lost.
  incMaxBet = variant.hasMachineLevelLadder && setBetArrayFromMachineLevels();
  for (const auto& unlock : variant.unlocks) {
    if (unlock.level != currentLevel) continue;
    AddBet(unlock.bet);
    incMaxBet = true;
  }
  xpThrottle = variant.throttle.Step(xpThrottle, currentLevel);
  // Works from the old xpNeeded, so skipping or repeating a level would shift the ones after it.
  xpNeeded = NextExperience(xpNeeded, currentLevel);
  if (variant.name == "Quillfen") GainLevelQuillfen();
}

// In its place: a remote maximum may have brought higher bets before their level.
void Economy::AddBet(const Decimal& bet) {
  // Needs bets in ascending order and keeps them so, without duplicates: into 1, 5, 50 a 10 goes
  // before the 50, while a 5 changes nothing.
  auto place = std::lower_bound(bets.begin(), bets.end(), bet);
  if (place == bets.end() || *place != bet) bets.insert(place, bet);
}

int Economy::GetNextXPNeeded(int level) {
  static const std::vector<int> levels = ReadList<int>(Common()["levels"]);
  return TallowmereUtils::ExtendIntegerTable(levels, level);
}

// Overwrites xpNeeded as well as returning it, so calls must go up one level at a time, beginning
// with level 1, which sets the start. The curve is Ambercoft's, whichever variant is loaded.
Decimal Economy::CalculateExtendedXPNeededAmbercoft(int level) {
  static const LevelCurve curve(Resources::ReadJson("economy/Ambercoft.json")["curve"]);
  return xpNeeded = level == 1 ? 200000 : curve.Step(xpNeeded, level);
}

int Economy::LevelCurveEcon() {
  if (levelCurveEcon_ == -1) levelCurveEcon_ = Preferences::GetInt("LevelCurveEcon", 1);
  return levelCurveEcon_;
}

// The current xpNeeded stays as it is; the new pace counts from the next level that is worked out.
void Economy::SetLevelCurveEcon(int curve) {
  levelCurveEcon_ = curve;
  Preferences::Set("LevelCurveEcon", curve);
  Preferences::Save();
}

bool Economy::ReadKnobs() {
  Json knobs = Json::Parse(Preferences::GetText("economy", "{}"));
  if (knobs.Size() == 0) return false;
  // A knob that the section leaves out keeps its present value.
  levelupBonusInitial = knobs["levelupBonus_initial"].AsDecimal(levelupBonusInitial);
  levelupBonusIncrement = knobs["levelupBonus_increment"].AsDecimal(levelupBonusIncrement);
  levelupBonusMax = knobs["levelupBonus_max"].AsDecimal(levelupBonusMax);
  UpdateMaxBet();
  return true;
}

// --- bets

Decimal Economy::getBet(int index) {
  // Percentage bets are returned as they are, while steps of the ladder are multiplied by the
  // machine's price: step 10 at a price of 25 gives 250. Without a ladder the price alone is the
  // bet.
  if (usingPercentageBets) return getPercentageBet(index);
  return bets.empty() ? EngineSlots::machinePrice()
                      : Clamped(bets, index) * EngineSlots::machinePrice();
}

int Economy::getBetCount() {
  return static_cast<int>(usingPercentageBets ? percentageBets.size() : bets.size());
}

Decimal Economy::getPercentageBet(int index) {
  return percentageBets.empty() ? 1 : Clamped(percentageBets, index);
}

void Economy::recalcPercentageBets() {
  percentageBets.clear();
  for (const Decimal& percent : {0.02_d, 0.03_d, 0.045_d, 0.1_d, 0.25_d, 0.45_d, 1_d}) {
    percentageBets.push_back(
        PlayerScore::GetBetFromPercentage(percent, 100, 100'000'000'000'000'000));
  }
  // The selected bet stays on offer even when the balance no longer yields it. It is added at the
  // end, hence the sort.
  Decimal selected = EngineSlots::betLevelSelection();
  if (std::ranges::find(percentageBets, selected) != percentageBets.end()) return;
  percentageBets.push_back(selected);
  std::ranges::sort(percentageBets);
}

// Fits the ladder to the remote cap and relies on bets being in ascending order. A cap that is
// unset or not above the fifth bet is ignored, so cutting leaves at least five bets.
void Economy::UpdateMaxBet() {
  Decimal cap = KnobsModel::maxBet();
  if (cap.Sign() <= 0 || bets.size() < 5 || cap <= bets[4]) return;
  cap = std::min(cap, 1'000'000'000'000'000'000_d);  // more than anybody holds
  while (bets.back() > cap) bets.pop_back();
  // Goes on by the ladder's own pattern, ten times the step four places back, and stops at the
  // first bet that reaches the cap. From 1, 2, 4, 10, 20 with a cap of 100, the 2 gives 20 and is
  // passed over, then 40 and 100 are added.
  for (std::size_t from = bets.size() - 4; bets.back() < cap; ++from) {
    Decimal next = bets[from] * 10;
    if (next > bets.back()) bets.push_back(next);
  }
}

// True when bets has been replaced, which gainLevel reports as a higher maximum.
bool Economy::setBetArrayFromMachineLevels() {
  // On company devices a tier set by staff goes before machine levels: tier 3 gives 3, 5, 10, 50,
  // 100.
  if (currentBetTier_ >= 1 && CompanyDevices::CompanyDevice()) {
    bets = {currentBetTier_};
    std::vector<int> higher = currentBetTier_ <= 4   ? std::vector{5, 10, 50, 100}
                              : currentBetTier_ <= 9 ? std::vector{10, 50, 100, 250}
                                                     : std::vector{50, 100, 250, 500};
    bets.insert(bets.end(), higher.begin(), higher.end());
    return true;
  }
  // One try for each machine level-up: the flag stays up until onMachineLeveling lowers it, and
  // calls in between leave bets alone.
  if (waitingOnMachineLeveling_) return false;
  waitingOnMachineLeveling_ = true;
  // The exchange leaves 0, so the same value can't build a ladder twice. The initial -1 isn't 0
  // and so gets the lowest ladder.
  int value = std::exchange(lastMachineLevelValue_, 0);
  if (value == 0) return false;
  if (value <= 4800)
    bets = {1, 5, 10, 50, 100};
  else if (value <= 10800)
    bets = {1, 10, 50, 100, 250};
  else
    bets = {1, 50, 100, 250, 500};
  return true;
}

void Economy::onMachineLeveling() {
  waitingOnMachineLeveling_ = false;
  setBetArrayFromMachineLevels();
}

// A tier of 0 turns the choice off, as only tiers from 1 are looked at.
void Economy::SetCurrentBetTier(int tier) { currentBetTier_ = std::clamp(tier, 0, 10); }

Decimal Economy::GetLifetimeAverageBet() {
  if (lifetimeAverageBet_ == -1 || spinCount_ == -1) {
    lifetimeAverageBet_ = Decimal::ParseOr(Preferences::GetText("Lifetime_AverageBet"), 0);
    // Kept from going below 0, so that the division by spinCount_ + 1 is always possible.
    spinCount_ = std::max(Preferences::GetInt("Lifetime_spinCount"), 0);
  }
  return lifetimeAverageBet_;
}

void Economy::AddSpinSpendToLifetimeAverageBet() {
  Decimal price = EngineSlots::PlayPrice(EngineSlots::betLevelSelection());
  Decimal average = GetLifetimeAverageBet();  // reads the count as well
  // The old mean weighs as much as its spins: 100 over 3 spins and a new price of 200 give 500 / 4
  // = 125.
  lifetimeAverageBet_ = (average * spinCount_ + price) / (spinCount_ + 1);
  ++spinCount_;
  Preferences::Set("Lifetime_spinCount", spinCount_);
  Preferences::Set("Lifetime_AverageBet", lifetimeAverageBet_.ToText());
}

// --- what players earn

int Economy::getPeriodicIntervalSeconds() {
  // While the special runs its 2 hours replace the variant's wait, even a shorter one.
  return SpecialsManager::IsActive(SpecialsManager::bonus_each_2_hours) ? 7200
                                                                        : periodicIntervalSeconds;
}

Decimal Economy::rubyPerSymbol() {
  if (rubyMults.empty()) return 0;
  Decimal price = EngineSlots::PlayPrice(EngineSlots::betLevelSelection());
  // A price of 100 and a multiplier of 0.5, with the other factors at 1, make 50 for each symbol.
  // Bets beyond the end of rubyMults use its last entry.
  return (price * Clamped(rubyMults, EngineSlots::betLevelIndex()) * idolRubyMult_ * rubyEarnMult)
      .Round();
}

Decimal Economy::levelCreditBonus() { return BonusSlots::GetFreeCoinAmountForLevel(currentLevel); }
Decimal Economy::secretCreditBonus() {
  return BonusSlots::GetSecretGiftAmountForLevel(currentLevel);
}
int Economy::nextSecretCreditBonusLevel() {
  return BonusSlots::GetNextSecretGiftLevel(currentLevel);
}

// --- wheels

std::vector<Decimal> Economy::GetBonusWheelDefaultValues(int version) {
  // Versions 3 and 5 share a list, and a version not named here gets that of 1.
  const char* key = version == 2 ? "2" : version == 3 || version == 5 ? "3" : "1";
  return ReadList<Decimal>(Common()["bonusWheel"][key]);
}
std::vector<int> Economy::GetBonusWheelDefaultWeightsV2() {
  return ReadList<int>(Common()["bonusWheel"]["weights"]);
}
std::vector<int> Economy::GetBonusWheelDefaultArrangementV2() {
  return ReadList<int>(Common()["bonusWheel"]["arrangement"]);
}

// Values and weights belong together by index, so both lists need the same length.
void Economy::initBonusWheelValues(std::vector<Decimal> values, std::vector<int> weights) {
  bonusWheelValues = std::move(values);
  bonusWheelWeights = std::move(weights);
}

void Economy::initBonusWheelValuesDefault() {
  std::vector<Decimal> values = ReadList<Decimal>(Common()["bonusWheel"]["inCredits"]);
  initBonusWheelValues(values, FirstIsRare(values.size()));
}

void Economy::initMultiplierWheelValues(std::vector<Decimal> values, std::vector<int> weights) {
  multiplierWheel = std::move(values);
  multiplierWeights_ = std::move(weights);
  // Makes the next spin check and shuffle the new lists before it draws.
  multiplierWheelConstructed_ = false;
}

void Economy::constructMultiplierWheel() {
  // Values and weights are replaced as a pair, because shuffle and draw use one index for both.
  if (multiplierWheel.empty() || multiplierWheel.size() != multiplierWeights_.size()) {
    multiplierWheel = ReadList<Decimal>(Common()["multiplierWheel"]);
    multiplierWeights_ = FirstIsRare(multiplierWheel.size());
  }
  // Shuffles from the end, moving each weight along with its value so that every prize keeps its
  // chance.
  for (int i = static_cast<int>(multiplierWheel.size()) - 1; i > 0; --i) {
    int other = Random::Rules().Next(i + 1);
    std::swap(multiplierWheel[i], multiplierWheel[other]);
    std::swap(multiplierWeights_[i], multiplierWeights_[other]);
  }
  multiplierWheelResultIndex = 0;
  multiplierWheelConstructed_ = true;
}

void Economy::spinMultiplierWheel() {
  if (!multiplierWheelConstructed_) constructMultiplierWheel();
  std::vector<int> upTo;
  // Running sums turn the weights into ranges: 10, 526, 526 become 10, 536, 1062, so a draw of 9
  // hits the first value and a draw of 10 the second.
  std::partial_sum(multiplierWeights_.begin(), multiplierWeights_.end(), std::back_inserter(upTo));
  // The last sum is left out of the search, so whatever is not found before it falls to the last
  // value and the index stays within the wheel.
  auto hit = std::upper_bound(upTo.begin(), upTo.end() - 1, Random::Rules().Next(upTo.back()));
  multiplierWheelResultIndex = static_cast<int>(hit - upTo.begin());
}

// --- the secret bonus

namespace {
constexpr const char* kSecretBonusKey = "SecretBonusContrib";
}

Decimal Economy::getSecretBonusContrib() {
  return Decimal::ParseOr(Preferences::GetText(kSecretBonusKey), 0);
}
void Economy::addBetToSecretBonus(const Decimal& bet) {
  // From 0.75 to 1 percent of the bet: drawing 750 for a bet of 1000 adds 7.5.
  Decimal share = bet * Random::Rules().Next(750, 1001) / 100000;
  Preferences::Set(kSecretBonusKey, (getSecretBonusContrib() + share).ToText());
}
void Economy::resetSecretBonusContrib() { Preferences::Set(kSecretBonusKey, "0"); }

// --- the trace of bets

void Economy::AddDebugLogicLog(std::string line) {
  // Other devices store no lines, so the trace is empty there.
  if (!CompanyDevices::CompanyDevice()) return;
  debugLogicLogs.push_back(std::move(line));
  if (debugLogicLogs.size() > 50) debugLogicLogs.pop_front();
}

std::string Economy::BetPlacedDebugLog() {
  std::string text;
  for (const std::string& line : debugLogicLogs) text += line + "\n";
  return text;
}

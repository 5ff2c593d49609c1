#include "game/machines/factory/ZovozidAruzideSlotMachine.h"

#include <algorithm>
#include <utility>

#include "core/Random.h"

REGISTER_MACHINE(ZovozidAruzide, ZovozidAruzideSlotMachine)

namespace {

BlazingFeatureType FeatureNamed(const Json& name) {
  return name.IsNone() ? BlazingFeatureType::None
                       : ParseEnum<BlazingFeatureType>(name.AsText()).value();
}

BlazingPayout ReadPayRule(const Json& row) {
  BlazingPayout rule;
  for (const Json& mask : row[0].Items()) rule.pattern.push_back(mask.AsInt());
  rule.value = row[1].AsDecimal();
  rule.useMultiplier = row[2].AsBool();
  rule.description = row[3].AsText();
  rule.trigger = FeatureNamed(row[4]);
  return rule;
}

}  // namespace

// --- the game that it plays

void ZovozidAruzideSlotMachine::SetFactoryMode(FactoryMode fm) {
  mode = fm;
  BuildMode();
  paytableFocusPageInfo.clear();
  paytableLineInfo.clear();
  InitFocusPageInfo();
  InitLinePageInfo();
  InitStructuresFromMachineData();
}

void ZovozidAruzideSlotMachine::BuildMode() {
  LoadMachineData(EnumName(mode));
  currentReelData = 0;
  linePayouts.assign(lineStrings.size(), nullptr);

  blazingSymbols.clear();
  for (const auto& [code, symbol] : data().Table("symbols").Entries()) {
    blazingSymbols.push_back({Symbol::Parse(code), symbol["bit"].AsInt(),
                              symbol["multiplier"].AsInt(1), FeatureNamed(symbol["trigger"])});
  }
  symbolsByCode_.Fill(nullptr);
  for (const BlazingSymbol& symbol : blazingSymbols) symbolsByCode_[symbol.symbol] = &symbol;

  blazingPayouts.clear();
  for (const Json& row : data().Table("rules").Items()) blazingPayouts.push_back(ReadPayRule(row));

  // Strips are shuffled alike at each visit: a spin that was cut off comes back with its reels.
  const Random dice = std::exchange(Random::Rules(), Random(1));
  blazingReels.clear();
  reelsData.clear();
  for (const Json& counts : data().Table("reels").Items()) {
    BlazingReel& reel = blazingReels.emplace_back();
    for (const auto& [code, stops] : counts.Entries()) reel.add(Symbol::Parse(code), stops.AsInt());
    if (!data().strips.empty()) reel.finalize(data().strips.at(reelsData.size()));
    reelsData.push_back(reel.generate());
  }
  Random::Rules() = dice;

  blazingFeatures.clear();
  for (const Json& name : data().Table("features").Items()) {
    blazingFeatures.push_back(BlazingFeature::Make(FeatureNamed(name), *this));
  }
}

void ZovozidAruzideSlotMachine::InitSymbols() {
  lineSymbols.clear();
  for (const BlazingSymbol& symbol : blazingSymbols) lineSymbols.push_back(symbol.symbol);
  allSymbols = lineSymbols;
}

void ZovozidAruzideSlotMachine::regenerateReels() {
  for (int reel = 0; reel < numberOfReels; ++reel) reelsData[reel] = blazingReels[reel].generate();
}

const BlazingFeature* ZovozidAruzideSlotMachine::Feature(BlazingFeatureType feature) const {
  const auto found = std::ranges::find(blazingFeatures, feature, &BlazingFeature::type);
  return found == blazingFeatures.end() ? nullptr : found->get();
}

// --- a spin

void ZovozidAruzideSlotMachine::Call(void (BlazingFeature::*hook)()) {
  for (const auto& feature : blazingFeatures) ((*feature).*hook)();
}

void ZovozidAruzideSlotMachine::RunMachineReelsSpinning() {
  if (!LoadNextToken()) return;
  isForced_ = false;
  ChooseControl();
  do {
    Draw(ForcedStops());
    TestRNGControl();
  } while (rngRetriesLeft >= 0);
  if (!sampling) CalcReelSpinModifiers();
}

void ZovozidAruzideSlotMachine::Draw(const std::vector<int>* forcedStops) {
  PrepMachine();
  Call(&BlazingFeature::Prep);
  SetSlotResults(forcedStops);
  numRubySymbols = 0;  // one on a locked reel has been paid
  Call(&BlazingFeature::Detect);
  Tally();
  Call(&BlazingFeature::Tally);
}

void ZovozidAruzideSlotMachine::RunMachineReelsStopped() {
  Call(&BlazingFeature::Actuate);
  ActuateResults();
}

void ZovozidAruzideSlotMachine::RunMachinePayout() {
  SetFinalPayout();
  Call(&BlazingFeature::FinalizePayout);
  SetBigWin();
  if (sampling) LogSample();
}

void ZovozidAruzideSlotMachine::AnalyzeRNGControl() {
  SlotMachine::AnalyzeRNGControl();
  if (!Has(control, SpinControl::FORCE_LOSS)) GuaranteeBeginnersHit();
}

void ZovozidAruzideSlotMachine::AddFeature3() {
  if (spinType != SpinType::NORMAL || jackpotHit) return;
  isForced_ = true;
  while (std::ranges::none_of(blazingFeatures, &BlazingFeature::IsCued)) Draw(nullptr);
}

// --- lines

const BlazingSymbol& ZovozidAruzideSlotMachine::SymbolAt(int reel, int row) const {
  static const BlazingSymbol kPlanted;  // rubies and jackpot symbols
  const BlazingSymbol* symbol = symbolsByCode_[slotResults[reel][row]];
  return symbol ? *symbol : kPlanted;
}

void ZovozidAruzideSlotMachine::TallyLines() {
  std::ranges::fill(linePayouts, nullptr);
  std::ranges::fill(lineCreditValues, Decimal());
  for (int index = 0; index < std::min(spinLineLevel, numberOfLines()); ++index) TallyLine(index);
}

void ZovozidAruzideSlotMachine::TallyLine(int index) {
  const Line& line = lineStrings[index];
  PerReel<const BlazingSymbol*> cells;
  for (int reel = 0; reel < numberOfReels; ++reel) cells[reel] = &SymbolAt(reel, line[reel]);
  const BlazingPayout::Symbols bsLine(cells.data(), numberOfReels);

  const auto rule = std::ranges::find_if(
      blazingPayouts, [&](const BlazingPayout& candidate) { return candidate.matches(bsLine); });
  if (rule == blazingPayouts.end()) return;
  const int blank = symbolsByCode_["bl"]->bit;
  linePayouts[index] = &*rule;
  lineCreditValues[index] = rule->payout(bsLine) * spinBetLevel;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    slotWinningSymbols.Add(reel, line[reel]);
    // What stands where a blank would do lights up only if it multiplies the win.
    const bool counts = !(rule->pattern[reel] & blank) || cells[reel]->multiplier > 1;
    lineWinningSymbols[index][reel] = counts ? line[reel] : -1;
  }
}

bool ZovozidAruzideSlotMachine::HasWinningRule() const {
  return std::ranges::any_of(linePayouts, std::identity());
}

int ZovozidAruzideSlotMachine::LinesThatTrigger(BlazingFeatureType feature) const {
  return static_cast<int>(std::ranges::count_if(
      linePayouts, [&](const BlazingPayout* rule) { return rule && rule->trigger == feature; }));
}

// --- jackpots

void ZovozidAruzideSlotMachine::AddJackpotSymbols(int count, bool onLine) {
  if (jackpotHit) {
    Call(&BlazingFeature::Prep);  // what was detected lies under the jackpot now
    return SlotMachine::AddJackpotSymbols(count, onLine);
  }
  // A tease covers neither a win nor what is about to start a feature.
  const bool isDetected = std::ranges::any_of(blazingFeatures, [](const auto& feature) {
    return feature->featureState != BlazingFeature::State::Idle;
  });
  if (HasWinningRule() || isDetected || NextToken() != SpinType::NONE) return;
  SlotMachine::AddJackpotSymbols(count, onLine);
}

#include "game/engine/machine/SlotMachine.h"

#include <algorithm>
#include <map>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/machine/MachineFolder.h"

namespace {

class PlainSlotMachine : public SlotMachine {};  // all that it is stands in its data

// By the name of the type.
std::map<std::string, MachineClass>& Classes() {
  static std::map<std::string, MachineClass> classes;
  return classes;
}

}  // namespace

bool RegisterMachine(std::string_view type, const MachineClass& machineClass) {
  Classes()[Str(type)] = machineClass;
  return true;
}

std::unique_ptr<SlotMachine> SlotMachine::CreateMachine(MachineType type, MachineHost* host) {
  MachineClass machineClass;
  const auto found = Classes().find(EnumName(type));
  if (found != Classes().end()) {
    machineClass = found->second;
  } else if (std::ranges::binary_search(MachineTypes(), type)) {
    machineClass = MachineClassOf<PlainSlotMachine>();
  }
  if (!machineClass.make) {
    Log::Error(Str("there is no machine ", EnumName(type)));
    return nullptr;
  }
  std::unique_ptr<SlotMachine> machine = machineClass.make();
  machine->remember_ = machineClass.remember;
  machine->Init(type, host);
  return machine;
}

std::unique_ptr<MachineFront> MachineFront::Create(MachineType type, MachineHost* host) {
  return SlotMachine::CreateMachine(type, host);
}

void SlotMachine::Init(MachineType machineType, MachineHost* host) {
  type = machineType;
  if (host) host_ = host;
  InitMachineData();
  InitFocusPageInfo();
  InitLinePageInfo();
  InitStructuresFromMachineData();
}

void SlotMachine::UseMachineData(std::shared_ptr<const MachineData> machineData) {
  data_ = std::move(machineData);
  const MachineData& data = *data_;
  numberOfReels = data.reels;
  numberOfRows = data.rows;
  waysPay = data.ways;
  alwaysShowAllWins = data.alwaysShowAllWins;
  reelsData = data.strips;
  lineStrings = data.lines;
  payoutData = data.pays;
  symbolFamilies.Fill({});
  for (auto [symbol, family] : data.families) symbolFamilies[symbol] = family;
  for (Symbol wild : data.wilds) SetWild(wild, true);
  lineRules.leadingWilds = data.leadingWilds;
  hitrateAvg = data.hitrate;
  freespinSymbolsToTrigger = data.freeSpins.symbolsToTrigger;
  freespinHitrate = data.freeSpins.hitrate;
  freespinRTP = data.freeSpins.rtp;
  freespinSymbolInfo = data.freeSpins.info;
  minigameSymbolsToTrigger = data.miniGame.symbolsToTrigger;
  minigameHitrate = data.miniGame.hitrate;
  minigameRTP = data.miniGame.rtp;
  minigameSymbolInfo = data.miniGame.info;
  feature3Info = data.feature3;
  feature4Info = data.feature4;
  feature5Info = data.feature5;
  paytableStrings = data.paytable;
  bigWinSmallFactor = data.bigWins[0];
  bigWinMediumFactor = data.bigWins[1];
  bigWinLargeFactor = data.bigWins[2];
}

void SlotMachine::InitFocusPageInfo() {
  for (const MachineData::FocusPage& page : data().focusPages) {
    auto text = [this](const MachineData::Text& text) {
      return [this, &text] {
        return text.key.empty() ? text.fallback
                                : Format(host().Localize(text.key, text.fallback), {numberOfReels});
      };
    };
    paytableFocusPageInfo.push_back({page.symbol, text(page.text), text(page.title)});
  }
}

void SlotMachine::InitLinePageInfo() {
  auto addWays = [this](int count) {
    std::string ways = FormatNumber(count, "#,##0");
    auto text = [&](std::string_view key) { return Format(host().Localize(key, key), {ways}); };
    paytableLineInfo.push_back({0, 0, text("paytable_waysPay_lineInfo"), text("ways_pay")});
  };
  for (const MachineData::LinePage& page : data().linePages) {
    if (page.ways > 0)
      addWays(page.ways);
    else
      paytableLineInfo.push_back({page.startLine, page.maxLineCount, page.detail, page.title});
  }
  if (!paytableLineInfo.empty()) return;
  if (waysPay) {
    int ways = 1;
    for (int reel = 0; reel < numberOfReels; ++reel) ways *= ReelHeight(reel);
    addWays(ways);
  } else {
    paytableLineInfo.push_back({0, numberOfLines(), "", Str(numberOfLines(), " LINES")});
  }
}

void SlotMachine::InitSymbols() {
  auto addOnce = [](std::vector<Symbol>& symbols, Symbol symbol) {
    if (std::ranges::find(symbols, symbol) == symbols.end()) symbols.push_back(symbol);
  };
  for (const Strip& strip : reelsData) {
    for (Symbol symbol : strip) {
      addOnce(allSymbols, symbol);
      if (symbol.IsNumber()) addOnce(lineSymbols, symbol);
    }
  }
  std::ranges::sort(allSymbols);
  std::ranges::sort(lineSymbols);
}

void SlotMachine::InitStructuresFromMachineData() {
  spinType = SpinType::NONE;
  lineLevelSelection = numberOfLines();

  reelsLocked = {};
  symbolsLocked.Clear();
  reelNudgeSteps = {};
  nudging = false;
  reelsExpanding = {};
  isAnyReelExpanding = false;
  freeGameRespin = false;
  InitReelSpinModifiers();
  const std::size_t wins = lineStrings.size();
  nothingWon_.lineCreditValues.assign(wins, 0);
  nothingWon_.lineWinningSymbols.assign(wins, {});
  nothingWon_.waysWinningSymbols.assign(std::max<std::size_t>(wins, numberOfRows), {});
  SpinWins::operator=(nothingWon_);
  fullWinningLines.reserve(wins + kMaxRows);
  tokens.reserve(64);

  InitSymbols();
  allSymbols.insert(allSymbols.end(),
                    {SYMBOL_XP, SYMBOL_JACKPOT_STD, SYMBOL_JACKPOT_MEGA, SYMBOL_JACKPOT_EPIC});
  for (Kind& kind : kinds_) kind.line = kind.available = false;
  for (Symbol symbol : allSymbols) kinds_[symbol].available = true;
  for (Symbol symbol : lineSymbols) kinds_[symbol].line = true;
  auto ownFamily = [this](Symbol symbol) {
    if (!symbolFamilies[symbol]) symbolFamilies[symbol] = symbol;
  };
  std::ranges::for_each(allSymbols, ownFamily);
  for (const PayTable::Entry& entry : payoutData.Entries()) ownFamily(Symbol::Parse(entry.key));

  SetSlotResults(nullptr);
  ResetSampling();
  debugBreakdown.clear();
}

Symbol SlotMachine::RandomLineSymbol() const {
  return lineSymbols[RandomSet::singleInRange(0, static_cast<int>(lineSymbols.size()) - 1)];
}

bool SlotMachine::LoadNextToken() {
  steering = {};
  steeredBefore_ = std::exchange(steerAs, std::nullopt);
  if (tokens.empty()) return false;
  const SpinToken token = tokens.back();
  tokens.pop_back();
  spinType = token.spinType;
  spinBetLevel = token.betLevel;
  spinLineLevel = token.lineLevel;
  return spinType != SpinType::NONE;
}

void SlotMachine::RunMachineReelsSpinning() {
  if (!LoadNextToken()) return;
  OneTimeSpinPrep();
  ChooseControl();
  const std::vector<int>* forcedStops = ForcedStops();
  do {
    PrepMachine();
    SetSlotResults(forcedStops);
    if (spinType == SpinType::TOURNAMENT) WipeBonusSymbols();
    Tally();
    TestRNGControl();
  } while (rngRetriesLeft >= 0);
  AddNearMisses();
  if (!sampling) CalcReelSpinModifiers();  // nobody watches a sampled spin
  SetNearHit();
}

const std::vector<int>* SlotMachine::ForcedStops() const {
  const DebugSwitches& debug = host().Debug();
  return debug.debugForceFixed ? &debug.debugReelStops : nullptr;
}

void SlotMachine::RetallyAfterMod() {
  Tally();
  CalcReelSpinModifiers();
  SetNearHit();
}

void SlotMachine::RunMachinePayout() {
  SetFinalPayout();
  SetBigWin();
  if (sampling) {
    LogSample();
  } else {
    ConstructBreakdown();
    LogHistory();
  }
}

void SlotMachine::TakeSpinBack(std::vector<SpinToken> tokensBefore) {
  tokens = std::move(tokensBefore);
  SpinWins::operator=(nothingWon_);
}

void SlotMachine::PrepMachine() {
  currentReelData = spinType == SpinType::FREESPIN ? data().freeSpinStrips : 0;
  anyFeatureHit = false;
  finalCreditPayout = 0;
  jackpotCreditValue = 0;
  if (spinType != SpinType::FREESPIN) {
    startingFreespinCount = GetTokenCount(SpinType::FREESPIN);  // they wait for a respin
    totalFreespinPayout = 0;
    if (freespinRetryCount > 0) host().SetInt("got_retry_bonus", 1);
    freespinRetryCount = 0;
  }
  // A sequence of respins is summed from the spin that started it.
  if (spinType != SpinType::RESPIN) totalRespinPayout = 0;
}

void SlotMachine::ActuateResults() {
  InsertToken(SpinType::FREESPIN, spinBetLevel, freespinsGained);
  if (freespinFeatureTriggered) {
    freespinRetryCount = 0;
    startingFreespinCount = freespinsGained;
  }
}

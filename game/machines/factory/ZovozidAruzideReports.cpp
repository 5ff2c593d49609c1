// For whoever tunes a game of the factory: what each rule pays, by sampling and by counting.
#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/machine/SampleFormats.h"
#include "game/machines/factory/ZovozidAruzideSlotMachine.h"

namespace {

bool Covers(const BlazingPayout& wide, const BlazingPayout& narrow) {
  return std::ranges::equal(wide.pattern, narrow.pattern,
                            [](int all, int some) { return (all & some) == some; });
}

std::string RuleHeading(const BlazingPayout& rule) {
  return Str("\n      ", rule.description, " (", rule.value, ")  -  ");
}

}  // namespace

std::string ZovozidAruzideSlotMachine::StripsText() const {
  std::string text = "\n";
  for (const Strip& strip : reelsData) {
    text += "\n{ ";
    for (Symbol symbol : strip) text += Str("\"", symbol, "\",");
    text += " }";
  }
  return text;
}

void ZovozidAruzideSlotMachine::ResetSampling() {
  SlotMachine::ResetSampling();
  for (BlazingPayout& rule : blazingPayouts) {
    rule.timesHit = 0;
    rule.totalPay = 0;
  }
}

void ZovozidAruzideSlotMachine::LogSample() {
  if (spinType == SpinType::TOURNAMENT) return;
  SlotMachine::LogSample();
  for (std::size_t line = 0; line < linePayouts.size(); ++line) {
    if (!linePayouts[line]) continue;
    ++linePayouts[line]->timesHit;
    linePayouts[line]->totalPay += lineCreditValues[line];
  }
}

void ZovozidAruzideSlotMachine::PrintSampling() {
  using namespace SampleFormats;
  SlotMachine::PrintSampling();
  std::string report = "|$|$|$|  Payout breakdown  |$|$|$|";
  for (const BlazingPayout& rule : blazingPayouts) {
    report += Str(RuleHeading(rule), Percent(rule.totalPay, sample.spend), " rtp     every ",
                  Every(sample.mg.spins, rule.timesHit));
  }
  Log::Info(report + StripsText());
}

void ZovozidAruzideSlotMachine::CalcAndPrintRTP(bool print) {
  totalCycle = 1;
  for (int reel = 0; reel < numberOfReels; ++reel) totalCycle *= blazingReels[reel].totalCount();
  totalHitCycle = 0;
  totalRTP = 0;
  for (BlazingPayout& rule : blazingPayouts) {
    rule.timesHit = rule.multTimesHit = 1;
    for (int reel = 0; reel < numberOfReels; ++reel) {
      int stops = 0, multiplied = 0;
      for (const BlazingSymbol& symbol : blazingSymbols) {
        if ((symbol.bit & rule.pattern[reel]) == 0) continue;
        stops += blazingReels[reel].count(symbol.symbol);
        multiplied += blazingReels[reel].count(symbol.symbol) * symbol.multiplier;
      }
      rule.timesHit *= stops;
      rule.multTimesHit *= multiplied;
    }
    // Less what earlier rules take; those that only overlap it are counted twice.
    for (const BlazingPayout& earlier : std::span(blazingPayouts.data(), &rule)) {
      if (!Covers(rule, earlier)) continue;
      rule.timesHit -= earlier.timesHit;
      rule.multTimesHit -= earlier.multTimesHit;
    }
    rule.totalPay = rule.value * Decimal(rule.useMultiplier ? rule.multTimesHit : rule.timesHit);
    totalHitCycle += rule.timesHit;
    totalRTP += rule.totalPay * numberOfLines() / betBaseMult();
  }
  if (!print) return;

  using namespace SampleFormats;
  std::string report = Str("]>]>]>  PARS sheet calc - ", EnumName(mode), "(", EnumName(type),
                           ")  <[<[<[", "\n    cycle: ", totalCycle, "\n    hits: ", totalHitCycle,
                           "\n    hitrate: ", Percent(totalHitCycle, totalCycle), " (every ",
                           Every(totalCycle, totalHitCycle), ")\n    total pay: ", totalRTP,
                           "\n    RTP: ", Percent(totalRTP, totalCycle), "\n");
  for (const BlazingPayout& rule : blazingPayouts) {
    report += Str(RuleHeading(rule), "hits: ", rule.timesHit,
                  "   rtp: ", Percent(rule.totalPay, totalCycle), "    every ",
                  Every(totalCycle, rule.timesHit));
  }
  Log::Info(report + StripsText());
}

// What sampled spins add up to, and the report of them.
#include <algorithm>
#include <ostream>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/machine/SampleFormats.h"
#include "game/engine/machine/SlotMachine.h"

// Plays one paid spin together with everything it wins. The loop runs until no token is left, so
// free spins and respins queued by a payout belong to the same round. Tokens already waiting
// before the call would be played as part of it too.
void SlotMachine::SampleRound(const Decimal& betLevel) {
  InsertToken(SpinType::NORMAL, betLevel, 1);
  while (!tokens.empty()) {
    RunMachineReelsSpinning();
    RunMachineReelsStopped();
    RunMachinePayout();
  }
}

void SlotMachine::LogSample() {
  if (spinType == SpinType::TOURNAMENT) return;
  const bool free = spinType == SpinType::FREESPIN;
  const bool respin = spinType == SpinType::RESPIN;
  const Decimal feature = (minigameCreditValue + minigameHitCreditValue) * creditWinningsMult;
  // TallyFreespinFeature() leaves its flag false during free spins, so a retrigger has to be read
  // from the symbol count. A threshold of 0 means there is no such feature.
  const bool trigger =
      free ? freespinSymbolsToTrigger > 0 && numFreespinSymbols >= freespinSymbolsToTrigger
           : freespinFeatureTriggered;

  SampleStats::Part& part = free ? sample.fg : respin ? sample.mgRespins : sample.mg;
  ++part.spins;
  // A spin that triggers a feature is a hit even when it pays no credits, and it counts once
  // however many of the three conditions hold.
  part.hits += finalCreditPayout.Sign() > 0 || trigger || minigameFeatureTriggered;
  part.priTrigs += trigger;
  part.secTrigs += minigameFeatureTriggered;
  part.win += finalCreditPayout - feature;
  part.secWin += feature;

  const Decimal price = PlayPriceForBetLevel(spinBetLevel);
  if (!free && !respin) sample.spend += price;
  // Only a NORMAL spin brings its price along, the others pass zero. The round can close only when
  // no token is waiting.
  sample.LogRound(spinType == SpinType::NORMAL ? price : Decimal(), finalCreditPayout,
                  tokens.empty() && spinType != SpinType::BONUS);
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < VisibleRows(reel); ++row) ++sample.symbols[slotResults[reel][row]];
  }
  sample.fullLines += static_cast<std::int64_t>(fullWinningLines.size());
  if (samplingFile && spinType == SpinType::NORMAL) LogAnticipation();
}

// Writes one row for each NORMAL spin: for each reel the line pay it still promised, in bets, or 0
// if its first threshold is not set, and then what the spin really paid.
void SlotMachine::LogAnticipation() {
  using SampleFormats::Ratio;
  const Decimal price = currentPlayPrice();
  std::string header, line;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    const bool anticipates = !reelSpinModifiers[reel].lineWinThreshold[0].IsZero();
    header += Str("reel ", reel + 1, ",");
    line += Str(anticipates ? Ratio(PotentialLinePayout(reel), price, 1) : "0", ",");
  }
  // The exchange returns the old flag while setting it, so the header goes out once, before the
  // first row.
  if (!std::exchange(samplingFileHasHeader_, true)) WriteSamplingFile(header + "payout");
  WriteSamplingFile(line + Ratio(finalCreditPayout, price, 1));
}

void SampledMachine::WriteSamplingFile(std::string_view line) {
  if (samplingFile) *samplingFile << line << '\n';
}

void SampledMachine::CloseSamplingFile() {
  samplingFile.reset();
  // The flag belongs to the open file. Without this reset the next file would start without a
  // header.
  samplingFileHasHeader_ = false;
}

// Turns the counts in sample into three log entries. The first one is also kept in samplingResults
// and its RTP in samplingResultRTP. The counts are only read here, while the sampling file is
// closed at the end.
void SlotMachine::PrintSampling() {
  using namespace SampleFormats;
  const SampleStats& s = sample;
  samplingResultRTP = Percent(s.TotalWin(), s.spend);
  const std::int64_t spins = s.mg.spins + s.mgRespins.spins + s.fg.spins + s.fgRespins.spins;
  std::string name = EnumName(type);
  if (!data().name.empty() && data().name != name) name = Str(data().name, "(", name, ")");

  std::string report = Str("^v^v^v  Sampled ", spins, " Spins in ", name, " v^v^v^",
                           "\n    machine RTP  --  ", samplingResultRTP);
  // Each share is divided by the total spend, not by that of its own part, so the lines can be
  // compared directly: a win of 300 for a spend of 1000 is 30 percent. Shares of zero are left
  // out, except for the main game.
  auto share = [&](std::string_view label, const Decimal& win, bool always = false) {
    if (always || !win.IsZero()) {
      report +=
          Str("\n        ", label, ":  ", Percent(win, s.spend), " (", win, " / ", s.spend, ")");
    }
  };
  share("MG             ", s.mg.win, true);
  share("MG feature     ", s.mg.secWin);
  share("respin         ", s.mgRespins.win);
  share("respin feature ", s.mgRespins.secWin);
  share("FG             ", s.fg.win);
  share("FG feature     ", s.fg.secWin);
  share("FG respin      ", s.fgRespins.win);
  share("FG respin feat ", s.fgRespins.secWin);

  auto rates = [&](const SampleStats::Part& part, std::string_view freeSpinRate) {
    report += Str("\n        hitrate        :  ", Percent(part.hits, part.spins), ", every ",
                  Every(part.spins, part.hits), "\n        ", freeSpinRate, " :  every ",
                  Every(part.spins, part.priTrigs), "\n        feat trig rate :  every ",
                  Every(part.spins, part.secTrigs));
  };
  // The rate is taken of both kinds of spins together: 20 respins beside 180 other spins make 10
  // percent. Without respins the whole block is left out.
  auto respins = [&](const SampleStats::Part& part, const SampleStats::Part& of,
                     std::string_view what) {
    if (part.spins == 0) return;
    report += Str("\n        respin rate    :  ", Percent(part.spins, part.spins + of.spins),
                  " of ", what, " spins are respins");
    rates(part, "FG trig rate  ");
  };
  report += "\n    Main Game";
  rates(s.mg, "FG trig rate  ");
  respins(s.mgRespins, s.mg, "MG");
  if (s.fg.spins > 0) {
    // Only triggers outside free spins start a free game, so retriggers are not in the divisor.
    // They make the average longer instead: 1000 free spins from 100 triggers are 10 each.
    report += Str("\n    Free Game\n        avg spins      :  ",
                  Every(s.fg.spins, s.mg.priTrigs + s.mgRespins.priTrigs));
    rates(s.fg, "FG retrig rate");
    respins(s.fgRespins, s.fg, "FG");
  }
  for (const SampleStats::Note& note : s.notes) {
    report += Str("\n    ", note.name, "  --  ", Percent(note.win, s.spend), ", every ",
                  Every(s.mg.spins, note.times));
    if (note.win.IsZero()) continue;
    // This is the average win of one occurrence over the average spend of one main game spin. A
    // win of 600 in 10 times, with 1000 spent in 100 spins, is 60 against 10, so 6x.
    report += Str(", ", Ratio(note.win * s.mg.spins, s.spend * note.times, 2), "x bet");
  }
  if (sampleWithFTUX) report += "\n!!! Machine sampled running FTUX !!!";
  if (sampleWithNegRNG) {
    report += Str("\n!!! Machine sampled with Negative RNG (", host_->TakeBias().negativeRNGPercent,
                  "%) !!!");
  }
  samplingResults = report;
  Log::Info(report);

  std::string buckets =
      Str("-=-=-=-  Stats  for ", s.rounds, " spends (SpinType.NORMAL paid for)  ", name);
  for (std::int64_t count : s.buckets) buckets += "\n" + Ratio(count, s.rounds, 4);
  Log::Info(buckets);

  std::string symbols = Str("*#*#*#*  Symbol Counts  for ", spins, " Spins in ", name);
  // The divisor is the number of spins of all kinds, because LogSample() counts the symbols of
  // free spins and respins as well.
  for (Symbol symbol : allSymbols) {
    if (s.symbols[symbol] == 0) continue;
    symbols += Str("\n'", symbol, "' - ", Ratio(s.symbols[symbol], spins, 4), " per spin");
  }
  // Several full lines in one spin all count, so this is a rate of lines and not of spins that had
  // one.
  Log::Info(symbols + Str("\n5 in a row rate - ", Ratio(s.fullLines, spins, 6), " per spin"));
  CloseSamplingFile();
}

// Lists the parts of the win before the multiplier, as CalcPayout() adds them up. Parts of zero
// are left out, so a spin without a win and with multiplier 1 leaves the text empty.
void SlotMachine::ConstructBreakdown() {
  debugBreakdown.clear();
  auto part = [this](std::string_view label, const Decimal& value) {
    if (!value.IsZero()) debugBreakdown += Str(label, FormatNumber(value, "#,##0"));
  };
  Decimal lines;
  for (const Decimal& value : lineCreditValues) lines += value;
  part("\n   Lines     : ", lines);
  part("\n   Scatter   : ", scatterCreditValue);
  part("\nFreespin Trig: ", freespinHitCreditValue);
  part("\n   Feature   : ", minigameHitCreditValue + minigameCreditValue);
  part("\n   Jackpot   : ", jackpotCreditValue);
  if (creditWinningsMult != 1) debugBreakdown += Str("\n   Multiplier: x", creditWinningsMult);
}

#pragma once
// What a spin has brought, as a plain value: the grid with its marks, what it pays, and what
// follows from it. Machines derive from it (MachineFront.h): these fields of theirs tell of their
// latest spin. Code that needs no more than this takes a const SpinResult&.
#include <string>
#include <string_view>
#include <vector>

#include "core/Decimal.h"
#include "core/Enum.h"
#include "game/engine/machine/Grid.h"

NAMED_ENUM(SpinType, NONE = 0, NORMAL = 1, BONUS = 2, FREESPIN = 3, RESPIN = 4, TOURNAMENT = 5)

NAMED_ENUM(ReelSpinEffect, NONE = 0, LINE_ANTICIPATE = 1, JACKPOT = 2, FEATURE = 3)
NAMED_ENUM(ReelSpinEffectTiming, NONE = 0, WHEN_REACHED = 1, LINKED = 2, ON_SPIN = 3)

// How a reel shows that something great is still possible.
struct ReelSpinModifier {
  ReelSpinEffect effect = ReelSpinEffect::NONE;
  ReelSpinEffectTiming effectTiming = ReelSpinEffectTiming::NONE;
  float timeMultiplier = 1;  // of the reel's spin time
  int stopAfterReel = 0;     // the effect ends when this reel stops
  // From which reachable line pay, in bets, the reel spins how much longer. 0 is no threshold.
  Decimal lineWinThreshold[3];
  float lineWinMult[3] = {};
};

// A spin that is still to be played.
struct SpinToken {
  SpinType spinType = SpinType::NONE;
  Decimal betLevel;
  int lineLevel = 0;
};

// What one spin pays, and for what.
struct SpinWins {
  std::vector<Decimal> lineCreditValues;  // a line, or a win by ways
  std::vector<Line> lineWinningSymbols;   // rows of the winning run, -1 after it
  std::vector<CellSet> waysWinningSymbols;
  std::vector<int> fullWinningLines;
  Decimal scatterCreditValue, jackpotCreditValue, freespinHitCreditValue, minigameHitCreditValue,
      minigameCreditValue;
  int freespinsGained = 0;
  bool freespinFeatureTriggered = false;
  bool minigameFeatureTriggered = false;
  bool anyFeatureHit = false;
  Decimal creditWinningsMult = 1;
  Decimal finalCreditPayout;
  bool bigWin = false;
  bool jackpotHit = false;
};

struct SpinResult : SpinWins {
  SpinType spinType = SpinType::NONE;
  Decimal spinBetLevel;
  int spinLineLevel = 0;
  int currentReelData = 0;
  PerReel<int> stops{};
  PerReel<bool> reelsLocked{};  // a locked reel keeps its cells
  CellSet symbolsLocked;
  PerReel<int> reelNudgeSteps{};
  bool nudging = false;
  bool freeGameRespin = false;

  SymbolGrid slotResults{};
  CellSet slotWinningSymbols;
  CellSet scatterWinningSymbols;
  CellSet excitedSymbols;
  int numScatterSymbols = 0;
  int numFreespinSymbols = 0;
  int numMinigameSymbols = 0;
  int numWildSymbols = 0;
  int numRubySymbols = 0;
  PerReel<ReelSpinModifier> reelSpinModifiers{};
  PerReel<bool> reelsExpanding{};
  PerReel<int> rowToExpandFrom{};
  bool isAnyReelExpanding = false;

  // What follows, and what a series of spins adds up to.
  std::vector<SpinToken> tokens;  // the last is played next
  int startingFreespinCount = 0;
  int freespinRetryCount = 0;
  Decimal lastWin;
  Decimal totalFreespinPayout, totalRespinPayout;

  // For staff: the rule that judged the draw, and of what the win is made.
  std::string_view lastSpinControl;
  bool lastSpinRetried = false;
  std::string debugBreakdown;

  SpinType NextToken() const { return tokens.empty() ? SpinType::NONE : tokens.back().spinType; }
  Decimal NextTokenBetLevel() const { return tokens.empty() ? Decimal(1) : tokens.back().betLevel; }
  int GetTokenCount(SpinType spinType) const;
};

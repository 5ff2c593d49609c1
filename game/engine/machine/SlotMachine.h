#pragma once
// The rules of one slot machine, without a screen. A spin is settled in full before any reel moves;
// the reels view only reveals it. Only the engine and the machines' own rules include this. What a
// spin has brought is in SpinResult.h, what screens may ask in MachineFront.h, and what the sampler
// reads in SampledMachine.h.
//
// A machine's strips, lines and pays are data (MachineData). One whose rules differ from these is a
// class that derives from this one, registers itself under its type, and replaces the steps in
// which it differs. Grids are [reel][row], counted from the left and from the top.
//
//   spin      RunMachineReelsSpinning: LoadNextToken, OneTimeSpinPrep, ChooseControl, then draws
//             until the control accepts one: PrepMachine, SetSlotResults, Tally, TestRNGControl;
//             then AddNearMisses, CalcReelSpinModifiers, SetNearHit
//   stop      RunMachineReelsStopped: ActuateResults
//   payout    RunMachinePayout: SetFinalPayout, SetBigWin, LogSample
//
// A draw is repeated up to thousands of times within one spin: it must not allocate, and rolls
// whatever it rolls anew. What may happen only once a spin belongs in OneTimeSpinPrep.
#include <array>
#include <functional>
#include <iosfwd>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/Decimal.h"
#include "core/Enum.h"
#include "game/engine/machine/MachineData.h"
#include "game/engine/machine/MachineFront.h"
#include "game/engine/machine/MachineHost.h"
#include "game/engine/machine/RandomSet.h"
#include "game/engine/machine/SampledMachine.h"

// What outcome control asks of a draw.
NAMED_FLAGS(SpinControl, NATURAL = 0, DESIRE_FREESPIN = 1, DESIRE_MINIGAME = 2, DESIRE_HIT = 4,
            DESIRE_NO_MINIGAME = 8, DESIRE_NO_FREESPIN = 16, DESIRE_MISS = 32, FORCE_LOSS = 64,
            GUARANTEE_HIT = 128, TARGET_RANGE = 256)

// What outcome control has made of a spin. With it the same dice bring the same spin once more,
// though the odds have changed.
struct Steering {
  int draws = 0;              // until one was accepted
  bool givesFeature = false;  // a beginner in need got the machine's own
  bool isNearMiss = false;    // of free spins
};

class SlotMachine : public MachineFront, public SampledMachine {
 public:
  // None for a type without a machine. Without a host the machine runs alone.
  static std::unique_ptr<SlotMachine> CreateMachine(MachineType type, MachineHost* host = nullptr);

  // For machines that are part of another; CreateMachine calls it for the rest.
  void Init(MachineType machineType, MachineHost* host = nullptr);

  // ---- More data, filled by InitMachineData as that of MachineFront is.

  SymbolTable<Symbol> symbolFamilies;  // each symbol is its own family unless data says otherwise
  Decimal hitrateAvg;
  Decimal freespinHitrate, freespinRTP;
  Decimal minigameHitrate, minigameRTP;

  // ---- Outcome control.

  SpinControl control = SpinControl::NATURAL;
  int rngRetriesLeft = -1;          // draws that may follow; below 0 the draw stands
  Steering steering;                // of the latest spin
  std::optional<Steering> steerAs;  // set before a spin: whatever the control says
  Decimal rngTargetRangeLow, rngTargetRangeHigh;
  JackpotTier selectedJackpot = JackpotTier::Standard;

  static inline bool EasyJackpotHack = false;  // staff: every roll for a jackpot succeeds

  Symbol RandomLineSymbol() const;

  // ---- The course of a spin, as the controller runs it.

  virtual void RunMachineReelsSpinning();
  virtual void RunMachineReelsStopped() { ActuateResults(); }
  virtual void RunMachinePayout();
  // After an error: the spin has won nothing, and the tokens are these again.
  void TakeSpinBack(std::vector<SpinToken> tokensBefore);
  // What brings the machine back to how it is now, with all that its class adds. It is copied for
  // that: a class that holds what can't be copied says how (core/Held.h).
  std::function<void()> Remember() { return remember_(*this); }
  // After the grid was edited from outside.
  void RetallyAfterMod();
  virtual void RunJackpotSystem();
  Decimal RunOpponentTournamentSpin();  // what a simulated opponent would have won

  // The prize of a pick that is worth `win` average mini-games, in round numbers.
  Decimal calcMinigameWinnings(const Decimal& win, bool trunc = false) const;

  // ---- What the controller asks of few machines.

  virtual void OnTimeProcess() {}  // every frame, while it is played
  // What its spin is worth to a league, where that isn't the win less the bet.
  virtual Decimal adjustedLeagueWinningsAfterBet(const Decimal& winnings) const { return winnings; }
  // Adds what only this machine knows to the analytics of a visit.
  virtual void InsertSessionData(Json& /*summary*/) const {}

  // ---- Edits of the drawn grid, for staff switches and features. Retally afterwards.

  virtual void SetSymbol(int reel, int row, Symbol symbol);  // nothing if the machine lacks it
  virtual void SetLoss();
  void SetMaxLineLength(int length);
  void AddLineWin(int length, int minSymbolIndex, int maxSymbolIndex, float wildRate);
  virtual void AddMinigameScatter();
  virtual void AddFreespinScatter();
  virtual void AddFeature3() {}
  virtual void AddFeature4() {}
  virtual void AddFeature5() {}
  void AddScatter();
  void SetWildCount(int count);
  bool AddGameFeatureSymbol(Symbol symbol);  // on a free cell; false if there is none
  void WipeBonusSymbols();

  // ---- Near misses.

  virtual void SetFreespinNearMiss();
  virtual void SetMinigameNearMiss();
  void SetScatterNearMiss();
  void SetLineNearMiss();
  // Asking counts as granting: ask only if the near miss will be planted.
  bool IsNearMissFreeSpinEligible();
  bool IsGoodTiming() const;
  std::string Debug_GetNearMissFreeSpinStatus() const override;
  std::string lastTriggerTime_NearMissFreeSpins() const;
  void SetLastTriggerTime_NearMissFreeSpins(std::string_view time);
  int LifeTimeNearMissTriggers() const;

  // ---- Sampling.

  void PrintSampling() override;
  // One paid spin with all that it brings.
  void SampleRound(const Decimal& betLevel);

 protected:
  SlotMachine() = default;

  // ---- Steps that machines replace. Most call the base first.

  // Fills the data above, from the machine's file. Runs before any grid exists.
  virtual void InitMachineData() { LoadMachineData(EnumName(type)); }
  virtual void InitFocusPageInfo();
  virtual void InitLinePageInfo();
  virtual void InitSymbols();  // lineSymbols and allSymbols from the strips
  virtual void InitReelSpinModifiers();

  virtual void OneTimeSpinPrep() {}
  virtual void AnalyzeRNGControl();
  virtual void PrepMachine();
  // Stops and grid. Forced stops come from staff; -1 and impossible ones are drawn.
  virtual void SetSlotResults(const std::vector<int>* debugResults);
  void Tally();
  virtual void TallyLines();
  virtual Decimal GetLineValue(const Line& line, Line& winningSymbols);
  virtual void TallyWays();
  virtual void TallyScatter();
  virtual void TallyFreespinFeature();
  virtual void TallyMinigameFeature();
  virtual void SetMultiplier() { creditWinningsMult = 1; }
  void IncreaseMultiplier(const Decimal& factor) { creditWinningsMult *= factor; }
  virtual void TestRNGControl();
  virtual void AddNearMisses();
  virtual void CalcReelSpinModifiers();
  // What lines may still pay while the reels from this one on are spinning.
  virtual Decimal PotentialLinePayout(int beforeReel);
  virtual void SetNearHit() {}
  virtual void ActuateResults();
  virtual Decimal CalcPayout() const;
  virtual void SetFinalPayout();
  virtual void SetBigWin();
  virtual void LogSample();
  virtual void LogHistory() {}  // of a spin that was really played
  virtual void ConstructBreakdown();
  virtual SpinControl runFTUX();
  virtual void AddJackpotSymbols(int count, bool onLine);

  // ---- The parts of those steps, for machines that put them together in another way.

  void LoadMachineData(std::string_view name) { UseMachineData(MachineData::Load(name)); }
  void UseMachineData(std::shared_ptr<const MachineData> machineData);
  // After the shape of the machine changed: sizes all that depends on it and draws a first grid.
  void InitStructuresFromMachineData();

  bool LoadNextToken();
  void ChooseControl();  // AnalyzeRNGControl, or the sampler's
  const std::vector<int>* ForcedStops() const;

  // Drawing a grid: a stop for each reel, its cells, and at last the counts.
  enum class Keep { Nothing, LockedReels, LockedCells, LockedReelsAndCells };
  // Nudged, forced or random; all stops are equally likely unless they have weights.
  int DrawStop(int reel, const std::vector<int>* debugResults, RandomSet* weights = nullptr) const;
  void FillReel(int reel, int stop, Keep keep = Keep::LockedReels);
  void FillReel(int reel, Symbol symbol);  // one symbol in all rows
  void CountSymbols();  // of the playing rows; also clears the marks of the last draw

  // What a line reads from the left.
  struct LineRun {
    int length = 0;  // 0 if the first cell starts nothing
    int wilds = 0;
    Symbol symbol;  // or the family; the wild for wilds alone
    int pay = 0;    // in bets of a line
  };
  LineRun ReadLine(const SymbolGrid& grid, const Line& line, const PayTable& pays,
                   const LineRules& rules) const;
  LineRun ReadLine(const Line& line) const {
    return ReadLine(slotResults, line, payoutData, lineRules);
  }
  // Marks the run's cells and notes a line over all reels.
  void MarkLine(const Line& line, int length, Line& winningSymbols);
  Decimal PayLine(const Line& line, Line& winningSymbols, const PayTable& pays,
                  const LineRules& rules);

  // Ways of one symbol from the left.
  struct WaysRun {
    int length = 0;
    int ways = 0;
    CellSet cells;
  };
  WaysRun ReadWays(Symbol symbol, int maxLength = kMaxReels) const;
  // The line symbols of the first reel from the top, each once, then none.
  std::array<Symbol, kMaxRows> WaysSymbols() const;
  // What a cell counts for; 0 where it doesn't stand for the symbol.
  virtual int WaysOfCell(int reel, int row, Symbol symbol) const;
  Decimal PotentialWaysPayout(int beforeReel) const;  // PotentialLinePayout of a ways machine

  // Marks every such cell as a scatter win.
  void MarkScatters(Symbol symbol);

  // Walks all or the given reels from the left while enough of the symbol can still land: excites
  // those shown, and from the first on lets the reels that follow spin longer.
  using Slowdown = float (*)(int reel, int found);
  void ExciteTrigger(Symbol symbol, int needed, std::span<const int> reels = {},
                     Slowdown slowdown = nullptr);

  // Puts the symbol on a random row of each reel that lacks it, in this order, until so many show.
  void PlantSymbols(Symbol symbol, int wanted, const std::vector<int>& reels);

  void SelectJackpot();
  void RunJackpot5Reel();
  void RunJackpot3Reel1Line();
  void RunJackpot3ReelMultiLine();
  bool GotSymbols(int chanceInTenThousand) const;
  Symbol GetJackpotSymbol(bool specialReel) const;
  void ExciteJackpotSymbols();  // reels that may complete a row of them spin longer
  // AddJackpotSymbols of a machine with one line: on its middle row, and never beside a win. Some
  // clear the cells above and below.
  void AddJackpotSymbolsOnMiddleRow(int count, Symbol blank = {});

  // For AnalyzeRNGControl of the classic machines: every few spins a beginner wins for sure.
  void GuaranteeBeginnersHit();

  // The histories of feature hits, for machines that steer by them.
  void hitFreespin() { freespinHistory_.push_back(0); }
  bool isLowFreespin() const { return historyFresh_ < 1 && freespinHistory_.empty(); }
  bool isHighFreespin() const { return freespinHistory_.size() > 2; }
  void hitMinigame() { minigameHistory_.push_back(0); }
  bool isLowMinigame() const { return historyFresh_ < 1 && minigameHistory_.empty(); }
  bool isHighMinigame() const { return minigameHistory_.size() > 2; }
  void advanceHistories();
  void hitrateAdd(bool didhit);
  SpinControl hitrateNext() const;

  OutcomeBias bias_;                       // of the spin whose control is being chosen
  std::optional<Steering> steeredBefore_;  // the spin is drawn once more

 private:
  int* CounterOf(Symbol symbol);
  SpinControl Target(const Decimal& low, const Decimal& high, int draws);
  SpinControl checkEarlySessionControl();
  SpinControl runRNGBoost();
  SpinControl runBigWin();
  SpinControl runDebugOverrides();
  SpinControl runFreespinFtuxControl();
  void AnalyzeSampleRNGControl();
  void LogAnticipation();
  int RollJackpot(int chanceInTenMillion) const;
  void PlaceJackpot(int count, bool onLine, int countToWin);
  int LineSymbolIndex(Symbol symbol) const;
  const Line& RandomPlayedLine() const;
  double HoursSinceNearMiss() const;
  void PlantAnywhere(Symbol symbol, const int& count, int wanted);
  void PlantNearMiss(Symbol symbol, const int& count, int wanted);

  std::vector<int> freespinHistory_, minigameHistory_, hitrateHits_, hitrateMisses_;
  int historyFresh_ = 30;
  int debugNumJackpotSymbs_ = 0;
  SpinWins nothingWon_;                                        // with room for all lines
  std::function<void()> (*remember_)(SlotMachine&) = nullptr;  // of its class; see below
};

// How a machine class is made, and how one comes back to what it was.
struct MachineClass {
  std::unique_ptr<SlotMachine> (*make)() = nullptr;
  std::function<void()> (*remember)(SlotMachine&) = nullptr;
};
template <class Class>
constexpr MachineClass MachineClassOf() {
  return {[]() -> std::unique_ptr<SlotMachine> { return std::make_unique<Class>(); },
          [](SlotMachine& machine) -> std::function<void()> {
            Class& own = static_cast<Class&>(machine);
            return [&own, before = std::make_shared<const Class>(own)] { own = *before; };
          }};
}

// Registers a machine class, in its own file: REGISTER_MACHINE(Stacked, StackedSlotMachine)
bool RegisterMachine(std::string_view type, const MachineClass& machineClass);
#define REGISTER_MACHINE(Type, Class) \
  static const bool registered##Type = RegisterMachine(#Type, MachineClassOf<Class>());

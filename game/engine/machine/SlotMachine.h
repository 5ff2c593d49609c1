#pragma once
// The rules of one slot machine, without a screen. A spin is settled in full before any reel moves;
// the reels view only reveals it.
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
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/Decimal.h"
#include "core/Enum.h"
#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/Grid.h"
#include "game/engine/machine/MachineData.h"
#include "game/engine/machine/MachineHost.h"
#include "game/engine/machine/MachineTypeFwd.h"
#include "game/engine/machine/PayTable.h"
#include "game/engine/machine/RandomSet.h"
#include "game/engine/machine/SampleStats.h"
#include "game/engine/machine/Symbol.h"

NAMED_ENUM(SpinType, NONE = 0, NORMAL = 1, BONUS = 2, FREESPIN = 3, RESPIN = 4, TOURNAMENT = 5)

// What outcome control asks of a draw.
NAMED_FLAGS(SpinControl, NATURAL = 0, DESIRE_FREESPIN = 1, DESIRE_MINIGAME = 2, DESIRE_HIT = 4,
            DESIRE_NO_MINIGAME = 8, DESIRE_NO_FREESPIN = 16, DESIRE_MISS = 32, FORCE_LOSS = 64,
            GUARANTEE_HIT = 128, TARGET_RANGE = 256)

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

// A page of the paytable about one symbol. The texts are asked for when the page is shown.
struct FocusInfo {
  std::string symbolName;
  std::function<std::string()> localizationTextGetCall, headertGetCall;
  std::string localizationText() const {
    return localizationTextGetCall ? localizationTextGetCall() : std::string();
  }
  std::string header() const { return headertGetCall ? headertGetCall() : std::string(); }
};

// A page of the paytable that shows pay lines.
struct LineInfo {
  int startLine = 0;
  int maxLineCount = 0;
  std::string detail, header;
};

class SlotMachine {
 public:
  struct Token {
    SpinType spinType = SpinType::NONE;
    Decimal betLevel;
    int lineLevel = 0;
  };

  static constexpr Symbol SYMBOL_WILD{"wi"};
  static constexpr Symbol SYMBOL_SCATTER{"sc"};
  static constexpr Symbol SYMBOL_FREESPIN{"bo"};
  static constexpr Symbol SYMBOL_MINIGAME{"mg"};
  static constexpr Symbol SYMBOL_KEY{"ky"};
  static constexpr Symbol SYMBOL_POWER{"pu"};
  static constexpr Symbol SYMBOL_XP{"xp"};
  static constexpr Symbol SYMBOL_SPECIAL{"sp"};
  static constexpr Symbol SYMBOL_JACKPOT{"jp"};
  static constexpr Symbol SYMBOL_JACKPOT_STD{"js"};
  static constexpr Symbol SYMBOL_JACKPOT_MEGA{"jm"};
  static constexpr Symbol SYMBOL_JACKPOT_EPIC{"je"};

  // None for a type without a machine. Without a host the machine runs alone.
  static std::unique_ptr<SlotMachine> CreateMachine(MachineType type, MachineHost* host = nullptr);

  // For machines that are part of another; CreateMachine calls it for the rest.
  void Init(MachineType machineType, MachineHost* host = nullptr);
  virtual ~SlotMachine() = default;
  SlotMachine(const SlotMachine&) = delete;
  SlotMachine& operator=(const SlotMachine&) = delete;

  MachineHost& host() const { return sampling ? MachineHost::None() : *host_; }

  // ---- Data. Filled by InitMachineData, fixed afterwards unless a machine says otherwise.

  MachineType type{};
  int numberOfReels = 0;
  int numberOfRows = 0;
  bool waysPay = false;
  bool alwaysShowAllWins = false;
  std::vector<Strip> reelsData;  // the strip of a reel: currentReelData * numberOfReels + reel
  std::vector<Line> lineStrings;
  // How lines read.
  struct LineRules {
    // From how many leading wilds on they pay as wilds where that is more. 0: never.
    int leadingWilds = 0;
    int maxLength = kMaxReels;
  };
  LineRules lineRules;
  PayTable payoutData;
  SymbolTable<Symbol> symbolFamilies;  // each symbol is its own family unless data says otherwise
  std::vector<Symbol> lineSymbols;     // the numbered ones
  std::vector<Symbol> allSymbols;      // on the strips, then xp, js, jm, je
  Decimal hitrateAvg;
  int freespinSymbolsToTrigger = 0;
  Decimal freespinHitrate, freespinRTP;
  int minigameSymbolsToTrigger = 0;
  Decimal minigameHitrate, minigameRTP;
  std::string freespinSymbolInfo, minigameSymbolInfo, feature3Info, feature4Info, feature5Info;
  std::vector<std::string> paytableStrings;
  std::vector<FocusInfo> paytableFocusPageInfo;
  std::vector<LineInfo> paytableLineInfo;
  Decimal bigWinSmallFactor = 4, bigWinMediumFactor = 8, bigWinLargeFactor = 12;

  // ---- The spin.

  std::vector<Token> tokens;  // the last is played next
  SpinType spinType = SpinType::NONE;
  Decimal spinBetLevel;
  int spinLineLevel = 0;
  int lineLevelSelection = 0;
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

  // ---- What it pays.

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
  Decimal lastWin;
  bool bigWin = false;
  bool jackpotHit = false;
  JackpotTier selectedJackpot = JackpotTier::Standard;
  Decimal totalFreespinPayout, totalRespinPayout;
  int startingFreespinCount = 0;
  int freespinRetryCount = 0;

  // ---- Outcome control.

  SpinControl control = SpinControl::NATURAL;
  std::string_view lastSpinControl;  // the rule that judged the last draw
  bool lastSpinRetried = false;
  int rngRetriesLeft = -1;  // draws that may follow; below 0 the draw stands
  Decimal rngTargetRangeLow, rngTargetRangeHigh;

  // ---- Sampling. The host isn't asked meanwhile.

  bool sampling = false;
  bool sampleWithFTUX = false;
  bool sampleWithNegRNG = false;
  SampleStats sample;
  std::string samplingResults = "No sample run yet";
  std::string samplingResultRTP;
  std::string debugBreakdown;
  // Takes a line for each paid spin: what was within reach at each reel and what was won, in bets.
  std::shared_ptr<std::ostream> samplingFile;

  static inline bool EasyJackpotHack = false;  // staff: every roll for a jackpot succeeds

  // ---- Symbols and shape.

  bool IsLineSymbol(Symbol symbol) const { return kinds_[symbol].line; }
  bool IsWild(Symbol symbol) const { return kinds_[symbol].wild; }
  void SetWild(Symbol symbol, bool wild) { kinds_[symbol].wild = wild; }
  bool IsSymbolAvailable(Symbol symbol) const { return kinds_[symbol].available; }
  Symbol RandomLineSymbol() const;
  static bool IsJackpotSymbol(Symbol symbol);
  virtual int numberOfLines() const { return static_cast<int>(lineStrings.size()); }
  // The pay lines of this draw; lineCreditValues has room for all of lineStrings.
  virtual std::span<const Line> PlayedLines() const { return lineStrings; }
  virtual int ReelHeight(int /*reel*/) const { return numberOfRows; }  // as laid out on the screen
  // The rows that play in this spin. Symbols are planted and counted only there.
  virtual int VisibleRows(int reel) const { return ReelHeight(reel); }
  virtual Symbol GetSymbol(int reel, int row) const;  // beyond the window: the strip
  virtual Symbol GetBlurSymbol(int reel, int row) const;
  bool HasSymbolInReel(Symbol symbol, int reel) const;
  int GetResultsSymbolCount(Symbol symbol) const;
  int GetWinningSymbolCount(Symbol symbol) const;

  // ---- Prices.

  virtual Decimal betBaseMult() const;  // bets of a line in the price of a spin
  virtual Decimal scatterPayoutMult() const;
  Decimal currentPlayPrice() const;
  Decimal PlayPriceForBetLevel(const Decimal& betLevel) const { return betLevel * betBaseMult(); }
  virtual bool noCharge() const { return false; }
  virtual Decimal expectedRTP() const;
  Decimal expectedRTPDeviation() const;  // how far from it a long sample may lie
  virtual bool supportsJackpot() const;
  virtual int payoutIndexOffset() const { return payoutData.firstCount; }
  virtual std::vector<std::string> paytableOrder() const { return paytableStrings; }
  void SetLineLevel(int level);
  void IncrementLines() { SetLineLevel(lineLevelSelection + 1); }

  // ---- Tokens.

  void InsertToken(SpinType spinType, const Decimal& betLevel, int count);
  SpinType NextToken() const { return tokens.empty() ? SpinType::NONE : tokens.back().spinType; }
  Decimal NextTokenBetLevel() const { return tokens.empty() ? Decimal(1) : tokens.back().betLevel; }
  int GetTokenCount(SpinType spinType) const;

  // ---- The course of a spin, as the controller runs it.

  virtual void RunMachineReelsSpinning();
  virtual void RunMachineReelsStopped() { ActuateResults(); }
  virtual void RunMachinePayout();
  // After an error: the spin has won nothing, and the tokens are these again.
  void TakeSpinBack(std::vector<Token> tokensBefore);
  // After the grid was edited from outside.
  void RetallyAfterMod();
  virtual void RunJackpotSystem();
  Decimal RunOpponentTournamentSpin();  // what a simulated opponent would have won

  virtual void RetryFreespins();
  void DeductFreeSpinPayout();
  void RestoreFreeSpinPayout();

  // 0 to 3.
  int GetBigWinNumber(bool treatRespinAsFreespin) const;
  virtual Decimal GetBigWinPayoutValue(bool treatRespinAsFreespin) const;
  // The prize of a pick that is worth `win` average mini-games, in round numbers.
  Decimal calcMinigameWinnings(const Decimal& win, bool trunc = false) const;

  // ---- What the controller asks of few machines.

  virtual void SetFactoryMode(FactoryMode) {}  // right after it was made
  virtual void OnTimeProcess() {}              // every frame, while it is played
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
  std::string Debug_GetNearMissFreeSpinStatus() const;
  std::string lastTriggerTime_NearMissFreeSpins() const;
  void SetLastTriggerTime_NearMissFreeSpins(std::string_view time);
  int LifeTimeNearMissTriggers() const;

  // ---- Sampling.

  virtual void ResetSampling() { sample.Reset(); }
  virtual void PrintSampling();       // and closes the file
  virtual void OpenSamplingFile() {}  // before a run, for machines that want one
  void WriteSamplingFile(std::string_view line);
  void CloseSamplingFile();
  // One paid spin with all that it brings.
  void SampleRound(const Decimal& betLevel);

 protected:
  SlotMachine() = default;

  const MachineData& data() const { return *data_; }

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
  const Strip& ReelStrip(int reel) const {
    return reelsData[currentReelData * numberOfReels + reel];
  }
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

  OutcomeBias bias_;  // of the spin whose control is being chosen

 private:
  struct Kind {
    bool line = false;
    bool wild = false;
    bool available = false;
  };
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

  MachineHost* host_ = &MachineHost::None();
  std::shared_ptr<const MachineData> data_ = std::make_shared<MachineData>();
  SymbolTable<Kind> kinds_;
  std::vector<int> freespinHistory_, minigameHistory_, hitrateHits_, hitrateMisses_;
  int historyFresh_ = 30;
  bool samplingFileHasHeader_ = false;
  int forcedDraws_ = 0;  // of this spin
  int debugNumJackpotSymbs_ = 0;
};

// Registers a machine class, in its own file: REGISTER_MACHINE(Stacked, StackedSlotMachine)
using MachineFactory = std::unique_ptr<SlotMachine> (*)();
bool RegisterMachine(std::string_view type, MachineFactory factory);
#define REGISTER_MACHINE(Type, Class)                   \
  static const bool registered##Type = RegisterMachine( \
      #Type, []() -> std::unique_ptr<SlotMachine> { return std::make_unique<Class>(); });

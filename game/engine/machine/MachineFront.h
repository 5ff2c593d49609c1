#pragma once
// The front of a slot machine: what can be seen of it, and its few buttons. Screens and features
// know no more of a machine than this, unless it is their own. How a spin comes about is told in
// SlotMachine.h, which only the engine and the machines' rules include.
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineTypeFwd.h"
#include "game/engine/machine/PayTable.h"
#include "game/engine/machine/SpinResult.h"
#include "game/engine/machine/Symbol.h"

struct MachineData;
class MachineHost;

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

class MachineFront : public SpinResult {
 public:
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

  // To read about; SlotMachine::CreateMachine makes one to play. None for a type without a machine.
  static std::unique_ptr<MachineFront> Create(MachineType type, MachineHost* host = nullptr);
  virtual void SetFactoryMode(FactoryMode) {}  // right after it was made

  virtual ~MachineFront();

  // ---- What it is. Fixed once it is made, unless a machine says otherwise.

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
  std::vector<Symbol> lineSymbols;  // the numbered ones
  std::vector<Symbol> allSymbols;   // on the strips, then xp, js, jm, je
  int freespinSymbolsToTrigger = 0;
  int minigameSymbolsToTrigger = 0;
  // What staff can force; empty where it isn't there.
  std::string freespinSymbolInfo, minigameSymbolInfo, feature3Info, feature4Info, feature5Info;
  std::vector<std::string> paytableStrings;
  std::vector<FocusInfo> paytableFocusPageInfo;
  std::vector<LineInfo> paytableLineInfo;
  Decimal bigWinSmallFactor = 4, bigWinMediumFactor = 8, bigWinLargeFactor = 12;

  int lineLevelSelection = 0;  // lines of the next spin that is paid for
  bool sampling = false;       // it plays for staff alone, and asks its host nothing

  // ---- Symbols and shape.

  bool IsLineSymbol(Symbol symbol) const { return kinds_[symbol].line; }
  bool IsWild(Symbol symbol) const { return kinds_[symbol].wild; }
  void SetWild(Symbol symbol, bool wild) { kinds_[symbol].wild = wild; }
  bool IsSymbolAvailable(Symbol symbol) const { return kinds_[symbol].available; }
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

  // ---- Prices and wins.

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
  // 0 to 3.
  int GetBigWinNumber(bool treatRespinAsFreespin) const;
  virtual Decimal GetBigWinPayoutValue(bool treatRespinAsFreespin) const;

  // ---- Its buttons.

  void SetLineLevel(int level);
  void IncrementLines() { SetLineLevel(lineLevelSelection + 1); }
  void InsertToken(SpinType spinType, const Decimal& betLevel, int count);
  // A finished set of free spins is played again, once.
  virtual void RetryFreespins();
  void DeductFreeSpinPayout();
  void RestoreFreeSpinPayout();

  MachineHost& host() const;

 protected:
  MachineFront();
  MachineFront(const MachineFront&) = default;
  MachineFront& operator=(const MachineFront&) = default;

  const MachineData& data() const { return *data_; }
  const Strip& ReelStrip(int reel) const {
    return reelsData[currentReelData * numberOfReels + reel];
  }

  struct Kind {
    bool line = false;
    bool wild = false;
    bool available = false;
  };
  SymbolTable<Kind> kinds_;
  std::shared_ptr<const MachineData> data_;
  MachineHost* host_;
};

#pragma once
// What a machine adds to the show of its spins. The reels view runs the same course for every
// machine and calls these hooks on the way; it waits for those that are routines.
//
//   class WolfReelsHandler : public MachineReelsHandler {
//     Routine OnSpinStart() override { ... co_await Seconds(1); }
//   };
//   REGISTER_REELS_HANDLER(Duzozuda, WolfReelsHandler)      in its .cpp
//
// It stands in machines/TITLE/screens, and lives as long as its machine's scene. Work beside the
// spin runs on the reels view: reelsManager->Start(...).
#include <functional>
#include <memory>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

#include "game/engine/machine/MachineTypeFwd.h"
#include "game/engine/machine/Symbol.h"
#include "runtime/math/Geometry.h"
#include "runtime/scene/Ref.h"
#include "runtime/scene/Routine.h"

class CellSet;
class Decimal;
class MachineFront;
class Reel;
class ReelsManager;
class WinBoxHighlighter;
enum class ReelSpinEffect;

class MachineReelsHandler {
 public:
  MachineReelsHandler();
  virtual ~MachineReelsHandler() = default;
  // The plain one where the machine has none of its own.
  static std::unique_ptr<MachineReelsHandler> Create(MachineType type);

  MachineFront& machine;  // that is played; it outlives the handler
  MachineType type;
  Ref<ReelsManager> reelsManager;

  // --- set-up
  virtual void Init() {}  // the reels are built, the effects not yet
  virtual void OnWinBoxCreated(WinBoxHighlighter& /*box*/) {}
  virtual void OnReelsInitialized() {}  // all is there

  // --- in the order of a spin
  virtual Routine DoWindUpSpecialAnimations();       // before the reels move
  virtual Routine OnSpinStart();                     // they spin
  virtual void OnReelStop(int /*reelNumber*/) {}     // counted from 1
  virtual void CheckExpandingRow(int /*column*/) {}  // right after that, counted from 0
  // Its symbols show. `heard` is the one whose landing sounds; empty for none.
  virtual void OnReelLanded(Reel& /*reel*/, std::string& /*heard*/) {}
  virtual void OnReelSettled(Reel& /*reel*/) {}      // after its bounce: what flies off its cells
  virtual Routine PostspinAnimsBeforTallySymbols();  // all have stopped
  virtual Routine PostspinAnimsAfterTallySymbols();
  virtual Routine OnSpinEndedBeforeBigWin();  // the win is paid
  virtual Routine OnSpinEndedBeforeWinLine();
  virtual Routine OnSpinEndedAfterWinLine();

  // --- at their time
  virtual void PlayMiniGame() {}
  virtual void PlayBigWinSound() {}
  virtual void DoStandardLineWinEffects() {}
  virtual void HighlightNudge() {}
  // A win box has laid this symbol over the reels; a win's first show may move it.
  virtual void OnSymbolLifted(WinBoxHighlighter& /*box*/, const std::string& /*symbol*/,
                              bool /*mayMove*/) {}
  virtual void OnSymbolSwapped(int /*reel*/, int /*row*/) {}  // on a reel, before the player's eyes
  virtual void WinPost();  // the coins on the reels fly to the player

  // --- how the reels turn and look
  virtual bool SpinsBackwards() const { return false; }  // all of them, in this spin
  virtual int LastReelInPlay() const;                    // from 0: the last that is not locked
  virtual Colour SymbolTint(std::string_view /*symbol*/) const {
    return {};
  }  // at rest and blurred
  virtual float SymbolBackgroundAlpha(std::string_view /*symbol*/) const { return 1; }
  virtual bool HasTitle(Symbol /*special*/) const { return true; }
  virtual bool ShowsAnticipation(ReelSpinEffect /*effect*/) const { return true; }
  virtual bool SwapsAtOnceAfterSlam() const { return true; }  // else symbols turn over even then
  virtual float BlurStretch(std::string_view /*symbol*/) const { return 1; }  // of its height

  // --- wins (WinEffects.h)
  virtual const std::vector<CellSet>* ClusterWins() const { return nullptr; }  // in place of lines
  // The scatter whose turn and colour the wins of this symbol share.
  virtual Symbol WinsLike(Symbol symbol) const { return symbol; }
  virtual bool HasOwnBigWinSound() const { return true; }  // where its sounds have a customWinSound
  virtual bool HasOwnWinEffects() const { return false; }  // in place of sounds and celebrations
  virtual void PlayOwnWinEffects() {}
  virtual bool ShouldShowCoins() { return true; }        // asked once, when those are over
  virtual bool DropsCoinStacks() const { return true; }  // for a win that is not big

  // --- free spins (FreeSpinUI.h)
  // The darkness and the leaping symbols that all machines have, and "+5 FREE SPINS!".
  virtual bool ShowsFreeSpinTrigger(bool /*isRetrigger*/) const { return true; }
  virtual bool IsFreeSpinTrigger(int reel, int row) const;  // its symbol is one that leaps
  virtual bool OpensFreeSpinStart() const { return true; }  // at the end of the spin that won them
  virtual bool OpensChest() const { return true; }          // before them, where it has one
  virtual bool HasHotStreak() const { return false; }       // they start without being asked,
  virtual void StartHotStreak() {}                          // and then this is told
  virtual void StartFreeSpin() {}
  virtual void OnFreeSpinsStart() {}  // the player has pressed
  // It brings these to their labels itself, a little later.
  virtual bool BringsMultiplier() const { return false; }
  virtual float BringsFreeSpinsAfter() const { return 0; }
  virtual Decimal ShownMultiplier() const;  // of their wins, on the status bar
  virtual void OnFreeSpinsEnd() {}
  virtual bool HasOwnEnd() const { return false; }  // it comes first, and then asks for the result
  // True when it shows them in a window of its own, which ends with FinishedUIResult.
  virtual bool ShowOwnFreeSpinResults(const Decimal& /*won*/) { return false; }
  virtual void ClearUIForRespin() {}  // a finished set is played again

  std::vector<int> RowsShowing(const Reel& reel, Symbol symbol) const;  // of those in play
  int GetNumberOfSymbolInReels(int reelNumber, Symbol symbol) const;  // in the first so many reels
  // Of the reel counted from 1; rows from startRow to before endRow, -1 for all.
  int GetNumberOfSymbolInStoppedReel(int reelNumber, Symbol symbol, int startRow, int endRow) const;
};

// How hooks are called: one that fails is logged, and the spin goes on.
//   co_await Survive(handler->OnSpinStart());
Routine Survive(Routine hook);
void Survive(const std::function<void()>& hook);

using ReelsHandlerFactory = std::unique_ptr<MachineReelsHandler> (*)();
// A second one for the same type ends the program.
bool RegisterReelsHandler(std::string_view type, ReelsHandlerFactory factory,
                          std::source_location where = std::source_location::current());
// For tests. Answers the one before.
ReelsHandlerFactory ReplaceReelsHandler(MachineType type, ReelsHandlerFactory factory);
#define REGISTER_REELS_HANDLER(Type, Class)                              \
  static const bool registered##Class##For##Type = RegisterReelsHandler( \
      #Type, []() -> std::unique_ptr<MachineReelsHandler> { return std::make_unique<Class>(); });

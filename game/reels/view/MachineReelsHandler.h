#pragma once
// What a machine adds to the show of its spins. The reels view runs the same course for every
// machine and calls these hooks on the way; it waits for those that are routines.
//
//   class WolfReelsHandler : public MachineReelsHandler {
//     Routine OnSpinStart() override { ... co_await Seconds(1); }
//   };
//   REGISTER_REELS_HANDLER(Duzozuda, WolfReelsHandler)      in its .cpp
//
// A handler lives as long as its machine's scene. Work beside the spin runs on the reels view:
// reelsManager->Start(...).
#include <functional>
#include <memory>
#include <string_view>

#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/Symbol.h"
#include "runtime/math/Geometry.h"
#include "runtime/scene/Ref.h"
#include "runtime/scene/Routine.h"

class Reel;
class ReelsManager;
class SlotMachine;

class MachineReelsHandler {
 public:
  MachineReelsHandler();
  virtual ~MachineReelsHandler() = default;
  // The plain one where the machine has none of its own.
  static std::unique_ptr<MachineReelsHandler> Create(MachineType type);

  MachineType type;  // of the machine that is played
  Ref<ReelsManager> reelsManager;

  virtual void Init() {}              // the reels are built, the effects not yet
  virtual void ClearUIForRespin() {}  // a finished set of free spins is played again

  // --- in the order of a spin
  virtual Routine DoWindUpSpecialAnimations();       // before the reels move
  virtual Routine OnSpinStart();                     // they spin
  virtual void OnReelStop(int /*reelNumber*/) {}     // counted from 1
  virtual void CheckExpandingRow(int /*column*/) {}  // right after that, counted from 0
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
  virtual void StartFreeSpin() {}
  virtual void OnFreeSpinsEnd() {}
  virtual void WinPost();  // the coins on the reels fly to the player

  // --- symbols
  virtual void OnReelSettled(Reel& /*reel*/) {}  // after its bounce: what flies off its cells
  virtual Colour SymbolTint(std::string_view symbol) const;  // on the reels, at rest and spinning

  int GetNumberOfSymbolInReels(int reelNumber, Symbol symbol) const;  // in the first so many reels
  // Of the reel counted from 1; rows from startRow to before endRow, -1 for all.
  int GetNumberOfSymbolInStoppedReel(int reelNumber, Symbol symbol, int startRow, int endRow) const;
};

// How hooks are called: one that fails is logged, and the spin goes on.
//   co_await Survive(handler->OnSpinStart());
Routine Survive(Routine hook);
void Survive(const std::function<void()>& hook);

using ReelsHandlerFactory = std::unique_ptr<MachineReelsHandler> (*)();
bool RegisterReelsHandler(MachineType type, ReelsHandlerFactory factory);
#define REGISTER_REELS_HANDLER(Type, Class)                              \
  static const bool registered##Class##For##Type = RegisterReelsHandler( \
      MachineType::Type,                                                 \
      []() -> std::unique_ptr<MachineReelsHandler> { return std::make_unique<Class>(); });

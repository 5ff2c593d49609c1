/*
 * Keeps a table from the names of machine types to factories of reels handlers, and gives the
 * answers of a handler that overrides nothing. Registration fills the table, Create looks a type
 * up in it and falls back on the base class, and the two forms of Survive keep an exception in a
 * hook from reaching the spin that called it. The counting helpers read the machine's symbols
 * afresh on each call and store nothing.
 */
#include "game/reels/view/MachineReelsHandler.h"

#include <map>
#include <utility>

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Signal.h"

namespace {

// By the name of the machine's type.
std::map<std::string, ReelsHandlerFactory>& Factories() {
  // Built at the first call, so registrations that run before main find it ready, whatever the
  // order in which the files are initialised.
  static std::map<std::string, ReelsHandlerFactory> factories;
  return factories;
}

Routine OneFrame() { co_await NextFrame(); }

}  // namespace

static constexpr const char* kWhere = "a machine's part of a spin";

// The routine is taken by value, so this coroutine owns it while it waits. The try must enclose
// the co_await, where the hook's exception comes out.
Routine Survive(Routine hook) {
  try {
    co_await hook;
  } catch (...) {
    LogHandlerError(kWhere);
  }
}

void Survive(const std::function<void()>& hook) {
  try {
    hook();
  } catch (...) {
    LogHandlerError(kWhere);
  }
}

ReelsHandlerFactory ReplaceReelsHandler(MachineType type, ReelsHandlerFactory factory) {
  // Gives null if the type had no factory; passing the answer back in restores the former state.
  return std::exchange(Factories()[EnumName(type)], factory);
}

bool RegisterReelsHandler(std::string_view type, ReelsHandlerFactory factory,
                          std::source_location where) {
  if (std::exchange(Factories()[std::string(type)], factory)) SlotFilledTwice(where);
  return true;
}

std::unique_ptr<MachineReelsHandler> MachineReelsHandler::Create(MachineType type) {
  ReelsHandlerFactory factory = Factories()[EnumName(type)];
  return factory ? factory() : std::make_unique<MachineReelsHandler>();
}

// type is read from machine, so machine must stay declared before it in the class.
MachineReelsHandler::MachineReelsHandler()
    : machine(PlayedMachine()), type(machine.type), reelsManager(ReelsManager::Instance()) {}

// A hook that is not overridden still takes one frame of the spin.
Routine MachineReelsHandler::DoWindUpSpecialAnimations() { return OneFrame(); }
Routine MachineReelsHandler::OnSpinStart() { return OneFrame(); }
Routine MachineReelsHandler::PostspinAnimsBeforTallySymbols() { return OneFrame(); }
Routine MachineReelsHandler::PostspinAnimsAfterTallySymbols() { return OneFrame(); }
Routine MachineReelsHandler::OnSpinEndedBeforeBigWin() { return OneFrame(); }
Routine MachineReelsHandler::OnSpinEndedBeforeWinLine() { return OneFrame(); }
Routine MachineReelsHandler::OnSpinEndedAfterWinLine() { return OneFrame(); }

void MachineReelsHandler::WinPost() {
  // The coins have a destination of the free spins only if this spin is not a normal one and
  // another follows.
  bool goesOn = machine.spinType != SpinType::NORMAL && machine.NextToken() != SpinType::NONE;
  WinEffects::CashOutStacks(goesOn ? FreeSpinSlots::CoinDestination() : nullptr);
}

Decimal MachineReelsHandler::ShownMultiplier() const { return machine.creditWinningsMult; }

// Stops at 0 without testing that reel, so 0 is also the answer when all are locked.
int MachineReelsHandler::LastReelInPlay() const {
  int reel = machine.numberOfReels - 1;
  while (reel > 0 && machine.reelsLocked[reel]) --reel;
  return reel;
}

std::vector<int> MachineReelsHandler::RowsShowing(const Reel& reel, Symbol symbol) const {
  std::vector<int> rows;
  for (int row = 0; row < machine.VisibleRows(reel.reelNumber); ++row) {
    if (machine.GetSymbol(reel.reelNumber, row) == symbol) rows.push_back(row);
  }
  return rows;
}

int MachineReelsHandler::GetNumberOfSymbolInReels(int reelNumber, Symbol symbol) const {
  int count = 0;
  for (int reel = 1; reel <= reelNumber; ++reel) {
    count += GetNumberOfSymbolInStoppedReel(reel, symbol, -1, -1);
  }
  return count;
}

int MachineReelsHandler::GetNumberOfSymbolInStoppedReel(int reelNumber, Symbol symbol, int startRow,
                                                        int endRow) const {
  int count = 0;
  // endRow itself is left out: from 1 to 3 looks at rows 1 and 2. Reels count from 1 here but from
  // 0 in the machine, hence the - 1.
  if (endRow < 0) endRow = machine.VisibleRows(reelNumber - 1);
  for (int row = startRow < 0 ? 0 : startRow; row < endRow; ++row) {
    if (machine.GetSymbol(reelNumber - 1, row) == symbol) ++count;
  }
  return count;
}

bool MachineReelsHandler::IsFreeSpinTrigger(int reel, int row) const {
  return machine.GetSymbol(reel, row) == MachineFront::SYMBOL_FREESPIN;
}

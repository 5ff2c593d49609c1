#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "core/Text.h"
#include "game/engine/machine/SlotMachine.h"

// A machine whose reels stop where the test says, at a bet of 1 a line.
template <class Machine = SlotMachine>
struct StoppedAt : MachineHost {
  explicit StoppedAt(MachineType type) : made(SlotMachine::CreateMachine(type, this)) {}
  const DebugSwitches& Debug() const override { return debug; }
  Machine* operator->() const { return static_cast<Machine*>(made.get()); }

  // A paid spin unless another is queued.
  void Draw(std::vector<int> stops = {}) {
    debug.debugForceFixed = true;
    debug.debugReelStops = std::move(stops);
    if (made->tokens.empty()) made->InsertToken(SpinType::NORMAL, 1, 1);
    made->RunMachineReelsSpinning();
  }
  void Settle() {
    made->RunMachineReelsStopped();
    made->RunMachinePayout();
  }
  // Rows of codes from the top, separated by slashes.
  void Show(std::string_view rows) {
    Draw();
    int row = 0;
    for (auto codes : Split(rows, '/')) {
      int reel = 0;
      for (auto code : Split(codes, ' ')) made->SetSymbol(reel++, row, Symbol::Parse(code));
      ++row;
    }
    made->RetallyAfterMod();
  }
  void Play(std::string_view rows) {
    Show(rows);
    Settle();
  }
  int FreeSpins() const { return made->GetTokenCount(SpinType::FREESPIN); }

  DebugSwitches debug;
  std::unique_ptr<SlotMachine> made;
};

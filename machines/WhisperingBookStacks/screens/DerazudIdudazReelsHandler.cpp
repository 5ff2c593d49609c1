// Whispering Book Stacks
#include <algorithm>

#include "core/Text.h"
#include "game/machines/ways/DerazudIdudazSlotMachine.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/WhisperingBookStacks/screens/MysterySymbolSpinners.h"
#include "runtime/scene/Template.h"

// The books open while the reels spin; no reel waits for them.
class DerazudIdudazReelsHandler : public MachineReelsHandler {
  static constexpr int kClosedBooks = 7;  // pictures

  void OnReelsInitialized() override {
    Template::Make("machines/WhisperingBookStacks/Books", reelsManager->Owner());
    CloseBooks();
  }

  // Until the first spin, which names them, the stacks are books that nobody has opened.
  void CloseBooks() {
    const CellSet stacks = dynamic_cast<DerazudIdudazSlotMachine&>(machine).mysteryCells;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      // One more at either end: its edge shows while the reel winds up.
      for (int row = -1; row <= machine.numberOfRows; ++row) {
        if (!stacks.Has(reel, std::clamp(row, 0, machine.numberOfRows - 1))) continue;
        const int book = 1 + (2 * reel + 3 * (row + 1)) % kClosedBooks;  // no equal neighbours
        reelsManager->GetReel(reel)->SetSymbol(Str("closed", book), row);
      }
    }
  }

  Routine OnSpinStart() override {
    MysterySymbolSpinners::startSpinning.Emit(
        [] { Sound::Play("machines/WhisperingBookStacks/whisper"); });
    co_return;
  }
};
REGISTER_REELS_HANDLER(DerazudIdudaz, DerazudIdudazReelsHandler)

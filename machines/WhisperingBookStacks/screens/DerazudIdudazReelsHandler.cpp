// Whispering Book Stacks
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/WhisperingBookStacks/screens/MysterySymbolSpinners.h"
#include "runtime/scene/Template.h"

// The books open while the reels spin; no reel waits for them.
class DerazudIdudazReelsHandler : public MachineReelsHandler {
  void OnReelsInitialized() override {
    Template::Make("machines/WhisperingBookStacks/Books", reelsManager->Owner());
  }

  Routine OnSpinStart() override {
    MysterySymbolSpinners::startSpinning.Emit(
        [] { Sound::Play("machines/WhisperingBookStacks/whisper"); });
    co_return;
  }
};
REGISTER_REELS_HANDLER(DerazudIdudaz, DerazudIdudazReelsHandler)

// Conjurer's Top Hat
#include "game/machines/ways/DerazudIdudazSlotMachine.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Template.h"

// The cards that landed face down turn over together, in a puff of stars.
class DerazudIdudaz2ReelsHandler : public MachineReelsHandler {
  static constexpr int kStarsOfCard = 5;

  void OnReelsInitialized() override {
    Object* made = Template::Make("machines/ConjurersTopHat/Stars", reelsManager->Owner());
    stars_ = made->Get<Particles>();
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    co_await Seconds(0.5f);
    const CellSet cards = dynamic_cast<DerazudIdudaz2SlotMachine&>(machine).flippingSymbols();
    if (!cards.Any()) co_return;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (cards.Has(reel, row)) TurnOver(reel, row);
      }
    }
    Sound::Play("machines/ConjurersTopHat/reveal");
    if (!reelsManager->spinCancelled) co_await Seconds(1.3f);
  }

  bool SwapsAtOnceAfterSlam() const override { return false; }

  void TurnOver(int reel, int row) {
    WinBoxHighlighter* box = WinBoxes::Instance()->GetWinBoxHighlighter(reel, row);
    if (!box) return;
    const std::string symbol = machine.GetSymbol(reel, row).ToText();
    if (MachineLook::Current().levelName == "TheIronGates")
      box->PlayOpenDoor(symbol);
    else
      box->DoSwapAnimation(symbol);
    stars_->EmitAt(box->Owner()->WorldPosition(), kStarsOfCard);
  }

  Ref<Particles> stars_;
};
REGISTER_REELS_HANDLER(DerazudIdudaz2, DerazudIdudaz2ReelsHandler)

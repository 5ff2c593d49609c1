// Silk Caravan Stop. Rugs lie over the outer rows. They are rolled up for enhanced spins and for
// respins.
#include <utility>

#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/SilkCaravanStop/UpfrontRespinJackpotSlotMachine.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"

class UpfrontRespinJackpotCovers : public BaseMachineReelsBorderAnimationEffects {
 public:
  static void Describe(ClassTable<UpfrontRespinJackpotCovers>& t) {
    t.Field("rolls", &UpfrontRespinJackpotCovers::rolls);
  }
  std::vector<Ref<Tweener>> rolls;  // forwards they open

 private:
  static const UpfrontRespinJackpotSlotMachine& Rules() {
    return dynamic_cast<UpfrontRespinJackpotSlotMachine&>(PlayedMachine());
  }

  // Not at the purchase: what lies beneath them then was no part of the last spin.
  void OnSlotsEngine_SpinStarted(const Notification&) override { Open(Rules().HiddenRows() == 0); }
  void OnSlotsEngine_SpinEnded(const Notification&) override {
    if (!Rules().BeginsRespins()) return;
    // What lay beneath the rugs has become blanks.
    for (Reel* reel : ReelsManager::Instance()->reels()) {
      for (int row : {0, Rules().numberOfRows - 1}) {
        if (!isOpen_) reel->SetSymbol(Rules().GetSymbol(reel->reelNumber, row).ToText(), row);
      }
    }
    Open(true);
  }

  void Open(bool open) {
    if (std::exchange(isOpen_, open) == open) return;
    for (Tweener* roll : rolls) roll->Play(open);
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("rugs"));
  }

  bool isOpen_ = false;
};
REGISTER_COMPONENT(UpfrontRespinJackpotCovers, BaseMachineReelsBorderAnimationEffects)

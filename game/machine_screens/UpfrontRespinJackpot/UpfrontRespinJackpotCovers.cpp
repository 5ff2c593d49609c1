// Rugs lie over the outer rows. They are rolled up for enhanced spins and for respins.
#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machines/locks/UpfrontRespinJackpotSlotMachine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"

class UpfrontRespinJackpotCovers : public BaseMachineReelsBorderAnimationEffects {
 public:
  static void Describe(ClassTable<UpfrontRespinJackpotCovers>& t) {
    t.Field("rolls", &UpfrontRespinJackpotCovers::rolls);
    t.Call("BetLockRefresh", &UpfrontRespinJackpotCovers::OnBought);
  }
  std::vector<Ref<Tweener>> rolls;  // forwards they open

 private:
  static const UpfrontRespinJackpotSlotMachine& Rules() {
    return dynamic_cast<UpfrontRespinJackpotSlotMachine&>(PlayedMachine());
  }

  void Init() override { NotificationCenter::AddObserver(this, "BetLockRefresh"); }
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

  // A spin that is still running keeps its three rows.
  void OnBought() {
    const bool isSpinning = SlotsEngine::Instance()->HasState(SlotsEngineState::SPINNING);
    if (Rules().enhancedSpinsRemaining > 0 && !isSpinning) Open(true);
  }
  void Open(bool open) {
    if (std::exchange(isOpen_, open) == open) return;
    for (Tweener* roll : rolls) roll->Play(open);
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("rugs"));
  }

  bool isOpen_ = false;
};
REGISTER_COMPONENT(UpfrontRespinJackpotCovers, BaseMachineReelsBorderAnimationEffects)

// Greenwood Arrow Fair. A free spin waits for its arrows to reach the target.
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "machines/GreenwoodArrowFair/DevadivIrovivarivSlotMachine.h"
#include "machines/GreenwoodArrowFair/screens/MultiplierUpSymbolHandler.h"

class DevadivIrovivarivReelsHandler : public MachineReelsHandler {
  void Init() override {
    // Kept for the life of the handler; the routines below use it without a test.
    multiplierUpSymbolHandler = ReelsEffectsManager::Instance()->Setup<MultiplierUpSymbolHandler>();
  }

  Routine OnSpinStart() override {
    co_await NextFrame();
    multiplierUpSymbolHandler->HideAll();
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    if (!dynamic_cast<DevadivIrovivarivSlotMachine&>(machine).ExistMultiplierupSymbol()) co_return;
    multiplierUpSymbolHandler->Show();
    // The arrows fly in routines of their own, so this is a fixed wait. They take 1 + 0.5 + 0.36 =
    // 1.86 seconds to arrive; if MultiplierUpEffect is made slower, this must grow with it.
    co_await Seconds(2);
  }

  Ref<MultiplierUpSymbolHandler> multiplierUpSymbolHandler;
};

REGISTER_REELS_HANDLER(DevadivIrovivariv, DevadivIrovivarivReelsHandler)

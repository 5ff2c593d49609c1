// Fizzy Jelly Bears
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/HeldSymbols.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/scene/Describe.h"

// The cells beside a wild that has landed flip into wilds.
class GummyGrowReelsHandler : public MachineReelsHandler {
  Routine OnSpinStart() override {
    symbols = machine.slotResults;
    co_await NextFrame();
  }

  void OnReelStop(int reelNumber) override {
    if (machine.HasSymbolInReel(MachineFront::SYMBOL_WILD, reelNumber - 1)) Play("wildSymbolLand");
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    co_await Seconds(0.5f);
    bool flipped = false;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows && machine.reelsLocked[reel]; ++row) {
        if (symbols[reel][row] == MachineFront::SYMBOL_WILD) continue;
        WinBoxHighlighter* box = WinBoxes::Instance()->GetWinBoxHighlighter(reel, row);
        box->DoSwapAnimation(machine.GetSymbol(reel, row).ToText());
        flipped = true;
      }
    }
    if (!flipped) co_return;
    Play("wildExpanding");
    co_await Seconds(1);
  }

  static void Play(std::string_view sound) {
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(sound));
  }

  SymbolGrid symbols{};  // as they land
};
REGISTER_REELS_HANDLER(GummyGrow, GummyGrowReelsHandler)

class GummyGrowRespinCall : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<GummyGrowRespinCall>& t) {
    t.Field("banner", &GummyGrowRespinCall::banner);
  }
  Ref<Object> banner;

  void OnSpinEnded(const Notification&) override {
    if (PlayedMachine().NextToken() == SpinType::RESPIN) CallRespins(*banner);
  }
};
REGISTER_COMPONENT(GummyGrowRespinCall, BaseMachineAnimationEffects)

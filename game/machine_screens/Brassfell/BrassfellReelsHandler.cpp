#include "game/engine/machine/SlotMachine.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/view/MachineReelsHandler.h"

// Its respins are about two symbols; the others stay in the dark. Wins have shows of their own.
class BrassfellReelsHandler : public MachineReelsHandler {
  static constexpr float kDark = 0.3f;

  float SymbolBackgroundAlpha(std::string_view symbol) const override {
    return machine.spinType == SpinType::RESPIN && symbol != "mg" && symbol != "sc" ? kDark : 1;
  }
  Colour SymbolTint(std::string_view symbol) const override {
    float light = SymbolBackgroundAlpha(symbol);
    return {light, light, light, 1};
  }

  bool HasOwnWinEffects() const override { return true; }
  void PlayOwnWinEffects() override { WinEffects::Instance()->SaveRecord(); }
};
REGISTER_REELS_HANDLER(Brassfell, BrassfellReelsHandler)

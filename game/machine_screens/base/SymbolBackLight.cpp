// A light behind the symbols "mg", and behind bonus symbols from the spin that wins free spins to
// their end.
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolBackground.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

class SymbolBackLight : public SymbolBackground {
 public:
  static void Describe(ClassTable<SymbolBackLight>& t) {
    t.Field("BGSprite", &SymbolBackLight::BGSprite);
    t.Field("featureLight", &SymbolBackLight::featureLight);
  }
  Ref<Sprite> BGSprite;
  std::string featureLight;  // of the machine's art, behind "mg"

  void Init() override { BGSprite->SetEnabled(false); }
  void SetAlpha(float alpha) override { BGSprite->SetAlpha(alpha); }

  void SetBackground(const std::string& spriteName, int depth) override {
    const bool isOnReels =
        reelSymbol->Mode == ReelSymbolMode::INSTRIP || reelSymbol->Mode == ReelSymbolMode::INWINBOX;
    const bool isLit = isOnReels && (spriteName == "mg" || (spriteName == "bo" && IsInBonus()));
    BGSprite->SetEnabled(isLit);
    if (!isLit) return;
    BGSprite->SetPicture(
        MachineLook::Picture(spriteName == "mg" ? featureLight : "bonus_BackLight"));
    BGSprite->Owner()->SetScale(reelSymbol->includeSymbolScale ? MachineLook::Current().symbolScale
                                                               : 1);
    BGSprite->depth = depth - 1;
  }

 private:
  static bool IsInBonus() {
    const SlotMachine& machine = PlayedMachine();
    return machine.spinType == SpinType::FREESPIN || machine.NextToken() == SpinType::FREESPIN;
  }
};
REGISTER_COMPONENT(SymbolBackLight, Component)

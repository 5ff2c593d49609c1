// A light behind the symbols "mg", and behind bonus symbols from the spin that wins free spins to
// their end. Low symbols shine in the colours of the level's scheme, if it has one.
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/SchemeColour.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolBackground.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

class SymbolBackLight : public SymbolBackground {
 public:
  static void Describe(ClassTable<SymbolBackLight>& t) {
    using Self = SymbolBackLight;
    t.Field("BGSprite", &Self::BGSprite).Field("featureLight", &Self::featureLight);
    t.Field("bonusLight", &Self::bonusLight).Field("schemeLight", &Self::schemeLight);
  }
  Ref<Sprite> BGSprite;
  // Of the machine's art; empty: none.
  std::string featureLight, bonusLight = "bonus_BackLight", schemeLight = "BgBlocker";

  void Init() override { BGSprite->SetEnabled(false); }
  void SetAlpha(float alpha) override { BGSprite->SetAlpha(alpha); }

  void SetBackground(const std::string& spriteName, int depth) override {
    const bool isOnReels =
        reelSymbol->Mode == ReelSymbolMode::INSTRIP || reelSymbol->Mode == ReelSymbolMode::INWINBOX;
    const std::string light = isOnReels ? LightOf(spriteName) : "";
    BGSprite->SetEnabled(!light.empty());
    if (light.empty()) return;
    BGSprite->SetPicture(MachineLook::Picture(light));
    BGSprite->colour = SchemeColour(spriteName).value_or(Colour());
    BGSprite->Owner()->SetScale(reelSymbol->includeSymbolScale ? MachineLook::Current().symbolScale
                                                               : 1);
    BGSprite->depth = depth - 1;
  }

 private:
  std::string LightOf(const std::string& symbol) const {
    if (symbol == "mg") return featureLight;
    if (SchemeColour(symbol)) return schemeLight;
    return symbol == "bo" && IsInBonus() ? bonusLight : "";
  }
  static bool IsInBonus() {
    const MachineFront& machine = PlayedMachine();
    return machine.spinType == SpinType::FREESPIN || machine.NextToken() == SpinType::FREESPIN;
  }
};
REGISTER_COMPONENT(SymbolBackLight, Component)

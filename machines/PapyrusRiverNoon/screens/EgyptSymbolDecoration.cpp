// Papyrus River Noon
#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/engine/machine/MachineFront.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/view/MachineLook.h"
#include "machines/PapyrusRiverNoon/screens/EgyptNotices.h"
#include "runtime/motion/Sequence.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// In a win box: a wild whirls and says that it doubles; a free spin's bonus symbol takes flight.
class EgyptSymbolDecoration : public SymbolDecoration {
 public:
  static void Describe(ClassTable<EgyptSymbolDecoration>& t) {
    t.Field("number", &EgyptSymbolDecoration::number);
  }
  Ref<Label> number;

  void Init() override { number->SetAlpha(0); }
  void SetAlpha(float alpha) override { number->SetAlpha(doubles_ ? alpha : 0); }
  void OnDisabled() override { playedBonusEffect_ = false; }

  void SetDecoration(const std::string& spriteName, int depth) override {
    const bool isInBox = reelSymbol->Mode == ReelSymbolMode::INWINBOX;
    doubles_ = isInBox && spriteName == "wi" &&
               machine()->slotWinningSymbols.Has(reelSymbol->reelPosX, reelSymbol->reelPosY);
    SetAlpha(1);
    number->depth = depth + kAboveSymbols;
    if (isInBox) {  // the last wild here may not have come to rest
      whirl_.Kill();
      reelSymbol->sprite->Owner()->SetTurn(0);
    }
    if (doubles_) Whirl();

    if (!isInBox || spriteName != "bo" || machine()->spinType != SpinType::FREESPIN) return;
    if (std::exchange(playedBonusEffect_, true)) return;
    NotificationCenter::PostNotification(this, kGetEgyptBonusSymbol,
                                         reelSymbol->sprite->Owner()->WorldPosition());
  }

 private:
  static constexpr int kAboveSymbols = 50;

  void Whirl() {
    Object *label = number->Owner(), *symbol = reelSymbol->sprite->Owner();
    const float scale = MachineLook::Current().symbolScale;
    label->SetScale(1);
    whirl_ = Sequence(this)
                 .Insert(0, Tween::Turn(symbol, 1440, 1).Ease(Ease::QuartInOut))
                 .Insert(0, Tween::Scale(label, 3, 0.4f))
                 .Insert(0, Tween::Scale(symbol, 1.5f * scale, 0.4f))
                 .Insert(0.4, Tween::Scale(label, 1, 0.6f))
                 .Insert(0.4, Tween::Scale(symbol, scale, 0.6f));
  }

  Tween whirl_;
  bool doubles_ = false, playedBonusEffect_ = false;
};
REGISTER_COMPONENT(EgyptSymbolDecoration, Component)

// Spark Coil Attic. What the attic shows in words and numbers: the value on a jar, the counters of
// the respins, and the call for more free spins.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/RespinIndicator.h"
#include "game/player/Game.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolBackground.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxParts.h"
#include "game/ui/text/MetricSystem.h"
#include "machines/SparkCoilAttic/VazedudAviveSlotMachine.h"
#include "machines/SparkCoilAttic/screens/VazedudAviveNotices.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

class VazedudAviveSymbolDecoration : public SymbolDecoration {
  void Init() override { HideAllElements(); }
  void SetAlpha(float alpha) override { Get<Label>()->SetAlpha(alpha); }
  void HideAllElements() override { Get<Label>()->SetEnabled(false); }

  void SetDecoration(const std::string& spriteName, int depth) override {
    const auto* attic = dynamic_cast<const VazedudAviveSlotMachine*>(machine());
    const int row = reelSymbol->reelPosY;
    const bool isOnReels = attic && reelSymbol->Mode != ReelSymbolMode::INPAYTABLE &&
                           !reelSymbol->IsInPayTablePage && row >= 0 && row < attic->numberOfRows;
    if (!isOnReels || spriteName != "mg") return HideAllElements();
    const int reel = reelSymbol->reelPosX;
    // The first grid was drawn before the bet was chosen.
    const Decimal value = attic->spinType == SpinType::NONE
                              ? attic->currentPlayPrice() * attic->scatterValues[reel][row]
                              : attic->scatterDisplayValues[reel][row];
    Label& number = *Get<Label>();
    number.SetEnabled(!value.IsZero());
    number.SetText(MetricSystem::Abbreviate(value, 3, true, false));
    number.depth = depth;
  }
};
REGISTER_COMPONENT(VazedudAviveSymbolDecoration, Component)

// A jar swells when it locks, and sprays sparks as it settles.
class TopSymbolLockedEffectVazedudAvive : public BoxLockEffect {
 public:
  static void Describe(ClassTable<TopSymbolLockedEffectVazedudAvive>& t) {
    t.Field("spreyEffect", &TopSymbolLockedEffectVazedudAvive::spreyEffect);
  }
  Ref<Particles> spreyEffect;

  void Init(WinBoxHighlighter& box) override { symbol_ = box.GetTopReelSymbol(); }
  void OnEnabled() override {
    if (symbol_) Start(Pop());
  }

 private:
  Routine Pop() {
    Tween::PunchScale(symbol_->sprite->Owner(), {0.4f, 0.4f, 0}, 0.9f, 1, 0);
    if (const SymbolBackground* light = symbol_->symbolBackground()) {
      Tween::PunchScale(light->Owner(), {0.4f, 0.4f, 0}, 0.9f, 1, 0);
    }
    co_await Seconds(0.6f);
    spreyEffect->Play();
  }

  Ref<ReelSymbol> symbol_;
};
REGISTER_COMPONENT(TopSymbolLockedEffectVazedudAvive, Component)

class VazedudAviveFreeRespinIndicator : public RespinIndicator {
 public:
  static void Describe(ClassTable<VazedudAviveFreeRespinIndicator>& t) {
    t.Field("totalJackpotLabels", &VazedudAviveFreeRespinIndicator::totalJackpotLabels);
  }
  std::vector<Ref<Label>> totalJackpotLabels;  // what a full grid adds

  void OnSpinEnded(const Notification& notice) override {
    RespinIndicator::OnSpinEnded(notice);
    const MachineFront& machine = PlayedMachine();
    const Decimal award = machine.PlayPriceForBetLevel(machine.spinBetLevel) *
                          VazedudAviveSlotMachine::kFullGridAward;
    for (Label* label : totalJackpotLabels) {
      label->SetText(FormatNumber(award, Game::numberFormatInt));
    }
  }

 protected:
  Decimal Total() const override {
    return dynamic_cast<const VazedudAviveSlotMachine&>(PlayedMachine()).currentRespinValue;
  }
};
REGISTER_COMPONENT(VazedudAviveFreeRespinIndicator, RespinIndicator)

class FreespinRetriggersVazedudAvive : public Component {
 public:
  static void Describe(ClassTable<FreespinRetriggersVazedudAvive>& t) {
    using Self = FreespinRetriggersVazedudAvive;
    t.Field("trigger5", &Self::trigger5).Field("trigger10", &Self::trigger10);
    t.Call(kFreeSpinScatterLinkRetrigger, &Self::OnRetrigger);
  }
  Ref<Object> trigger5, trigger10;  // each pops and shines when it is shown

  void OnStart() override { NotificationCenter::AddObserver(this, kFreeSpinScatterLinkRetrigger); }

 private:
  void OnRetrigger(const Notification& notice) {
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("retrigger"));
    Start(ShowAWhile(notice.Get(kFreeSpinScatterLinkRetrigger) < 7 ? trigger5 : trigger10));
  }
  Routine ShowAWhile(Ref<Object> trigger) {
    trigger->SetActive(true);
    co_await Seconds(1.6f);
    trigger->SetActive(false);
  }
};
REGISTER_COMPONENT(FreespinRetriggersVazedudAvive, Component)

/*
 * Shoots arrows from the multiplier symbols of a free spin to the multiplier sign, and asks for
 * the sign's label to be updated as each one lands. Show reads the cells from the machine and
 * gives each effect its place and number, and the effect then runs by itself from SetUp through
 * Shoot. HideAll stops them when the next spin starts.
 */
#include "machines/GreenwoodArrowFair/screens/MultiplierUpSymbolHandler.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/CellPlace.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXType.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/states/SpinValues.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/GreenwoodArrowFair/DevadivIrovivarivSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

class ReelFXTypeMultiplierUpSymbol : public ReelFXType {
 public:
  // Show goes no further than this. A sixteenth symbol would still count in the machine's
  // multiplier but get no arrow.
  static constexpr int kInstances = 15;
};
REGISTER_COMPONENT(ReelFXTypeMultiplierUpSymbol, ReelFXType)

class MultiplierUpEffect : public Component {
 public:
  static void Describe(ClassTable<MultiplierUpEffect>& t) {
    using Self = MultiplierUpEffect;
    t.Field("particleSystem", &Self::particleSystem).Field("arrow", &Self::arrow);
    t.Field("markTran", &Self::markTran).Field("number", &Self::number);
  }
  Ref<Particles> particleSystem;
  Ref<Object> arrow;  // drawn pointing up
  Ref<Object> markTran;
  Ref<Label> number;

  // The effects are used again on later spins, so this undoes all that Shoot left behind: the
  // shrunken mark, and the arrow's place, turn and hidden state.
  void SetUp(int row, int column, int multi) {
    Owner()->SetWorldPosition(CellPlace(column, row));
    markTran->SetScale(0.f);
    Tween::Scale(markTran, 1.f, 0.2f);
    number->SetText(Str(multi, "X"));
    particleSystem->Play();
    arrow->SetPosition(Vec2());
    arrow->SetTurn(0.f);
    arrow->SetActive(true);
    Start(Shoot());
  }

 private:
  Routine Shoot() {
    constexpr float kFlightSeconds = 0.36f;
    const Ref<Object> target =
        TransformPositionManager::Instance()->GetPosition("ScatterMultiplier");
    // Without a target the mark and its number stay, but no arrow flies and the label gets no
    // notice.
    if (!target) co_return;
    // Worked out anew at each call, in the owner's own space, so the flight still ends on a target
    // that moves.
    const auto way = [this, target] { return Owner()->ToLocal(target->WorldPosition()).XY(); };
    // Measured from straight up, the way the arrow is drawn: a target above gives 0, one to the
    // right -90, one to the left 90.
    const float aim = std::atan2(-way().x, way().y) * 180 / std::numbers::pi_v<float>;
    co_await Seconds(1);
    co_await Finished(Tween::Turn(arrow, aim, 0.5f));

    Tween::Scale(markTran, 0.f, 0.2f);
    SlotsSoundManager::PlaySound(SlotsSoundManager::GetMachineSound("arrow"), "UI");
    const auto fly = [this, way](float t) { arrow->SetPosition(way() * t); };
    const Tween flight = Tween::Value(arrow.Get(), 0.f, 1.f, kFlightSeconds, fly);
    co_await Finished(flight.Ease(Ease::QuadIn));
    arrow->SetActive(false);
    Tween::PunchScale(target, {0.25f, 0.25f, 0}, 0.5f, 6);
    // The machine's multiplier is already final; the notice is held back until the arrow lands so
    // that the label changes on impact.
    NotificationCenter::PostNotification(this, kUpdateLabelToMachineVariable,
                                         MachineVariables::CreditWinningMultNoX);
  }
};
REGISTER_COMPONENT(MultiplierUpEffect, Component)

REGISTER_COMPONENT(MultiplierUpSymbolHandler, Component)

void MultiplierUpSymbolHandler::Show() {
  const auto& machine = dynamic_cast<const DevadivIrovivarivSlotMachine&>(PlayedMachine());
  const auto symbols = machine.GetMultiplierUpSymbols();
  const int count = static_cast<int>(symbols.size());
  for (int i = 0; i < std::min(count, ReelFXTypeMultiplierUpSymbol::kInstances); ++i) {
    auto* effect = ReelsManager::Instance()->reelFX()->GetReelFX<ReelFXTypeMultiplierUpSymbol>(i);
    // A missing effect loses only its own arrow; the numbers hang on i, so the others keep theirs.
    if (!effect) continue;
    effect->Play();
    // Counts up to the multiplier the machine has already reached: at 6 after three symbols, the
    // marks read 4, 5 and 6.
    effect->Get<MultiplierUpEffect>()->SetUp(symbols[i].Row, symbols[i].Reel,
                                             machine.freespinScatterMult.ToInt() - count + 1 + i);
  }
}

void MultiplierUpSymbolHandler::HideAll() {
  ReelsManager::Instance()->reelFX()->StopAll<ReelFXTypeMultiplierUpSymbol>();
}

/*
 * Plays one trap of the pick game through its states: hidden, dropped into place, then opened by a
 * pick or revealed at the end. OnEnabled puts the parts back to their start, so a trap can be used
 * again. PickReward and ShowRemainedReward both mark it picked and start a routine, one with the
 * full show and one small and dark. An amount of zero takes the wheel's path in both, and a picked
 * wheel gets its coins later through ShowWheelReward.
 */
#include "machines/CrabPotHarbour/screens/VeziRidorPicker.h"

#include <utility>

#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "game/ui/hud/TickUpLabel.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(VeziRidorPicker, Component)

void VeziRidorPicker::Describe(ClassTable<VeziRidorPicker>& t) {
  using P = VeziRidorPicker;
  t.Field("body", &P::body).Field("trap", &P::trap).Field("splash", &P::splash);
  t.Field("wheel", &P::wheel).Field("wheel_bg_light", &P::wheel_bg_light);
  t.Field("crab", &P::crab).Field("crab_bg_light", &P::crab_bg_light);
  t.Field("numAmountLabel", &P::numAmountLabel);
}

namespace {

constexpr float kLargestCatch = 12;  // in bets
constexpr float kNotWonScale = 0.7f;
constexpr Colour kNotWonTint{0.4f, 0.4f, 0.4f, 1};

Tween GrowFromNothing(Object* object, float scale, float seconds) {
  object->SetActive(true);
  object->SetScale(0);
  return Tween::Scale(object, scale, seconds);
}

}  // namespace

void VeziRidorPicker::OnEnabled() {
  picked_ = entered_ = false;
  body->Get<Panel>()->tint = Colour{1, 1, 1, 0};
  for (Object* part : {trap, wheel_bg_light, crab_bg_light}) part->SetActive(true);
  for (Object* part : {wheel, crab, splash}) part->SetActive(false);
  trap->SetPosition(Vec2{});
  trap->SetScale(1);
  numAmountLabel->SetActive(false);
  // Reveal shrinks this to 0.7, so a trap that is used again needs its full size back.
  numAmountLabel->Owner()->SetScale(1);
}

void VeziRidorPicker::Enter() {
  // Further calls until the next OnEnabled do nothing; without this the body would jump back to
  // 140 and drop again.
  if (std::exchange(entered_, true)) return;
  body->SetPosition(Vec2{0, 140});
  Tween::MoveY(body, 0, 0.45f).Ease(Ease::BackOut);
  Tween::Alpha(body, 1, 0.2f);
}

void VeziRidorPicker::PickReward(const Decimal& amount) {
  picked_ = true;
  Start(Open(amount));
}

// Takes the amount by value, since the routine goes on after the call that passed the reference
// has returned.
Routine VeziRidorPicker::Open(Decimal amount) {
  Tween::ShakeTurn(trap, {0, 0, 12}, 0.3f, 24);
  co_await Seconds(0.3f);
  splash->SetActive(true);
  Tween::MoveY(trap, 90, 0.25f);
  Tween::Scale(trap, 0, 0.25f).Ease(Ease::BackIn);
  if (amount.IsZero()) {
    GrowFromNothing(wheel, 1, 0.5f);
    co_return;
  }
  const MachineFront& machine = PlayedMachine();
  const auto bets = (amount / machine.spinBetLevel / machine.spinLineLevel).ToFloat();
  // Half size, plus another half at 12 bets: 6 bets give 0.75, and the crab grows to 1.2 * 0.75 =
  // 0.9. Above 12 bets it goes on growing, as nothing caps it.
  const float size = bets / kLargestCatch * 0.5f + 0.5f;
  co_await Finished(GrowFromNothing(crab, 1.2f * size, 0.4f).Ease(Ease::BackInOut));
  TickUp(amount);
}

void VeziRidorPicker::TickUp(const Decimal& amount) {
  numAmountLabel->SetActive(true);
  numAmountLabel->TickTo(amount, Decimal(), Game::numberFormatInt, 0.0f);
}

void VeziRidorPicker::ShowRemainedReward(const Decimal& amount) {
  picked_ = true;
  Start(Reveal(amount));
}

Routine VeziRidorPicker::Reveal(Decimal amount) {
  for (Object* part : {trap, wheel_bg_light, crab_bg_light}) part->SetActive(false);
  body->Get<Panel>()->tint = kNotWonTint;
  co_await Finished(GrowFromNothing(amount.IsZero() ? wheel : crab, kNotWonScale, 0.5f));
  if (amount.IsZero()) co_return;
  numAmountLabel->SetActive(true);
  numAmountLabel->Owner()->SetScale(kNotWonScale);
  numAmountLabel->TickTo(amount, Game::numberFormatInt, TickOptions::Instant);
}

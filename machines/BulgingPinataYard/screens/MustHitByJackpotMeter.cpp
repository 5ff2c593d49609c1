/*
 * Drives the jackpot display above the reels and plays the scenes for random wilds and a jackpot
 * win. Init, a finished spin and a change of bet show the jackpot of the selected bet, while a
 * started spin shows the one it is played for. Both ways end in ShowProgress, which turns value
 * over ceiling into the fill, the swing and the size of the piñata. The reels handler finds the
 * meter through Instance, which Init sets, and awaits its routines so that the scenes follow one
 * another.
 */
#include "machines/BulgingPinataYard/screens/MustHitByJackpotMeter.h"

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "game/ui/text/CountUpLabel.h"
#include "machines/BulgingPinataYard/MustHitByJackpotSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(MustHitByJackpotMeter, BaseMachineAnimationEffects)

namespace {

MustHitByJackpotSlotMachine& MustHitMachine() {
  return dynamic_cast<MustHitByJackpotSlotMachine&>(PlayedMachine());
}

Routine ShowFor(Ref<Object> scene, const char* sound, float seconds) {
  scene->SetActive(true);
  Sound::Play(sound);
  co_await Seconds(seconds);
  // The scene may be gone after the wait, so the reference is tested again.
  if (scene) scene->SetActive(false);
}

}  // namespace

void MustHitByJackpotMeter::Describe(ClassTable<MustHitByJackpotMeter>& t) {
  using Self = MustHitByJackpotMeter;
  t.Field("valueLabel", &Self::valueLabel).Field("ceilingLabel", &Self::ceilingLabel);
  t.Field("fill", &Self::fill).Field("pinata", &Self::pinata).Field("swing", &Self::swing);
  t.Field("wildsCall", &Self::wildsCall).Field("swelling", &Self::swelling);
  t.Field("bursting", &Self::bursting).Field("prizeLabel", &Self::prizeLabel);
  t.Field("confetti", &Self::confetti);
}

void MustHitByJackpotMeter::Init() {
  Instance = this;
  ShowSelectedBet();
}

void MustHitByJackpotMeter::ShowSelectedBet() {
  const Decimal value = MustHitMachine().GetJackpotValueForCurrentBet();
  valueLabel->FinishAt(value);
  ShowProgress(value, MustHitMachine().currentPlayPrice());
}

void MustHitByJackpotMeter::OnSpinStarted(const Notification&) {
  MustHitByJackpotSlotMachine& machine = MustHitMachine();
  const Decimal value = machine.GetJackpotWinnings();
  valueLabel->SetText(value);
  // The ceiling follows the bet of the spin, which may differ from the one now selected.
  ShowProgress(value, machine.PlayPriceForBetLevel(machine.spinBetLevel));
}

void MustHitByJackpotMeter::ShowProgress(const Decimal& value, const Decimal& totalBet) {
  const MustHitByJackpotSlotMachine& machine = MustHitMachine();
  const Decimal ceiling = machine.JackpotRangeEnd() * totalBet;
  ceilingLabel->SetText(
      Format(Localization::Get("must_hit_by"), {FormatNumber(ceiling, Game::numberFormatInt)}));
  // A zero ceiling counts as empty, which avoids dividing by it, and a value past the ceiling
  // counts as full. At 500 of 1000 this is 0.5: a swing of 0.925 s and a scale of 0.915.
  const float full = ceiling.IsZero() ? 0 : std::min((value / ceiling).ToFloat(), 1.f);
  fill->amount = full;
  swing->duration = std::lerp(1.6f, 0.25f, full);
  // An earlier scaling must stop first, or two would set the size at once.
  Tween::Kill(pinata);
  Tween::Scale(pinata, std::lerp(0.68f, 1.15f, full), 0.5f).Ease(Ease::BackOut);
}

Routine MustHitByJackpotMeter::AnnounceWilds() { return ShowFor(wildsCall, "rewards/wild", 1); }

void MustHitByJackpotMeter::ThrowConfetti(const Object& at) {
  confetti->EmitAt(at.WorldPosition(), 16);
}

Routine MustHitByJackpotMeter::Burst(Decimal prize) {
  prizeLabel->SetText(FormatNumber(prize, Game::numberFormatInt));
  // The piñata stays at scale 0 after this, until ShowProgress next scales it up. The shrinking is
  // not awaited, so the first scene begins with it.
  Tween::Kill(pinata);
  Tween::Scale(pinata, 0, 0.2f);  // it comes down to the reels
  co_await ShowFor(swelling, "rewards/charge", 1.4f);
  co_await ShowFor(bursting, "machines/BulgingPinataYard/burst", 2.4f);
}

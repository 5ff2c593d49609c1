#include "machines/WhisperingBookStacks/screens/MysterySymbolSpinners.h"

#include "game/engine/controller/SlotsEngine.h"
#include "game/machines/ways/DerazudIdudazSlotMachine.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(MysterySymbolSpinners, Component)

void MysterySymbolSpinners::Describe(ClassTable<MysterySymbolSpinners>& t) {
  using Self = MysterySymbolSpinners;
  t.Field("effectRoot", &Self::effectRoot).Field("spinnerTargets", &Self::spinnerTargets);
  t.Field("poofParticles", &Self::poofParticles).Field("spinTime", &Self::spinTime);
  t.Field("timeBetweenSymbols", &Self::timeBetweenSymbols).Field("poofTime", &Self::poofTime);
}

void MysterySymbolSpinners::OnCreated() {
  Hide();
  startSpinning.Add(this, [this](std::function<void()> onFinished) {
    if (!IsActive()) return;
    Stop(revealing_);
    showEffect();
    Hide();
    revealing_ = Start(Reveal(std::move(onFinished)));
  });
}

void MysterySymbolSpinners::Hide() {
  for (Sprite* target : spinnerTargets) target->Owner()->Parent()->SetActive(false);
  for (Particles* poof : poofParticles) poof->SetActive(false);
}

Routine MysterySymbolSpinners::Reveal(std::function<void()> finishedMysterySpinCallback) {
  const auto* msMachine = dynamic_cast<const DerazudIdudazSlotMachine*>(&PlayedMachine());
  if (!msMachine) co_return;
  const PerReel<Symbol> symbols = msMachine->mysterySymbols;
  co_await Seconds(0.25f + spinTime);
  for (std::size_t reel = 0; reel < spinnerTargets.size(); ++reel) {
    spinnerTargets[reel]->SetPicture(MachineLook::Picture(symbols.at(reel).ToText()));
    spinnerTargets[reel]->Owner()->Parent()->SetActive(true);
    co_await Seconds(timeBetweenSymbols);
  }
  if (finishedMysterySpinCallback) finishedMysterySpinCallback();
  co_await Seconds(poofTime);
  Hide();
  for (Particles* poof : poofParticles) poof->SetActive(true);
}

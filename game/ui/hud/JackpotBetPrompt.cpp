/*
 * Decides at each showing whether there is a jackpot bet to offer. The machine must support the
 * jackpot, the bet must be free to change, the feature must be unlocked and the price of play must
 * still be too low; then the buttons get their amounts and the panel moves to the bet button. If a
 * condition fails, the object switches itself off. A click hands the button's index to the engine
 * and closes the prompt.
 */
#include "game/ui/hud/JackpotBetPrompt.h"

#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/hud/HudSlots.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Camera.h"

REGISTER_COMPONENT(JackpotBetPrompt, Component)

void JackpotBetPrompt::Describe(ClassTable<JackpotBetPrompt>& t) {
  t.Field("betControls", &JackpotBetPrompt::betControls);
  t.Field("buttons", &JackpotBetPrompt::buttons);
  t.Call("ExitOnClick", &JackpotBetPrompt::ExitOnClick);
}

void JackpotBetPrompt::OnCreated() {
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    buttons[i]->onClick.Add(this, [this, i] {
      SlotsEngine::Instance()->SetPromptedBet(static_cast<int>(i));
      ExitOnClick();
    });
  }
}

void JackpotBetPrompt::OnEnabled() {
  const SlotsEngine& engine = *SlotsEngine::Instance();
  const MachineFront* machine = engine.machine();
  const bool isBetLocked = engine.betSelectionLocked || ChallengeSlots::IsBetLocked();
  // SetUpBets stands last because it uses engine.machine() without a check of its own, and because
  // it already changes the buttons.
  bool offers = machine && machine->supportsJackpot() && !isBetLocked &&
                FeatureLocker::IsGameFeatureUnlocked(GameFeature::PROGRESSIVE_JACKPOT) &&
                !HudSlots::IsJackpotOpenToAllBets() && SetUpBets();
  if (offers)
    MoveToBetButton();
  else
    ExitOnClick();
}

bool JackpotBetPrompt::SetUpBets() {
  constexpr std::size_t kQualifying = 2;
  SlotsEngine* engine = SlotsEngine::Instance();
  std::vector<Decimal> bets = engine->GetPromptedBets();
  // The third bet is the mark: with 10, 20, 50 a price of 20 still gets the prompt, a price of 50
  // doesn't. The size is tested first, since it guards the index.
  if (bets.size() <= kQualifying || engine->machine()->currentPlayPrice() >= bets[kQualifying]) {
    return false;
  }
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    // Buttons without a bet are hidden, so the index that a click sends always had a bet when the
    // prompt was set up.
    buttons[i]->SetActive(i < bets.size());
    if (i < bets.size()) buttons[i]->SetText(MetricSystem::Abbreviate(bets[i]));
  }
  return true;
}

void JackpotBetPrompt::MoveToBetButton() {
  Object* place = HudSlots::GetPosition("BetButtonPos");
  if (!place || !betControls) return;
  Vec3 at = Camera::Convert(place->WorldPosition(), Camera::For(place), Camera::For(betControls));
  // The panel keeps its own depth; only its place on the screen is taken over.
  at.z = betControls->WorldPosition().z;
  betControls->SetWorldPosition(at);
}

/*
 * Lets the player pick a plan of free spins and hands the pick to the machine. OnCreated draws the
 * offered cards and ties each button to Choose, and OnFrame takes the mystery card when autospin
 * has waited long enough. Choose acts once, then starts Close, which destroys the owner and so
 * ends the wait of the reels handler.
 */
#include "machines/GirderSkyline/screens/ExpandingWaysChoice.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "machines/GirderSkyline/ExpandingWaysSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ExpandingWaysChoice, Component)

void ExpandingWaysChoice::Describe(ClassTable<ExpandingWaysChoice>& t) {
  t.Field("cards", &ExpandingWaysChoice::cards);
}

namespace {

using Skyline = ExpandingWaysSlotMachine;
constexpr int kMysteryCard = static_cast<int>(Skyline::BonusGameBundle::MYSTERY);
constexpr float kAutospinPatience = 6;

Skyline& PlayedSkyline() { return static_cast<Skyline&>(PlayedMachine()); }

void DrawPlan(Object* card, const Skyline::Bundle& bundle) {
  const int rows = bundle.Height();
  // The outer reels are fixed, so 5 rows give 3 * 3 * 5 * 5 * 5 = 1125 ways.
  const int ways = Skyline::kOuterHeight * Skyline::kOuterHeight * rows * rows * rows;
  card->FindBelow("Plan")->Get<Sprite>()->SetPicture(Str("machines/GirderSkyline/plan-", rows));
  card->FindBelow("Spins")->Get<Label>()->SetText(Str(bundle.spins));
  card->FindBelow("Words")->Get<Label>()->SetText(
      Format(Localization::Get("skyline_plan"), {rows, ways}));
}

}  // namespace

void ExpandingWaysChoice::OnCreated() {
  for (int card = 0; card < std::ssize(cards); ++card) {
    // bundles[3] is already one of the plans the mystery may become, so that card is not drawn
    // from it.
    if (card != kMysteryCard) DrawPlan(cards[card]->Owner(), PlayedSkyline().bundles[card]);
    cards[card]->onClick.Add(this, [this, card] { Choose(card); });
  }
}

void ExpandingWaysChoice::OnFrame() {
  // The time adds up over autospin only and is not reset when autospin stops.
  if (SlotsEngine::Instance()->HasState(SlotsEngineState::AUTOSPIN)) unattended_ += Time::Delta();
  // Holds on every later frame too, until the screen is gone; isChosen_ turns those calls away.
  if (unattended_ > kAutospinPatience) Choose(kMysteryCard);
}

void ExpandingWaysChoice::Choose(int card) {
  if (isChosen_) return;
  isChosen_ = true;
  // Must precede the DrawPlan below: only now is the mystery rolled, and Chosen() then gives the
  // plan to reveal on its card.
  PlayedSkyline().ChooseBonusGame(static_cast<Skyline::BonusGameBundle>(card));
  Object* chosen = cards[card]->Owner();
  DrawPlan(chosen, PlayedSkyline().Chosen());
  for (Button* other : cards) {
    other->SetEnabled(false);
    if (other->Owner() != chosen) Tween::Alpha(other->Owner()->Parent(), 0.2f, 0.25f);
  }
  Tween::Scale(chosen->Parent(), 1.12f, 0.4f).Ease(Ease::BackOut);
  Template::Make("effects/StarBurst", chosen);
  SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("chosen"));
  Start(Close());
}

Routine ExpandingWaysChoice::Close() {
  co_await Seconds(1.6f);
  co_await Finished(Tween::Alpha(Owner(), 0, 0.25f));
  Owner()->Destroy();
}

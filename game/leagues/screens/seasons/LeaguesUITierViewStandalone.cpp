/*
 * Shows the clubs of one tier at a time and asks the server data for them when needed. Setup
 * switches the display, the two buttons and the list to a tier, then requests its clubs; the
 * answer fills the list only if that tier is still the current one. Step moves relative to the
 * current tier through Setup.
 */
#include "game/leagues/screens/seasons/LeaguesUITierViewStandalone.h"

#include "game/leagues/LeaguesManager.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "game/leagues/screens/clubs/LeaguesUIGuildListView.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"

REGISTER_COMPONENT(LeaguesUITierViewStandalone, Component)

void LeaguesUITierViewStandalone::Describe(ClassTable<LeaguesUITierViewStandalone>& t) {
  using V = LeaguesUITierViewStandalone;
  t.Field("tierDisplay", &V::tierDisplay).Field("listView", &V::listView);
  t.Field("prev", &V::prev).Field("next", &V::next).Call("Step", &V::Step);
}

// Has no limits of its own: the usable state that Setup gives to prev and next keeps the number in
// range.
void LeaguesUITierViewStandalone::Step(int by) { Setup(curr_tier + by); }

void LeaguesUITierViewStandalone::Setup(int tier) {
  listView->OnToggleLoadingUI = [frame = Ref<WindowFrame>(Get<WindowFrame>())](bool isLoading) {
    if (frame) isLoading ? frame->Wait() : frame->ShowContent();
  };
  // The clubs of this tier are already there, so the list is set up again without a request.
  if (curr_tier == tier && hasAnswer) return listView->SetupUI();
  curr_tier = tier;
  hasAnswer = false;
  tierDisplay->UpdateTierUI(tier);
  // Tier numbers rise from Master_I down to Bronze_VI, so prev ends at the lowest tier and next at
  // the highest.
  prev->SetUsable(tier < static_cast<int>(GuildTier::Bronze_VI));
  next->SetUsable(tier > static_cast<int>(GuildTier::Master_I));
  listView->ToggleLoadingPopup(true);
  // An answer for a tier that was passed meanwhile says nothing about this one.
  LeaguesManager::DAO()->RequestGuildsByTier(
      tier, [self = Ref<LeaguesUITierViewStandalone>(this), tier](bool succeeded) {
        // If the player steps from tier 3 to 4 before the answer for 3 arrives, curr_tier is 4 and
        // that answer is dropped.
        if (!self || self->curr_tier != tier) return;
        self->hasAnswer = succeeded;
        // Also done after a failure; hasAnswer then stays false.
        self->listView->SetupUI();
      });
}

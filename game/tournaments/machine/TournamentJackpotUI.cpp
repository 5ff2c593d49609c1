/*
 * Draws the running streak beside the reels and swaps places with the machine's progressive
 * jackpot. A refresh notice makes SetupUI read the current tournament and its streak, and Show
 * then switches the group and the other jackpot together. While the group is on, UpdateLogic
 * repeats this; once it is off, only a notice brings it back. The trophy class at the end also
 * serves the pop-up, which passes real places.
 */
#include "game/tournaments/machine/TournamentJackpotUI.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/jackpots/JackpotPanels.h"
#include "game/tournaments/machine/TournamentJackpotPopUp.h"
#include "game/tournaments/machine/TournamentTexts.h"
#include "game/tournaments/machine/UIBYOCTournamentHandler.h"
#include "game/tournaments/rules/BYOCTourneyJackpot.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(TournamentJackpotUI, FrameSkipper)
void TournamentJackpotUI::Describe(ClassTable<TournamentJackpotUI>& t) {
  using Self = TournamentJackpotUI;
  t.Field("uiGroup", &Self::uiGroup).Field("jackpotTrophyUI", &Self::jackpotTrophyUI);
  t.Field("tournamentJackpotLabel", &Self::tournamentJackpotLabel);
  // Ties the notice observed in OnCreated to SetupUI.
  t.Call(kRefreshTournamentJackpotUI, &Self::SetupUI);
  t.Call("OpenTournJackpotPopup", &Self::OpenTournJackpotPopup);
}

void TournamentJackpotUI::OnCreated() {
  NotificationCenter::AddObserver(this, kRefreshTournamentJackpotUI);
}

void TournamentJackpotUI::SetupUI() {
  using Handler = UIBYOCTournamentHandler;
  const TournamentRef tourney = Handler::currentTornament();
  const bool takesPart =
      tourney && Handler::Instance()->status != Handler::TournamentStatus::hidden;
  const auto* streak = takesPart ? BYOCTourneyJackpot::get(tourney->name) : nullptr;
  // A lost streak is hidden here even while the pop-up still offers to buy it back.
  Show(streak && streak->winStreak > 0 && !streak->jackpotLost);
  // Also guards the pointer: Show has just set the group from a condition that needs a streak, so
  // past this line streak is not null.
  if (!uiGroup->IsOn()) return;
  tournamentJackpotLabel->SetText(TournamentTexts::Coins(streak->Amount()));
  for (int i = 0; i < std::ssize(jackpotTrophyUI); ++i) {
    if (i < streak->winStreak)
      jackpotTrophyUI[i]->SetAchievedUI(0, true);
    else
      jackpotTrophyUI[i]->SetBlankUI();
  }
}

// The progressive jackpot comes up by itself, too, and the side's places fold and unfold.
void TournamentJackpotUI::UpdateLogic() {
  if (uiGroup->IsOn()) SetupUI();
}

// True if the object or any ancestor has a panel with no alpha left; the climb ends at the object
// without a parent.
static bool IsFoldedAway(const Object* object) {
  const Panel* panel = object->Get<Panel>();
  return (panel && panel->Alpha() <= 0) || (object->Parent() && IsFoldedAway(object->Parent()));
}

void TournamentJackpotUI::Show(bool shown) {
  // Must run before the group is switched, as it asks whether the group was on. Shown and
  // unfolded, the streak hides the progressive jackpot; shown but folded away, it lets it back.
  // Going from on to off restores it, and staying off leaves it alone.
  if (shown || uiGroup->IsOn()) UIJackpot::ShowAll(!shown || IsFoldedAway(Owner()));
  uiGroup->SetActive(shown);
}

void TournamentJackpotUI::OpenTournJackpotPopup() {
  TournamentJackpotPopUp::ShowProgress(UIBYOCTournamentHandler::currentTornament());
}

// --- a trophy

REGISTER_COMPONENT(TournamentJackpotTrophyUI, Component)
void TournamentJackpotTrophyUI::Describe(ClassTable<TournamentJackpotTrophyUI>& t) {
  using Self = TournamentJackpotTrophyUI;
  t.Field("positionLabel", &Self::positionLabel).Field("trophySprite", &Self::trophySprite);
  t.Field("tickGroup", &Self::tickGroup).Field("crossGroup", &Self::crossGroup);
}

void TournamentJackpotTrophyUI::SetAchievedUI(int position, bool achieved) {
  Show(TournamentTexts::Place(position), achieved, !achieved);
}

void TournamentJackpotTrophyUI::SetBlankUI() { Show("", false, false); }

void TournamentJackpotTrophyUI::Show(const std::string& place, bool ticked, bool crossed) {
  if (positionLabel) positionLabel->SetText(place);
  tickGroup->SetActive(ticked);
  if (crossGroup) crossGroup->SetActive(crossed);
  // Only a miss is dimmed, to half brightness. Blank and ticked trophies keep full colour and
  // differ by the tick.
  const float light = crossed ? 0.5f : 1;
  trophySprite->colour = {light, light, light, 1};
}

#include "game/tournaments/machine/GlobalTournamentStatsUI.h"

#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFront.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/tournaments/machine/TournamentLeavePopUps.h"
#include "game/tournaments/machine/TournamentTexts.h"
#include "game/tournaments/machine/UIBYOCTournamentHandler.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

REGISTER_COMPONENT(GlobalTournamentStatsUI, FrameSkipper)
void GlobalTournamentStatsUI::Describe(ClassTable<GlobalTournamentStatsUI>& t) {
  using Self = GlobalTournamentStatsUI;
  t.Field("hudTweenPos", &Self::hudTweenPos).Field("nameLabel", &Self::nameLabel);
  t.Field("placeLabel", &Self::placeLabel).Field("timeLabel", &Self::timeLabel);
  t.Field("prizePoolLabel", &Self::prizePoolLabel).Field("payoutLabel", &Self::payoutLabel);
  t.Field("poolOrPayout", &Self::poolOrPayout).Field("timeSlider", &Self::timeSlider);
  t.Field("dropDownMenu", &Self::dropDownMenu).Field("prizesList", &Self::prizesList);
  t.Field("moneyTooltip", &Self::moneyTooltip).Field("movingUpTooltip", &Self::movingUpTooltip);
  t.Field("colliderTournament", &Self::colliderTournament);
  t.Field("newTournamentPopper", &Self::newTournamentPopper);
  t.Field("players", &Self::players).Field("prizeLabels", &Self::prizeLabels);
  t.Call("ToggleDropdownMenu", &Self::ToggleDropdownMenu);
  t.Call("CloseDropdownMenu", &Self::CloseDropdownMenu);
  t.Call("TogglePrizesListMenu", &Self::TogglePrizesListMenu);
  t.Call("ClosePrizesListMenu", &Self::ClosePrizesListMenu);
  t.Call("OnLeaveTournament", &Self::OnLeaveTournament);
  t.Call(kTournamentDisable, &Self::OnTournamentDisable);
  t.Call(kTournamentEnable, &Self::OnTournamentEnable);
}

void GlobalTournamentStatsUI::OnCreated() {
  NotificationCenter::AddObserver(this, kTournamentDisable);
  NotificationCenter::AddObserver(this, kTournamentEnable);
}

void GlobalTournamentStatsUI::RefreshUITournament() {
  currentTournament = UIBYOCTournamentHandler::currentTornament();
  if (!currentTournament) return;
  updateUITournament = true;
  // Offline its template is unknown: the bar then begins full.
  updateStatsTime = currentTournament->getSecondsLeft();
  const int duration =
      BYOCTournamentManager::Instance()->GetDurationByName(currentTournament->name);
  tournamentTotalTime = duration > 0 ? duration : std::max(updateStatsTime, 1.0);
  nameLabel->SetText(ToUpper(currentTournament->name));
  currPlayerPos = currentTournament->getPlayerPlace();
  hasShownMoneyTip = false;
  ResetUI();
  UpdateStatsAndPlayers();
  UpdateLogic();
  newTournamentPopper->Play();
}

void GlobalTournamentStatsUI::UpdateLogic() {
  if (!updateUITournament) return;
  const double secondsLeft = currentTournament->getSecondsLeft();
  const TimeSpan left = TimeSpan::Seconds(std::max(secondsLeft, 0.0));
  timeLabel->SetText(Format("{0:00}:{1:00}", {left.Minutes(), left.Seconds()}));
  timeSlider->SetValue(static_cast<float>(left.TotalSeconds() / tournamentTotalTime));
  updateUITournament = secondsLeft > 0;
  if (updateStatsTime - secondsLeft < 2 && updateUITournament) return;
  UpdateStatsAndPlayers();
  updateStatsTime = secondsLeft;
}

void GlobalTournamentStatsUI::UpdateStatsAndPlayers() {
  const BYOCTournament& tourney = *currentTournament;
  const int place = tourney.getPlayerPlace();
  prizePoolLabel->SetText(TournamentTexts::Short(tourney.prize));
  payoutLabel->SetText(TournamentTexts::Short(tourney.getPlayerPayout()));
  placeLabel->SetText(TournamentTexts::Place(place));
  const int upperPlace = std::max(place - 1, 1);
  for (int row = 0; row < std::ssize(players); ++row)
    players[row]->UpdateStats(tourney, upperPlace + row, upperPlace + row == place);
  for (std::size_t i = 0; i < std::min(prizeLabels.size(), std::size(placePrizePoints)); ++i)
    prizeLabels[i]->SetText(TournamentTexts::Coins(tourney.getPayoutAtPlace(placePrizePoints[i])));
  UpdateUIOnPlace();
}

void GlobalTournamentStatsUI::UpdateUIOnPlace() {
  const bool tipsMayShow = !colliderTournament->IsOn() && !dropDownMenu->IsOn();
  const bool isPaid = currentTournament->getPlayerPayout() > 0;
  placeLabel->SetStyle(isPaid ? "tournament-paid" : "tournament-unpaid");
  if (isPaid) {
    const MachineFront* machine = SlotsEngine::Instance()->machine();
    if (!hasShownMoneyTip && !(machine && machine->NextToken() == SpinType::FREESPIN)) {
      hasShownMoneyTip = true;
      moneyTooltip->SetActive(tipsMayShow);
      movingUpTooltip->SetActive(false);
    }
    poolOrPayout->AlternateRepeated();
  } else {
    hasShownMoneyTip = false;
    moneyTooltip->SetActive(false);
    poolOrPayout->StopAndReset();
  }
  const int place = currentTournament->getPlayerPlace();
  if (place < currPlayerPos && !moneyTooltip->IsOn()) {
    movingUpTooltip->SetActive(false);  // it plays from its start
    movingUpTooltip->SetActive(tipsMayShow);
  }
  currPlayerPos = place;
}

void GlobalTournamentStatsUI::ResetUI() {
  CloseDropdownMenu();
  moneyTooltip->SetActive(false);
  movingUpTooltip->SetActive(false);
}

void GlobalTournamentStatsUI::ToggleDropdownMenu() {
  const bool opens = !dropDownMenu->IsOn();
  if (!opens) return CloseDropdownMenu();
  ResetUI();
  WindowStack::Open(dropDownMenu, WindowStack::Through::Nothing);
  UpdateStatsAndPlayers();
}

void GlobalTournamentStatsUI::CloseDropdownMenu() {
  ClosePrizesListMenu();
  dropDownMenu->SetActive(false);
}

void GlobalTournamentStatsUI::OnLeaveTournament() {
  UIBYOCTournamentHandler::Instance()->backToMenuOnLeaving = false;
  CloseDropdownMenu();
  ConnectionlessPopupManager::EnableWindow<TournamentLeavePopUp>(
      UIBYOCTournamentHandler::kPopupPriority, true);
}

void GlobalTournamentStatsUI::OnTournamentDisable() {
  ResetUI();
  hudTweenPos->PlayBackward();
  colliderTournament->SetActive(true);
}

void GlobalTournamentStatsUI::OnTournamentEnable() {
  using Handler = UIBYOCTournamentHandler;
  if (Handler::Instance()->status == Handler::TournamentStatus::hidden) return;
  hudTweenPos->PlayForward();
  colliderTournament->SetActive(false);
}

// --- a row

REGISTER_COMPONENT(GlobalTournamentUIPlayer, Component)
void GlobalTournamentUIPlayer::Describe(ClassTable<GlobalTournamentUIPlayer>& t) {
  using Self = GlobalTournamentUIPlayer;
  t.Field("placeLabel", &Self::placeLabel).Field("nameLabel", &Self::nameLabel);
  t.Field("pointLabel", &Self::pointLabel).Field("avatar", &Self::avatar);
  t.Field("objectsShowPlayer", &Self::objectsShowPlayer);
  t.Field("objectsShowOther", &Self::objectsShowOther);
}

// Any face but the player's own.
static AvatarLook LookOf(const BYOCBot& rival) {
  const int face = rival.botNumber % (AvatarSlotCanvas::kAvatars - 1);
  return {face + (face >= AvatarSlots::MyProfile().AvatarId)};
}

void GlobalTournamentUIPlayer::UpdateStats(const BYOCTournament& tourney, int playerPlace,
                                           bool userPlayer) {
  const BYOCBot* rival = tourney.getBotAtPlace(playerPlace);
  if (playerPlace > tourney.totalPlayers || (!userPlayer && !rival)) return;
  placeLabel->SetText(TournamentTexts::Place(playerPlace));
  placeLabel->SetStyle(userPlayer ? "gold" : "body");
  nameLabel->SetText(userPlayer ? Localization::Get("tournament_you") : rival->Name());
  pointLabel->SetText(TournamentTexts::Short(userPlayer ? tourney.playerScore : rival->score));
  objectsShowPlayer->SetActive(userPlayer);
  objectsShowOther->SetActive(!userPlayer);
  avatar->Setup(userPlayer ? AvatarSlots::MyProfile() : LookOf(*rival));
}

// --- two labels in turn

REGISTER_COMPONENT(TournamentLabelToggle, Component)
void TournamentLabelToggle::Describe(ClassTable<TournamentLabelToggle>& t) {
  t.Field("alternateInterval", &TournamentLabelToggle::alternateInterval);
  t.Field("tweenScales", &TournamentLabelToggle::tweenScales);
}

void TournamentLabelToggle::AlternateRepeated() {
  if (!IsPlaying()) alternating_ = Start(Alternate());
}

Routine TournamentLabelToggle::Alternate() {
  for (bool showMoneyLabel = true;; showMoneyLabel = !showMoneyLabel) {
    co_await Seconds(alternateInterval);
    ToggleDescription(showMoneyLabel);
  }
}

void TournamentLabelToggle::ToggleDescription(bool showMoneyLabel) {
  for (const Ref<Tweener>& tween : tweenScales) {
    if (tween) tween->Play(showMoneyLabel);
  }
}

void TournamentLabelToggle::StopAndReset() {
  if (!IsPlaying()) return;
  Stop(alternating_);
  ToggleDescription(false);
}

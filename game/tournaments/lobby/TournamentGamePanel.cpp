#include "game/tournaments/lobby/TournamentGamePanel.h"

#include <algorithm>
#include <cmath>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/time/GameClock.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/InGameLoadLevel.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/tournaments/machine/TournamentTexts.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/input/Pointer.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/ObjectFind.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(TournamentGamePanel, FrameSkipper)
void TournamentGamePanel::Describe(ClassTable<TournamentGamePanel>& t) {
  using Self = TournamentGamePanel;
  t.Field("tournamentLabel", &Self::tournamentLabel).Field("prizePoolLabel", &Self::prizePoolLabel);
  t.Field("playersLabel", &Self::playersLabel).Field("timeLeftLabel", &Self::timeLeftLabel);
  t.Field("gameGrid", &Self::gameGrid).Field("goldPanel", &Self::goldPanel);
  t.Field("arrowGroup", &Self::arrowGroup).Field("plusButton", &Self::plusButton);
  t.Field("minusButton", &Self::minusButton).Field("gridWidthLimits", &Self::gridWidthLimits);
  t.Field("cup", &Self::cup);
  t.Field("bgWidthLimits", &Self::bgWidthLimits);
  t.Call("PlusButton", &Self::PlusButton).Call("MinusButton", &Self::MinusButton);
}

void TournamentGamePanel::SetUpPanel(const BYOCTournament& tourney) {
  tournamentLabel->SetText(ToUpper(tourney.name));
  cup->SetPicture(TournamentCup(tourney.name));
  prizePoolLabel->SetText(TournamentTexts::Coins(tourney.prize));
  playersLabel->SetText(Str(tourney.totalPlayers));
  timeStamp = tourney.timeEnd;
  SetActiveGameList(tourney.machineList);
  hasInitialized = true;
  CalculateTime();
}

void TournamentGamePanel::SetActiveGameList(std::vector<std::string> machineList) {
  std::erase_if(machineList, [](const std::string& name) {
    return !LevelManager::IsMachineTrulyAvailable(name);
  });
  const auto logos = Owner()->GetAllBelow<LaunchTournamentButton>(Inactive::Include);
  for (std::size_t i = 0; i < logos.size(); ++i) {
    logos[i]->SetActive(i < machineList.size());
    if (i >= machineList.size()) continue;
    logos[i]->setLevel(machineList[i]);
    logos[i]->ToggleVipLocks(isExpanded);
  }
}

void TournamentGamePanel::UpdateLogic() {
  if (hasInitialized && !CalculateTime())
    NotificationCenter::PostNotification(this, kTournamentExpired);
}

bool TournamentGamePanel::CalculateTime() {
  const TimeSpan left = timeStamp - GameClock::UtcNow();
  const bool runs = left >= TimeSpan();
  timeLeftLabel->SetText(
      runs ? Format("{0}:{1:00}:{2:00}", {left.Hours(), left.Minutes(), left.Seconds()})
           : "[ff0000]0:00:00[-]");
  return runs;
}

// --- spreading the machines out

void TournamentGamePanel::MinusButton() {
  SetExpanded(false);
  TweenFloat(false);
}

void TournamentGamePanel::TweenFloat(bool forward) {
  Tween::Kill(this);
  Tween::Value(this, tweenProgress, forward, 1, [this](float at) {
    ScaleGoldPanelUI(at);
  }).OnComplete(this, [this, forward] {
    plusButton->SetActive(!forward);
    minusButton->SetActive(forward);
    SetExpanded(forward);
  });
}

void TournamentGamePanel::ScaleGoldPanelUI(float progress) {
  tweenProgress = progress;
  goldPanel->size.x = std::lerp(bgWidthLimits.x, bgWidthLimits.y, progress);
  arrowGroup->SetPosition(Vec2{goldPanel->size.x, 0});
  gameGrid->cell.x = std::lerp(gridWidthLimits.x, gridWidthLimits.y, progress);
  gameGrid->Owner()->SetPosition(Vec2{gameGrid->cell.x / 2 + 11, 0});
  gameGrid->Arrange();
  for (auto* logo : Owner()->GetAllBelow<LaunchTournamentButton>(Inactive::Include))
    logo->SetWidth(gameGrid->cell.x - 6);
}

void TournamentGamePanel::SetExpanded(bool expanded) {
  isExpanded = expanded;
  for (auto* logo : Owner()->GetAllBelow<LaunchTournamentButton>()) logo->ToggleVipLocks(expanded);
}

void TournamentGamePanel::LaunchMachine(const std::string& machineName) {
  if (!LevelManager::Instance()) {
    return Log::Warning(
        "Cannot switch machines when starting the game scene in editor, start from the main menu "
        "first");
  }
  if (auto* lobby = MachineStateManager_03::Instance())
    return lobby->LaunchBYOCMachine(machineName);
  Owner()->GetAbove<WindowFrame>()->Close();
  InGameLoadLevel::LoadNewMachineFromMachine(machineName);
}

// --- a logo

REGISTER_COMPONENT(LaunchTournamentButton, Component)
void LaunchTournamentButton::Describe(ClassTable<LaunchTournamentButton>& t) {
  using Self = LaunchTournamentButton;
  t.Field("gameTexture", &Self::gameTexture).Field("shadowTexture", &Self::shadowTexture);
  t.Field("vipLabel", &Self::vipLabel).Field("logoHeight", &Self::logoHeight);
  t.Field("face", &Self::face);
  t.Call("OnPress", &Self::OnPress).Call("OnDrag", &Self::OnDrag).Call("OnClick", &Self::OnClick);
}

void LaunchTournamentButton::setLevel(const std::string& machine) {
  if (machine == machineName) return;
  machineName = machine;
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine);
  gameTexture->SetPicture(level->gameLogo);
  face->SetPicture(level->Picture("hero"));
  SetWidth(Get<Sprite>()->size.x);
}

void LaunchTournamentButton::SetWidth(float width) {
  Get<Sprite>()->size.x = width;
  const Vec2 natural = gameTexture->NaturalSize();
  if (natural.x > 0 && natural.y > 0)
    gameTexture->size = natural * std::min((width - 12) / natural.x, logoHeight / natural.y);
}

bool LaunchTournamentButton::isUnlockedVipMachine() const {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machineName);
  return level &&
         (VipHandler::GetVIPLevel() >= level->vipReqLevel ||
          std::ranges::count(Player::Instance().properties.vip_unlocked_machines, machineName) > 0);
}

void LaunchTournamentButton::ToggleVipLocks(bool state) {
  const bool locked = state && !isUnlockedVipMachine();
  vipLabel->SetActive(locked);
  shadowTexture->SetActive(!locked);
  gameTexture->SetAlpha(locked ? 0.75f : 1);
}

void LaunchTournamentButton::OnPress(bool isPressed) {
  if (isPressed) draggedAmountSincePressed = {};
}

void LaunchTournamentButton::OnDrag(Vec2 delta) {
  draggedAmountSincePressed = draggedAmountSincePressed + delta;
  Pointer::PassOn();  // a small slip is still a tap
}

void LaunchTournamentButton::OnClick() {
  const Vec2 dragged = draggedAmountSincePressed;
  if (std::hypot(dragged.x, dragged.y) <= accidentalDragMagnitude && isUnlockedVipMachine())
    Owner()->GetAbove<TournamentGamePanel>()->LaunchMachine(machineName);
}

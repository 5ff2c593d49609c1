#include "game/goals/adventure/screens/MapPopups.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "game/goals/adventure/screens/AdventureModeMap.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/content/MachineLoader.h"
#include "game/net/LoadRemoteAsset.h"
#include "game/player/Game.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(MapMachineButton, Component)
REGISTER_COMPONENT(MapMachinesPopup, Component)
REGISTER_COMPONENT(ChallengeRewardPopup, Component)
REGISTER_COMPONENT(AdventureModeCompletePopup, Component)

// --- a machine to choose

void MapMachineButton::Describe(ClassTable<MapMachineButton>& t) {
  using Self = MapMachineButton;
  t.Field("button", &Self::button).Field("taskTypeGO", &Self::taskTypeGO);
  t.Field("machineLogo", &Self::machineLogo).Field("scenery", &Self::scenery);
  t.Field("progress", &Self::progress).Call("OnClickMachine", &Self::OnClickMachine);
  t.Call(kAssetLoadingProgress, &Self::AssetLoadingProgress);
}

void MapMachineButton::OnCreated() { NotificationCenter::AddObserver(this, kAssetLoadingProgress); }

void MapMachineButton::LoadMachine(const AdventureChallenge::AdventureMachine& task) {
  machine = task;
  isDownloadingMachine = MachineLoader::IsLoading(task.name);
  Refresh();
}

void MapMachineButton::Refresh() {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine.name, true);
  button->SetUsable(level && !isDownloadingMachine && !IsBarredByFreeTime());
  if (!level) {
    Log::Error("MapMachineButton: Machine not found");
    return button->SetText("NOT FOUND");
  }
  const bool isHere = LevelManager::IsArtHere(*level);
  button->SetText(isDownloadingMachine ? Localization::Localize("loading_upper")
                  : isHere             ? Localization::Localize("play")
                                       : Localization::Localize("download_upper"));
  machineLogo->SetPicture(isHere ? level->gameLogo : "");
  scenery->SetPicture(isHere ? level->Picture("background-poster") : "");
  taskTypeGO->Show(machine);
  progress->SetActive(machine.progression > 0);
  progress->Get<ProgressBar>()->Jump(
      AdventureModeManager::Instance()->GetProgression(machine.name).ToFloat());
}

// Free time that was begun on one machine can only go on there.
bool MapMachineButton::IsBarredByFreeTime() const {
  AdventureModeManager* adventure = AdventureModeManager::Instance();
  const AdventureChallenge* challenge = adventure->currentChallenge();
  if (!challenge || challenge->subType != AdventureSubType::SOURCE) return false;
  const std::string last = adventure->LastPlayedMachineInfo();
  const std::string here = Str(challenge->challengeId, " ");
  return last.starts_with(here) && last != here + machine.name &&
         challenge->HasMachine(last.substr(here.size()));
}

void MapMachineButton::AssetLoadingProgress(const Notification& notice) {
  if (!isDownloadingMachine || notice.data.Get<std::string>("machineName") != machine.name) return;
  isDownloadingMachine = !notice.data.Has("error") && !notice.data.Has("completed");
  Refresh();
}

void MapMachineButton::OnClickMachine() {
  AdventureModeManager* adventure = AdventureModeManager::Instance();
  if (AdventureModeManager::MachineRunning()) return;  // on the way already
  adventure->SetLastPlayedMachine(machine.name);
  if (LevelManager::IsArtHere(*LevelManager::getLevelDefinition(machine.name))) {
    return adventure->LoadChallengeMachine(machine.name);
  }
  isDownloadingMachine = true;
  Refresh();
  MachineLoader::LoadMachineBundle(machine.name);
}

void MapMachinesPopup::Describe(ClassTable<MapMachinesPopup>& t) {
  t.Field("machineButtons", &MapMachinesPopup::machineButtons);
  t.Field("cellWidth", &MapMachinesPopup::cellWidth);
}

void MapMachinesPopup::LoadChallenge(const AdventureChallenge& challenge) {
  const std::size_t count = std::min(challenge.machines.size(), machineButtons.size());
  for (std::size_t i = 0; i < machineButtons.size(); ++i) {
    Object* card = machineButtons[i]->Owner();
    card->SetActive(i < count);
    card->SetPosition(Vec2{cellWidth * (i - (count - 1) / 2.f), card->Position().y});
    if (i < count) machineButtons[i]->LoadMachine(challenge.machines[i]);
  }
  constexpr float kRim = 70;
  Get<Sprite>()->size.x = cellWidth * std::max<std::size_t>(count, 2) + 2 * kRim;
  auto* frame = Get<WindowFrame>();
  frame->SetTitle(Format(Localization::Localize("adventure_title_" + EnumName(challenge.type)),
                         {challenge.challengeId}));
  frame->Write("Lead", Localization::Localize(count > 1 ? "adventure_pick" : "adventure_single"));
  frame->Write("Prize",
               Format(Localization::Localize("adventure_prize"),
                      {FormatNumber(challenge.RewardAmountChallenge(), Game::numberFormatInt)}));
}

// --- the reward

void ChallengeRewardPopup::Describe(ClassTable<ChallengeRewardPopup>& t) {
  using Self = ChallengeRewardPopup;
  t.Field("map", &Self::map).Field("collectButton", &Self::collectButton);
  t.Field("charParentGO", &Self::charParentGO).Call("CloseCollectPopup", &Self::CloseCollectPopup);
  t.Call("OnCollectButton", &Self::OnCollectButton).Call("OnBackKey", &Self::OnCollectButton);
}

void ChallengeRewardPopup::OnEnabled() {
  AdventureModeManager* adventure = AdventureModeManager::Instance();
  if (!adventure || !adventure->currentChallenge()) return;
  collectButton->SetUsable(true);
  Get<WindowFrame>()->SetAmount(adventure->currentChallenge()->RewardAmountChallenge());
  ShowAdventureCharacter(charParentGO);
}

void ChallengeRewardPopup::OnCollectButton() {
  constexpr float kCoinsHaveLanded = 3.5f;
  if (!collectButton->IsUsable()) return;
  collectButton->SetUsable(false);
  Get<WindowFrame>()->FlyCoins();
  AdventureModeManager::Instance()->CollectReward();
  CallLater("CloseCollectPopup", kCoinsHaveLanded);
}

void ChallengeRewardPopup::CloseCollectPopup() {
  NotificationCenter::PostNotification(this, kChallengeCompleted);
  SetActive(false);
  if (AdventureModeManager::Instance()->AllChallengesCompleted()) map->ShowCompletePopup();
}

// --- the end

void AdventureModeCompletePopup::OnEnabled() {
  auto* frame = Get<WindowFrame>();
  frame->SetText(Format(Localization::Localize("adventure_complete_text"), {"Fantasy"}));
  frame->SetChoices({{Localization::Localize("adventure_main_menu"), AdventureModeMap::Leave}});
}

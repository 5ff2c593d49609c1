#include "game/lobby/row/MachineStateManager_03.h"

#include <algorithm>
#include <tuple>

#include "core/Text.h"
#include "game/app/ServiceSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/player/Game.h"
#include "game/player/Neighbours.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(MachineStateManager_03, Component)
void MachineStateManager_03::Describe(ClassTable<MachineStateManager_03>& t) {
  t.Field("sliderController", &MachineStateManager_03::sliderController)
      .Field("machineDisplayTemplate", &MachineStateManager_03::machineDisplayTemplate)
      .Call("OnCheckMachineButtonStates", &MachineStateManager_03::OnCheckMachineButtonStates)
      .Call("AssetLoadingProgress", &MachineStateManager_03::AssetLoadingProgress)
      .Call("OnNoConnectionPopupEvent", &MachineStateManager_03::OnNoConnectionPopupEvent);
}

static constexpr int kBatch = 3;  // machines a frame

void MachineStateManager_03::InitSceneSingleton() {
  StaticSceneLoadProgress::AddInitComponent(this);
  NotificationCenter::AddObserver(this, "AssetLoadingProgress");
  NotificationCenter::AddObserver(this, "OnNoConnectionPopupEvent");
  Start(PopulateMachineButtons());
}

void MachineStateManager_03::OnAppFocus(bool focused) {
  if (focused && !ServiceSlots::InPurchaseIntent() && !ServiceSlots::ShowingVideoOrInterstitial()) {
    OnCheckMachineButtonStates();
  }
}

Routine MachineStateManager_03::PopulateMachineButtons() {
  co_await NextFrame();
  Object* row = sliderController->Row();
  row->SetActive(false);
  int made = 0;
  std::vector<std::string> pictures{"lobby/hall", "lobby/frame"};
  for (const LevelDefinition* level : LevelManager::Instance()->VisibleLevels()) {
    if (machineButtons_.contains(level->levelName)) continue;
    Object* object = Template::Make(machineDisplayTemplate, row);
    auto* display = object ? object->Get<MachineDisplayRoot_03>() : nullptr;
    if (!display) continue;
    display->SetMachineName(level->levelName);
    pictures.push_back(TransitionUI::SceneryOf(level->levelName) + "-poster");
    pictures.push_back("lobby/" + level->levelName);
    machineButtons_[level->levelName] = display;
    if (++made % kBatch == 0) co_await NextFrame();
  }
  // On the first start all of them must be drawn: beside the loading screen, which moves on.
  Art::PrepareLater(pictures);
  if (AutoDownload()) {
    for (const auto& [name, version] : LevelManager::Instance()->MachinesToDownload()) {
      if (!DownloadSlots::MachineLoaded(name, version)) DownloadSlots::LoadMachine(name);
    }
  }
  NotificationCenter::PostNotification(this, "OnMachinesCreated");
  co_await CheckMachineStates();
  auto drawn = [] { return Art::Waiting() == 0; };
  if (Scenes::Find<MainSceneLoaderWindow>()) co_await Until(drawn);
  allowMachineLaunching_ = true;
  row->SetActive(true);
  LobbySlots::AddFeatureButtons(row);
  sliderController->Arrange([this](const Object* a, const Object* b) { return GoesBefore(a, b); });
  Start(CenterOnMachine());
  NotificationCenter::PostNotification(this, "OnMachinesRepositioned");
  finishedPopulating_ = true;
  NotificationCenter::PostNotification(this, "OnCarouselReady");
}

// --- how machines stand

MachineButtonState MachineStateManager_03::StateOf(const LevelDefinition& level) {
  using enum MachineButtonState;
  const std::string& name = level.levelName;
  if (LevelManager::isMachineComingsoon(&level)) return comingSoon;
  if (LevelManager::isMachineNew(&level)) return newmachine;
  if (LobbySlots::HasReleaseEvent(name)) return limitedTimeEventAvailable;
  if (LobbySlots::IsAdventureLocked(name)) return adventureLocked;
  if (LobbySlots::IsAdventureMachine(name)) return adventureUnlocked;
  if (LobbySlots::HasLeagueEvent(name)) return leagueEventActive;
  if (LobbySlots::IsLeagueHighlighted(name)) return leagueExclusiveHighlighted;
  if (LobbySlots::IsLeagueExclusive(name)) return leagueExclusiveNormal;
  if (level.vipReqLevel >= 1) {
    return LevelManager::IsVipLocked(level) ? lockedVipLevel : vipLevelAvailable;
  }
  return Player::Instance().level() < level.unlockLevel ? lockedLevel : available;
}

void MachineStateManager_03::OnCheckMachineButtonStates() {
  if (finishedPopulating_) Start(CheckMachineStates());  // the first pass comes by itself
}

Routine MachineStateManager_03::CheckMachineStates() {
  bool changed = false;
  int checked = 0;
  auto machines = machineButtons_;
  for (const auto& [name, display] : machines) {
    if (display && CheckMachineState(display)) changed = true;
    if (++checked % kBatch == 0) co_await NextFrame();
  }
  if (changed) sliderController->RefreshSlider();
}

bool MachineStateManager_03::CheckMachineState(MachineDisplayRoot_03* display) {
  const LevelDefinition* level = display->Level();
  if (!level) return false;
  MachineButtonState state = StateOf(*level);
  bool missing =
      level->downloadOnly && !DownloadSlots::MachineLoaded(level->levelName, level->bundleVersion);
  bool downloading = display->downloading && missing;
  bool awaiting = missing && !downloading;
  auto now = std::tuple(state, downloading, awaiting);
  if (now == std::tuple(display->currentState, display->downloading, display->awaitingDownload)) {
    return false;
  }
  std::tie(display->downloading, display->awaitingDownload) = std::tuple(downloading, awaiting);
  display->updateButtonDisplay(state);
  // Its own button in the lobby opens this one.
  display->SetActive(state != MachineButtonState::limitedTimeEventUnavailable &&
                     level->levelName != "GildmoorJackpot");
  return true;
}

MachineDisplayRoot_03* MachineStateManager_03::GetAMachineForLevel(std::string_view machine) const {
  auto found = machineButtons_.find(machine);
  return found == machineButtons_.end() ? nullptr : found->second.Get();
}

// Buttons of features first, by name; then machines by state, favourites, and place in the
// catalogue.
bool MachineStateManager_03::GoesBefore(const Object* a, const Object* b) const {
  auto key = [](const Object* object) {
    const auto* display = object->Get<MachineDisplayRoot_03>();
    if (!display) return std::tuple(-1, false, 0, object->Name());
    using enum MachineButtonState;
    MachineButtonState state = display->currentState;
    bool highlight = state != leagueEventActive || LobbySlots::LeagueEventMachineHighlight();
    if (state == lockedVipLevel || state > available || !highlight) state = available;
    const auto& favourites = Player::Instance().properties.favorite_machines;
    bool favourite = std::count(favourites.begin(), favourites.end(), display->machineName);
    return std::tuple(static_cast<int>(state), !favourite,
                      LevelManager::Instance()->IndexOfMachineWithName(display->machineName),
                      std::string());
  };
  return key(a) < key(b);
}

Routine MachineStateManager_03::CenterOnMachine() {
  co_await Seconds(0.2f);
  if (std::string wanted = std::exchange(machineCenterOverride_, ""); !wanted.empty()) {
    for (Object* child : sliderController->Row()->Children()) {
      if (Contains(child->Name(), wanted)) co_return sliderController->centerOnMachine(child);
    }
    co_return;
  }
  constexpr double kRecently = 48;  // hours
  bool recently =
      (DateTimeCheat::UtcNow() - LevelManager::lastLevelPlayedDate()).TotalHours() <= kRecently;
  if (!recently || Player::Instance().experience() == 0 ||
      LobbySlots::LeagueEventMachineHighlight()) {
    co_return sliderController->setToLeftmostMachine();
  }
  MachineDisplayRoot_03* display = GetAMachineForLevel(LevelManager::currentLevelName());
  if (display) sliderController->centerOnMachine(display->Owner());
}

// --- downloads

bool MachineStateManager_03::AutoDownload() { return !AppConfigs::Get().appConfig.isCanopex; }

void MachineStateManager_03::DownloadMachineByName(const std::string& machine) {
  MachineDisplayRoot_03* display = GetAMachineForLevel(machine);
  if (!display || display->downloading) return;
  display->downloading = true;
  display->SetDownloadProgress(0);
  display->Refresh();
  DownloadSlots::LoadMachine(machine);
}

void MachineStateManager_03::NotifyMachineDownloaded(const std::string& machine) {
  if (LevelManager::Instance()->EasyMachines().contains(machine)) OnCheckMachineButtonStates();
}

void MachineStateManager_03::AssetLoadingProgress(const Notification& notice) {
  MachineDisplayRoot_03* display = GetAMachineForLevel(notice.data.Get<std::string>("machineName"));
  if (!display) return;
  if (notice.data.Has("error") && display->downloading) {
    display->downloading = false;
    display->awaitingDownload = true;
    display->Refresh();
  } else if (notice.data.Has("completed")) {
    if (!AutoDownload()) {
      TrackerManager::track(
          Events::MACHINE_MANUAL_DLOAD,
          Json::MakeMap({{"Machine Name", display->machineName},
                         {"Math Type", EnumName(display->Level()->machineType)}}));
    }
  } else if (notice.data.Has("progress")) {
    display->SetDownloadProgress(notice.data.Get<float>("progress"));
  }
}

void MachineStateManager_03::OnNoConnectionPopupEvent(const Notification& notice) {
  constexpr int kTryAgain = 1;
  std::string origin = notice.data.Get<std::string>("origin");
  std::size_t colon = origin.find(':');
  if (origin.starts_with("machine") && colon != origin.npos &&
      notice.data.Get<int>("event") == kTryAgain) {
    DownloadMachineByName(origin.substr(colon + 1));
  }
}

// --- the way into a machine

void MachineStateManager_03::ClickAMachine(const std::string& machine) {
  if (levelIsLoading_ || !allowMachineLaunching_ || !MachineExists(machine)) return;
  levelIsLoading_ = true;
  Start(LaunchLevel(machine));
}

Routine MachineStateManager_03::LaunchLevel(std::string machine) {
  co_await NextFrame();
  LevelManager* catalogue = LevelManager::Instance();
  if (!catalogue->SetCurrentLevel(machine, true)) {
    levelIsLoading_ = false;
    co_return;
  }
  co_await NextFrame();
  catalogue->StartTransitionToLevel();
  LobbySlots::MachineLaunched(machine);
  NotificationCenter::PostNotification(nullptr, "OnLevelLoadingSoon");
  if (GameFeatureLocker* features = FeatureLocker::GameFeatures()) {
    features->UnlockFeature(GameFeature::PROGRESSIVE_JACKPOT);
  }
}

void MachineStateManager_03::LaunchTournamentSlot(const std::string& machine,
                                                  const Decimal& price) {
  if (levelIsLoading_ || !MachineExists(machine) || Player::Instance().credits() < price) return;
  ClickAMachine(machine);
  if (!levelIsLoading_) return;
  PlayerScore::RemoveCredits(price);
  TrackerManager::track(Str(Events::TOURNAMENT_SPEND, " ", price.Truncate()), "Amount", price);
  Game::tournamentMode = Game::wasPlayingTournamentMode = true;
}

bool MachineStateManager_03::LaunchMachineFromAnyScene(const std::string& machine) {
  constexpr const char* kOverlay = "MachineStateManager_03(blocking)";
  constexpr float kDelay = 1.5f;
  LevelManager* catalogue = LevelManager::Instance();
  SlotsEngine* engine = SlotsEngine::Instance();
  engine->AddOverlay(kOverlay);  // goes when the engine has the next machine
  if (!catalogue->SetCurrentLevel(machine, true)) {
    engine->RemoveOverlay(kOverlay);
    return false;
  }
  catalogue->StartTransitionToLevel(kDelay);
  LobbySlots::MachineLaunched(machine);
  NotificationCenter::PostNotification(nullptr, "OnLevelLoadingSoon", {{"machine", machine}});
  return true;
}

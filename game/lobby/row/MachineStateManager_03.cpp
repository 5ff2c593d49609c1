/*
 * Builds the lobby's row of machine displays over several frames, then keeps their states, order
 * and download marks current. InitSceneSingleton starts the population routine, which fills
 * machineButtons_, checks states, sorts and centres the row, and then opens the gate for taps.
 * Notices and a return of focus lead to OnCheckMachineButtonStates, which holds a request back
 * until population is done. Downloads are started here and report back through
 * AssetLoadingProgress. Launches from the lobby share one routine and one busy flag; the static
 * launch uses neither.
 */
#include "game/lobby/row/MachineStateManager_03.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/InterstitialAdsManager.h"
#include "game/app/ServiceSlots.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/app/time/GameClock.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/lobby/content/MachineLoader.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/net/LoadRemoteAsset.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/cameras/CameraManager.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(MachineStateManager_03, Component)
void MachineStateManager_03::Describe(ClassTable<MachineStateManager_03>& t) {
  // Observers are added by notice name alone, so each name observed in InitSceneSingleton needs
  // its entry here to reach a method.
  t.Field("sliderController", &MachineStateManager_03::sliderController)
      .Field("machineDisplayTemplate", &MachineStateManager_03::machineDisplayTemplate)
      .Call("OnCheckMachineButtonStates", &MachineStateManager_03::OnCheckMachineButtonStates)
      .Call(kLeagueEventUpdate, &MachineStateManager_03::OnCheckMachineButtonStates)
      .Call(kTrustingServerData, &MachineStateManager_03::OnCheckMachineButtonStates)
      .Call(kLevelUp, &MachineStateManager_03::OnCheckMachineButtonStates)
      .Call(kAssetLoadingProgress, &MachineStateManager_03::AssetLoadingProgress)
      .Call(kNoConnectionPopupEvent, &MachineStateManager_03::OnNoConnectionPopupEvent);
}

static constexpr int kBatch = 50;  // machines a frame

void MachineStateManager_03::InitSceneSingleton() {
  // The loader asks IsComplete, which turns true when PopulateMachineButtons sets
  // finishedPopulating_.
  StaticSceneLoadProgress::AddInitComponent(this);
  NotificationCenter::AddObserver(this, kAssetLoadingProgress);
  NotificationCenter::AddObserver(this, kNoConnectionPopupEvent);
  NotificationCenter::AddObserver(this, kLeagueEventUpdate);   // it may come late
  NotificationCenter::AddObserver(this, kTrustingServerData);  // another level opens others
  NotificationCenter::AddObserver(this, kLevelUp);
  Start(PopulateMachineButtons());
}

void MachineStateManager_03::OnAppFocus(bool focused) {
  // Events may have begun or ended while the app was away, so states are worked out afresh.
  if (focused && !ServiceSlots::InPurchaseIntent() &&
      !InterstitialAdsManager::ShowingVideoOrInterstitial) {
    OnCheckMachineButtonStates();
  }
}

Routine MachineStateManager_03::PopulateMachineButtons() {
  co_await NextFrame();
  int made = 0;
  for (const LevelDefinition* level :
       LevelManager::Levels(LevelManager::Instance()->VisibleLevels())) {
    // A name that already has a display is passed over, so a level listed twice still gets one
    // card.
    if (machineButtons_.contains(level->levelName)) continue;
    Object* object = Template::Make(machineDisplayTemplate, sliderController->Row());
    auto* display = object ? object->Get<MachineDisplayRoot_03>() : nullptr;
    if (!display) continue;
    display->SetMachineName(level->levelName);
    machineButtons_[level->levelName] = display;
    // Pauses after the 50th, 100th and so on; levels that were passed over don't count.
    if (++made % kBatch == 0) co_await NextFrame();
  }
  // Needs the displays in the map: those being fetched are marked as downloading, and the state
  // check below keeps that mark while the art is missing.
  if (AutoDownload()) QACK_DownloadMachines();
  NotificationCenter::PostNotification(this, kMachinesCreated);
  // Must end before Arrange, because GoesBefore sorts by the currentState that this brings up to
  // date.
  co_await CheckMachineStates();

  sliderController->HandleMachinesPopulated();
  sliderController->Arrange([this](const Object* a, const Object* b) { return GoesBefore(a, b); });
  // Comes after Arrange, since FindCenter may choose by place in the row.
  sliderController->JumpTo(FindCenter());  // no long ride past dozens of posters
  // On the first start they must be drawn: beside the loading screen, which moves on.
  Art::PrepareLater({"lobby/hall", "lobby/frame"});
  // A reach of 0 limits this to posters that touch the screen; OnFrame asks for the neighbours
  // later.
  PrepareArt(0);
  auto drawn = [] { return Art::Waiting() == 0; };
  if (Scenes::Find<MainSceneLoaderWindow>()) co_await Until(drawn);

  allowMachineLaunching_ = true;
  // Centres once more, now with a short wait, so that a wish made since the jump still counts.
  RunCenterOnMachine();
  NotificationCenter::PostNotification(this, kMachinesRepositioned);
  // Set before the held-back request is served, or OnCheckMachineButtonStates would just raise its
  // flag again.
  finishedPopulating_ = true;
  if (std::exchange(updateRequestedWhilePopulating_, false)) OnCheckMachineButtonStates();
  NotificationCenter::PostNotification(this, kCarouselReady);
}

// The next page on either side is drawn before the player turns to it.
void MachineStateManager_03::OnFrame() {
  // While pictures are still waiting nothing more is asked for, so the queue can't grow from frame
  // to frame.
  if (finishedPopulating_ && Art::Waiting() == 0) PrepareArt(SceneView::Visible().width);
}

void MachineStateManager_03::PrepareArt(float reach) {
  constexpr float kHalfAPoster = 200;
  // Measured from the middle of the view. With a width of 1000, reach 0 gives 500 + 200 = 700, and
  // a reach of one screen gives 1700.
  float farthest = SceneView::Visible().width / 2 + kHalfAPoster + reach;
  for (const auto& [name, display] : machineButtons_) {
    if (!display || std::abs(display->Owner()->WorldPosition().x) > farthest) continue;
    const LevelDefinition* level = display->Level();
    // The insert stands last for a reason: a machine whose art hasn't arrived isn't marked as
    // prepared, so a later frame tries it again.
    if (!level || !LevelManager::IsArtHere(*level) || !prepared_.insert(name).second) continue;
    for (const std::string& picture :
         {level->Picture("background-poster"), level->Picture("hero"), level->gameLogo}) {
      if (LevelAtlasLoader::HasPicture(picture)) Art::PrepareLater({picture});
    }
  }
}

// --- how machines stand

MachineButtonState MachineStateManager_03::StateOf(const LevelDefinition& level) {
  using enum MachineButtonState;
  // The first match wins, so the order is the priority: a new machine with a league event counts
  // as new, and a league event hides a VIP or level lock.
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
  // Reached only without a VIP requirement; for a VIP machine unlockLevel plays no part in the
  // state.
  return Player::Instance().level() < level.unlockLevel ? lockedLevel : available;
}

void MachineStateManager_03::OnCheckMachineButtonStates() {
  // However many requests come during population, they leave one flag and lead to one check at its
  // end.
  if (finishedPopulating_)
    Start(CheckMachineStates());
  else
    updateRequestedWhilePopulating_ = true;
}

Routine MachineStateManager_03::CheckMachineStates() {
  bool changed = false;
  int checked = 0;
  // A copy, because RemoveMachine may run while this routine waits for a frame and could erase the
  // very entry the loop stands on.
  auto machines = machineButtons_;
  for (const auto& [name, display] : machines) {
    if (display && CheckMachineState(display)) changed = true;
    if (++checked % kBatch == 0) co_await NextFrame();
  }
  // With nothing changed, the row is neither refreshed nor centred again.
  if (!changed) co_return;
  sliderController->RefreshSlider();
  // The server may send an event's machine to the front after the lobby has opened at it.
  if (opensAt_ == sliderController->draggablePanel->Target()) RunCenterOnMachine();
}

// Works out the state and both download marks, compares them with what the display holds, and
// touches the display only when one of the three differs. CheckMachineStates uses the result to
// decide whether the row needs a refresh.
bool MachineStateManager_03::CheckMachineState(MachineDisplayRoot_03* display) {
  const LevelDefinition* level = display->Level();
  if (!level) return false;
  MachineButtonState state = StateOf(*level);
  bool missing = !LevelManager::IsArtHere(*level);
  // A mark set earlier counts only while the art is missing, so both marks fall once it is here.
  // Missing art that nobody is fetching makes the machine await its download.
  bool downloading =
      missing && (display->downloading || MachineLoader::IsLoading(level->levelName));
  bool awaiting = missing && !downloading;
  auto now = std::tuple(state, downloading, awaiting);
  if (now == std::tuple(display->currentState, display->downloading, display->awaitingDownload)) {
    return false;
  }
  // Written before updateButtonDisplay, since MachineSprite reads downloading from the root to
  // choose its tint.
  std::tie(display->downloading, display->awaitingDownload) = std::tuple(downloading, awaiting);
  display->updateButtonDisplay(state);
  // Its own button in the lobby opens this one.
  display->SetActive(state != MachineButtonState::limitedTimeEventUnavailable &&
                     level->levelName != "GildmoorJackpot");
  return true;
}

// Gives null for a name without a display, which MachineExists relies on. The map's std::less<>
// allows the lookup by string_view without building a string.
MachineDisplayRoot_03* MachineStateManager_03::GetAMachineForLevel(std::string_view machine) const {
  auto found = machineButtons_.find(machine);
  return found == machineButtons_.end() ? nullptr : found->second.Get();
}

void MachineStateManager_03::RemoveMachine(const std::string& machine) {
  // The display is reached through the map, so it is destroyed before its entry is erased. An
  // unknown name changes nothing in the map.
  if (MachineDisplayRoot_03* display = GetAMachineForLevel(machine)) display->Owner()->Destroy();
  machineButtons_.erase(machine);
  sliderController->RefreshSlider();
}

// Cards of features first, by name, but that of a finished adventure last; then machines by state,
// favourites, and place in the catalogue.
bool MachineStateManager_03::GoesBefore(const Object* a, const Object* b) const {
  // Tuples compare from left to right, so a later part counts only when the earlier ones are
  // equal.
  auto key = [](const Object* object) {
    constexpr int kFirst = -1, kLast = 100;
    const auto* display = object->Get<MachineDisplayRoot_03>();
    if (!display) {
      bool isDone = Contains(object->Name(), "1_Adventure") && LobbySlots::IsAdventureFinished();
      // Cards without a display get -1, ahead of the machine states; a finished adventure gets 100
      // and goes behind them. Among equals the name decides.
      return std::tuple(isDone ? kLast : kFirst, false, 0, object->Name());
    }
    using enum MachineButtonState;
    MachineButtonState state = display->currentState;
    bool highlight = state != leagueEventActive || LobbySlots::LeagueEventMachineHighlight();
    // These states earn no place of their own: they sort as plain available machines, by favourite
    // and catalogue place. The display's real state stays as it is.
    if (state == lockedVipLevel || state >= vipLevelAvailable || !highlight) state = available;
    const auto& favourites = Player::Instance().properties.favorite_machines;
    bool favourite = std::count(favourites.begin(), favourites.end(), display->machineName);
    // False sorts before true, hence the negation: of two available machines, a favourite at place
    // 30 comes before another at place 5.
    return std::tuple(static_cast<int>(state), !favourite,
                      LevelManager::Instance()->IndexOfMachineWithName(display->machineName),
                      std::string());
  };
  return key(a) < key(b);
}

// --- where the row stands at first

void MachineStateManager_03::OverrideCenterOnMachine(const std::string& machine) {
  // The later wish replaces the earlier one.
  if (!machineCenterOverride_.empty()) Log::Warning("Machine Centering Override Fighting");
  machineCenterOverride_ = machine;
}

Object* MachineStateManager_03::FindCenter() const {
  std::vector<Object*> row = sliderController->InOrder();
  if (const std::string& wanted = machineCenterOverride_; !wanted.empty()) {
    // A machine's exact name is tried before a part of a card's name.
    if (const MachineDisplayRoot_03* display = GetAMachineForLevel(wanted)) return display->Owner();
    auto named = std::ranges::find_if(
        row, [&](const Object* card) { return Contains(card->Name(), wanted); });
    // Null means something else here: as the wish is still set, CenterOnMachine leaves the row
    // where it is instead of going to the start.
    return named == row.end() ? nullptr : *named;
  }
  constexpr double kRecently = 48;  // hours
  // The limit is inclusive: a game 47 or exactly 48 hours ago is recent, one 49 hours ago isn't.
  bool recently =
      (GameClock::UtcNow() - LevelManager::lastLevelPlayedDate()).TotalHours() <= kRecently;
  if (!recently || Player::Instance().experience() == 0 ||
      LobbySlots::LeagueEventMachineHighlight()) {
    // The second card in the row. A row with fewer than two gives null, and so the start.
    return row.size() > 1 ? row[1] : nullptr;
  }
  const LevelDefinition* last = LevelManager::CurrentLevel();
  if (!last) return nullptr;
  const bool hasCard = MachineTypeDefinition::Get(last->machineType).isVideoJackpot &&
                       LobbySlots::IsVideoJackpotEnabled();
  if (hasCard) return nullptr;  // at the start, in place of a poster
  const MachineDisplayRoot_03* display = GetAMachineForLevel(last->levelName);
  // CheckMachineState may have switched the display off, and the row shouldn't stand at a hidden
  // one.
  return display && display->Owner()->IsOn() ? display->Owner() : nullptr;
}

Routine MachineStateManager_03::CenterOnMachine() {
  // An empty opensAt_ equals no target, so a state check that ends during the waits below doesn't
  // centre the row as well.
  opensAt_.reset();
  co_await Seconds(0.2f);  // for features that have a wish
  if (Object* centre = FindCenter())
    sliderController->centerOnMachine(centre);
  else if (machineCenterOverride_.empty())
    sliderController->setToLeftmostMachine();
  // Cleared only after FindCenter and the test above have read it, so a wish serves once. Leaving
  // opensAt_ empty keeps later state checks from moving the row away from it.
  if (!std::exchange(machineCenterOverride_, {}).empty()) co_return;
  co_await Seconds(0.1f);  // the row sets out meanwhile
  // CheckMachineStates compares this with the current target; once the player has turned the row
  // they differ, and it is left alone.
  opensAt_ = sliderController->draggablePanel->Target();
}

// --- downloads

bool MachineStateManager_03::AutoDownload() { return !AppConfigs::Get().appConfig.isCanopex; }

// A display without a level counts as having no art.
static bool IsArtHere(const MachineDisplayRoot_03& display) {
  const LevelDefinition* level = display.Level();
  return level && LevelManager::IsArtHere(*level);
}

void MachineStateManager_03::DownloadMachineByName(const std::string& machine) {
  MachineDisplayRoot_03* display = GetAMachineForLevel(machine);
  if (!display || display->downloading || IsArtHere(*display)) return;
  // Raised before the load starts, because AssetLoadingProgress heeds an error only while this
  // mark is up.
  display->downloading = true;
  display->SetDownloadProgress(0);
  display->Refresh();
  MachineLoader::LoadMachineBundle(machine);
}

void MachineStateManager_03::QACK_DownloadMachines() {
  for (const auto& [name, version] : LevelManager::Instance()->MachinesToDownload()) {
    if (MachineLoader::MachineLoaded(name, version) || MachineLoader::IsLoading(name)) continue;
    // A machine with a display goes through DownloadMachineByName so that its card shows the
    // progress.
    if (MachineExists(name))
      DownloadMachineByName(name);
    else
      MachineLoader::LoadMachineBundle(name);  // on staff devices also those that aren't listed
  }
}

void MachineStateManager_03::NotifyMachineDownloaded(const std::string& machine) {
  if (LevelManager::Instance()->EasyMachines().contains(machine)) OnCheckMachineButtonStates();
}

void MachineStateManager_03::AssetLoadingProgress(const Notification& notice) {
  MachineDisplayRoot_03* display = GetAMachineForLevel(notice.data.Get<std::string>("machineName"));
  if (!display) return;
  // The error goes first, so a failed download isn't taken for a completed one. The card then
  // returns to awaiting its download and can be asked for again.
  if (notice.data.Has("error") && display->downloading) {
    display->downloading = false;
    display->awaitingDownload = !IsArtHere(*display);
    display->Refresh();
  } else if (notice.data.Has("completed")) {
    // Counts downloads only where the player starts them. The downloading mark stays up here;
    // CheckMachineState drops it once the art is found.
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
    // In "machine:Casino" the colon is at 7, so substr(8) gives "Casino". Only the first colon
    // splits.
    DownloadMachineByName(origin.substr(colon + 1));
  }
}

// --- the way into a machine

void MachineStateManager_03::ClickAMachine(const std::string& machine) {
  // A tap while the gate is shut is dropped, not kept for later.
  if (allowMachineLaunching_ && MachineExists(machine)) RunLaunchLevelSequence(machine);
}

void MachineStateManager_03::LaunchTournamentSlot(const std::string& machine,
                                                  const Decimal& price) {
  if (MachineExists(machine)) Start(Launch(machine, {.fromTournaments = true, .price = price}));
}

void MachineStateManager_03::LaunchBYOCMachine(const std::string& machine) {
  // Without a price nothing is paid and tournament mode isn't entered; the flag just has the lobby
  // uncovered.
  Start(Launch(machine, {.fromTournaments = true, .price = std::nullopt}));
}

static void UncoverLobby() {
  constexpr float kLinger = 0.3f;  // until the curtain is down
  if (auto* lobby = LobbyCameraManager::Instance()) lobby->SetCameraActive(true);
  CameraManager* cameras = CameraManager::Instance();
  if (Object* screen = cameras->CurrentlyActiveGameobject())
    cameras->EnableCamerasExcept(cameras->CurrentlyActiveCamera(), kLinger, screen);
}

static void EnterTournament(const Decimal& price) {
  // Launch has compared the credits with the price before it calls this.
  PlayerScore::RemoveCredits(price);
  TrackerManager::track(Str(Events::TOURNAMENT_SPEND, " ", price.Truncate()), "Amount", price);
  Game::tournamentMode = Game::wasPlayingTournamentMode = true;
  Game::tournamentBuyin = price;
  Game::initTournamentSystem();
}

Routine MachineStateManager_03::Launch(std::string machine, Entry entry) {
  // Raised before the first wait, so a second tap in the same frame ends here. It falls again only
  // on a refusal, since a success leaves the lobby.
  if (std::exchange(levelIsLoading_, true)) co_return;
  co_await NextFrame();
  LevelManager* catalogue = LevelManager::Instance();
  bool canPay = !entry.price || Player::Instance().credits() >= *entry.price;
  // The price is tested first, so a player who can't pay leaves the current level unchanged.
  // Credits equal to the price are enough.
  if (!canPay || !catalogue->SetCurrentLevel(machine, true)) {
    levelIsLoading_ = false;
    co_return;
  }
  co_await NextFrame();
  if (entry.price) EnterTournament(*entry.price);
  if (entry.fromTournaments) UncoverLobby();
  catalogue->StartTransitionToLevel(TransitionUI::kFall);
  LobbySlots::MachineLaunched(machine);
  NotificationCenter::PostNotification(nullptr, kLevelLoadingSoon, std::nullopt);
  if (GameFeatureLocker* features = FeatureLocker::GameFeatures()) {
    features->UnlockFeature(GameFeature::PROGRESSIVE_JACKPOT);
  }
}

bool MachineStateManager_03::LaunchMachineFromAnyScene(const std::string& machine) {
  constexpr const char* kOverlay = "MachineStateManager_03(blocking)";
  constexpr float kDelay = 1.6f;
  LevelManager* catalogue = LevelManager::Instance();
  SlotsEngine* engine = SlotsEngine::Instance();
  engine->AddOverlay(kOverlay);  // goes when the engine has the next machine
  if (!catalogue->SetCurrentLevel(machine, true)) {
    // After a refusal no next machine comes to clear the overlay, so it has to go here.
    engine->RemoveOverlay(kOverlay);
    return false;
  }
  catalogue->StartTransitionToLevel(kDelay);
  LobbySlots::MachineLaunched(machine);
  NotificationCenter::PostNotification(nullptr, kLevelLoadingSoon, machine);
  return true;
}

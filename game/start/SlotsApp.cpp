#include "game/start/SlotsApp.h"

#include "game/app/AppComponent.h"
#include "game/app/bus/FD.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/GameNames.h"
#include "game/app/logs/EngineLogListener.h"
#include "game/app/time/GameClock.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/debug/DebugConsole_Instantiator.h"
#include "game/engine/controller/OwedSpins.h"
#include "game/phone/device/SetLangugeFromOS.h"
#include "game/phone/links/DeeplinkPlugin.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/services/progress/ProgressWindows.h"
#include "game/storage/KnobsModel.h"
#include "game/storage/StorageManager.h"
#include "game/sync/OlderSave.h"
#include "game/sync/ServerHandler.h"
#include "game/sync/ThisServer.h"
#include "game/tracking/Events.h"
#include "game/ui/themes/GameColorTheme.h"
#include "game/ui/windows/BackButtonController.h"
#include "game/ui/windows/Monolith.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(SlotsApp, Component)
void SlotsApp::Describe(ClassTable<SlotsApp>& t) {
  t.Call(kServerResponded, &SlotsApp::OnServerResponded);
}

// A service whose class isn't part of this program is left out.
static constexpr const char* kComponents[] = {
    "PurchasesComponent", "LocalNotificationsComponent", "AdsComponent",
    "DeeplinkComponent",  "SlotsTrackingComponent",      "UpdatePromptComponent",
    "ViralComponent",     "SlotsDailyGoalsComponent"};

void SlotsApp::OnCreated() {
  static Ref<SlotsApp> instance;
  if (instance) {
    Owner()->Destroy();
    return;
  }
  instance = this;
  Owner()->KeepAcrossLoads();
  AppConfigs::Get();  // chooses the variant of the game, which all else goes by
  EngineLogListener::RegisterForLogs();
  SetLangugeFromOS::SetupLanguage();  // the curtain speaks at once
  Player::Initialize();
  OlderSave::GiveToItsServer();
  OlderSave::PayJackpots();
  OwedSpins::Pay();
  ThisServer::TakeUpId();
  StorageManager::initialize(Player::Instance(), {}, {});  // this game has no data but its knobs
  NotificationCenter::AddObserver(this, kServerResponded);
  Monolith::Instance();
  BackButtonController::Instance();
  ChallengeTracker::Instance();
  DebugConsoleShortcuts::AddDebug();
  MakeComponents();
  Start(StartComponents());

  Scenes::OnLoaded().Add(this, [this](const std::string&) {
    if (std::exchange(isFirstSceneLoad_, false)) return;
    ServerHandler::RequestDataFlush();
    StartApp();
  });
}

void SlotsApp::MakeComponents() {
  auto& components = AppComponent::All();
  components.clear();
  for (const char* name : kComponents) {
    const ClassInfo* type = ClassInfo::Find(name);
    if (type) components.emplace_back(static_cast<AppComponent*>(type->make()));
  }
}

Routine SlotsApp::StartComponents() {
  auto& components = AppComponent::All();
  for (std::size_t i = 0; i < components.size(); ++i) {
    if (!components[i]->RunInMainThread()) continue;
    components[i]->initializeOnMainThread();
    for (int frames = 0; frames < 3; ++frames) co_await EndOfFrame();
  }
}

void SlotsApp::OnStart() {
  StartApp();
  ServerHandler::RequestDataFlush();
}

void SlotsApp::StartApp() {
  GameColorTheme::LoadGameColorTheme(EnumName(GlobalGameNames::currentGame));
  SetLangugeFromOS::SetupLanguage();
  Start(DeferredDataReady());
  Start(PingForDeeplink());
}

Routine SlotsApp::PingForDeeplink() {
  co_await Seconds(3);
  DeeplinkPlugin::SendDeferredLinkToAdjust();
}

Routine SlotsApp::DeferredDataReady() {
  for (int frames = 0; frames < kFramesToDataReady; ++frames) co_await EndOfFrame();
  PostDataReady();
  co_await TellPlayer();
}

void SlotsApp::PostDataReady() {
  FD::ApplyFeatures(KnobsModel::getFeatureConfiguration().getData());
  NotificationCenter::PostNotification(nullptr, kDataReady);
}

Routine SlotsApp::TellPlayer() {
  co_await Seconds(0.5f);
  Player::Instance().OnDataReady();
}

void SlotsApp::OnServerResponded() {
  UpdatePlayerEconomy();
  PostDataReady();
  NotificationCenter::PostNotification(nullptr, kServerSync);
  Start(TellPlayer());
  bool later = std::exchange(initialServerCallDone_, true);
  for (const auto& component : AppComponent::All()) {
    if (later)
      component->onServerUpdate();
    else
      component->onInitialServerUpdate();
  }
}

void SlotsApp::UpdatePlayerEconomy() {
  Economy::ReadKnobs();
  int curve = KnobsModel::getLevelCurveEcon();
  if (curve == Economy::LevelCurveEcon()) return;
  Economy::SetLevelCurveEcon(curve);
  Player& player = Player::Instance();
  if (curve == 2 && player.level() != 1) {
    // Levels are further apart now: a gift for those who were on their way.
    player.SetLevel(player.level() + 1);
    player.SetExperience(0);
    player.AddCredits(410000, Events::DO_NOT_TRACK);
  }
  Economy::setLevel(player.level(), true);
}

void SlotsApp::SavePlayer() {
  PlayerProperties::SetLastSeenDateString(GameClock::UtcNow().ToText("yyyy-MM-dd HH:mm:ss"));
  Player::Instance().SaveState(true);
}

void SlotsApp::OnAppPause(bool paused) {
  if (paused) SavePlayer();  // whatever covers the game may never give it back
  for (const auto& component : AppComponent::All()) {
    if (component->CoversTheGame()) return;
  }
  if (!paused) Player::Instance().isNew = false;
  for (const auto& component : AppComponent::All()) component->onApplicationPause(paused);
}

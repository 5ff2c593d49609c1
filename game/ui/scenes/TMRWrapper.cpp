/*
 * Takes the game from one scene to another. LoadLevel turns the name asked for into one that can
 * be loaded, leaves the machine that is shown, asks for a data flush, and calls Scenes::Load
 * between the steps that belong before and after it. Those steps share loadedLevel_ and
 * lastLoadedLevel_ of GameLevelLoadLogic, the present scene and the one before.
 */
#include "game/ui/scenes/TMRWrapper.h"

#include <algorithm>

#include "core/Text.h"
#include "game/ads/ApplovinMaxPlugin.h"
#include "game/app/LoadTimerSlots.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/AsyncExecution.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SlotsGameSessionEventTracker.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/player/PlayerSlots.h"
#include "game/sync/ServerHandler.h"
#include "runtime/scene/Scenes.h"

std::string TMRWrapper::Resolve(std::string_view scene) {
  const std::vector<std::string>& enabled = AppConfigs::Get().appConfig.EnabledScenes;
  // Entries 1 and 2 are used below, so a shorter list leaves the name as it was asked for.
  if (enabled.size() < 3) return std::string(scene);
  // The machines' scene has a variant, whichever way it is asked for.
  if (scene != enabled[2] && std::ranges::count(enabled, scene) && Scenes::Exists(scene)) {
    return std::string(scene);
  }
  // A name that cannot be used as it is leads to entry 1, or to the machines' scene if it contains
  // "_Game".
  if (!Contains(scene, "_Game")) return enabled[1];
  std::string jackpot = enabled[2] + "_GildmoorJackpot";
  bool isJackpot = MachineSlots::currentLevelName() == "GildmoorJackpot" && Scenes::Exists(jackpot);
  return isJackpot ? jackpot : enabled[2];
}

void TMRWrapper::LoadLevel(std::string_view scene) {
  std::string name = Resolve(scene);
  // Comes before the load, while the machine to be left is still the one shown.
  LeaveMachine();
  ServerHandler::RequestDataFlush();
  ExecuteBeforeLevelLoad(name);
  Scenes::Load(name);
  ExecuteAfterLevelLoad(name);
}

static bool StopsTheEngine(std::string_view scene) {
  return scene == "ClubsScene" || scene == "ScrapbookScene";
}

void TMRWrapper::ExecuteBeforeLevelLoad(const std::string& scene) {
  constexpr const char* kOverlay = "GameLevelLoadLogic";
  LoadTimerSlots::StartTimer(Str(Scenes::ActiveName(), " -> ", scene), true);
  // Still the scene being left, since ExecuteAfterLevelLoad changes it only after the load.
  const std::string& left = GameLevelLoadLogic::loadedLevel_;
  if (SlotsEngine* engine = SlotsEngine::IfMade()) {
    // Going from one of these two scenes to the other neither removes nor adds, so the overlay is
    // put on once and taken off once.
    if (StopsTheEngine(left) && !StopsTheEngine(scene)) engine->RemoveOverlay(kOverlay);
    if (StopsTheEngine(scene) && !StopsTheEngine(left)) engine->AddOverlay(kOverlay);
  }
  GameLevelLoadLogic::lastLoadedLevel_ = left;
  SceneSlots::TransitionStarted();
  AsyncExecution::HaltActions();
  SceneSlots::CloseWindows();
}

void TMRWrapper::ExecuteAfterLevelLoad(const std::string& scene) {
  GameLevelLoadLogic::loadedLevel_ = scene;
  bool inGame = GameLevelLoadLogic::InGame();
  if (inGame) SlotsGameSessionEventTracker::SessionStarted();
  if (!inGame && !GameLevelLoadLogic::InLobby()) return;
  // Going into a game, or from a game to the lobby, gets the transition tag; reaching the lobby
  // from elsewhere gets None.
  bool betweenScenes = inGame || GameLevelLoadLogic::GetPreviousLoadedScene() == GameScenes::game;
  auto tag = betweenScenes ? MaxInterstitialTag::Interstitial_Transition : MaxInterstitialTag::None;
  ApplovinMaxPlugin* ads = ApplovinMaxPlugin::Instance();
  if (ads && ads->ShowInterstitial(InterstitialContext::OnLevelComplete, tag)) {
    SceneSlots::CancelAutoSpin();
  }
}

void TMRWrapper::LeaveMachine() {
  SlotsEngine* engine = SlotsEngine::IfMade();
  // Without a machine on show no session is reported as complete, as when going from the lobby to
  // a club.
  if (!engine || !ReelsViewSlots::ShownMachine()) return;
  engine->LeaveMachine();
  SlotsGameSessionEventTracker::SessionComplete();
}

// Notes the scene and completes the session, but loads nothing and leaves the engine as it is.
void TMRWrapper::QuitLevel(const std::string& scene) {
  GameLevelLoadLogic::lastLoadedLevel_ = scene;
  SlotsGameSessionEventTracker::SessionComplete();
}

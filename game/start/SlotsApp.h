#pragma once
// The root of the game: loads the player, starts the services, and tells everybody when the data
// are ready. It stands in the first scene and lives as long as the game.
//
// kDataReady comes 80 frames after the start and after each later scene load, and with each
// answer of the server, which also brings kServerSync.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class SlotsApp : public Component {
 public:
  static void Describe(ClassTable<SlotsApp>& t);
  void OnCreated() override;
  void OnStart() override;
  void OnAppPause(bool paused) override;
  void OnAppQuit() override { SavePlayer(); }
  void OnServerResponded();

  static constexpr int kFramesToDataReady = 80;

 private:
  void StartApp();
  void MakeComponents();
  Routine StartComponents();
  Routine DeferredDataReady();
  static Routine PingForDeeplink();
  static void PostDataReady();
  Routine TellPlayer();  // half a second after everybody else
  static void UpdatePlayerEconomy();
  static void SavePlayer();

  bool isFirstSceneLoad_ = true;
  bool initialServerCallDone_ = false;
};

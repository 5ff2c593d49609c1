#pragma once
// Greets the player in the lobby: with the bonus wheel when a free spin waits, and with coins for
// the taps on the loading screen.
#include "core/ClassTableFwd.h"
#include "game/app/singletons/SceneSingleton.h"

class LoginManager : public SceneSingleton<LoginManager> {
 public:
  static void Describe(ClassTable<LoginManager>& t);
  void InitSceneSingleton() override;
  void OnStart() override;

  void ShowLogin();
  static void TryShowLogin();
  static void SimulateStart(bool forceShow);  // for the staff: the welcome, and some taps
  void OnLobbyLoadingComplete();

 private:
  static void PayForTaps();
  static inline bool simulateForceShow = false;
};

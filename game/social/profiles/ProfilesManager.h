#pragma once
// Carries the profiles service and polls its inbox. No scene holds it yet: add templates/social/
// Managers to SlotsPersistentManagers together with the screens, and the player's profile goes to
// the server with every sync.
#include "game/app/singletons/SceneSingleton.h"
#include "game/social/profiles/ProfileServerController.h"

class ProfilesManager : public SceneSingleton<ProfilesManager> {
 public:
  static ProfileServerController* PROFILES();  // none without a manager
  ProfileServerController* profilesController();
  void ResetRefreshTime();  // the next frame polls

  void InitSceneSingleton() override { profilesController(); }
  void OnStart() override;
  void OnFrame() override;

 private:
  Ref<ProfileServerController> _profileServerController;
  double nextSlowRefresh = 30;  // seconds since the start of the app
};

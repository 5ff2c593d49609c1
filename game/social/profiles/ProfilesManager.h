#pragma once
// Carries the profiles service for the life of the game, and polls its inbox.
#include "game/app/singletons/SceneSingleton.h"
#include "game/social/profiles/ProfileServerController.h"

struct Notification;

class ProfilesManager : public SceneSingleton<ProfilesManager> {
 public:
  static void Describe(ClassTable<ProfilesManager>& t);
  static ProfileServerController* PROFILES();  // none without a manager
  ProfileServerController* profilesController();
  void ResetRefreshTime();  // the next frame polls

  void InitSceneSingleton() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  void OnServerResponded();
  void OnServerImportResponded(const Notification& notice);
  void OnMyProfileUpdate();

  Ref<ProfileServerController> _profileServerController;
  double nextSlowRefresh = 30;  // seconds since the start of the app
  bool isKnown_ = false;        // the server has told of the player
};

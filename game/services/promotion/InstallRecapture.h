#pragma once
// A notice that points a beginner who leaves the game to a page of the store, once a run. The knobs
// "installrecapture" say whether, for whom and in which words.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class InstallRecapture : public SelfGeneratingSingleton<InstallRecapture> {
 public:
  static void Describe(ClassTable<InstallRecapture>& t);

  void OnCreated() override;
  void OnDataReady();
  void OnAppPause(bool paused) override;
  void OnAppQuit() override { TryPost(); }

 private:
  void TryPost();

  bool isFeatureEnabled = false, notifBlasted = false;
  int levelThreshold = 0;  // the highest level that gets it
  std::string urlImage, message, urlStore;
};

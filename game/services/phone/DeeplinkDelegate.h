#pragma once
// Carries out the links that DeeplinkComponent has queued, one a dispatch. A dispatch follows the
// start, each return to the game and each new link, and ends with the events of a login, which thus
// show what brought the player here.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/phone/links/DeeplinkComponentHelper.h"

class DeeplinkDelegate : public SceneSingleton<DeeplinkDelegate> {
 public:
  static void Describe(ClassTable<DeeplinkDelegate>& t);
  void InitSceneSingleton() override;
  void OnStart() override;
  void OnAppPause(bool paused) override;

  void QueryDeeplinkComponent();  // schedules a dispatch, once the analytics are ready
  void DoDeeplinkLogic();
  static void SimulateStart(bool forceShow);  // true: as if a gift needed a newer game
  static std::string GetStoreURL();

  static constexpr int maxTries = 10;  // to show a machine, after the first

 private:
  Routine AwaitAnalytics();
  Routine WatchInbox();
  Routine DispatchLater();
  bool CarryOut(DeeplinkRequests& asked);  // true when the login counts as rewarded
  Routine ShowWindows(DeeplinkRequests asked);
  Routine ShowScene(std::string machine);

  RoutineHandle dispatch_, showScene_;
};

inline constexpr Notice<> kGDPRConsent{"GDPRConsent"};

#include "game/staff/StaffPage.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"

static const StaffOptions tournamentOptions("DebugOptions_BYOC", [](StaffPage& page) {
  page.Title("BYOC").ListedUnder("QA Hacks", 7, "BYOC Tourneys");
  page.Category("BYOC Tourneys");
  page.Button("Speed Up Tourneys", [] {
    if (auto* manager = BYOCTournamentManager::Instance()) manager->debugSpeedUpTourneys();
  });
  page.Button("All Tourneys -15sec", [] {
    if (auto* manager = BYOCTournamentManager::Instance()) manager->debugSpeedUpTourneysMore();
  });
});

static const StaffOptions tournamentTweaks("DebugOptions_UITweaks", [](StaffPage& page) {
  using Manager = BYOCTournamentManager;
  page.Category("Test UI");
  page.Toggle(
          "BYOT Manager", [] { return Manager::Instance() && Manager::Instance()->IsOn(); },
          [](bool on) {
            if (Manager::Instance()) Manager::Instance()->SetEnabled(on);
          })
      .Sort(224);
});

/*
 * Gives testers buttons that move the player along the adventure or change its challenge set. Each
 * press goes through a wrapper that looks up the manager and does nothing when there is none.
 * Changes of level are also posted as a notification, so that a map already open follows them.
 */
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "game/goals/adventure/screens/AdventureModeMap.h"
#include "game/goals/adventure/screens/MapPopups.h"
#include "game/staff/StaffPage.h"
#include "runtime/scene/Scenes.h"

namespace {

// The manager is fetched at the press, not while the page is built, so no button holds on to an
// old pointer. Member functions such as AddLevelToChallengeSet fit as well.
std::function<void()> WithAdventure(std::function<void(AdventureModeManager&)> work) {
  return [work] {
    if (AdventureModeManager* adventure = AdventureModeManager::IfUnlocked()) work(*adventure);
  };
}

std::string AdventureChallengeInfo() {
  const AdventureModeManager* adventure = AdventureModeManager::IfUnlocked();
  return adventure ? adventure->GetMathTypeDebugString() : "";
}

const StaffOptions adventureOptions("DebugOptions_Adventure", [](StaffPage& page) {
  page.Title("Adventure Mode Hacks").ListedUnder("QA Hacks", 7, "Adventure Mode");
  page.Button("Complete Current Challenge", WithAdventure([](AdventureModeManager& adventure) {
                adventure.CompleteCurrentChallenge();
                auto* map = Scenes::Find<AdventureModeMap>();  // open already: no arrival shows it
                if (map && adventure.currentChallenge()) map->ShowRewardPopup();
                StaffSlots::HidePanel();
              }));
  page.Button("Challenge Info", WithAdventure([](AdventureModeManager&) {
                StaffSlots::ShowHud("Adventure Challenge Info", AdventureChallengeInfo, true);
              }));
  page.Button("Add Level to Challenge Set",
              WithAdventure(&AdventureModeManager::AddLevelToChallengeSet));
  page.Button("Reset Challenge Set", WithAdventure(&AdventureModeManager::ResetChallengeSet));

  auto move = [&](const char* label, int by) {
    page.Button(label, WithAdventure([by](AdventureModeManager& adventure) {
                  // Steps count from the challenge current at the press: at 12, "-10" asks for 2.
                  // Set the level before posting, because MapController reads the current id when
                  // it is told.
                  adventure.SetChallengeLevel(AdventureModeManager::CurrentChallengeId() + by);
                  adventure.OpenMapScene();
                  NotificationCenter::PostNotification(nullptr, kChallengeCompleted);
                }));
  };
  page.Category("Challenge Level");
  move("-100", -100);
  move("-10", -10);
  move("-", -1);
  page.Value("current:", [] { return Str(AdventureModeManager::CurrentChallengeId()); });
  move("+", 1);
  move("+10", 10);
  move("+100", 100);
});

}  // namespace

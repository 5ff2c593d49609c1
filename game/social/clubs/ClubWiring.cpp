// Where the clubs of the day show elsewhere, and their trace for the staff.
#include "core/Text.h"
#include "game/reels/celebrations/CelebrationNeighbours.h"
#include "game/social/clubs/ClubManager.h"
#include "game/social/graph/SocialManager.h"
#include "game/staff/StaffPage.h"
#include "game/store/StoreSlots.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/slide_ins/SlideInSlots.h"
#include "game/ui/toasts/ToastNotificationManager.h"

namespace {

// Membership is read from one static pointer, so leaving a club shows here as soon as that pointer
// is null. The slide-ins get this same test below.
bool IsInClub() { return ClubManager::userClubInfo != nullptr; }

void ShowBigWinClubPointsNotification() {
  auto* toasts = ToastNotificationManager::Instance();
  // Each of these conditions ends the call without a toast: no toast manager, no club, or clubs
  // still locked for this player.
  if (!toasts || !IsInClub() || !FeatureLocker::IsFeatureUnlocked(FeatureNames::CLUBS, 12)) return;
  // The previous contribution is read at the moment the toast is queued, not when it is shown.
  toasts->AddNotificationToQueue({nullptr,
                                  ToastNotificationManager::CLUB_POINTS,
                                  {{"type", std::string("bigWin")},
                                   {"amount", ClubManager::ClubPointsEarned_BigWin},
                                   {"prev", ClubManager::Instance()->LocalClubContribution},
                                   {"color", 0}}},
                                 ToastNotificationManager::PRIORITY_FIRST);
}

const StaffOptions clubTrace("DebugOptions_DebugHUDs", [](StaffPage& page) {
  auto trace = []() -> std::string {
    // Tests IfMade for null, so the trace is empty text until there is a manager.
    if (!ClubManager::IfMade()) return "";
    const auto& lines = ClubManager::IfMade()->traceClubPoints;
    return Join({lines.begin(), lines.end()}, "\n");
  };
  page.Category("Debug HUDs");
  // The HUD is handed the function and not a finished text.
  page.Button("Trace Club Points",
              [trace] { StaffSlots::ShowHud("Trace Club Points", trace, true); })
      .Sort(51);
});

}  // namespace

FILL_SLOTS {
  SocialGraphSlots::ForceClubSync = [] { ClubManager::Instance()->sync(true); };
  StoreSlots::OwnClubContribution = ClubManager::OwnContribution;
  SlideInSlots::IsInClub = IsInClub;
  BigWinSlots::ShowClubPointsNotification = ShowBigWinClubPointsNotification;
}

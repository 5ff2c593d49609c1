// Where the clubs of the day show elsewhere, and their trace for the staff.
#include "core/Text.h"
#include "game/lobby/LobbySlots.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/social/clubs/ClubManager.h"
#include "game/social/graph/SocialManager.h"
#include "game/staff/HudRow.h"
#include "game/store/StoreSlots.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/toasts/ToastNotificationManager.h"

namespace {

// Connects the clubs to the lobby, the social graph, the store and big wins, and adds a trace to
// the staff's page. The lobby's opening asks for sync(false), ForceClubSync for sync(true).
// Purchases contribute points through their slot, while the big win slot only queues a toast about
// them.
void ShowBigWinClubPointsNotification() {
  auto* toasts = ToastNotificationManager::Instance();
  if (!toasts || !FeatureLocker::IsFeatureUnlocked(FeatureNames::CLUBS, 12)) return;
  // Amount and previous contribution are read now, when the toast is queued, so later changes to
  // the contribution don't alter them.
  toasts->AddNotificationToQueue({nullptr,
                                  ToastNotificationManager::CLUB_POINTS,
                                  {{"type", std::string("bigWin")},
                                   {"amount", ClubManager::ClubPointsEarned_BigWin},
                                   {"prev", ClubManager::Instance()->LocalClubContribution},
                                   {"color", 0}}},
                                 ToastNotificationManager::PRIORITY_FIRST);
}

const StaffOptions clubTrace("DebugOptions_DebugHUDs", [](StaffPage& page) {
  auto trace = [] {
    // IfMade keeps the trace from creating the manager; until there is one, the text is empty.
    const ClubManager* clubs = ClubManager::IfMade();
    return clubs ? TraceText(clubs->traceClubPoints) : "";
  };
  page.Category("Debug HUDs");
  AddHud(page, "Trace Club Points", trace).Sort(51);
});

}  // namespace

FILL_SLOTS {
  LobbySlots::LobbyIsOpen.Add([] { ClubManager::Instance()->sync(false); });
  SocialGraphSlots::ForceClubSync = [] { ClubManager::Instance()->sync(true); };
  StoreSlots::OwnClubContribution = [] { return ClubManager::Instance()->LocalClubContribution; };
  ClubPointsSlots::AddForPurchase = [](int points) {
    // The condition marks these points as coming from a purchase.
    ClubManager::contribute(points, ContributionCondition::PURCHASE_PACKAGE);
  };
  BigWinSlots::ShowClubPointsNotification = ShowBigWinClubPointsNotification;
}

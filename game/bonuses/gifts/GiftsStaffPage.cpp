#include "core/Text.h"
#include "game/bonuses/BonusCountdown.h"
#include "game/bonuses/friendship/FriendshipPrizeManager.h"
#include "game/bonuses/gifts/CashBackController.h"
#include "game/bonuses/gifts/EarnMoreWindow.h"
#include "game/bonuses/gifts/StoreGiftManager.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/player/Player.h"
#include "game/staff/StaffPage.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"

static const StaffOptions giftsOptions("DebugOptions_Gifts", [](StaffPage& page) {
  page.Title("Gifts").ListedUnder("QA Hacks", 22);

  page.Category("Store Gift");
  page.Value("Next in",
             [] { return FormatBonusTimeRemaining(StoreGiftManager::GetTimeSpanRemaining()); });
  page.Button("Make Ready", [] { StoreGiftManager::Instance()->HardReset(); });

  page.Category("Cash Back");
  page.Value("To collect", [] {
    const auto* pots = CashBackController::Instance();
    // Empty text stands for a scene without the controller.
    return pots ? FormatNumber(pots->CashBackCurrAmount(), "#,##0") : "";
  });

  // The stand-in network knows a player by the server's id, and has two friends for everybody.
  page.Category("Friendship Prize");
  page.Toggle("Stand-in Login", FacebookPlugin::IsLoggedIn, [](bool on) {
    on ? FacebookPlugin::LogInStandIn(Player::Instance().id, {"standin-1", "standin-2"})
       : FacebookPlugin::LogOutStandIn();
  });
  page.Toggle("Refuse to Post", &FacebookPlugin::standInRefusesPosts);
  page.Button("Sync Now", [] {
    if (auto* prizes = FriendshipPrizeManager::Instance()) prizes->TrySyncFriendshipPrize();
  });

  page.Category("Windows");
  page.Button("Earn More", [] {
    StaffSlots::HidePanel();
    // This sets no context, so by itself it brings no interstitial on closing.
    ConnectionlessPopupManager::EnableWindow<EarnMoreWindow>(128, true);
  });
});

// The staff's page of the store, with the rows of sales and perks; VIP and vault add theirs.
#include "core/Log.h"
#include "game/app/config/AppConfigs.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/ScratchCardHandler.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/current/WaterfallSaleHandler.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "game/staff/HudRow.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/OtherWindowsManager.h"

FILL_SLOTS {
  StaffSlots::DaysShifted.Add([] {
    // The saved state is reset first, so that UpdateProgression starts from the cleared one.
    // Without a window manager only the reset happens.
    CurrentSaleSlots::Reset();
    if (auto* windows = SaleWindowManager::Instance()) windows->UpdateProgression();
  });
}

namespace {

void ResetSeasonalSale() {
  SalesHandler* sales = SalesHandler::Instance();
  SaleWindowManager* windows = SaleWindowManager::Instance();
  // Both are checked before anything changes, so the sale is never left half reset. SalesHandler
  // itself must already exist.
  if (!sales->seasonalHandler() || !windows) return;
  // Windows go first, so that none still shows the sale while its state is cleared; the
  // progression is worked out last, from the state after both resets.
  windows->HideAll();
  sales->seasonalHandler()->ResetSale();
  sales->Reset();
  windows->UpdateProgression();
}

void PurchaseNoAds() {
  // The config may name another product under noAdsUpgrade; the id given here serves where that
  // key has no value.
  PurchaseProxy::Purchase(
      AppConfigs::Get().appConfig.Key("noAdsUpgrade").value_or("id_removeAds1"));
}

void ProgressSale() {
  SaleWindowManager* windows = SaleWindowManager::Instance();
  if (!windows) return;
  // Moves on at least once, and again for as long as the sale it lands on is
  // TimedSale19_LeaguePowerPlay, so the button never stops at that one.
  do {
    SalesHandler::Instance()->Reset();
    // Both queues are emptied before SaleExpired, so that windows of the old sale don't stand in
    // the way of what it brings up.
    if (auto* queue = OtherWindowsManager::Instance()) queue->ClearQueueAndDisableCurrentWindow();
    if (auto* queue = CanvasWindowManager::Instance()) queue->ClearQueueAndDisableCurrentWindow();
    windows->SaleExpired();
    PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Sale_Lobby;
  } while (windows->CurrentSaleType() == SaleType::TimedSale19_LeaguePowerPlay);
}

void ForceIterateAllSaleTypes() {
  // Kept between presses, so each press takes the next type. The remainder wraps round: with 20
  // types, the 21st press takes the first again.
  static std::size_t lastIndex = 0;
  const auto& types = NamesOf(SaleType{}).Members();
  const auto& [name, value] = types[lastIndex++ % types.size()];
  // The button doesn't tell which type it has reached, so the name goes into the log.
  Log::Warning("Forcing sale: " + name);
  CurrentSaleSlots::SetSaleAndShow(static_cast<SaleType>(value), false, QConsts::Sales, 0, {});
}

void AddSaleSwitch(StaffPage& page, const char* label, bool SalesHandler::* flag, int sort) {
  // The pointer to the member lets one helper serve any bool of SalesHandler. The lambdas outlive
  // this call, so they copy the pointer, and they look up the handler each time they run instead
  // of keeping it.
  page.Toggle(
          label, [flag] { return SalesHandler::Instance()->*flag; },
          [flag](bool on) { SalesHandler::Instance()->*flag = on; })
      .Sort(sort);
}

// Constructed during static initialisation, when the handlers may not exist yet; for that reason
// they are looked up inside the callbacks.
const StaffOptions salesOptions("DebugOptions_Store", [](StaffPage& page) {
  page.Title("Store").ListedUnder("QA Hacks", 21);
  page.Category("Perks");
  page.Button("Reset LT Perks", [] {
    TimedSalesHandler::QAHACK_resetAllLTO();
    // Follows the reset, so that the machine buttons stop showing perks that are gone.
    PerkSlots::CheckMachineButtonStates();
  });

  page.Category("Sales");
  page.Button("Reset Seasonal Sale", ResetSeasonalSale);
  page.Button("Remove Ads: PURCHASE!", PurchaseNoAds).Sort(1);
  page.Button("Sale: Show Next!", ProgressSale).Sort(2);
  AddSaleSwitch(page, "Hacked Sale Progression", &SalesHandler::hackedProgression, 3);
  AddSaleSwitch(page, "1-Min Sale", &SalesHandler::hackedTime, 4);

  page.Category("Scratcher");
  page.Toggle("Scratcher Iteration Cheat", &ScratchCardHandler::toggleIter);

  page.Category("LTO Activation");
  using enum SaleType;
  // Each pair becomes a button, so a new grant needs just a line here. Buttons appear in this
  // order.
  constexpr std::pair<const char*, SaleType> kGrants[] = {
      {"5x Jackpot", TimedSale1_Jackpot},
      {"Respin Free Spins", TimedSale4_Respin},
      {"2x VIP Points", TimedSale6_VipFastTrack},
      {"2x Jackpot Chance", TimedSale7_2xChanceToWinJackpot},
      {"2x XP", TimedSale8_2xXP},
      {"2x House Prize", TimedSale9_2xHousePrizeWinning},
      {"2x Tourney Prize", TimedSale10_2xTournamentWinning},
      {"VIP Status Boost", TimedSale13_VipStatusBoost},
      {"2x Vault Contributions", TimedSale14_2xVaultContributions},
      {"50% Vault Purchases", TimedSale15_50pctVaultPurchase},
      {"2HR PWR", TimedSale16_2hourPower},
      {"Leagues PowerPlay", TimedSale19_LeaguePowerPlay},
      {"2x Level Boost", TimedSale18_2xLevelBoost}};
  for (const auto& grant : kGrants) {
    // The type is copied into the lambda because the array ends with this function, long before
    // the button is pressed.
    page.Button(grant.first, [type = grant.second] { TimedSalesHandler::GrantSale(type); });
  }
  page.Button("Iterate & Force Sale (See Log for SaleType)", ForceIterateAllSaleTypes);

  page.Category("Waterfall Sale");
  page.Button("Waterfall HUD",
              [] {
                StaffSlots::ShowHud("Waterfall HUD", WaterfallSaleHandler::QAHACK_CurrentShowLogic,
                                    true);
                // The staff's panel closes once the HUD is on, so that the HUD can be watched over
                // the game.
                StaffSlots::HidePanel();
              })
      .Sort(202);
});

const StaffOptions salesHuds("DebugOptions_DebugHUDs", [](StaffPage& page) {
  // Asks the handler anew at each call, so the HUD gets the log as it stands then.
  auto log = [] { return SalesHandler::Instance()->GetSaleLogicLog(); };
  page.Category("Debug HUDs");
  AddHud(page, "New Sale Logic", log, "New Sale Logic Log").Sort(101);
});

}  // namespace

#include "game/vip/VipPurchase.h"

#include <algorithm>
#include <array>

#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Player.h"
#include "game/player/VipEconomy.h"
#include "game/player/VipHandler.h"
#include "game/player/VipTiers.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/sync/ServerAwards.h"
#include "game/tracking/Events.h"
#include "game/vip/VipGifts.h"

static bool IsNewBuyer() {
  return VipHandler::IsFirstQualifyingPurchase() || VipHandler::IsNonBuyerWithReminderSale();
}

FILL_SLOTS {
  PurchaseSlots::GrantVip = VipPurchase::ProcessPurchase;
  PurchaseSlots::NoteWhatRuns.Add([](PurchaseModel& purchase) {
    purchase.hadStatusBoost = VipHandler::IsStatusBoostLTOActive();
    purchase.hadFastTrack = VipHandler::IsOnFastTrack();
    purchase.RemoveInstruction(PurchaseCommands::Track_200_Percent_Sale);  // of an earlier try
    if (IsNewBuyer()) purchase.AddInstruction(PurchaseCommands::Track_200_Percent_Sale);
  });
  AwardSlots::CalculateTotalVipPointsFromPrice = VipHandler::CalculateTotalVipPointsFromPrice;
}

// The player's level now, but lifted if a boost ran as the purchase was paid.
static int LevelFor(const PurchaseModel& purchase) {
  return purchase.hadStatusBoost ? VipTiers::GetNextHighestTierLevel(VipHandler::EarnedLevel())
                                 : VipHandler::GetVIPLevel();
}

// A new buyer keeps his, though another purchase was granted before this one.
static Decimal ExtraCredits(const PurchaseModel& purchase) {
  float fraction = VipHandler::GetPurchasePercentByLevel(purchase.vipLevel);
  if (purchase.ContainsInstruction(PurchaseCommands::Track_200_Percent_Sale)) {
    fraction = std::max(fraction, VipEconomy::kNewBuyersFraction);
  }
  return purchase.Credits() * Decimal(fraction);
}

void VipPurchase::ProcessPurchase(PurchaseModel& purchase) {
  using enum Consumable;
  constexpr std::array AcceptedVipPurchaseTypes = {
      credits, sale, subscription, special, special_ticket_01, special_ticket_02};
  if (!std::ranges::count(AcceptedVipPurchaseTypes, purchase.purchaseType)) return;

  VipGifts::AddVipGift(VipHandler::VipGiftingPointsFromPrice(purchase.sale_price), purchase);
  purchase.vipContribution =
      VipHandler::PointsForPurchase(purchase.sale_price, LevelFor(purchase),
                                    purchase.hadFastTrack || VipHandler::IsOnFastTrack());
  VipHandler::AddVipPoints(purchase.vipContribution);

  purchase.vipLevel = LevelFor(purchase);  // which the points may have raised
  purchase.vipAddedCredits = purchase.ContainsInstruction(PurchaseCommands::Do_Not_Add_VIP_Bonus)
                                 ? 0
                                 : ExtraCredits(purchase);
  Player::Instance().AddCredits(purchase.vipAddedCredits, Events::PURCHASES_HANDLER);
  purchase.vipApplied = true;

  if (auto* machines = MachineStateManager_03::Instance()) machines->OnCheckMachineButtonStates();
  // The player's total rises in a later step, so a first purchase still looks like one.
  if (IsNewBuyer()) purchase.AddInstruction(PurchaseCommands::Track_200_Percent_Sale);
}

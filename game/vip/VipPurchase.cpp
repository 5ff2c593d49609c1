#include "game/vip/VipPurchase.h"

#include <algorithm>
#include <array>

#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/player/VipTiers.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/sync/ServerAwards.h"
#include "game/tracking/Events.h"
#include "game/vip/VipGifts.h"

FILL_SLOTS {
  PurchaseSlots::GrantVip = VipPurchase::ProcessPurchase;
  PurchaseSlots::NoteWhatRuns.Add([](PurchaseModel& purchase) {
    purchase.hadStatusBoost = VipHandler::IsStatusBoostLTOActive();
    purchase.hadFastTrack = VipHandler::IsOnFastTrack();
  });
  AwardSlots::CalculateTotalVipPointsFromPrice = VipHandler::CalculateTotalVipPointsFromPrice;
}

// The player's level now, but lifted if a boost ran as the purchase was paid.
static int LevelFor(const PurchaseModel& purchase) {
  return purchase.hadStatusBoost ? VipTiers::GetNextHighestTierLevel(VipHandler::EarnedLevel())
                                 : VipHandler::GetVIPLevel();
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
  purchase.vipAddedCredits =
      purchase.ContainsInstruction(PurchaseCommands::Do_Not_Add_VIP_Bonus)
          ? 0
          : VipHandler::GetAdditionalAmountByAmount(purchase.Credits(), true, purchase.vipLevel);
  Player::Instance().AddCredits(purchase.vipAddedCredits, Events::PURCHASES_HANDLER);
  purchase.vipApplied = true;

  if (auto* machines = MachineStateManager_03::Instance()) machines->OnCheckMachineButtonStates();
  // The player's total rises in a later step, so a first purchase still looks like one.
  if (VipHandler::IsFirstQualifyingPurchase() || VipHandler::IsNonBuyerWithReminderSale()) {
    purchase.AddInstruction(PurchaseCommands::Track_200_Percent_Sale);
  }
}

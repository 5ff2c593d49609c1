#include "game/sales/perks/PerkPurchases.h"

#include <algorithm>

#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/perks/LimitedTimePerksWindow.h"
#include "game/tracking/Events.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"

FILL_SLOTS {
  PurchaseSlots::NoteWhatRuns.Add(PerkPurchases::NoteTournamentOffer);
  PurchaseSlots::GrantTimedSale = PerkPurchases::ProcessPurchase;
  PurchaseSlots::TimedSalePurchaseFailed = PerkPurchases::HandlePurchaseFailed;
  PurchaseSlots::GetAllPerkActiveStates = TimedSalesHandler::GetAllPerkActiveStates;
}

namespace {

void UnlockVipMachine(const std::string& machine) {
  auto& unlocked = Player::Instance().properties.vip_unlocked_machines;
  if (machine.empty() || std::ranges::count(unlocked, machine) > 0) return;
  unlocked.push_back(machine);
  if (auto* lobby = MachineStateManager_03::Instance()) {
    lobby->DownloadMachineByName(machine);
    lobby->OnCheckMachineButtonStates();
  }
}

void ShowPerks() {
  // The results of free spins hold the queue, and may be played again with what was bought.
  const bool atOnce =
      GameLevelLoadLogic::InGame() && FreeSpinSlots::Status() == FreeSpinStatus::Ended;
  ConnectionlessPopupManager::EnableWindow<LimitedTimePerksWindow>(128, !atOnce);
}

}  // namespace

Decimal PerkPurchases::GetCreditsFromPricePointPackage(const Sale& sale, const Decimal& share) {
  PurchaseModel package(
      PackagesManager::GetPackageByIndex(PackagesManager::CREDITS, sale.packageIndex));
  package.saleType = sale.saleType;
  return CreditsToCome(package) * (1 + share);
}

void PerkPurchases::GiveExtraCredits(PurchaseModel& purchase, const Decimal& share) {
  if (purchase.purchaseType != Consumable::credits) return;
  const Decimal extra = (purchase.Credits() * share).Round();
  Player::Instance().AddCredits(extra, Events::PURCHASES_HANDLER);
  purchase.AddReward("credits", extra);
}

void PerkPurchases::NoteTournamentOffer(PurchaseModel& purchase) {
  const TimedSalesHandler* perks = TimedSalesHandler::Instance();
  if (!perks || !perks->isTournamentSaleActived) return;
  // The record learns its price only when it is paid.
  const float price = PackagesManager::GetPackageById(purchase.id).getFloat(PackagesManager::PRICE);
  if (price == perks->tournamentPricePoint) {
    purchase.AddInstruction(PurchaseCommands::Tournament_Offer);
  }
}

// The record alone says what was sold: the sale may be over, or the game restarted, by now.
void PerkPurchases::ProcessPurchase(PurchaseModel& purchase) {
  const SaleType type = purchase.saleType;
  const bool buysPerk = purchase.ContainsInstruction(PurchaseCommands::Process_Sale) &&
                        Sale::IsTimeSale(type) && !purchase.isPromoActivated;
  if (buysPerk || purchase.ContainsInstruction(PurchaseCommands::Tournament_Offer)) {
    GiveExtraCredits(purchase, TimedSalesHandler::extraCredits);
  }
  if (!buysPerk) return;

  TimedSalesHandler::GrantSale(type);
  TimedSalesHandler::CountAsBought(type, purchase.sale_price);
  purchase.ltoModifier = EnumName(type);
  if (type == SaleType::TimedSaleSS_VipLockedMachine) return UnlockVipMachine(purchase.extraInfo);
  if (type == SaleType::TimedSale19_LeaguePowerPlay) PowerPlaySlots::ExtensionPowerPlayActive(-1);
  ShowPerks();
  if (PurchaseProxy::CurrentPurchasePoint == TrackerPurchasePoints::Renew_Perk) {
    PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Sale_Lobby;
  }
}

void PerkPurchases::HandlePurchaseFailed(PurchaseModel& purchase) {
  const SalesHandler* sales = SalesHandler::Instance();
  const SaleRef sale = sales ? sales->PurchaseIntentSale : nullptr;
  if (!sale || !sale->IsTimedSale() ||
      !purchase.ContainsInstruction(PurchaseCommands::Process_Sale)) {
    return;
  }
  // The record learns its price only when it is paid.
  const float price = PackagesManager::GetPackageById(purchase.id).getFloat(PackagesManager::PRICE);
  if (sale->pricePoint <= price) purchase.AddInstruction(PurchaseCommands::Show_Sale_After_Store);
}

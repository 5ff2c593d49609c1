/*
 * Carries the store from its opening through a purchase to its closing, and leaves the screen to
 * StoreViewUI. A purchase that goes through posts its notices, adds its extra credits and queues
 * its receipts; a failed one only brings up a message. Both leave their record in lastPurchase,
 * which HandleStoreClose hands to the listeners and clears. The purse methods work on the
 * CoinsEffectsManager and belong together: the display value that ShowCoinEffectsBank holds is let
 * go by PlayCoinEffects or PutBankAway.
 */
#include "game/store/StoreController.h"

#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/time/GameClock.h"
#include "game/perks/PerkSlots.h"
#include "game/player/LastPurchaseDate.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/bridge/NativePurchase.h"
#include "game/store/StoreSlots.h"
#include "game/store/StoreViewUI.h"
#include "game/tracking/Events.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(StoreController, Component)

StoreController* StoreController::GetInstance() {
  // Asking the view first builds the store if need be; Instance() alone would only find one that
  // is already there.
  return StoreViewUI::GetInstance() ? Instance() : nullptr;
}

// --- the way in

void StoreController::ShowBuyWindow(Consumable tab, const std::string& specialMode) {
  if (StoreViewUI* view = StoreViewUI::GetInstance()) view->OpenStore(tab, specialMode);
}

void StoreController::ShowNotification(const std::string& message, PromptType prompt,
                                       bool messageIsLocalizationKey) {
  if (StoreViewUI* view = StoreViewUI::GetInstance()) {
    view->ShowNotification(message, prompt, messageIsLocalizationKey, false);
  }
}

void StoreController::ShowVipWindow() { StoreViewUI::ShowVipWindow(true); }

void StoreController::UpdateStore() {
  StoreViewUI* view = StoreViewUI::Instance();
  if (!view) return;
  view->RefreshTabs();
  view->UpdateStoreFront();
}

void StoreController::ShowOutOfCreditsMessage() {
  StoreViewUI::Instance()->ShowOutOfCredits();
  ShowBuyWindowAfterOOC = true;
}

void StoreController::ResumeAfterOutOfCredits() {
  // The exchange clears the flag as it reads it, so one message leads to the buy window at most
  // once.
  if (!std::exchange(ShowBuyWindowAfterOOC, false)) return;
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Adventure_OOC_store_popup;
  ShowBuyWindow();
}

// --- purchases

void StoreController::HandlePurchased(const PurchaseRef& purchase) {
  if (StoreController* store = GetInstance()) store->DoHandlePurchase(purchase);
}

void StoreController::HandlePurchaseFailed(const PurchaseRef& purchase,
                                           const NativePurchase& failure) {
  StoreController* store = GetInstance();
  if (!store) return;
  // Kept although it failed, so the next HandleStoreClose passes it on too, unless another
  // purchase replaces it first.
  store->lastPurchase = purchase;
  // After a late answer, or when the package was paid before, the goods still come.
  const bool isOpen = failure.errorCode == NativePurchaseErrorCode::Service_timeout ||
                      failure.errorCode == NativePurchaseErrorCode::Item_already_owned;
  StoreViewUI::Instance()->ShowPurchaseFailed(isOpen ? "store_unanswered" : "store_failed");
}

// Takes the purchase by value: a coroutine keeps its own copy of such a parameter through the
// wait, while a reference could outlive what it names.
Routine StoreController::WaitAndDoHandlePurchase(PurchaseRef purchase) {
  co_await Seconds(1);
  DoHandlePurchase(purchase);
}

void StoreController::DoHandlePurchase(const PurchaseRef& purchase) {
  lastPurchase = purchase;
  StoreViewUI::Instance()->RefreshTabs();  // they centre on the highest price paid
  NotificationCenter::PostNotification(this, kPurchaseCompleted, purchase);
  SetLastPurchaseDate(GameClock::UtcNow());

  // Adds up anew at each call. With 1000 credits and 200 more for VIP it gives 1200, and the 30
  // percent below comes to 360.
  auto granted = [&] { return purchase->Credits() + purchase->vipAddedCredits; };
  if (purchase->ContainsInstruction(PurchaseCommands::Add_30_Percent_Credits)) {
    Decimal bonus = (granted() * 0.3_d).Round();
    Player::Instance().AddCredits(bonus, Events::PURCHASES_HANDLER);
    // Has to happen before DisplayReceipts, which works from this same record.
    purchase->AddReward("credits", bonus);
  }
  if (!purchase->ContainsInstruction(PurchaseCommands::Do_Not_Add_To_Vault)) {
    NotificationCenter::PostNotification(this, kIncreaseVaultPrize,
                                         {{"amount", granted()}, {"isSpin", false}});
  }
  // Cash back counts Credits() alone, without the VIP share that is part of the vault's amount.
  StoreSlots::AddCashBackCredits(purchase->Credits());
  DisplayReceipts(purchase);
}

// They come one after the other.
void StoreController::DisplayReceipts(const PurchaseRef& purchase) {
  StoreViewUI& view = *StoreViewUI::Instance();
  const StoreConfig& config = AppConfigs::Get().storeConfig;
  // The combined receipt needs a club or VIP extra and fewer than two valid amounts. VIP with one
  // amount gets it; VIP with two gets the list, as does a purchase with neither extra.
  if ((purchase->clubsApplied || purchase->vipApplied) && purchase->EasyAmountsValidCount() < 2) {
    view.ShowConsolidatedReceipts(purchase);
  } else {
    view.ShowReceipts(*purchase);
  }
  if (purchase->ContainsInstruction(PurchaseCommands::Show_Remove_Ads_Message)) {
    view.ShowNotification("remove_ads_thank_you", PromptType::OK, true, false);
  }
  if (config.cardCollectionEnabled && StoreSlots::AreCardCollectionsAvailable()) {
    StoreSlots::ShowEarnedCards(purchase);
  }
  if (config.scratchCardEnabled && purchase->scratchCardAmount > 0) {
    StoreSlots::ShowScratchCard(purchase);
  }
}

void StoreController::HandleStoreClose() {
  // Emptied before anyone is told, so each record is handed over once, and a close with no
  // purchase since the last one posts null.
  const PurchaseRef purchase = std::exchange(lastPurchase, nullptr);
  if (auto* coins = CoinsEffectsManager::Instance()) coins->ShowBalancesBelow();
  NotificationCenter::PostNotification(this, kStoreClose, purchase);
  if (purchase && purchase->ContainsInstruction(PurchaseCommands::Process_Sale)) {
    CurrentSaleSlots::OnStoreClose(*purchase);
  }
}

// --- the purse

void StoreController::ShowCoinEffectsBank(Object* bankTransform) {
  CoinsEffectsManager* coins = CoinsEffectsManager::Instance();
  coins->ShowBank(bankTransform, false);
  coins->StatView->SetHoldDisplayValue(true);
}

void StoreController::PlayCoinEffects(Object* coinPos, bool closeAfterCollect) {
  CoinsEffectsManager* coins = CoinsEffectsManager::Instance();
  coins->StatView->SetHoldDisplayValue(false);
  coins->PlayEffect(coinPos, nullptr, closeAfterCollect, 2.5f);
}

void StoreController::PutBankAway() {
  CoinsEffectsManager* coins = CoinsEffectsManager::Instance();
  if (!coins) return;
  // Let go here as well, because the windows can end without PlayCoinEffects having run, and the
  // hold would then outlast the purse.
  coins->StatView->SetHoldDisplayValue(false);
  coins->HideBank();
}

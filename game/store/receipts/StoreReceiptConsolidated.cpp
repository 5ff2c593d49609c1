/*
 * Runs the receipt of a purchase from the snapshot before the grant to the collecting of its
 * coins. PrepReceipt must come before the grant and ShowReceipt after it; together they put one
 * entry in waiting_. Each enabling takes the oldest entry, fills the card and the side sections,
 * and animates them after a pause. Collect then counts the amounts down and bursts the coin, and
 * Disable closes the window. The window is reused, so each show has to undo what the last
 * collecting left behind.
 */
#include "game/store/receipts/StoreReceiptConsolidated.h"

#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/GameCurrencyTheme.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/purchases/RebuyBonus.h"
#include "game/purchases/VaultSlots.h"
#include "game/store/ItemDisplay.h"
#include "game/store/StoreController.h"
#include "game/store/StoreSlots.h"
#include "game/store/StoreViewUI.h"
#include "game/store/StoreWindowManager.h"
#include "game/store/receipts/ReceiptSections.h"
#include "game/store/receipts/StoreReceiptDisplay.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/hud/TickUpLabel.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"

REGISTER_COMPONENT(StoreReceiptConsolidated, Component)
void StoreReceiptConsolidated::Describe(ClassTable<StoreReceiptConsolidated>& t) {
  using C = StoreReceiptConsolidated;
  t.Field("storeReceiptDisplay", &C::storeReceiptDisplay);
  t.Field("mainValue", &C::mainValue).Field("mainValueGainedTicker", &C::mainValueGainedTicker);
  t.Field("rebuyBonus", &C::rebuyBonus);
  t.Field("rebuyBonusValueGainedTicker", &C::rebuyBonusValueGainedTicker);
  t.Field("valueCountdownParticles", &C::valueCountdownParticles);
  t.Field("rebuyCountdownParticles", &C::rebuyCountdownParticles);
  t.Field("purchasedVariableParticleSystem", &C::purchasedVariableParticleSystem);
  t.Field("coinRevealParticles", &C::coinRevealParticles);
  t.Field("coinBustParticles", &C::coinBustParticles);
  t.Field("collectCoinsEffectTransform", &C::collectCoinsEffectTransform);
  t.Field("collectButton", &C::collectButton).Field("extraCollectDelay", &C::extraCollectDelay);
  t.Field("scaleOutOnCollect", &C::scaleOutOnCollect);
  t.Field("recieptSectionClubs", &C::recieptSectionClubs);
  t.Field("recieptSectionVIP", &C::recieptSectionVIP);
  t.Field("recieptSectionVault", &C::recieptSectionVault);
  // Going back also collects, so both ways out run the same closing steps.
  t.Call("Collect", &C::Collect).Call("Back", &C::Collect).Call("OnDropped", &C::OnDropped);
}

static Decimal MainValueOf(const PurchaseModel& purchase) {
  auto goods = purchase.FirstNonZeroEasyAmount();
  // A purchase without such goods counts as 0, which hides the main row and makes Collect close at
  // once.
  return goods ? goods->Value : 0;
}

std::string StoreReceiptConsolidated::DetermineSpecialTextureByPurchaseID(
    const std::string& purchaseID) {
  return Contains(purchaseID, "jackpot1") ? "special_x2jackpot"
                                          : ItemDisplay::GetTextureName(Consumable::credits, 1);
}

void StoreReceiptConsolidated::OnCreated() {
  // The row goes when its ticker finishes; Vanish itself sorts out completions that do not come
  // from collecting.
  mainValueGainedTicker->onComplete = [this] { Start(Vanish(mainValue, valueCountdownParticles)); };
  rebuyBonusValueGainedTicker->onComplete = [this] {
    Start(Vanish(rebuyBonus, rebuyCountdownParticles));
  };
}

// --- before and after the grant

void StoreReceiptConsolidated::PrepReceipt() {
  // Once the purchase is granted, these totals would include it and the counts would have no
  // earlier value to start from.
  prepped_ = Receipt{StoreSlots::OwnClubContribution(), Player::Instance().vipPoints()};
  // With another receipt waiting or on screen, resetting the shared bar would disturb that one's
  // display.
  if (waiting_.empty() && !IsActive()) recieptSectionVIP->PrepReceipt();
}

void StoreReceiptConsolidated::ShowReceipt(const PurchaseRef& purchased) {
  if (!prepped_) return Log::Error("A receipt is shown without being prepped");
  // The exchange empties the snapshot, so each PrepReceipt serves exactly one ShowReceipt, and a
  // second one only logs an error.
  Receipt& receipt = waiting_.emplace_back(*std::exchange(prepped_, std::nullopt));
  receipt.purchase = purchased;
  // Purchases with this instruction add nothing to the vault, and the last amount there would
  // belong to an earlier one.
  if (!purchased->ContainsInstruction(PurchaseCommands::Do_Not_Add_To_Vault)) {
    receipt.addedToVault = VaultSlots::GetLastAmountAddedFromPurchase();
  }
}

// --- the show

void StoreReceiptConsolidated::OnEnabled() {
  if (waiting_.empty()) {
    Log::Error("The receipt has nothing to show: ShowReceipt was not called");
    return SetActive(false);
  }
  Receipt receipt = std::move(waiting_.front());
  waiting_.pop_front();
  // The receipt is moved into the routine's own frame, so it does not depend on the queue after
  // the pop.
  Start(ShowDisplaysInOrder(std::move(receipt)));
}

Routine StoreReceiptConsolidated::ShowDisplaysInOrder(Receipt receipt) {
  lastPurchase = receipt.purchase;
  // The bank may still be up, for instance from a receipt just before this one.
  if (!CoinsEffectsManager::Instance()->IsBankShown()) {
    StoreController::ShowCoinEffectsBank(StoreViewUI::Instance()->bankPos);
  }
  for (Object* part : scaleOutOnCollect) {
    // The last collecting shrank these parts to 0.01. A tween still running would go on shrinking
    // them after the reset, so it is stopped first.
    Tween::Kill(part);
    part->SetScale(1);
  }
  // Must come before ShowAmounts: a usable button tells Vanish that a ticker was merely set and
  // its row should stay.
  collectButton->SetUsable(true);
  ShowCard();
  ShowAmounts();
  recieptSectionClubs->ShowReceipt(*lastPurchase, receipt.clubPointsBefore);
  recieptSectionVIP->ShowReceipt(*lastPurchase, receipt.vipPointsBefore);
  recieptSectionVault->ShowReceipt(receipt.addedToVault);
  co_await NextFrame();  // its parts are awake
  coinRevealParticles->Play();

  co_await Seconds(2.5f);
  if (recieptSectionClubs->IsActive()) {  // else the purchase brought no points
    // Started on the section itself, so the routine belongs to that component and not to the
    // receipt.
    recieptSectionClubs->Start(recieptSectionClubs->ShowDisplaysInOrder());
  }
  recieptSectionVIP->Start(recieptSectionVIP->ShowDisplaysInOrder());
}

void StoreReceiptConsolidated::ShowCard() {
  auto goods = lastPurchase->FirstNonZeroEasyAmount();
  // Special purchases, and those without plain goods, get a picture chosen by purchase id instead
  // of one by kind and scale.
  if (goods && lastPurchase->purchaseType != Consumable::special) {
    storeReceiptDisplay->Show({goods->Key, goods->Value, goods->Scale, ReceiptType::PURCHASE});
  } else {
    storeReceiptDisplay->Show(DetermineSpecialTextureByPurchaseID(lastPurchase->id),
                              MainValueOf(*lastPurchase), ReceiptType::PURCHASE);
  }
}

void StoreReceiptConsolidated::ShowAmounts() {
  const Decimal value = MainValueOf(*lastPurchase);
  mainValue->SetActive(value > 0);
  mainValueGainedTicker->SetText(value, "+#,##0");
  rebuyBonus->SetActive(lastPurchase->ContainsInstruction(PurchaseCommands::Do_Rebuy_Bonus));
  rebuyBonusValueGainedTicker->SetText(RebuyBonusOf(*lastPurchase), "+#,##0");
}

// --- collecting

void StoreReceiptConsolidated::Collect() {
  // The button doubles as a guard: a second click, or going back during the animation, ends here.
  if (!collectButton->IsUsable()) return;
  collectButton->SetUsable(false);
  if (MainValueOf(*lastPurchase).IsZero()) return Disable();

  for (TickUpLabel* ticker : {mainValueGainedTicker.Get(), rebuyBonusValueGainedTicker.Get()}) {
    // Reaching zero triggers onComplete and so Vanish; a hidden row has nothing to count.
    if (ticker->IsActive()) ticker->TickTo(0, "#,##0", TickOptions::TickDownOnly);
  }
  if (Contains(EnumName(lastPurchase->purchaseType), "ticket")) {
    purchasedVariableParticleSystem->SetPictures(
        {GameCurrencyTheme::Current().GetTicketMaterial2D()});
    purchasedVariableParticleSystem->Play();
  }
  if (lastPurchase->Credits() > 0) {
    // The purse would hide the title of a pack of cards that comes in between.
    const Object* next = StoreWindowManager::Instance()->GetNextWindow();
    // More coins are expected if this same window comes next or the scratch card does. With no
    // next window the answer is false, and the coin effect is told that it is the last.
    const bool moreCoinsCome = next && (next == Owner() || next->Name() == "SimpleScratchCard");
    StoreController::PlayCoinEffects(collectCoinsEffectTransform, !moreCoinsCome);
  }
  Start(HideAndBurstCoin());
}

// Takes its references by value, since the routine goes on after the callback that started it has
// returned.
Routine StoreReceiptConsolidated::Vanish(Ref<Object> row, Ref<Particles> puff) {
  co_await NextFrame();
  if (collectButton->IsUsable()) co_return;  // it was only set
  // The puff is placed before the row is hidden, so that it appears where the amount stood.
  puff->Owner()->SetWorldPosition(row->WorldPosition());
  puff->Play();
  row->SetActive(false);
}

Routine StoreReceiptConsolidated::HideAndBurstCoin() {
  const Particles& effect = *purchasedVariableParticleSystem;
  storeReceiptDisplay->Hide();
  coinBustParticles->Play();
  for (Object* part : scaleOutOnCollect)
    Tween::Scale(part, 0.01f, effect.duration).Ease(Ease::Linear);
  // Waits for the shrinking, then the longest particle life, then the extra delay: 1, 1.5 and 0.5
  // seconds make 3. The effect's timing is used even when the purchase is no ticket and the effect
  // was not played.
  co_await Seconds(effect.duration + effect.life.high + extraCollectDelay);
  Disable();
}

// Both ends of Collect lead here, at once when there is no main value and otherwise after the
// burst. The VIP bar then jumps to the present points, in case its animation was cut short.
void StoreReceiptConsolidated::Disable() {
  NotificationCenter::PostNotification(this, kUpdatePlayerVIPBar);
  SetActive(false);
  recieptSectionVIP->Disable();
}

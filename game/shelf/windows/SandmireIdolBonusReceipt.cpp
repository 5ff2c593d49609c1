/*
 * Works out the idol bonus of a purchase and pays it when the player collects. ProcessPurchase
 * leaves the amounts in static fields, so they are there before a window exists; Display writes
 * them out on enabling, and CollectClicked adds the credits and clears them. Nothing is credited
 * until then.
 */
#include "game/shelf/windows/SandmireIdolBonusReceipt.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/Localization.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/purchases/PurchaseModel.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(SandmireIdolBonusReceipt, Component)
void SandmireIdolBonusReceipt::Describe(ClassTable<SandmireIdolBonusReceipt>& t) {
  using Self = SandmireIdolBonusReceipt;
  t.Field("purchaseAmountLabel", &Self::purchaseAmountLabel).Field("idolSprite", &Self::idolSprite);
  t.Field("purchaseIdolBonusAmountLabel", &Self::purchaseIdolBonusAmountLabel);
  t.Field("idolPercentBonusLabel", &Self::idolPercentBonusLabel);
  // The back key collects as well, so leaving that way still pays the bonus.
  t.Call("CollectClicked", &Self::CollectClicked).Call("OnBackKey", &Self::CollectClicked);
}

bool SandmireIdolBonusReceipt::IsApplicable() {
  return GlobalGameNames::currentGame == GlobalGameNames::GameNames::Sandmire;
}

bool SandmireIdolBonusReceipt::IsDisplayable() {
  return IsApplicable() && Economy::idolPurchaseBonus > 0;
}

void SandmireIdolBonusReceipt::ProcessPurchase(const PurchaseModel& purchase) {
  // In other games the static amounts stay untouched, and at zero ReceiptNeedsDisplaying remains
  // false.
  if (!IsApplicable()) return;
  idolPercentToAward = Economy::idolPurchaseBonus;
  lastPurchaseAmount = purchase.Credits() + purchase.vipAddedCredits;
  // The percent is a fraction: 0.25 on 1,000 credits plus 200 added for VIP gives 300, and Display
  // shows it times 100, as 25.
  idolAmountToAward = idolPercentToAward * lastPurchaseAmount;
  Log::Warning(Format("######################## {0} {1} {2}",
                      {idolPercentToAward, idolAmountToAward, lastPurchaseAmount}));
}

void SandmireIdolBonusReceipt::Display() {
  auto write = [](Label* label, const std::string& text) {
    if (label) label->SetText(text);
  };
  write(purchaseAmountLabel, FormatNumber(lastPurchaseAmount, Game::numberFormatInt));
  write(purchaseIdolBonusAmountLabel, FormatNumber(idolAmountToAward, Game::numberFormatInt));
  write(idolPercentBonusLabel,
        Format(Localization::Localize("Vip_Bonus_Percent_On_All_Purchases_Upper"),
               {FormatNumber(idolPercentToAward * 100, "0")}));
  if (idolSprite) idolSprite->SetPicture("idol/idol_purchase_bonus");
  SetActive(true);
}

void SandmireIdolBonusReceipt::CollectClicked() {
  Player::Instance().AddCredits(idolAmountToAward, "SandmiresIdolBonusReceipt");
  // Cleared only after the payment has used the amount; a second call then adds 0. The notice
  // comes after both, so its observers find the credits already added.
  idolPercentToAward = lastPurchaseAmount = idolAmountToAward = 0;
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  SetActive(false);
}

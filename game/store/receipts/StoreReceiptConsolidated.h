#pragma once
// A window of the store: all that one purchase has brought, on a single card. It only shows what is
// granted already. PrepReceipt notes the totals before the grant, so that they can be seen rising.
#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/purchases/PurchaseModel.h"
#include "runtime/scene/Component.h"

class Button;
class Particles;
class RecieptSectionClubs;
class RecieptSectionVault;
class RecieptSectionVIP;
class StoreReceiptDisplay;
class TickUpLabel;

class StoreReceiptConsolidated : public Component {
 public:
  static void Describe(ClassTable<StoreReceiptConsolidated>& t);
  static std::string DetermineSpecialTextureByPurchaseID(const std::string& purchaseID);

  void PrepReceipt();
  void ShowReceipt(const PurchaseRef& purchased);  // at the window's next turn

  void OnCreated() override;
  void OnEnabled() override;

 private:
  // Several may wait, when the start of the game finds more than one purchase.
  struct Receipt {
    Decimal clubPointsBefore;
    int vipPointsBefore = 0;
    PurchaseRef purchase = {};
    Decimal addedToVault = 0;
  };

  Routine ShowDisplaysInOrder(Receipt receipt);
  void ShowCard();
  void ShowAmounts();
  void Collect();
  Routine Vanish(Ref<Object> row, Ref<Particles> puff);
  Routine HideAndBurstCoin();
  void Disable();
  void OnDropped() { waiting_.clear(); }

  Ref<StoreReceiptDisplay> storeReceiptDisplay;
  Ref<TickUpLabel> mainValueGainedTicker, rebuyBonusValueGainedTicker;
  Ref<Object> mainValue, rebuyBonus;  // their rows
  Ref<Particles> valueCountdownParticles, rebuyCountdownParticles;
  Ref<Particles> purchasedVariableParticleSystem, coinRevealParticles, coinBustParticles;
  Ref<Object> collectCoinsEffectTransform;
  Ref<Button> collectButton;
  float extraCollectDelay = 0.95f;
  std::vector<Ref<Object>> scaleOutOnCollect;
  Ref<RecieptSectionClubs> recieptSectionClubs;
  Ref<RecieptSectionVIP> recieptSectionVIP;
  Ref<RecieptSectionVault> recieptSectionVault;

  std::optional<Receipt> prepped_;
  std::deque<Receipt> waiting_;
  PurchaseRef lastPurchase;  // on show
};

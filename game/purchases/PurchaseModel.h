#pragma once
// The one record that travels with a purchase, from the button to the receipt. Whoever sells fills
// it; each step of the chain (PurchasesHandler.cpp) writes into it what it granted. It is stored
// before the store is asked, so all that the grant depends on belongs in here.
//
//   PurchaseRef purchase = PurchaseModel::Of(PackagesManager::GetPackageById("id_credits3"));
//   purchase->AddInstruction(PurchaseCommands::Do_Not_Add_To_Vault);
//   PurchaseProxy::Purchase(purchase);
//
// kPurchaseCompleted and kPurchaseFailed carry it: notice.Get(kPurchaseCompleted).
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Decimal.h"
#include "core/Json.h"
#include "game/app/data/JsonDictionary.h"
#include "game/app/data/Reward.h"
#include "game/purchases/PurchaseKinds.h"

enum class SaleType;
class PurchaseModel;
using PurchaseRef = std::shared_ptr<PurchaseModel>;

// One amount, as receipts and awards show it.
struct ConsumableAmountPair {
  Consumable Key = Consumable::credits;
  Decimal Value;
  int Scale = 1;  // picks the size of the picture
  ::ReceiptType ReceiptType = ::ReceiptType::PURCHASE;
};

// The player's totals just before the grant.
struct PurchaseUserInfo {
  float total_purchase = 0;
  Decimal total_credits = -1;
};

class PurchaseModel {
 public:
  static constexpr const char* kDefaultModifier = "tmr_default";

  PurchaseModel() = default;
  explicit PurchaseModel(const JsonDictionary& catalogueEntry);
  static PurchaseRef Of(const JsonDictionary& catalogueEntry);
  static PurchaseRef WithId(std::string internalId);  // and nothing else
  static Consumable GetConsumableFromId(std::string_view id);

  Json ToJson() const;
  static PurchaseRef FromJson(const Json& stored);  // none for what is no map

  Decimal Credits() const;
  void AddReward(const std::string& rewardType, const Decimal& amount);
  void AddInstruction(PurchaseCommands instruction);
  bool ContainsInstruction(PurchaseCommands instruction) const;
  void RemoveInstruction(PurchaseCommands instruction);
  std::string LocalPrice() const;
  int Cents() const;          // cut, not rounded: 4.99 counts 498
  int PurchaseScale() const;  // the id's last digit, unless purchaseScale is set

  // For the receipts: the credits with the VIP's extra, then the synthetic amounts.
  std::vector<ConsumableAmountPair> EasyAmountsList() const;
  int EasyAmountsValidCount() const;
  bool EasyAmountsListIsEmpty() const { return EasyAmountsValidCount() == 0; }
  std::optional<ConsumableAmountPair> FirstNonZeroEasyAmount() const;  // stays once it is found

  // --- what is sold
  std::string Sku;  // the store's name for it; PurchaseProxy fills it
  std::string id;   // the game's own: "id_credits3"
  Consumable purchaseType = Consumable::credits;
  bool isSubscription = false;
  std::string price;     // as the store writes it
  float sale_price = 0;  // dollars
  mutable int purchaseScale = -1;
  int defaultPackage = -1;
  std::vector<PurchaseCommands> PurchaseInstructions;
  std::map<std::string, Decimal> rewards;
  std::vector<ConsumableAmountPair> SyntheticAmountsList;
  bool allowScratchers = false;

  // --- how it was offered
  TrackerPurchasePoints trackerPurchasePoint = TrackerPurchasePoints::Resumed;
  SaleType saleType{};
  float targetSalePrice = 0;  // the price that a sale stands for
  std::string ltoModifier = kDefaultModifier;
  // Of the sale; for a waterfall package the pack whose credits it gives, for losses their amount.
  std::string extraInfo;
  std::string PurchaseIntentId;  // not stored
  std::string promoType;
  bool isPromoActivated = false;  // not stored
  std::string originalPrice;
  float promoPrice = 0;
  // What ran as the player paid: it counts, however late the grant.
  bool hadStatusBoost = false, hadFastTrack = false, hadRebuyBonus = false;

  // --- what the chain granted
  PurchaseUserInfo PrePurchaseUserInfo;
  bool vipApplied = false;
  Decimal vipAddedCredits;
  int vipLevel = 0, vipContribution = 0, vipFriendsGiftAmount = 0;
  bool clubsApplied = false;
  int clubsContribution = 0;
  ScratchCardType typeOfScratchcard = ScratchCardType::NONE;
  Decimal scratchCardAmount;

 private:
  mutable std::optional<ConsumableAmountPair> firstNonZeroEasyAmount_;
};

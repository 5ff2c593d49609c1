#include "game/purchases/PurchaseModel.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"

namespace {

// The stored form's plain members; enumerations are numbers there.
template <class Model, class Visit>
void ForStoredMembers(Model& m, Visit visit) {
  visit("Sku", m.Sku);
  visit("AllowScratchers", m.allowScratchers);
  visit("originalPrice", m.originalPrice);
  visit("promoPrice", m.promoPrice);
  visit("id", m.id);
  visit("purchaseType", m.purchaseType);
  visit("vipApplied", m.vipApplied);
  visit("vipAddedCredits", m.vipAddedCredits);
  visit("vipLevel", m.vipLevel);
  visit("vipContribution", m.vipContribution);
  visit("vipFriendsGiftAmount", m.vipFriendsGiftAmount);
  visit("clubsApplied", m.clubsApplied);
  visit("clubsContribution", m.clubsContribution);
  visit("price", m.price);
  visit("sale_price", m.sale_price);
  visit("typeOfScratchcard", m.typeOfScratchcard);
  visit("scratchCardAmount", m.scratchCardAmount);
  visit("targetSalePrice", m.targetSalePrice);
  visit("trackerPurchasePoint", m.trackerPurchasePoint);
  visit("ltoModifier", m.ltoModifier);
  visit("extraInfo", m.extraInfo);
  visit("saleType", m.saleType);
  visit("purchaseScale", m.purchaseScale);
  visit("defaultPackage", m.defaultPackage);
  visit("allowScratchers", m.allowScratchers);
  visit("promoType", m.promoType);
  visit("hadStatusBoost", m.hadStatusBoost);
  visit("hadFastTrack", m.hadFastTrack);
  visit("hadRebuyBonus", m.hadRebuyBonus);
  visit("isSubscription", m.isSubscription);
}

void ReadStored(const Json& json, std::string& member) { member = json.AsText(member); }
void ReadStored(const Json& json, bool& member) { member = json.AsBool(member); }
void ReadStored(const Json& json, float& member) { member = json.AsFloat(member); }
void ReadStored(const Json& json, Decimal& member) { member = json.AsDecimal(member); }
template <class Whole>
void ReadStored(const Json& json, Whole& member) {
  member = Whole(json.AsInt(int(member)));
}

bool IsWorthShowing(const ConsumableAmountPair& amount) { return amount.Value > 0; }

}  // namespace

PurchaseModel::PurchaseModel(const JsonDictionary& entry) : id(entry.getString("id")) {
  AddReward(PackageKinds::CREDITS, entry.getDecimal("credits"));
  sale_price = entry.getFloat("sale_price", 1);
  price = entry.getString("regular_price", Format("${0:#,##0.00}", {sale_price}));
  purchaseType = GetConsumableFromId(id);
  isSubscription =
      Contains(AppConfigs::Get().storeConfig.GetSku(id).value_or(""), StoreConfig::SUB_NAME);
}

PurchaseRef PurchaseModel::Of(const JsonDictionary& catalogueEntry) {
  return std::make_shared<PurchaseModel>(catalogueEntry);
}

PurchaseRef PurchaseModel::WithId(std::string internalId) {
  auto purchase = std::make_shared<PurchaseModel>();
  purchase->id = std::move(internalId);
  return purchase;
}

Consumable PurchaseModel::GetConsumableFromId(std::string_view id) {
  return Contains(id, PackageKinds::CREDITS) ? Consumable::credits : Consumable::special;
}

Json PurchaseModel::ToJson() const {
  Json json;
  ForStoredMembers(*this, [&]<class T>(const char* name, const T& member) {
    if constexpr (std::is_enum_v<T>)
      json.Set(name, int(member));
    else
      json.Set(name, member);
  });
  Json instructions = Json::MakeList(), rewardsByKind = Json::MakeMap(), amounts = Json::MakeList();
  for (PurchaseCommands instruction : PurchaseInstructions) instructions.Add(int(instruction));
  for (const auto& [kind, amount] : rewards) rewardsByKind.Set(kind, amount);
  for (const ConsumableAmountPair& amount : SyntheticAmountsList) {
    amounts.Add(Json::MakeMap({{"Key", int(amount.Key)},
                               {"Value", amount.Value},
                               {"Scale", amount.Scale},
                               {"ReceiptType", int(amount.ReceiptType)}}));
  }
  json.Set("PurchaseInstructions", instructions);
  json.Set("rewards", rewardsByKind);
  json.Set("_SyntheticAmountsList", amounts);
  json.Set("PrePurchaseUserInfo",
           Json::MakeMap({{"total_purchase", PrePurchaseUserInfo.total_purchase},
                          {"total_credits", PrePurchaseUserInfo.total_credits}}));
  return json;
}

PurchaseRef PurchaseModel::FromJson(const Json& stored) {
  if (!stored.IsMap()) return nullptr;
  auto purchase = std::make_shared<PurchaseModel>();
  ForStoredMembers(*purchase,
                   [&](const char* name, auto& member) { ReadStored(stored[name], member); });
  for (const Json& instruction : stored["PurchaseInstructions"].Items()) {
    purchase->AddInstruction(PurchaseCommands(instruction.AsInt()));
  }
  for (const auto& [kind, amount] : stored["rewards"].Entries()) {
    purchase->AddReward(kind, amount.AsDecimal());
  }
  for (const Json& amount : stored["_SyntheticAmountsList"].Items()) {
    purchase->SyntheticAmountsList.push_back({Consumable(amount["Key"].AsInt()),
                                              amount["Value"].AsDecimal(), amount["Scale"].AsInt(1),
                                              ReceiptType(amount["ReceiptType"].AsInt())});
  }
  const Json& before = stored["PrePurchaseUserInfo"];
  ReadStored(before["total_purchase"], purchase->PrePurchaseUserInfo.total_purchase);
  ReadStored(before["total_credits"], purchase->PrePurchaseUserInfo.total_credits);
  return purchase;
}

Decimal PurchaseModel::Credits() const {
  auto credits = rewards.find(PackageKinds::CREDITS);
  return credits == rewards.end() ? 0 : credits->second;
}

void PurchaseModel::AddReward(const std::string& rewardType, const Decimal& amount) {
  rewards[rewardType] += amount;
}

void PurchaseModel::AddInstruction(PurchaseCommands instruction) {
  if (!ContainsInstruction(instruction)) PurchaseInstructions.push_back(instruction);
}

bool PurchaseModel::ContainsInstruction(PurchaseCommands instruction) const {
  return std::ranges::find(PurchaseInstructions, instruction) != PurchaseInstructions.end();
}

void PurchaseModel::RemoveInstruction(PurchaseCommands instruction) {
  std::erase(PurchaseInstructions, instruction);
}

std::string PurchaseModel::LocalPrice() const {
  return price.empty() ? Format("${0:0.00}", {sale_price}) : price;
}

int PurchaseModel::Cents() const { return static_cast<int>(sale_price * 100.0f); }

int PurchaseModel::PurchaseScale() const {
  if (purchaseScale < 0) purchaseScale = !id.empty() && IsDigit(id.back()) ? id.back() - '0' : 0;
  return purchaseScale;
}

std::vector<ConsumableAmountPair> PurchaseModel::EasyAmountsList() const {
  std::vector<ConsumableAmountPair> amounts = SyntheticAmountsList;
  amounts.insert(amounts.begin(),
                 {Consumable::credits, Credits() + vipAddedCredits, PurchaseScale()});
  return amounts;
}

int PurchaseModel::EasyAmountsValidCount() const {
  return static_cast<int>(std::ranges::count_if(EasyAmountsList(), IsWorthShowing));
}

std::optional<ConsumableAmountPair> PurchaseModel::FirstNonZeroEasyAmount() const {
  for (const ConsumableAmountPair& amount : EasyAmountsList()) {
    if (!firstNonZeroEasyAmount_ && IsWorthShowing(amount)) firstNonZeroEasyAmount_ = amount;
  }
  return firstNonZeroEasyAmount_;
}

#include "game/purchases/SpinWheelPurchaseHandler.h"

#include "core/Text.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/tracking/Events.h"
#include "runtime/scene/Describe.h"

static JsonDictionary SpinChancesWithin(const std::string& id) {
  JsonDictionary found;
  for (const JsonDictionary& package : SpinWheelPurchaseHandler::SpecialPurchases()) {
    if (Contains(id, package.getString("id"))) found = package;
  }
  return found;
}

REGISTER_COMPONENT(SpinWheelPurchaseHandler, SpecialPurchaseHandler)

PackageList SpinWheelPurchaseHandler::SpecialPurchases() {
  PackageList packages = PackageDefinitions::Read("spinChances");
  for (JsonDictionary& package : packages) {
    package.Add("credits", package.getDecimal("mult_prize") * Game::base199CreditPackSize());
  }
  PackagesManager::WriteStorePrices(packages);
  return packages;
}

bool SpinWheelPurchaseHandler::Purchase(const std::string& id) {
  return PurchaseProxy::Purchase(id);
}

bool SpinWheelPurchaseHandler::CanHandlePurchase(const std::string& id) const {
  return !SpinChancesWithin(id).IsNone();
}

void SpinWheelPurchaseHandler::HandlePurchase(PurchaseModel& purchased) {
  const JsonDictionary package = SpinChancesWithin(purchased.id);
  if (purchased.sale_price <= 0) purchased.sale_price = package.getFloat("price");
  if (int chances = package.getInt("chances"); chances > 0)
    PurchaseSlots::AddBonusWheelSpins(chances);
  const Decimal credits = package.getDecimal("credits");
  Player::Instance().AddCredits(credits, Events::PURCHASES_HANDLER);
  purchased.AddReward(PackageKinds::CREDITS, credits);
  purchased.AddInstruction(PurchaseCommands::Do_Not_Add_VIP_Bonus);
}

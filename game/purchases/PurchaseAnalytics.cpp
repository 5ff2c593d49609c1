#include "game/purchases/PurchaseAnalytics.h"

#include <algorithm>
#include <cmath>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/time/GameClock.h"
#include "game/perks/SaleType.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/player/VipTiers.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/purchases/RebuyBonus.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/TrackerManager.h"

namespace {

Decimal CollectedWith(const PurchaseModel& purchase) {
  return purchase.Credits() + purchase.vipAddedCredits;
}

bool StartedAt(const PurchaseModel& purchase, std::initializer_list<TrackerPurchasePoints> points) {
  return std::ranges::find(points, purchase.trackerPurchasePoint) != points.end();
}

void AddHowItWasOffered(Json& properties, const PurchaseModel& purchase) {
  using enum TrackerPurchasePoints;
  const bool fromSale =
      StartedAt(purchase, {Sale_Lobby, Sale_Game, Respin_Freespin, Perk_Banner,
                           Auto_Sale_Popup_Lobby, Auto_Sale_Popup_Game, Sale_Club, Renew_Perk,
                           Perk_Banner_Renew, VIPStatusTier_Status_Boost});
  const bool isSecondChance = StartedAt(purchase, {Tournament_Jackpot_2nd_Chance});
  if (fromSale || isSecondChance || StartedAt(purchase, {power_play_upsell})) {
    const bool isUnnamed =
        isSecondChance && purchase.ltoModifier == PurchaseModel::kDefaultModifier;
    properties.Set("LTO Modifier", isUnnamed ? EnumName(SaleType::TourneyJackpot_2nd_Chance)
                                             : purchase.ltoModifier);
    if (purchase.saleType != SaleType{}) properties.Set("Sale Type", EnumName(purchase.saleType));
  }
  if (fromSale) {
    if (purchase.saleType == SaleType::TimedSaleSS_VipLockedMachine &&
        !purchase.extraInfo.empty()) {
      properties.Set("Vip Machine Purchased", purchase.extraInfo);
    }
    const Json perks = PurchaseSlots::GetAllPerkActiveStates();
    for (const auto& [perk, isActive] : perks.Entries()) {
      if (!properties.Has(perk)) properties.Set(perk, isActive);
    }
  }
  if (purchase.targetSalePrice > 0) {
    properties.Set("LTO Initial Price", purchase.targetSalePrice);
    properties.Set("LTO Final Price", purchase.sale_price);
  }
  if (purchase.ContainsInstruction(PurchaseCommands::CashBack_LastChance_Purchased)) {
    properties.Set("Sale Type", "CashBack_LastChance_Sale");
  }
  if (StartedAt(purchase, {Leagues_ProMembership_Renew, Leagues_ProMembership_Bonus_Menu,
                           Leagues_ProMembership_Score_Card, Leagues_ProMembership_My_Member,
                           Leagues_ProMembership_Other_Member})) {
    properties.Set("Pro Membership Renew", StartedAt(purchase, {Leagues_ProMembership_Renew}));
  }
}

Json TransactionProperties(const GrantedPurchase& granted) {
  using enum PurchaseCommands;
  const PurchaseModel& purchase = granted.record;
  auto tier = [](bool natural) {
    return EnumName(VipTiers::GetTierNameFromVipLevel(VipHandler::GetVIPLevel(-1, 3, natural)));
  };
  Json properties = Json::MakeMap({
      {"Price", purchase.sale_price},
      {"Amount", purchase.Credits()},
      {"Credit Amount from VIP", purchase.vipAddedCredits},
      {"Total Credits Collected", CollectedWith(purchase)},
      {"VIP Points Earned", purchase.vipContribution},
      {"VIP Points Gifted", purchase.vipFriendsGiftAmount},
      {"Total VIP Points", Player::Instance().vipPoints()},
      {"Scratch Card Win", purchase.scratchCardAmount > 0},
      {"Package", purchase.Sku},
      {"200_pct_bonus", purchase.ContainsInstruction(Track_200_Percent_Sale)},
      {"1st_purchase", purchase.PrePurchaseUserInfo.total_purchase == 0},
      {"Timestamp", GameClock::UtcNow().ToText("MM/dd/yyyy HH:mm:ss")},
      {"Type", EnumName(purchase.purchaseType)},
      {"Larkholm", purchase.ContainsInstruction(LarkholmChallenge_More_Time)},
      {"Previous Balance", granted.balance - PurchaseAnalytics::TotalWithRebuy(purchase)},
      {"Cached Previous Balance", purchase.PrePurchaseUserInfo.total_credits},
      {"Client Version", DeviceIdPlugin::GetClientVersion()},
      {"In RNG", granted.inBoostedRNG},
      {"Long Session", PurchaseSlots::IsLongSession()},
      {"Entry Point", int(purchase.trackerPurchasePoint)},
      {"Rebuy Bonus", purchase.ContainsInstruction(Do_Rebuy_Bonus)},
      {"Rebuy Bonus Amt", RebuyBonusOf(purchase)},
      {"VIP Status Natural", tier(true)},
      {"VIP Status Boosted", tier(false)},
      {"Adventure Mode", AdsSlots::IsAdventureMachineRunning()},
      {"New Store", KnobsModel::useNewStore()},
  });
  AddHowItWasOffered(properties, purchase);
  PurchaseSlots::DescribeTransaction(properties, purchase);
  return properties;
}

void TrackSpecificGameLogic(const PurchaseModel& purchase) {
  std::string location = PurchaseSlots::LastMachineName();
  if (location.empty()) location = "Lobby";
  TrackerManager::track(Str(Events::LOCATION_PURCHASE_CASH_SPENT, " ", location), "Amount",
                        static_cast<int>(std::ceil(purchase.sale_price)));
  TrackerManager::track(Str(Events::LOCATION_PURCHASE_COUNT, " ", location), "Amount", 1);
  TrackerManager::track(Events::PURCHASE_CREDITS,
                        Json::MakeMap({{"Item Purchased", purchase.Sku},
                                       {"Dollars Spent", purchase.sale_price},
                                       {"Quantity", purchase.Credits()}}));
}

void TrackAdjustPurchaseEvents(const PurchaseModel& purchase) {
  const Player& player = Player::Instance();
  if (player.num_purchase == 1) TrackerManager::track(Events::FIRST_PURCHASE);
  if (player.num_purchase == 2) TrackerManager::track(Events::REPEAT_PURCHASER);

  const std::string digits = Replace(Str(purchase.sale_price), ".", "");
  const auto& tokens = AppConfigs::Get().adjustConfig.Entries();
  auto named =
      std::ranges::find_if(tokens, [&](auto& token) { return Contains(token.first, digits); });
  if (named != tokens.end())
    TrackerManager::track(named->first);
  else
    Log::Info("No adjust purchase event found containing purchase price of " + digits);

  for (int dollars : {50, 100, 500, 1000}) {
    const float threshold = static_cast<float>(dollars);
    if (player.total_purchased > threshold &&
        player.total_purchased - purchase.sale_price < threshold) {
      TrackerManager::track(Str("total_purchase_threshold_", dollars));
    }
  }
}

}  // namespace

Decimal PurchaseAnalytics::TotalWithRebuy(const PurchaseModel& purchase) {
  return CollectedWith(purchase) + RebuyBonusOf(purchase);
}

void PurchaseAnalytics::DoTrackPurchase(const GrantedPurchase& granted) {
  if (CompanyDevices::CompanyDevice() && !CompanyDevices::TrackingAllowed) return;
  const PurchaseModel& purchase = granted.record;
  const int dollars = static_cast<int>(std::lround(purchase.sale_price));  // counters are whole
  TrackerManager::superProperty(Events::MOST_RECENT_PURCHASE,
                                GameClock::UtcNow().ToText("MM/dd/yyyy"));
  TrackerManager::increment(Events::LIFETIME_REVENUE, dollars);
  TrackerManager::peopleIncrement(Events::LIFETIME_REVENUE, dollars);
  TrackerManager::trackCharge(Str(purchase.sale_price),
                              Json::MakeMap({{"Item Purchased", purchase.Sku},
                                             {"Quantity", purchase.Credits()},
                                             {"Purchase_Info", granted.receipt.ValidationData()}}));
  PlayerProperties& statistics = Player::Instance().properties;
  statistics.SetCreditsPurchased(statistics.credits_purchased + CollectedWith(purchase));
  TrackerManager::track(Events::TRANSACTION, TransactionProperties(granted));
  TrackSpecificGameLogic(purchase);
  TrackAdjustPurchaseEvents(purchase);
}

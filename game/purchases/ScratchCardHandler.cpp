#include "game/purchases/ScratchCardHandler.h"

#include "core/Log.h"
#include "core/Random.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/GameNames.h"

namespace {

struct ScratchPrize {
  int weight;     // of a thousand
  Decimal share;  // of the purchase's credits
};
// FREE_CREDITS_1 to FREE_CREDITS_8.
constexpr ScratchPrize kScratchPrizes[] = {{200, 0.025_d}, {200, 0.05_d},  {175, 0.075_d},
                                           {150, 0.1_d},   {100, 0.125_d}, {100, 0.15_d},
                                           {50, 0.25_d},   {25, 0.5_d}};
constexpr int kFirstScratchType = int(ScratchCardType::FREE_CREDITS_1);

int DrawScratchPrize() {
  int index = 0;
  for (int roll = Random::Rules().Next(1000); (roll -= kScratchPrizes[index].weight) >= 0;) ++index;
  return index;
}

}  // namespace

ScratchCardType ScratchCardHandler::GetTypeOfScratchcard() {
  int index = toggleIter ? iter++ % int(std::size(kScratchPrizes)) : DrawScratchPrize();
  return ScratchCardType(kFirstScratchType + index);
}

void ScratchCardHandler::ProcessPurchase(PurchaseModel& purchase) {
  if (GlobalGameNames::currentGame == GlobalGameNames::GameNames::Brisvane) return;
  if (!purchase.allowScratchers || purchase.purchaseType != Consumable::credits ||
      purchase.sale_price == 0) {
    purchase.typeOfScratchcard = ScratchCardType::NONE;
    return;
  }
  if (purchase.sale_price < AppConfigs::Get().storeConfig.ScratchCardPriceThreshold) return;
  const ScratchCardType type = purchase.typeOfScratchcard = GetTypeOfScratchcard();
  purchase.scratchCardAmount = (purchase.Credits() + purchase.vipAddedCredits) *
                               kScratchPrizes[int(type) - kFirstScratchType].share;
  if (type == ScratchCardType::FREE_CREDITS_8) Log::Info("(Not an error) Max from scratchard!");
}

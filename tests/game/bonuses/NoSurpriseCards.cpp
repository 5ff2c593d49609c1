// One spin in a hundred and every package bring a pack of cards, whose window waits for a tap.
// Tests of other things can't count on chance, so they get none; CardsTest asks for them.
#include "tests/game/bonuses/NoSurpriseCards.h"

#include <gtest/gtest.h>

#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/store/StoreSlots.h"

void DealCardPacks(bool deal) {
  CardPackSlots::CanGetSpinEndCardPack.Restore();
  StoreSlots::ShowEarnedCards.Restore();
  if (deal) return;
  CardPackSlots::CanGetSpinEndCardPack.Replace([] { return false; });
  StoreSlots::ShowEarnedCards.Replace([](const PurchaseRef&) {});
}

namespace {

struct NoSurpriseCards : testing::Environment {
  void SetUp() override { DealCardPacks(false); }
};
const auto* const noSurpriseCards = testing::AddGlobalTestEnvironment(new NoSurpriseCards);

}  // namespace

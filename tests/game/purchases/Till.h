#pragma once
// Buys through the stand-in store, as a player does, in a WholeGame that has reached the lobby:
//
//   ASSERT_TRUE(game.Tap("Package3"));       whatever starts a purchase
//   ASSERT_TRUE(Till::Confirm(game));        the store's sheet; back when the game has its answer
//
//   ASSERT_TRUE(Till::Buy(game, "id_credits3"));          or both at once
//   BillingPlugin::fault = BillingFault::StaysPending;    and with trouble
//
// A failure, also a cancelled purchase, leaves "Failed purchase: ..." in game.Complaints().
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "platform/billing/BillingPlugin.h"
#include "platform/billing/BillingSheet.h"
#include "runtime/app/Stage.h"

namespace Till {

inline bool Answer(Stage& game, const char* button) {
  if (!game.WaitUntil(BillingSheet::Showing, 2)) return false;
  game.Wait(0.4f);  // it slides in
  return game.Tap(button) &&
         game.WaitUntil([] { return !InAppPurchasesManager::inPurchaseIntent(); }, 60);
}
inline bool Confirm(Stage& game) { return Answer(game, "Question/Confirm"); }
inline bool Cancel(Stage& game) { return Answer(game, "Question/Decline"); }

template <class Purchase>  // a package's id, or a record
bool Buy(Stage& game, const Purchase& purchase) {
  return PurchaseProxy::Purchase(purchase) && Confirm(game);
}

}  // namespace Till

/*
 * Passes the end of a purchase on to the free spin results if the scene has them, and otherwise
 * does nothing.
 */
#include "game/goals/receipts/GameplayPurchaseHandler.h"

#include "game/presentation/freespins/FreeSpinResults.h"
#include "game/purchases/PurchaseSlots.h"
#include "runtime/scene/Scenes.h"

// The slot is assigned, not added to, and the purchase itself isn't looked at.
FILL_SLOTS {
  PurchaseSlots::BeforePlayerModified = [](PurchaseModel&) {
    GameplayPurchaseHandler::ProcessPurchaseBeforePlayerModified();
  };
}

void GameplayPurchaseHandler::ProcessPurchaseBeforePlayerModified() {
  if (auto* results = Scenes::Find<FreeSpinResults>()) results->OnPurchaseCompleted();
}

void GameplayPurchaseHandler::HandlePurchaseFailed() {
  if (auto* results = Scenes::Find<FreeSpinResults>()) results->OnPurchaseFailed();
}

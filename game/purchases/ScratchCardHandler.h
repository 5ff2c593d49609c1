#pragma once
// Draws the scratch card that follows a larger purchase of credits. It only writes the card into
// the record: the card's screen pays it.
#include "game/purchases/PurchaseModel.h"

class ScratchCardHandler {
 public:
  static void ProcessPurchase(PurchaseModel& purchase);
  static ScratchCardType GetTypeOfScratchcard();

  static inline bool toggleIter = false;  // for the staff: the cards in turn, not by chance

 private:
  static inline int iter = 0;
};

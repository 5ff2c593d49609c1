#pragma once
// Tells the results of free spins, which may sell them once more, how a purchase has ended.
class GameplayPurchaseHandler {
 public:
  static void ProcessPurchaseBeforePlayerModified();
  static void HandlePurchaseFailed();
};

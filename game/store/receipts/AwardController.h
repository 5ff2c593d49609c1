#pragma once
// Gifts from the server or from a link wait as awards, also over a restart. This brings them up as
// receipts whenever the game has heard from the server, between two spins:
//
//   AwardController::Instance()->AddAward({{Consumable::credits, 500'000}});
#include <optional>
#include <vector>

#include "game/app/bus/OnDataReadySubscriber.h"
#include "game/purchases/PurchaseModel.h"
#include "game/sync/ServerAwards.h"

class AwardController : public OnDataReadySubscriber {
 public:
  static AwardController* Instance();  // none only while the game quits

  void AddAward(const std::vector<ConsumableAmountPair>& someAwards);
  void TryRetrieveAwards();
  // None for a kind that has no card.
  static std::optional<ConsumableAmountPair> GeneratePairFromAward(const Award& award);

 protected:
  void DoOnDataReady() override { TryRetrieveAwards(); }

 private:
  Routine QueueBetweenSpins();
  RoutineHandle queueing_;
};

/*
 * Turns stored awards into receipt windows once play allows it. New awards and fresh server data
 * both lead to TryRetrieveAwards, which starts a waiting routine unless one is running or there is
 * nothing to show. The routine reads the stored awards only when it queues them, so those added
 * during the wait are included.
 */
#include "game/store/receipts/AwardController.h"

#include "core/Text.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/engine/controller/AtRest.h"
#include "game/store/receipts/StoreReceiptTrigger.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/Monolith.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(AwardController, OnDataReadySubscriber)

AwardController* AwardController::Instance() {
  Monolith* root = Monolith::Instance();
  return root ? root->Owner()->GetBelow<AwardController>() : nullptr;
}

std::optional<ConsumableAmountPair> AwardController::GeneratePairFromAward(const Award& award) {
  // An empty kind means credits, and any kind containing "ticket" becomes the one special ticket.
  // The rest must match an enum name, or there is no pair.
  auto key = award.kind.empty()               ? Consumable::credits
             : Contains(award.kind, "ticket") ? Consumable::special_ticket_01
                                              : ParseEnum<Consumable>(award.kind);
  if (!key) return std::nullopt;
  return ConsumableAmountPair{*key, award.amount, 4, ReceiptType::AWARD};
}

void AwardController::AddAward(const std::vector<ConsumableAmountPair>& someAwards) {
  for (const ConsumableAmountPair& pair : someAwards) {
    ServerAwards::AddAward(EnumName(pair.Key), pair.Value);
  }
  TryRetrieveAwards();
}

void AwardController::TryRetrieveAwards() {
  if (!queueing_.IsRunning() && !ServerAwards::Awards().empty())
    queueing_ = Start(QueueBetweenSpins());
}

Routine AwardController::QueueBetweenSpins() {
  bool queued = false;
  // Captures a local by reference, which holds because the routine's frame lives on while it
  // waits.
  const std::function<void()> queue = [&queued] {
    queued = AbstractWindowsManager::Instance() != nullptr;  // the machine may have been left
    if (!queued) return;
    StoreReceiptTrigger::QueueStoreAwardReceipts(ServerAwards::Awards(), 0, false, QConsts::Awards);
  };
  // Starts over if the window manager was gone by the time the callback ran.
  while (!queued) {
    co_await Until([] {
      return AbstractWindowsManager::Instance() && !Scenes::Find<MainSceneLoaderWindow>();
    });
    co_await LetWinBeSeen();
    if (IsPlayAtRest())
      queue();  // also into a store that is open
    else
      co_await ShowBetweenSpins(queue);
  }
}

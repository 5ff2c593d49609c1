#include "game/store/receipts/AwardController.h"

#include "core/Text.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/engine/controller/AtRest.h"
#include "game/store/receipts/StoreReceiptTrigger.h"
#include "game/ui/windows/Monolith.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(AwardController, OnDataReadySubscriber)

AwardController* AwardController::Instance() {
  Monolith* root = Monolith::Instance();
  return root ? root->Owner()->GetBelow<AwardController>() : nullptr;
}

std::optional<ConsumableAmountPair> AwardController::GeneratePairFromAward(const Award& award) {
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
  if (!queueing_.IsRunning() && !ServerAwards::Awards().empty()) queueing_ = Start(QueueAtRest());
}

Routine AwardController::QueueAtRest() {
  co_await Until([] {
    return IsPlayAtRest() && Scenes::Find<OtherWindowsManager>() &&
           !Scenes::Find<MainSceneLoaderWindow>();
  });
  StoreReceiptTrigger::QueueStoreAwardReceipts(ServerAwards::Awards(), 0, false, QConsts::Awards);
}

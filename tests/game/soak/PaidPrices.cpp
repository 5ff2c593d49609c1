#include "tests/game/soak/PaidPrices.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/ChosenPrice.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/machines/locks/EnhancedSpins.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(PaidPrices, Component)
void PaidPrices::Describe(ClassTable<PaidPrices>& t) {
  t.Call(kReelsInitialized, &PaidPrices::OnReelsInitialized);
  t.Call(kIncreaseVaultPrize, &PaidPrices::OnPaid);
}

void PaidPrices::OnCreated() {
  NotificationCenter::AddObserver(this, {kReelsInitialized, kIncreaseVaultPrize});
}

void PaidPrices::BeginAct() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  const bool canChoose = engine && !engine->IsLoadingMachine() && !engine->IsBetLent();
  machineBefore_ = canChoose ? engine->machine() : nullptr;
  betBefore_ = SlotsEngine::betLevelSelection;
}

void PaidPrices::EndAct() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  if (!machineBefore_ || engine->machine() != machineBefore_ || engine->IsLoadingMachine()) return;
  hasChosen_ |= SlotsEngine::betLevelSelection != betBefore_ || ChallengeSlots::IsBetLocked();
  const auto* seller = dynamic_cast<const SellsEnhancedSpins*>(machineBefore_);
  if (seller && seller->hasSoldEnhancedSpins) price_ = -1;  // he has paid without a spin
}

// The vault takes its share of every spin, right after the payment.
void PaidPrices::OnPaid(const Notification& notice) {
  const NotificationData& share = notice.data;
  const SlotsEngine& engine = *SlotsEngine::Instance();
  const MachineFront& machine = *engine.machine();
  if (!share.Has("isSpin") || !share.Get<bool>("isSpin") || machine.noCharge()) return;
  const Decimal paid = share.Get<Decimal>("amount");
  const Decimal due = machine.PlayPriceForBetLevel(HighestBetWithin(machine, price_));
  if (paid == due) return;
  const bool isHeld = engine.betSelectionLocked || ChallengeSlots::IsBetLocked();
  const bool isPoor = Player::Instance().credits() + paid < due;
  if (price_ >= 0 && !hasChosen_ && !isHeld && !isPoor) {
    report(Str("a spin costs ", paid, ", but the player has chosen ", due));
  }
  // The first one may be less than he has chosen in an earlier life.
  if (!engine.IsBetLent() && (price_ >= 0 || hasChosen_)) price_ = paid;
}

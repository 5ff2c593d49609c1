#include "tests/game/soak/PaidPrices.h"

#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/ChosenPrice.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/machines/locks/EnhancedSpins.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerSlots.h"
#include "game/ui/hud/BetControls.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(PaidPrices, Component)
void PaidPrices::Describe(ClassTable<PaidPrices>& t) {
  t.Call(kIncreaseVaultPrize, &PaidPrices::OnPaid);
}

void PaidPrices::OnCreated() { NotificationCenter::AddObserver(this, kIncreaseVaultPrize); }

void PaidPrices::SeeChoice() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  const MachineFront* machine = engine && !engine->IsLoadingMachine() ? engine->machine() : nullptr;
  if (isActing_ && machine && machine == machineBefore_) {
    if (engine->OwnBet() != ownBetBefore_) chosenAt_ = Time::RealNow();
    hasChosen_ |= engine->OwnBet() != ownBetBefore_ || ChallengeSlots::IsBetLocked();
    const auto* seller = dynamic_cast<const SellsEnhancedSpins*>(machine);
    if (seller && seller->hasSoldEnhancedSpins) price_ = -1;  // he has paid without a spin
  }
  machineBefore_ = machine;
  if (machine) ownBetBefore_ = engine->OwnBet();
}

void PaidPrices::OnLateFrame() {
  SeeChoice();
  const SlotsEngine* engine = SlotsEngine::IfMade();
  const BetControls* field = engine ? BetControls::Instance() : nullptr;
  if (!field || !field->betPopupLabel) return;
  const bool isNew = std::exchange(field_, field) != field;
  if (isNew) hasChosen_ = false;
  const bool isAutospin = engine->HasState(SlotsEngineState::AUTOSPIN);
  roseInAutospin_ &= isAutospin;
  const Decimal price = EngineSlots::PlayPrice(SlotsEngine::betLevelSelection);
  if (field->betPopupLabel->Text() != MetricSystem::Abbreviate(price)) return;  // it lags behind
  const Decimal before = std::exchange(shown_, price);
  if (isNew || price == before) return;
  const bool isChosen = Time::RealNow() - chosenAt_ < 0.2 && !ChallengeSlots::IsBetLocked();
  const bool risesByItself = price > before && !isChosen;
  roseAt_ = risesByItself ? Time::RealNow() : -1;
  roseInAutospin_ = risesByItself && isAutospin;
}

void PaidPrices::CompareWithField(const Decimal& paid) const {
  if (!field_) return;
  if (paid > shown_) {
    report(Str("a spin costs ", paid, ", but the field shows ", shown_));
  } else if (roseInAutospin_) {
    report(Str("an autospin goes on for ", paid, ", which it didn't begin with"));
  } else if (roseAt_ >= 0 && Time::RealNow() - roseAt_ < 0.75) {
    report(Str("a spin costs ", paid, ", which the field has just begun to show"));
  }
}

// The vault takes its share of every spin, right after the payment.
void PaidPrices::OnPaid(const Notification& notice) {
  const NotificationData& share = notice.data;
  const SlotsEngine& engine = *SlotsEngine::Instance();
  const MachineFront& machine = *engine.machine();
  if (!share.Has("isSpin") || !share.Get<bool>("isSpin") || machine.noCharge()) return;
  const Decimal paid = share.Get<Decimal>("amount");
  CompareWithField(paid);
  const Decimal due = machine.PlayPriceForBetLevel(HighestBetWithin(machine, price_));
  const bool isHeld = engine.betSelectionLocked || ChallengeSlots::IsBetLocked();
  const bool isPoor = Player::Instance().credits() + paid < due;
  if (paid != due && price_ >= 0 && !hasChosen_ && !isHeld && !isPoor) {
    report(Str("a spin costs ", paid, ", but the player has chosen ", due));
  }
  // The first one may be less than he has chosen in an earlier life.
  if (!engine.IsBetLent() && (hasChosen_ || (paid != due && price_ >= 0))) price_ = paid;
}

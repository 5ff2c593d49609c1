/*
 * Lights a row of stars as gathered symbols fly in. GetNextBonusStar books a place for each
 * flight, and DestinationReached turns the booking into a lit star.
 */
#include "machines/AuroraWolves/screens/BonusStarsBar.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "machines/AuroraWolves/RerudUveSlotMachine.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(BonusStarsBar, Component)

void BonusStarsBar::Describe(ClassTable<BonusStarsBar>& t) {
  t.Field("stars", &BonusStarsBar::stars);
  t.Call("ResetVisibleStars", &BonusStarsBar::ResetVisibleStars);
  t.Call("DestinationReached", &BonusStarsBar::DestinationReached);
}

void BonusStarsBar::OnStart() {
  ResetVisibleStars();
  rerudUveSlotMachine_ = dynamic_cast<const RerudUveSlotMachine*>(&PlayedMachine());
  if (!rerudUveSlotMachine_) SetActive(false);
}

void BonusStarsBar::ResetVisibleStars() {
  visibleStars = rerudUveSlotMachine_ ? rerudUveSlotMachine_->accumulatedFreespinSymbols : 0;
  onTheirWay_ = 0;
  for (Object* star : stars) star->SetActive(false);
}

Object* BonusStarsBar::GetNextBonusStar() {
  // With 2 stars lit and 1 on its way this is index 3, the fourth star. The row must not be empty,
  // or at() throws.
  return stars.at(std::min<size_t>(visibleStars + onTheirWay_++, stars.size() - 1));
}

void BonusStarsBar::DestinationReached() {
  // A reset drops the bookings while stars may still be flying; a late landing must not take the
  // count below 0.
  onTheirWay_ = std::max(onTheirWay_ - 1, 0);
  if (visibleStars < std::ssize(stars)) SetVisibleStars(visibleStars + 1, 0);
  FreeSpinUI::Instance()->RefreshStarsInBar();
}

Routine BonusStarsBar::ShowStars(int setTo, float delay) {
  if (delay > 0) co_await Seconds(delay);  // else at once, for two may land in one frame
  if (setTo == 0) {
    ResetVisibleStars();
  } else if (setTo > std::ssize(stars)) {
    Log::Warning(Str("Tried to set star to ", setTo, " (too high? max = ", stars.size(), ")"));
  } else {
    while (visibleStars < setTo) stars[visibleStars++]->SetActive(true);
  }
}

#include "game/engine/controller/ChosenPrice.h"

#include "game/engine/machine/MachineFront.h"
#include "game/player/Economy.h"
#include "runtime/Preferences.h"

static constexpr const char* kKey = "chosenPrice";

void ChosenPrice::Remember(const MachineFront& machine, const Decimal& bet) {
  Preferences::Set(kKey, machine.PlayPriceForBetLevel(bet).ToText());
}

Decimal ChosenPrice::BetFor(const MachineFront& machine) {
  const Decimal price = Decimal::ParseOr(Preferences::GetText(kKey), 0);
  return price.Sign() > 0 ? HighestBetWithin(machine, price) : Decimal();
}

Decimal HighestBetWithin(const MachineFront& machine, const Decimal& price) {
  Decimal highest = Economy::getBet(0);
  for (int i = 1; i < Economy::getBetCount(); ++i) {
    if (machine.PlayPriceForBetLevel(Economy::getBet(i)) > price) break;
    highest = Economy::getBet(i);
  }
  return highest;
}

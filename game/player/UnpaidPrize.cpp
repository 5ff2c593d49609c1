#include "game/player/UnpaidPrize.h"

#include <algorithm>

#include "core/Json.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "runtime/Preferences.h"

static constexpr const char* kUnpaidPrizesKey = "unpaid_prizes";
static Json StoredUnpaidPrizes() { return Json::Parse(Preferences::GetText(kUnpaidPrizesKey)); }

Decimal UnpaidPrize::Amount() const {
  return std::max(Decimal::ParseOr(StoredUnpaidPrizes()[source].AsText(), 0), Decimal());
}

void UnpaidPrize::Note(const Decimal& amount) const {
  Json prizes = StoredUnpaidPrizes();
  prizes.Set(source, amount.ToText());
  if (amount <= 0) prizes.Remove(source);
  Preferences::Set(kUnpaidPrizesKey, prizes.Write());
  Player::Instance().SaveState(true);
}

Decimal UnpaidPrize::Take() const {
  const Decimal amount = Amount();
  Note(0);
  return amount;
}

void UnpaidPrize::Pay() const {
  if (Amount() <= 0) return;
  Player::Instance().AddCredits(Take(), std::string(source));
  Player::Instance().SaveState(true);
  PlayerScore::UpdateCreditsDisplays();
}

void UnpaidPrize::PayAll() {
  const Json prizes = StoredUnpaidPrizes();
  for (const auto& [source, amount] : prizes.Entries()) UnpaidPrize{source}.Pay();
}

#include "game/player/UnpaidPrize.h"

#include <algorithm>

#include "core/Json.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "runtime/Preferences.h"

static constexpr const char *kUnpaidPrizesKey = "unpaid_prizes", *kShownPrizesKey = "shown_prizes";

static Decimal StoredPrize(const char* key, std::string_view name) {
  const Json prizes = Json::Parse(Preferences::GetText(key));
  return std::max(Decimal::ParseOr(prizes[name].AsText(), 0), Decimal());
}

static void StorePrize(const char* key, std::string_view name, const Decimal& amount) {
  Json prizes = Json::Parse(Preferences::GetText(key));
  prizes.Set(name, amount.ToText());
  if (amount <= 0) prizes.Remove(name);
  Preferences::Set(key, prizes.Write());
  Player::Instance().SaveState(true);
}

Decimal UnpaidPrize::Amount() const { return StoredPrize(kUnpaidPrizesKey, source); }

void UnpaidPrize::Note(const Decimal& amount) const {
  StorePrize(kUnpaidPrizesKey, source, amount);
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
  const Json prizes = Json::Parse(Preferences::GetText(kUnpaidPrizesKey));
  for (const auto& [source, amount] : prizes.Entries()) UnpaidPrize{source}.Pay();
}

Decimal ShownPrize::Show(const Decimal& amount) const {
  const Decimal shown = StoredPrize(kShownPrizesKey, name);
  if (amount <= shown) return shown;
  StorePrize(kShownPrizesKey, name, amount);
  return amount;
}

Decimal ShownPrize::Take() const {
  const Decimal shown = StoredPrize(kShownPrizesKey, name);
  if (shown > 0) StorePrize(kShownPrizesKey, name, 0);
  return shown;
}

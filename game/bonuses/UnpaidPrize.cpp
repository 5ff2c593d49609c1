/*
 * Keeps the noted amounts in preferences as one JSON map from source to amount, written as text.
 * Note sets or drops an entry, Take reads one and drops it, and PayAll, run when the lobby opens,
 * credits each entry in turn.
 */
#include "game/bonuses/UnpaidPrize.h"

#include "core/Json.h"
#include "game/lobby/LobbySlots.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "runtime/Preferences.h"

static constexpr const char* kUnpaidPrizesKey = "unpaid_prizes";
static Json StoredUnpaidPrizes() { return Json::Parse(Preferences::GetText(kUnpaidPrizesKey)); }

FILL_SLOTS { LobbySlots::LobbyIsOpen.Add(UnpaidPrize::PayAll); }

void UnpaidPrize::Note(const Decimal& amount) const {
  Json prizes = StoredUnpaidPrizes();
  prizes.Set(source, amount.ToText());
  if (amount <= 0) prizes.Remove(source);
  Preferences::Set(kUnpaidPrizesKey, prizes.Write());
  Player::Instance().SaveState(true);
}

Decimal UnpaidPrize::Take() const {
  const Decimal amount = Decimal::ParseOr(StoredUnpaidPrizes()[source].AsText(), 0);
  Note(0);
  return std::max(amount, Decimal());
}

void UnpaidPrize::PayAll() {
  const Json prizes = StoredUnpaidPrizes();
  // Take rewrites the stored map, so the loop walks its own copy, which also keeps the text behind
  // `source` alive.
  for (const auto& [source, amount] : prizes.Entries()) {
    Player::Instance().AddCredits(UnpaidPrize{source}.Take(), source);
    Player::Instance().SaveState(true);
    PlayerScore::UpdateCreditsDisplays();
  }
}

#include "game/leagues/LeaguesPayments.h"

#include <algorithm>

#include "core/Json.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "runtime/Preferences.h"

static constexpr const char* kPaymentsKey = "league_payments";

static Json OpenPayments() { return Json::Parse(Preferences::GetText(kPaymentsKey, "{}")); }
static void StorePayments(const Json& payments) {
  Preferences::Set(kPaymentsKey, payments.Write());
  Preferences::Save();
}

std::string LeaguesPayments::Begin(const Decimal& credits, const std::string& source) {
  static Random random(Random::SeedFromClock());
  const std::string id = Str(random.Bits(), "-", random.Bits(), "-", random.Bits());
  Json payments = OpenPayments();
  payments.Set(id, Json::MakeMap({{"credits", credits.ToText()},
                                  {"source", source},
                                  {"user", Player::Instance().id}}));
  StorePayments(payments);
  underWay_.insert(id);
  return id;
}

void LeaguesPayments::End(const std::string& id, bool done) {
  underWay_.erase(id);
  Json payments = OpenPayments();
  const Json payment = payments[id];
  if (!payments.Remove(id)) return;
  if (done) {
    Player& player = Player::Instance();
    // He may have played on while the answer was on its way: nobody pays more than he has.
    player.AddCredits(std::max(payment["credits"].AsDecimal(), -player.credits()),
                      payment["source"].AsText());
  }
  StorePayments(payments);  // with the new balance, in one write
  if (done) PlayerScore::UpdateCreditsDisplays();
}

std::vector<std::string> LeaguesPayments::TakeUnanswered() {
  std::vector<std::string> ids;
  const Json payments = OpenPayments();
  for (const auto& [id, payment] : payments.Entries()) {
    // Another server knows the player by another id, and nothing of this payment.
    const bool isKnownHere = payment["user"] == Player::Instance().id;
    if (isKnownHere && underWay_.insert(id).second) ids.push_back(id);
  }
  return ids;
}

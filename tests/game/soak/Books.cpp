#include "tests/game/soak/Books.h"

#include <algorithm>
#include <utility>

#include "core/Json.h"
#include "core/Text.h"
#include "game/player/CreditsMoved.h"
#include "game/player/Player.h"
#include "game/tracking/Events.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Time.h"

static constexpr const char *kSumKey = "books_sum", *kGainsKey = "books_gains";
static constexpr std::size_t kRemembered = 12;
static constexpr int kNoCoincidence = 10000;  // credits; smaller gains may well be equal

static bool IsOfSpins(const std::string& source) {
  return source == Events::DO_NOT_TRACK || source == Events::GILDMOOR_JACKPOT_WIN;
}

// In which nothing pays the same amount twice. The wins of spins may be equal, and so may the
// rewards of two club events, whose window shows each for two seconds.
static double SecondsApart(const std::string& source) {
  return IsOfSpins(source) ? 0.4 : source == Events::LEAGUES_EVENT_REWARD_TOTAL ? 2 : 3;
}

Books::Books(std::function<void(const std::string&)> report, const Decimal& leftWith)
    : report_(std::move(report)), leftWith_(leftWith) {
  CreditsMoved().Add(this, [this](auto& amount, auto& source) { Add(amount, source); });
  Preferences::BeforeWrite([self = Ref<Books>(this)] {
    if (self) self->Write();
  });
}

void Books::Load() {
  isLoaded_ = true;
  sum_ = Decimal::ParseOr(Preferences::GetText(kSumKey), Player::Instance().credits());
  if (leftWith_ >= 0 && sum_ != leftWith_) {
    report_(Str("he left with ", leftWith_, " and comes back to ", sum_));
  }
  const Json gains = Json::Parse(Preferences::GetText(kGainsKey, "[]"));
  for (const Json& gain : gains.Items()) {
    before_.push_back({gain[0].AsText(), gain[1].AsDecimal()});
  }
}

void Books::Write() const {
  if (!isLoaded_) return;
  Preferences::Set(kSumKey, sum_.ToText());
  Json gains = Json::MakeList();
  for (const Gain& gain : gains_) {
    Json pair = Json::MakeList();
    pair.Add(gain.source);
    pair.Add(gain.amount.ToText());
    gains.Add(pair);
  }
  Preferences::Set(kGainsKey, gains.Write());
}

void Books::Add(const Decimal& amount, const std::string& source) {
  if (!isLoaded_) {  // the balance has moved already
    Load();
    if (!Preferences::Has(kSumKey)) sum_ = Player::Instance().credits() - amount;
  }
  const double now = Time::RealNow();
  // Lost coins that are bought back are untracked like a win, and may equal one. The purchase's own
  // entry follows in the same moment.
  if (source == Events::PURCHASES_HANDLER && twin_ && gains_.back().when == now) twin_.reset();
  CheckTwin();
  sum_ += amount;
  if (sum_ < 0) {
    report_(Str(-amount, " of ", source, " cost more than he had"));
    sum_ = 0;
  }
  // A purchase may bring its credits once more as a bonus, and letters may hold equal gifts; the
  // orders are counted, and the game keeps the letters' keys.
  if (amount < kNoCoincidence || source == Events::PURCHASES_HANDLER || source == Events::AWARD) {
    return;
  }
  auto isSame = [&](const Gain& gain) { return gain.source == source && gain.amount == amount; };
  const Gain gain = {source, amount, now, Player::Instance().properties.total_won};
  if (!hasBegun_ && std::ranges::any_of(before_, isSame)) {
    twin_ = gain;  // paid again after a kill
  } else if (!gains_.empty() && isSame(gains_.back()) && now > gains_.back().when &&
             now < gains_.back().when + SecondsApart(source)) {
    twin_ = gains_.back();  // a list of presents is paid at once, and may hold equal ones
  }
  gains_.push_back(gain);
  if (gains_.size() > kRemembered) gains_.pop_front();
}

// Spins may win the same twice, but then both are counted, a moment after they were paid.
void Books::CheckTwin() {
  if (!twin_ || Time::RealNow() < twin_->when + 1) return;
  const Gain twin = *std::exchange(twin_, std::nullopt);
  if (IsOfSpins(twin.source) &&
      Player::Instance().properties.total_won >= twin.wonBefore + twin.amount * 2) {
    return;
  }
  report_(Str("paid twice: ", twin.amount, " of ", twin.source));
}

void Books::Compare() {
  if (!isLoaded_) Load();
  CheckTwin();
  const Decimal balance = Player::Instance().credits(), gap = balance - sum_;
  // A full save keeps whole credits.
  if (gap >= 1 || gap <= -1) report_(Str("the balance is ", balance, ", the books say ", sum_));
  sum_ = balance;
}

void Books::Accept() {
  if (!isLoaded_) Load();
  sum_ = Player::Instance().credits();
}

#include "game/engine/controller/Raceway.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/RandomSet.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/Player.h"
#include "game/tracking/Events.h"

void Raceway::Activate() {
  Init();
  running_ = true;
  AIIdle();
}

void Raceway::Init() {
  engine_.CancelCall("racewayStartAIMove");
  engine_.CancelCall("racewayAIMove");
  running_ = false;
  playerPos_ = aiPos_ = 0;
  jackpot_ = 0;
}

void Raceway::SpinStarted(const Decimal& bet) {
  if (!running_) return;
  engine_.CancelCall("racewayStartAIMove");
  IncrementJackpot(bet);
  StartAIMove();
}

void Raceway::SpinComplete(const Decimal& winnings) {
  if (!running_) return;
  if (winnings.Sign() > 0) Progress(true);
  AIIdle();
}

// By 11% of the bet, the less likely the more is in it; never beyond two bets.
void Raceway::IncrementJackpot(const Decimal& bet) {
  lastBet_ = bet;
  if (bet.Sign() <= 0) return;
  Decimal chance = 10000 * (1 - jackpot_ / bet / 2);
  if (Decimal(RandomSet::singleInRange(0, 9999)) <= chance) jackpot_ += bet * 0.11_d;
}

void Raceway::Progress(bool isPlayer) {
  ++(isPlayer ? playerPos_ : aiPos_);
  if (playerPos_ >= kGoal) Player::Instance().AddCredits(jackpot_.Truncate(), Events::DO_NOT_TRACK);
  if (playerPos_ >= kGoal || aiPos_ >= kGoal) Init();
}

void Raceway::AIIdle() {
  if (running_ && !engine_.IsCallPending("racewayStartAIMove")) {
    engine_.CallLater("racewayStartAIMove", 3);
  }
}

void Raceway::StartAIMove() {
  if (!running_) return;
  engine_.CallLater("racewayAIMove",
                    static_cast<float>(RandomSet::singleInRange(1000, 3000)) / 1000);
}

// As likely as a win on this machine: less when it leads, more when it trails.
void Raceway::AIMove() {
  if (!running_ || !engine_.machine()) return;
  int lead = aiPos_ - playerPos_;
  if (lead < 0) lead *= 2;
  Decimal hits = engine_.rules()->hitrateAvg;
  Decimal chance = hits * 10000 - lead * hits * 1000;
  if (Decimal(RandomSet::singleInRange(0, 9999)) < chance) Progress(false);
  if (!running_) return;
  IncrementJackpot(lastBet_.Sign() > 0 ? lastBet_ : engine_.machine()->currentPlayPrice());
  AIIdle();
}

void Raceway::Print() const {
  std::string track;
  for (int cell = 0; cell <= kGoal; ++cell) {
    track += Str(cell == playerPos_ ? "  P" : "  _", cell == aiPos_ ? "A" : "_");
  }
  Log::Warning(Str("  [", track, "  ]  ", jackpot_.Truncate()));
}

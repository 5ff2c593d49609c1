#pragma once
// A race against a computer opponent that runs beside the spins of any machine: each win moves the
// player a step, bets feed the prize, and the first at the goal ends it. Idle until activated.
#include "core/Decimal.h"

class SlotsEngine;

class Raceway {
 public:
  explicit Raceway(SlotsEngine& engine) : engine_(engine) {}

  static constexpr int kGoal = 24;
  void Activate();
  void Init();  // ends the race

  void SpinStarted(const Decimal& bet);
  void SpinComplete(const Decimal& winnings);
  // Delayed calls of the engine.
  void StartAIMove();
  void AIMove();

  void Print() const;  // the track, into the log

  int playerPos() const { return playerPos_; }
  int aiPos() const { return aiPos_; }
  bool running() const { return running_; }
  const Decimal& jackpot() const { return jackpot_; }

 private:
  void IncrementJackpot(const Decimal& bet);
  void Progress(bool isPlayer);
  void AIIdle();

  SlotsEngine& engine_;
  int playerPos_ = 0, aiPos_ = 0;
  bool running_ = false;
  Decimal jackpot_, lastBet_;
};

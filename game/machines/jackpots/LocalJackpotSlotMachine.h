#pragma once
// The base of machines with pools on the device, as the table "pools" of their data has them (see
// LocalJackpots.h). Paid spins feed the pools and every payout saves them; a machine adds what wins
// a pool and when it is emptied. JackpotTable shows them above the reels.
#include <optional>

#include "game/engine/machine/LocalJackpots.h"
#include "game/engine/machine/SlotMachine.h"

class LocalJackpotSlotMachine : public SlotMachine {
 public:
  LocalJackpots jackpots{*this};

  Decimal MinJackpotBet() const { return jackpots.MinJackpotBet(); }
  // For displays. During the free-time bonus the bet is not the player's to choose.
  virtual Decimal GetJackpotValue(int pool, bool isFreeTime = false) const;
  // By the drawn grid, on machines where that wins one pool at most.
  virtual std::optional<int> WonPool() const { return std::nullopt; }

 protected:
  void InitMachineData() override;
  void OneTimeSpinPrep() override;
  void SetFinalPayout() override;
  void LogSample() override;

  virtual void OnPaid() {}  // the payout is fixed, the pools are not yet saved
  // For staff: any number of them from fewest to most, anywhere in the window.
  void PlantJackpot(Symbol symbol, int fewest, int most);
  // Walks the reels from the left and excites every such symbol. Once so many show, each further
  // reel spins longer by their number and `extra`.
  void ExciteJackpot(Symbol symbol, int from, ReelSpinEffect effect, int extra);

  Decimal progressiveWin_;  // the part of this spin's award that had gathered, for the sampler
};

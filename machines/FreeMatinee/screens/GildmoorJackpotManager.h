#pragma once
// Free Matinee. The video jackpot: one machine whose spins are earned by watching videos. This
// keeps the stock of spins (Player::adsSpins) and the limits on it, and puts the machine's card
// into the lobby.
//
// Its knobs, under "gmj": en, switched on; ifs, a new player's spins; vsa, spins for a video; dl,
// videos after which the day is over; ms, the largest stock.
#include <utility>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/bus/FD.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/engine/machine/Symbol.h"

class RurIdedazaSlotMachine;

struct GildmoorJackpotModeConsts {
  static constexpr const char* tryAddingSliderButton = "TryGildmoorJackpotButtonAddition";
  static constexpr const char* destroySliderButton = "DestroyGildmoorJackpotButton";
};

class GildmoorJackpotManager : public SelfGeneratingSingleton<GildmoorJackpotManager>,
                               public IFeature {
 public:
  static void Describe(ClassTable<GildmoorJackpotManager>& t);
  static constexpr const char* kLevel = "GildmoorJackpot";
  static RurIdedazaSlotMachine* machine();  // none while another is played

  bool IsAvailable() const override;
  static bool levelMet();
  int SpinsPerVideo() const { return _spinsPerVideo; }

  // --- the stock
  bool CappedToday() const;
  bool CanEarnMoreSpins() const { return !CappedToday() && !ShowMAXOnSipinBtn(); }
  bool ShowMAXOnSipinBtn() const;
  bool CanSpin();  // else it offers a video
  void OfferVideo();
  void AddSpins(int amount);
  int TotalVideoWatched() const { return totalVideoWatched; }
  void SetCappedToday(bool capped);

  // What the symbol's pool held when this spin won it; else 0.
  Decimal GetWinningJackpotValue(Symbol symbol) const;

  // --- of one visit, for its summary
  int GMSTriggerTimes = 0;  // offers of a video
  bool UltJackpotWon = false;
  void ResetTrackingParameters();

  void OnCreated() override;

 private:
  void ReadKnobs();
  void LoadCounters();
  void GrantInitialSpins();
  void OnVideoSpinsWatched();
  void OnSpinStarted();
  void OnSpinEnded();
  void TryGildmoorJackpotButtonAddition(Ref<Object> grid);
  void DestroyGildmoorJackpotButton();

  bool _knobEnabled = true;
  int _initialFreeSpins = 10, _spinsPerVideo = 5, _maximumVideosADay = 10, _maxSpinAccrual = 50;

  int spinsGetTotal = 0, spinedTotal = 0, totalVideoWatched = 0;

  bool nextSpinIsPaid_ = false;  // the game had ended in the middle of it
  std::vector<std::pair<Symbol, Decimal>> symbolJackpotWinAwards;
  Ref<Object> GildmoorJackpotMachineButtonInstance;
};

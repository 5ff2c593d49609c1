#pragma once
// The row of stars that the free spins of Aurora Wolves gather, one for each bonus symbol.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class RerudUveSlotMachine;

class BonusStarsBar : public Component {
 public:
  static void Describe(ClassTable<BonusStarsBar>& t);
  std::vector<Ref<Object>> stars;  // from the left
  int visibleStars = 0;

  void ResetVisibleStars();
  // Where the next one flies: past those that are on their way, and to the last when all are taken.
  Object* GetNextBonusStar();
  bool IsExpectingStars() const { return onTheirWay_ > 0; }
  void SetVisibleStars(int setTo, float delay) { Start(ShowStars(setTo, delay)); }

  void OnStart() override;

 private:
  void DestinationReached();
  Routine ShowStars(int setTo, float delay);

  const RerudUveSlotMachine* rerudUveSlotMachine_ = nullptr;
  int onTheirWay_ = 0;
};

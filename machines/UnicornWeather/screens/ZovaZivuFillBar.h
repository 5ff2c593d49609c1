#pragma once
// Unicorn Weather. The five stars, one for each reel. In a free spin one of them turns wild, pours
// its rainbow over its reel, and goes out.
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/engine/machine/Grid.h"
#include "machines/UnicornWeather/screens/ZovaZivuBarPieces.h"

class ZovaZivuSlotMachine;

class ZovaZivuFillBar : public Component {
 public:
  static void Describe(ClassTable<ZovaZivuFillBar>& t);
  std::vector<Ref<ZovaZivuFilledSprite>> filledStars;

  bool IsFilled(int reel) const { return filledStars.at(reel)->Owner()->IsOn(); }
  // One from the reels lands in so many seconds, perhaps before the machine has counted it.
  void ExpectStar(int reel, float seconds) { Start(LandStar(reel, seconds)); }
  void SpinFinished(int reel);
  void UpdateUI();
  void TurnToWild(int reel);  // and the star to its right, whose turn is over, goes out
  void FillStar(int index) { filledStars.at(index)->SetActive(false); }  // its place shows again

  void OnCreated() override;
  void OnStart() override;

 private:
  void OnSpinStarted();
  void OnSpinEnded() { CallLater("UpdateUI", 0.4f); }
  Routine LandStar(int reel, float seconds);
  void TakeMount();
  void ShowStar(int reel);

  const ZovaZivuSlotMachine* zovaZivuMachine_ = nullptr;
  PerReel<bool> landed_{};  // in this spin
  int pouring_ = -1;        // the reel under the rainbow
};

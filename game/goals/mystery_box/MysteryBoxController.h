#pragma once
// Every level that ends in 7 fills one of three sevens, and the third opens the box: a game of
// seven cards that multiplies a prize. Nothing is stored of the sevens; they follow from the level.
// After a kill an untouched box is offered again, and a begun game pays what its cards have won.
#include "core/Decimal.h"
#include "game/app/singletons/SceneSingleton.h"

class MysteryBoxController : public SceneSingleton<MysteryBoxController> {
 public:
  static void Describe(ClassTable<MysteryBoxController>& t);

  static Decimal BaseRewardValue();
  static int sevenProgress(int level) { return level / 10 % 3; }  // 0 opens the box
  static bool levelEndsInSeven(int level) { return level % 10 == 7; }

  void Offer(int progress);  // shows the sevens, once play is at rest
  void OpenMiniGame();
  static void OnCardTurned(int multi);  // what the cards have won so far
  void GetFinalMulti(int finalMulti);
  void CollectReward();

  void InitSceneSingleton() override;

 private:
  void OnLevelUp();
  Routine ShowSevens(int progress);

  RoutineHandle waiting_;
};

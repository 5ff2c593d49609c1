#pragma once
// The match-three game of comps: the player lifts covers until one jackpot has shown three times.
// A window serves for one game.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Particles;
class TweenCoinsText;

// A covered dish. What lies below is drawn when it is lifted.
class CompsJackpotPrize : public Component {
 public:
  static void Describe(ClassTable<CompsJackpotPrize>& t);

  void OnPrizeClick();
  void Reveal(const char* trigger);
  void Animate(const char* trigger);
  int prize = -1;  // its tier, once it is open
};

class CompsJackpotPopup : public Component {
 public:
  static void Describe(ClassTable<CompsJackpotPopup>& t);

  void GameFinishedAnimation(int jackpotType) { Start(Finish(jackpotType)); }
  void OnCollectBtnClick();
  void OnStart() override;

  bool IsDecided() const { return isDecided_; }

 private:
  void OnBackKey();
  Routine PlayItself();
  Routine LayOut();
  Routine Finish(int jackpotType);
  Routine Reward();

  std::string prizeTemplate;
  Ref<Object> spawnPoint, Jackpots, HelpTxtObject, CollectBtn, balance;
  std::vector<Vec2> prizeLocations;  // seen from the spawn point's parent
  Ref<Particles> CoinRainPS;
  Ref<TweenCoinsText> balanceTxt;
  std::vector<Ref<CompsJackpotPrize>> prizes;
  bool isDecided_ = false;
  RoutineHandle layingOut_, playing_;
};

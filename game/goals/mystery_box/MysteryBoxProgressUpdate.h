#pragma once
// The three sevens. With the third a tap opens the cards, and after them another one collects.
#include <vector>

#include "core/Decimal.h"
#include "game/goals/mystery_box/MysteryBoxCard.h"

class MysteryBoxProgressUpdate : public Component {
 public:
  static void Describe(ClassTable<MysteryBoxProgressUpdate>& t);

  std::vector<Ref<SevenFillEffect>> mySevens;
  Ref<Particles> sevenFillEffect;
  Ref<Label> progressText, finalRewardText;
  Ref<Object> openText, collectText, coinCollectSystem, coinsStartPos, collectCoinsPos;
  Ref<Object> closedBox, openBox;

  void Init(int progress);
  void ReturnFromMiniGame(const Decimal& rewardValue);
  void OnClick();

  void OnEnabled() override;

 private:
  Routine Collect();
  Routine CloseAfter(float seconds);
  void OnBackKey();

  Decimal reward_;
  int myProgress = 0, WhichSevenToFill = 0;
  bool playedMysteryGame = false;
};

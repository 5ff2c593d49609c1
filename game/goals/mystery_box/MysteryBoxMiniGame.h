#pragma once
// Seven cards lie face down, worth 1 to 7. Each that beats the best so far adds to the multiplier;
// a lower one ends the game, and so does the 7.
#include <array>
#include <vector>

#include "core/Decimal.h"
#include "game/goals/mystery_box/MysteryBoxCard.h"

class MysteryBoxMiniGame : public MysteryBoxDealer {
 public:
  static void Describe(ClassTable<MysteryBoxMiniGame>& t);
  static constexpr int cards = 7;

  Ref<Object> cardSpawnParent, revealAllHackButton;
  Ref<Particles> sharedCardParticleSystem;
  Ref<Label> rewardText, multiText;
  std::array<Ref<MysteryBoxCard>, cards> myBoxCards;  // by value

  void Init(const Decimal& baseReward);
  bool ClickCard(int cardValue) override;
  void UpdateMulti() override;
  Particles* getSharedParticleSystem() override;
  int curMulti() const;
  void RevealAllHack();

  void OnEnabled() override { Start(Deal()); }

 private:
  Routine Deal();
  Routine GameOver();
  void OnBackKey();

  std::vector<int> selectedCards;  // those that counted, and so rising
  bool isDealt_ = false, isOver_ = false;
};

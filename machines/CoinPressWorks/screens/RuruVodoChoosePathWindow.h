#pragma once
// Coin Press Works. Where mint coins buy free spins: a card for each of the two paths.
#include <vector>

#include "core/ClassTableFwd.h"
#include "machines/CoinPressWorks/RuruVodoSlotMachine.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class OnOffSwitcher;

class RuruVodoChooseItem : public Component {
 public:
  static void Describe(ClassTable<RuruVodoChooseItem>& t);

  std::vector<Ref<Object>> wildColumns;  // pictures of one, two, three
  std::vector<Ref<OnOffSwitcher>> levelBallSwitchers;
  Ref<Label> rewardLabel, spinCountLabel;
  Ref<Button> goBtn, tipBtn;  // the latter lies over the former while coins are missing
  Ref<Object> tips;
  Ref<Label> tipsLabel;

  void Setup(const RuruVodoSlotMachine::Offer& offer, int collected);
  void ShowTip() { tips->SetActive(true); }
  void OnDisabled() override { tips->SetActive(false); }
};

class RuruVodoChoosePathWindow : public Component {
 public:
  static void Describe(ClassTable<RuruVodoChoosePathWindow>& t);

  Ref<RuruVodoChooseItem> chooseItem_one, chooseItem_two;
  Ref<Label> collectedLabel;

  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void OnFrame() override;

 private:
  static RuruVodoSlotMachine& machine();
  void Refresh();
  Routine StartFreeSpin(RuruVodoSlotMachine::Path path);

  int collected_ = 0;
  RoutineHandle starting_;
};

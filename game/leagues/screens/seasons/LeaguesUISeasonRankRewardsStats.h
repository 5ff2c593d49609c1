#pragma once
// What the season pays in the club's tier, by its place at the end.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

class LeaguesUISeasonRankRewardsStats : public Component {
 public:
  static void Describe(ClassTable<LeaguesUISeasonRankRewardsStats>& t);
  Ref<Label> text1to2, text3to5, text6to11, text12plus;
  Ref<Sprite> firstRow, lastRow;    // coloured as the clubs that it pays
  Ref<Object> promotion, demotion;  // the highest tier and the lowest have none

  void OnMyGuildUpdate();
  void OnCreated() override;
  void OnEnabled() override { OnMyGuildUpdate(); }
};

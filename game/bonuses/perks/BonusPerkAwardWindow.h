#pragma once
// A level's free perk: the player takes one of two. The pair is stored until one is taken, so
// that closing the window draws no other.
#include "core/ClassTableFwd.h"
#include "game/perks/SaleType.h"
#include "runtime/scene/Component.h"

class CheckBox;
class Label;
class Sprite;
class Tweener;

class BonusPerkDisplay : public Component {
 public:
  static void Describe(ClassTable<BonusPerkDisplay>& t);
  void Refresh(SaleType type);
  void SetCheckStatus(bool on);

  Ref<Label> titleSingleLabel, titleTopSmallLabel, titleBottomBigLabel, titleTopBigLabel,
      titleBottomSmallLabel, timeLabel;
  Ref<Sprite> iconSprite;
  Ref<CheckBox> checkBox;
  Ref<Tweener> additionalCheckTween;
};

class BonusPerkAwardWindow : public Component {
 public:
  static void Describe(ClassTable<BonusPerkAwardWindow>& t);
  static constexpr const char* perkAPrefKey = "rolled_perk_A";
  static constexpr const char* perkBPrefKey = "rolled_perk_B";

  static inline bool PowerplayBonusPerk = false;  // staff: the first of the two is a power play

  static void Offer(int level);  // unless the game has no two perks; the level then stays pending

  Ref<BonusPerkDisplay> perkA, perkB;

  void OnEnabled() override { InitializePerks(); }
  void OnDisabled() override;

 private:
  void InitializePerks();
  void SelectPerkA(bool value);
  void OnSelectA() { SelectPerkA(true); }
  void OnSelectB() { SelectPerkA(false); }
  void OnClickActivateFreePerk();
  void PutOff();
  void TrackFreePerk() const;

  SaleType current{}, perkASaleType{}, perkBSaleType{};
  int level_ = 0;
};

#pragma once
// A row of marks, one for each free bonus that was collected. After a full row comes the mega
// bonus, and with it the row begins anew. It is the same row in every screen, and is kept.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/draw/Picture.h"
#include "runtime/scene/Component.h"

class GeneralCoinStack;
class Label;
class Particles;
class Widget;

class BonusCreditCheckOffItem : public Component {
 public:
  static void Describe(ClassTable<BonusCreditCheckOffItem>& t);
  Ref<Widget> checkedSprite, readySprite;
  Ref<Particles> particles;

  void SetChecked();
  void SetUnchecked();
  void SetCheckState(bool checked) { checked ? SetChecked() : SetUnchecked(); }
  void SetReady(bool ready);
  void SetColor(Colour colour);
};

class BonusCreditCheckOffManager : public Component {
 public:
  static void Describe(ClassTable<BonusCreditCheckOffManager>& t);
  std::vector<Ref<BonusCreditCheckOffItem>> checkItems;
  std::vector<Colour> checkItemColors;
  std::vector<Ref<GeneralCoinStack>> coinStacks;  // fall when the next mark is ready
  Ref<Label> bonusCreditsLabel;
  std::string bonusCreditsTextMega = "MEGA BONUS";
  std::string bonusCreditsTextNormal = "BONUS CREDITS";  // "{0}" is how many marks are free
  static inline int CurrentBonusLevel = 0;               // marks that are set

  bool IsMega() const { return CurrentBonusLevel == Count(); }  // the next one is
  void RefreshCheckboxes();
  void CollectAndCheckOff();
  void ReadyNextItem();
  void UpdateText();

  void OnCreated() override;
  void OnEnabled() override { RefreshCheckboxes(); }

 private:
  int Count() const { return static_cast<int>(checkItems.size()); }
};

#pragma once
// The tier screen's pages of help; the last is the table of all levels.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class VipTiersSprite;
class VipTiersTextLabel;

class VIPInfoPopupHelpDot : public Component {
 public:
  static void Describe(ClassTable<VIPInfoPopupHelpDot>& t);
  void SetState(bool lit) { litElement->SetActive(lit); }
  bool GetState() const { return litElement->IsOn(); }

  Ref<Object> litElement;  // lies over the unlit one
};

class VIPInfoPopup : public Component {
 public:
  static void Describe(ClassTable<VIPInfoPopup>& t);
  static constexpr int VIP_TIERS_TABLE_PAGE = 3;

  void SetPage(int index);  // or the nearest there is
  void ScrollLeft() { SetPage(currentPage - 1); }
  void ScrollRight() { SetPage(currentPage + 1); }
  int pageCount() const { return static_cast<int>(pageDots.size()); }

  std::vector<Ref<VIPInfoPopupHelpDot>> pageDots;
  std::vector<Ref<Object>> pageObjects;
  Ref<Object> arrowLeft, arrowRight;
  bool defaultToPageZeroOnEnable = false;

  void OnEnabled() override { SetPage(defaultToPageZeroOnEnable ? 0 : currentPage); }

 private:
  int currentPage = 0;
};

// Fills the ListView beside it with every level, the master's included, and runs to the player's.
class VIPLevelsView : public Component {
 public:
  void OnEnabled() override;
};

class VIPLevelsGridItem : public Component {
 public:
  static void Describe(ClassTable<VIPLevelsGridItem>& t);
  void SetupGridItem(int index);

  Ref<Label> VIPLevelLabel, PurchaseBonusLabel, LoginBonusLabel, VIPPointBonusLabel,
      CashBackBonusLabel;
  Ref<VipTiersTextLabel> VIPStatusLabel;
  Ref<VipTiersSprite> crest;
  Ref<Object> ownMark;  // on the player's level
};

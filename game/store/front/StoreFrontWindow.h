#pragma once
// The front of the store, around its tabs: the VIP level with what it adds to a purchase, and the
// buttons that explain more. For two seconds after a package is chosen it shows that one's points.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
struct Notification;

class StoreFrontWindow : public Component {
 public:
  static void Describe(ClassTable<StoreFrontWindow>& t);
  Ref<Label> VipLevelLabel, VipBonusLabel;
  Ref<Object> BenefitsWindow, VipLevelsWindow, ThreeHourPowerButton, ThreeHourPowerWindow;

  void Refresh(int vipLevel, int vipAddPoints);  // -1: the player's level; no points
  void RefreshWithBar();
  void BenefitsButtonClicked() { BenefitsWindow->SetActive(true); }
  void ThreeHourPowerButtonClicked() { ThreeHourPowerWindow->SetActive(true); }
  void OnVipStatusAreaClicked();
  bool CloseTopPanel();  // false when none was open

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void UpdateVipPreviewFromSelection(const Notification& notice);
  void RefreshDefaultVIPBonusLabel() { Refresh(previewVIPLevel, -1); }

  int previewVIPLevel = -1;
};

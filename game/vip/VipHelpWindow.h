#pragma once
// What every VIP level gives, in a window of the store.
#include "game/ui/lists/DynamicGrid.h"

class Label;
class VipTiersSprite;

class VipHelpWindow : public Component {
 public:
  static void Describe(ClassTable<VipHelpWindow>& t);
  void Init();

  Ref<DynamicGrid> DGrid;

  void OnEnabled() override;

 private:
  void SetupPlates();
  bool hasInitialized = false;
};

struct VipHelpLevelInfo : IProfileCellData {
  explicit VipHelpLevelInfo(int level = 0) : VipLevel(level) {}
  ProfileCellType cellType() const override { return ProfileCellType::INFO; }
  void LoadData(const JsonDictionary& data) override;

  int VipLevel;
};

class VipHelpLevelPlate : public DynamicGridObject {
 public:
  static void Describe(ClassTable<VipHelpLevelPlate>& t);
  void UpdateInfo(const IProfileCellData* item) override;
  void RefreshStatsForLevel(int vipLevel);

  Ref<Label> vipLevelLabel, purchasePercentLabel, loginBonusPercentLabel, vipPointsPercentLabel;
  Ref<VipTiersSprite> vipTierSprite;
  Ref<Object> ownMark;
};

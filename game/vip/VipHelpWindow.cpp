#include "game/vip/VipHelpWindow.h"

#include <utility>

#include "core/Text.h"
#include "game/app/data/JsonDictionary.h"
#include "game/player/VipHandler.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(VipHelpWindow, Component)
void VipHelpWindow::Describe(ClassTable<VipHelpWindow>& t) {
  t.Field("DGrid", &VipHelpWindow::DGrid);
}

void VipHelpWindow::OnEnabled() {
  Init();
  DGrid->StartAt(VipHandler::EarnedLevel() - 1);
}

void VipHelpWindow::Init() {
  if (!std::exchange(hasInitialized, true)) SetupPlates();
}

void VipHelpWindow::SetupPlates() {
  for (int level = 1; level <= VipHandler::GetMaxVIPLevel(); ++level) {
    DGrid->AddData(std::make_shared<VipHelpLevelInfo>(level));
  }
}

void VipHelpLevelInfo::LoadData(const JsonDictionary& data) { VipLevel = data.getInt("vip_level"); }

REGISTER_COMPONENT(VipHelpLevelPlate, Component)
void VipHelpLevelPlate::Describe(ClassTable<VipHelpLevelPlate>& t) {
  using Self = VipHelpLevelPlate;
  t.Field("vipLevelLabel", &Self::vipLevelLabel).Field("vipTierSprite", &Self::vipTierSprite);
  t.Field("purchasePercentLabel", &Self::purchasePercentLabel);
  t.Field("loginBonusPercentLabel", &Self::loginBonusPercentLabel);
  t.Field("vipPointsPercentLabel", &Self::vipPointsPercentLabel).Field("ownMark", &Self::ownMark);
}

void VipHelpLevelPlate::UpdateInfo(const IProfileCellData* item) {
  if (auto* info = dynamic_cast<const VipHelpLevelInfo*>(item))
    RefreshStatsForLevel(info->VipLevel);
}

void VipHelpLevelPlate::RefreshStatsForLevel(int vipLevel) {
  const VipLevelRow& gives = VipHandler::Benefits(vipLevel);
  WriteVipLabel(vipLevelLabel, Str(vipLevel));
  WriteVipLabel(purchasePercentLabel, Str("+", gives.purchase_pct, "%"));
  WriteVipLabel(loginBonusPercentLabel, Str("+", gives.login_pct, "%"));
  WriteVipLabel(vipPointsPercentLabel, Str("+", gives.vip_pct, "%"));
  ownMark->SetActive(vipLevel == VipHandler::EarnedLevel());
  if (vipTierSprite) vipTierSprite->UpdateSprite(VipTiers::GetTierNameFromVipLevel(vipLevel));
}

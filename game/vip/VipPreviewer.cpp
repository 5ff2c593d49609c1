#include "game/vip/VipPreviewer.h"

#include <cstdlib>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/perks/SaleType.h"
#include "game/player/VipHandler.h"
#include "game/vip/SmoothUISlider.h"
#include "game/vip/VIPBarDisplay.h"
#include "game/vip/VipScreenSlots.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

static constexpr Notice<> kUpdateVipPreview{"UpdateVipPreview"};

namespace {
int PointsAfter(const PurchaseModel& package) {
  return VipHandler::HypothesizeTotalVIPPointsFromPurchase(package.sale_price,
                                                           SaleType::normal_sale);
}
}  // namespace

std::string VipPreviewer::PointsToCome(int points) {
  return Str("+", FormatNumber(points, "#,##0"), " ",
             ToUpper(Localization::Localize("vip_pts_lower")));
}

void VipPreviewer::NewPackSelected(PurchaseRef pack) {
  selectedPack = std::move(pack);
  NotificationCenter::PostNotification(nullptr, kUpdateVipPreview);
}

void VipPreviewer::SetAllPacks(std::vector<PurchaseRef> packs) {
  allPacks = std::move(packs);
  std::erase(allPacks, nullptr);
  NotificationCenter::PostNotification(nullptr, kUpdateVipPreview);
}

REGISTER_COMPONENT(VipBarDisplayPreview, Component)
void VipBarDisplayPreview::Describe(ClassTable<VipBarDisplayPreview>& t) {
  using Self = VipBarDisplayPreview;
  t.Field("additionalPointsLabel", &Self::additionalPointsLabel);
  t.Field("previewProgressSlider", &Self::previewProgressSlider);
  t.Field("previewVipLevelUpGlow", &Self::previewVipLevelUpGlow);
  t.Field("previewSelection", &Self::previewSelection);
  t.Field("textPreviewColor", &Self::textPreviewColor);
  t.Field("textEffectPreviewColor", &Self::textEffectPreviewColor);
  t.Call(kUpdateVipPreview, &Self::UpdateVipPreview).Call("OnMaxUpReached", &Self::OnMaxUpReached);
}

VIPBarDisplay* VipBarDisplayPreview::BarDisplay() const { return Get<VIPBarDisplay>(); }

void VipBarDisplayPreview::OnCreated() {
  if (Label* level = BarDisplay()->vipLevel) {
    vipLevelLabelColor = level->colour;
    vipLevelLabelEffectColor = level->CurrentStyle().outlineColour;
  }
  if (Label* progress = BarDisplay()->vipProgressLabel) vipProgressLabelColor = progress->colour;
  if (previewSelection) NotificationCenter::AddObserver(this, kUpdateVipPreview);
}

void VipBarDisplayPreview::OnDisabled() {
  LocalReset();
  if (!previewSelection) BarDisplay()->Refresh();
}

void VipBarDisplayPreview::Initialize() {
  BarDisplay()->Initialize();
  previewProgressSlider->SetSlider(VIPBarDisplay::GetVIPProgress());
}

// --- previews

void VipBarDisplayPreview::UpdateVipPreview() {
  if (!VipScreenSlots::UseOldStore()) return UpdateVipWithPackage(VipPreviewer::AllPacks());
  if (PurchaseRef selected = VipPreviewer::LastSelectedPack()) UpdateVipWithPackage(*selected);
}

void VipBarDisplayPreview::UpdateVipWithPackage(const PurchaseModel& package) {
  int points = PointsAfter(package);
  int level = VipHandler::GetActualVIPLevel(points);
  int added = Show(points, level, VipHandler::GetLevelProgressPercent(level, points));
  BarDisplay()->SetVipLevel(level);  // with its tier
  NotificationCenter::PostNotification(this, kUpdateVipPreviewFromSelection,
                                       {{"VIPLevel", level}, {"VIPAddPoints", added}});
}

void VipBarDisplayPreview::UpdateVipWithPackage(const std::vector<PurchaseRef>& packages) {
  if (packages.empty()) return ResetBar();
  // The boost lifts the player into a level of which nothing is earned yet.
  int level = VipHandler::GetVIPLevel();
  bool isEarned = level == VipHandler::EarnedLevel() || level > VipHandler::GetMaxVIPLevel();
  Show(PointsAfter(*packages.front()), level,
       isEarned ? VipHandler::GetLevelProgressPercent(level) : 0);
}

int VipBarDisplayPreview::Show(int points, int level, float progress) {
  ResetBar();
  VIPBarDisplay* bar = BarDisplay();
  bool rises = VipHandler::GetActualVIPLevel(points) > VipHandler::EarnedLevel();
  MarkLevel(rises);
  previewProgressSlider->SetActive(true);
  previewProgressSlider->SetSlider(progress);
  bar->ShowSlider(!rises && progress >= bar->GetDisplayedPercent());
  WriteVipLabel(bar->vipLevel, Str(level));
  if (Label* label = bar->vipProgressLabel) {
    label->colour = textPreviewColor;
    label->SetText(FormatNumber(points, "#,##0"));
  }
  int added = std::abs(VipHandler::TotalPlayerPoints() - points);
  if (additionalPointsLabel) {
    additionalPointsLabel->SetActive(true);
    additionalPointsLabel->SetText(VipPreviewer::PointsToCome(added));
  }
  return added;
}

void VipBarDisplayPreview::MarkLevel(bool rises) {
  if (previewVipLevelUpGlow) previewVipLevelUpGlow->SetActive(rises);
  Label* label = BarDisplay() ? BarDisplay()->vipLevel.Get() : nullptr;
  if (!label) return;
  label->colour = rises ? textPreviewColor : vipLevelLabelColor;
  TextStyle style = label->CurrentStyle();
  style.outlineColour = rises ? textEffectPreviewColor : vipLevelLabelEffectColor;
  label->SetOwnStyle(style);
}

// --- back to what the player has

void VipBarDisplayPreview::ResetBar() {
  LocalReset();
  BarDisplay()->ShowSlider(true);
  BarDisplay()->Refresh();
}

void VipBarDisplayPreview::LocalReset() {
  MarkLevel(false);
  if (Label* progress = BarDisplay()->vipProgressLabel) progress->colour = vipProgressLabelColor;
  if (additionalPointsLabel) additionalPointsLabel->SetActive(false);
}

void VipBarDisplayPreview::OnMaxUpReached() {
  if (!previewSelection) LocalReset();
}

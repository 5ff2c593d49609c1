/*
 * Shows a VIP level as a number and as a tier name, or hides both labels when there is no level.
 * Both references must be set in the template, since they are used without a check.
 */
#include "game/vip/AmbassadorRecruitGridItem.h"

#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(AmbassadorRecruitGridItem, Component)
void AmbassadorRecruitGridItem::Describe(ClassTable<AmbassadorRecruitGridItem>& t) {
  t.Field("vipLevel", &AmbassadorRecruitGridItem::vipLevel);
  t.Field("vipTier", &AmbassadorRecruitGridItem::vipTier);
}

void AmbassadorRecruitGridItem::UpdateMoreFromProfile(std::optional<int> level) {
  vipLevel->SetActive(level.has_value());
  vipTier->SetActive(level.has_value());
  if (!level) return;
  vipLevel->SetText(VipLevelEasyFontDisplay::Text(*level));
  vipTier->UpdateText(VipTiers::GetTierNameFromVipLevel(*level));
}

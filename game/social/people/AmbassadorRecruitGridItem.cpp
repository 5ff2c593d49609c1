/*
 * Adds the VIP level and tier to a player's row, through the hook that PlayerGridItem calls once
 * its own fields are filled.
 */
#include "game/social/people/AmbassadorRecruitGridItem.h"

#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(AmbassadorRecruitGridItem, PlayerGridItem)
void AmbassadorRecruitGridItem::Describe(ClassTable<AmbassadorRecruitGridItem>& t) {
  t.Field("vipLevel", &AmbassadorRecruitGridItem::vipLevel);
  t.Field("vipTier", &AmbassadorRecruitGridItem::vipTier);
}

void AmbassadorRecruitGridItem::UpdateMoreFromProfile() {
  // Both labels are switched each time, since one row may show a profile now and a club's member
  // later.
  vipLevel->SetActive(curr_profile != nullptr);
  vipTier->SetActive(curr_profile != nullptr);
  if (!curr_profile) return;
  vipLevel->SetText(VipLevelEasyFontDisplay::Text(curr_profile->VipLevel));
  vipTier->UpdateText(VipTiers::GetTierNameFromVipLevel(curr_profile->VipLevel));
}

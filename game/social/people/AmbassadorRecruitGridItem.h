#pragma once
// A player's row with the VIP level and tier of the profile; a club's member shows neither.
#include "game/social/people/PlayerGridItem.h"

class VipTiersTextLabel;

class AmbassadorRecruitGridItem : public PlayerGridItem {
 public:
  static void Describe(ClassTable<AmbassadorRecruitGridItem>& t);

  Ref<Label> vipLevel;
  Ref<VipTiersTextLabel> vipTier;

 protected:
  void UpdateMoreFromProfile() override;
};

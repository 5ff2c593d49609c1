#pragma once
// The VIP level and tier on a player's tile.
#include <optional>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class VipTiersTextLabel;

class AmbassadorRecruitGridItem : public Component {
 public:
  static void Describe(ClassTable<AmbassadorRecruitGridItem>& t);

  Ref<Label> vipLevel;
  Ref<VipTiersTextLabel> vipTier;

  void UpdateMoreFromProfile(std::optional<int> level);  // a club's member has none to show
};

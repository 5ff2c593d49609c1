#pragma once
// What a player's card (templates/social/PlayerCard) tells besides their face and name: the level
// in a star, the VIP level with its stone, and what they have done.
//
//   standing->Show(profile->ServerId, profile->VipLevel);
//
// The profiles know level and biggest win of most players; what they don't know is left out.
#include <optional>
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class PlayerMember;
class VipTiersSprite;

class PlayerStanding : public Component {
 public:
  static void Describe(ClassTable<PlayerStanding>& t);
  Ref<Object> level;
  Ref<Object> name;  // which stands in the middle when nothing is told below it
  Ref<Label> levelText, vipText, deedText;
  Ref<VipTiersSprite> vipTier;

  // Without a deed, it is their biggest win.
  void Show(int serverId, int vipLevel, const std::string& deed = {});
  void Show(const PlayerMember& member, const std::string& deed = {});

 private:
  std::optional<float> nameAt_;
};

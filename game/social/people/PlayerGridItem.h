#pragma once
// A row of any list of players: a face, a name, and what a tap on it does. It shows a profile or a
// club's member; shown nobody, it hides.
#include <functional>

#include "core/ClassTableFwd.h"
#include "game/leagues/model/Guild.h"
#include "game/social/profiles/Profile.h"
#include "runtime/scene/Component.h"

class AvatarSlotCanvas;
class Label;
class PlayerStanding;

class PlayerGridItem : public Component {
 public:
  static void Describe(ClassTable<PlayerGridItem>& t);
  Ref<AvatarSlotCanvas> avatarSlot;
  Ref<Label> nameText;
  Ref<PlayerStanding> standing;  // where there is room for it

  void UpdateFromProfile(const ProfileRef& profile,
                         std::function<void(const ProfileRef&)> clicked = {});
  void UpdateFromGuildProfile(const GuildMemberRef& member,
                              std::function<void(const GuildMemberRef&)> clicked = {});
  void OnPlayerClicked();  // of its button

 protected:
  virtual void UpdateMoreFromProfile() {}  // what a kind of row adds
  ProfileRef curr_profile;
  GuildMemberRef curGuildMember;

 private:
  std::function<void(const ProfileRef&)> ThisClickedCallback;
  std::function<void(const GuildMemberRef&)> ThisClickedGuildCallback;
};

#pragma once
// A player's face: the avatar, and over it the photograph of the social network where the player
// allows that. The slot may be given to somebody else while a photograph is on its way.
//   <Object name="Face" base="lists/Avatar"/>
//   face->Setup({member.avatarId, member.FacebookId, true});
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Slot.h"
#include "runtime/draw/Picture.h"
#include "runtime/scene/Component.h"

class Sprite;

// Of a profile or a club's member.
struct AvatarLook {
  int AvatarId = 0;
  std::string FacebookId = {};
  bool UseFacebook = false;
};

struct AvatarSlots {
  static inline constinit Slot<AvatarLook()> MyProfile;
};

class AvatarSlotCanvas : public Component {
 public:
  static void Describe(ClassTable<AvatarSlotCanvas>& t);
  static constexpr int kAvatars = 25;              // in art/avatars
  static std::string GetAvatarSpriteByID(int id);  // the first for an id that there isn't

  Ref<Sprite> avatarImage, facebookImage;
  bool alwaysMe = false;        // shows the player whenever it is switched on
  bool alwaysFacebook = false;  // also where the profile doesn't ask for it

  void Setup(const AvatarLook& look);
  void OnResponseSuccess(const std::string& fileName, Picture picture);
  void OnResponseFail();

  void OnEnabled() override;

 private:
  std::string wanted_;  // whose photograph
};

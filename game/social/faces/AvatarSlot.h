#pragma once
// Shows a face on one sprite: an avatar, or in its place the photograph of the social network. For
// a framed face there is AvatarSlotCanvas (lists/Avatar), which takes Profile::Look().
//
//   <Object name="Face"><Sprite size="92 92"/><AvatarSlot/></Object>
//   slot->SetAvatarSprite(member.get());
#include <string>

#include "runtime/scene/Component.h"

class PlayerMember;
class Sprite;

class AvatarSlot : public Component {
 public:
  static void Describe(ClassTable<AvatarSlot>& t);

  Ref<Sprite> icon;           // by default that of the same object
  bool setOnVisible = false;  // takes a face only while its panel doesn't cut it away
  int AvatarIndex = 0;
  bool avatarLoaded = false;

  void SetPlayerAvatarSprite();
  void SetAvatarSprite(int index, const std::string& id);
  void SetAvatarSprite(const PlayerMember* member);
  void SetAvatarSprite(const std::string& mName, const std::string& id, bool pixelPerfect);
  void SetAvatarSprite(bool useFacebook, const std::string& mName, const std::string& id,
                       bool pixelPerfect);
  void SetSprite(const std::string& name, bool pixelPerfect);
  static Routine ReplaceFBPic(Ref<Sprite> widget, std::string id);  // three frames later

  void OnCreated() override;
  void OnStart() override;
  void OnDisabled() override;

 private:
  bool Show(bool useFacebook, const std::string& mName, const std::string& id, bool pixelPerfect);

  Ref<Panel> panel;
  std::string fbId;
  bool isFacebook = false, makePixelPerfect = false;
};

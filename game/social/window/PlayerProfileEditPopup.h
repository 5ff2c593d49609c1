#pragma once
// Where the player changes name, hometown and face. Each change goes to the server at once, and
// comes back with kMyProfileUpdateRecieved; a short word confirms it.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/leagues/model/Guild.h"
#include "runtime/scene/Component.h"

class AvatarSlotCanvas;
class Button;
class Panel;
class ProfileAvatarSelect;
class TextInput;

class PlayerProfileEditPopup : public Component {
 public:
  static void Describe(ClassTable<PlayerProfileEditPopup>& t);
  void Setup(const GuildMemberRef& member);
  static std::string GetValidCharString(const std::string& text);

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnPlayerNameInput_Edit();
  void OnPlayerLocInput_Edit();
  void OnProfileImageEditClick();
  void OnMyProfileUpdateRecieved();
  void OnFacebookPluginUpdate();
  void TweenMessageGroup();

  Ref<TextInput> nameInput, locationInput;
  Ref<Panel> messageGroup;
  Ref<AvatarSlotCanvas> avatarSlot;
  Ref<ProfileAvatarSelect> avatarSelect;
};

// All faces to choose from, and the player's photograph in the social network, if there is one.
class ProfileAvatarSelect : public Component {
 public:
  static void Describe(ClassTable<ProfileAvatarSelect>& t);
  void SetSprite(int face);  // remembers it
  void ApplyAvatarSelection();
  void SelectFacebookAvatar();

  void OnCreated() override;
  void OnEnabled() override;

 private:
  Ref<Object> faces, facebookSelect_object, chosenMark;
  Ref<Button> applyButton;  // usable once a face has been tapped
  int chosenFace = 0;
};

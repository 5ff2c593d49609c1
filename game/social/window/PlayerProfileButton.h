#pragma once
// The lobby's way to the profile window: the player's own face.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class AvatarSlot;
class Label;

class PlayerProfileButton : public Component {
 public:
  static void Describe(ClassTable<PlayerProfileButton>& t);
  void ShowPlayerProfile();

  void OnCreated() override;
  void OnEnabled() override;
  void OnStart() override { ShowFace(); }

 private:
  void ShowFace();
  void UpdateActivityCounter();

  Ref<AvatarSlot> profileAvatar;
  Ref<Object> notificationObject;
  Ref<Label> notificationLabel;
};

#pragma once
// Two small signs of the club's events: how many still run, on their tab, and the member who has
// won most for one.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class AvatarSlotCanvas;
class Label;
class PlainText;

class LeaguesUIEventNotif : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIEventNotif>& t);
  Ref<Object> eventNotifObject;
  Ref<Label> incompleteEventCount;

  void UpdateEventNotif();
  void OnCreated() override;
  void OnEnabled() override { UpdateEventNotif(); }
};

class LeaguesUIEventMvpGridItem : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIEventMvpGridItem>& t);
  Ref<AvatarSlotCanvas> avatar;
  Ref<Label> userNameText, contributionText;

  void SetUp(int avatarId, const PlainText& playerName, const Decimal& contribution);
};

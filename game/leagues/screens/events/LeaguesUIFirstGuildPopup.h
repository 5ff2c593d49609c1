#pragma once
// Welcomes the player to a first club, with a reward that is paid once in a life.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class LeaguesUIFirstGuildPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIFirstGuildPopup>& t);
  Ref<Object> coinStartPos;

  void OnCollectClicked();
  void OnEnabled() override;
};

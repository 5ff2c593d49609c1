#pragma once
// Invites somebody who has never been in a club, with the bonus for joining the first one.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;

class LeaguesUIPromoPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIPromoPopup>& t);
  Ref<Label> coinsToGetLabel;

  void GoToClubs();
  void OnEnabled() override;
};

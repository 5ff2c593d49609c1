#pragma once
// The window of one club: its name, place, figures and members, kept fresh while it is open.
#include <functional>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class LeaguesUIGuildInfoPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIGuildInfoPopup>& t);
  std::function<void()> OnDisable_callback;  // once, when it closes without a join

  void ShowGuild(int guildId, bool firstTab);

 private:
  int guildIdToDisplay = -1;
};

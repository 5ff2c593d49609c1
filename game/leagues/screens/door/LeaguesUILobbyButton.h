#pragma once
// The way into the leagues, in the lobby and beside the reels. Its label tells where the player
// stands with them, which others may ask too.
#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

NAMED_ENUM(LeaguesButtonState, no_internet, never_in_club, not_in_club, has_reward, club_member,
           no_initial_response)

class LeaguesUILobbyButton : public Component {
 public:
  static void Describe(ClassTable<LeaguesUILobbyButton>& t);
  static LeaguesButtonState DetermineState();
};

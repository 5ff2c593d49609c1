#include "game/leagues/screens/clubs/LeaguesUIGuildInfoPopup.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUIGuildInfoPopup, Component)

void LeaguesUIGuildInfoPopup::Describe(ClassTable<LeaguesUIGuildInfoPopup>&) {}

void LeaguesUIGuildInfoPopup::ShowGuild(int guildId, bool) { guildIdToDisplay = guildId; }

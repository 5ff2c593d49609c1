#pragma once
// The window of one club: its name, place, figures and members, kept fresh while it is open.
#include <functional>
#include <string>

#include "game/leagues/model/Guild.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class LeaguesUIGuildDisplay;
class LeaguesUIGuildTierDisplay;
class LeaguesUIMembersView;
class LeaguesUITabManager;
class Sprite;

// A club's figures, what it asks for, and the way into it.
class LeaguesUIGuildInfoView : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIGuildInfoView>& t);
  Ref<Label> coinsPerDay, pointsPerWeek, activeMembers, vipRequirement, errorTooltipMessage;
  Ref<Sprite> requirementMetByYou;
  Ref<Button> joinButton;
  Ref<Object> yours;  // in place of the button
  Ref<Object> errorTooltip;
  Ref<Object> parentWindow;  // closes at a join

  void Refresh(int guildId);
  void OnJoinGuildClick();

  void OnDisabled() override;

 private:
  GuildRef CurrentGuild() const;
  std::string WhyNotToJoin(const Guild& club) const;
  int currentGuildId = -1;
};

class LeaguesUIGuildInfoPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIGuildInfoPopup>& t);
  Ref<LeaguesUIGuildDisplay> guildDisplay;
  Ref<LeaguesUIGuildTierDisplay> tierDisplay;
  Ref<LeaguesUIGuildInfoView> guildView;
  Ref<LeaguesUIMembersView> membersView;
  Ref<LeaguesUITabManager> tabManager;
  std::function<void()> OnDisable_callback;  // once, when it closes without a join

  void ShowGuild(int guildId, bool firstTab);

  void OnStart() override;
  void OnEnabled() override { nextSlowRefresh = 0; }
  void OnFrame() override;
  void OnDisabled() override;

 private:
  void Redraw() { ShowGuild(guildIdToDisplay, false); }
  void RequestGuildUpdate();

  int guildIdToDisplay = -1;
  double nextSlowRefresh = 0;  // seconds since the app's start
};

#pragma once
// How a club and its place in the leagues are shown, wherever they stand:
//
//   <Object name="Club" base="leagues/Club"/>         club->Refresh(guildId);
//   <Object name="Tier" base="leagues/TierBadge"/>    tier->Refresh(guildId);
//
// Both can follow the player's own club by themselves.
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

// Where a rank leads at the season's end.
NAMED_ENUM(LeagueZone, promotion, normal, demotion)
LeagueZone ZoneOf(int rank, int tier);
std::string ZonePicture(std::string_view kind, int rank, int tier);  // "row": leagues/row-normal

// Name, motto, level and picture of a club.
class LeaguesUIGuildDisplay : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIGuildDisplay>& t);
  Ref<Label> guildName, guildMotto, guildLevel;  // the latter two may be missing
  Ref<Sprite> guildAvatar;
  Ref<Sprite> guildGround;  // in its colours; may be missing
  bool defaultToMyGuildOnEnable = false, refreshOnMyGuildUpdate = false;
  int guildDisplaying = -1;

  void Refresh(int guildId);   // an unknown club changes nothing
  void OnThisButtonClicked();  // opens the club's window

  void OnEnabled() override;
  void OnStart() override;

 private:
  void OnMyGuildUpdate();
};

// The badge of a tier, and a club's rank in it. leagues/TierButton has the way to the standings.
class LeaguesUIGuildTierDisplay : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIGuildTierDisplay>& t);
  static int GuildTierToSimpleType(int tier);  // 0 (master) to 5 (bronze)

  Ref<Label> tierRank, tierName, timerText;
  Ref<Object> rolloverText, rolloverTooltip, rankGroup, upArrow, downArrow;
  Ref<Sprite> tierImage, buttonBackground, rankFrame;
  Ref<Sprite> rankBG;  // takes the colour of the rank's zone
  bool defaultToMyGuildOnEnable = false, refreshOnMyGuildUpdate = false;
  bool uppercaseTierName = false;

  void Refresh(int guildId);
  void UpdateRankUI(int rank, int tier, bool showRank);
  void UpdateTierUI(int tier);
  void OnGuildStandingsClick();  // between two seasons there are none, and a hint says so

  void OnEnabled() override;
  void OnStart() override;

 private:
  void OnMyGuildUpdate();
};

// A tier's name in its own style (assets/styles/leagues.json), on the label beside it.
class LeaguesUITierText : public Component {
 public:
  static void Describe(ClassTable<LeaguesUITierText>& t);
  static std::string StyleOf(int tier);
  static std::string NameOf(int tier, bool full, bool uppercase);

  int tier = 6;
  bool uppercaseTierName = true, fullTierName = false;  // "Gold II", not "Gold"

  void UpdateUI(int newTier);
  void OnStart() override { UpdateUI(tier); }
};

// A club's marker on the race track of its tier.
class LeaguesUIClubRacerItem : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIClubRacerItem>& t);
  Ref<Sprite> guildImage, flagImage;
  Ref<Object> youGroup;
  Ref<Label> rankDisplay;

  void SetupUI(int avatarId, bool yours, int rank, int displayTier);
};

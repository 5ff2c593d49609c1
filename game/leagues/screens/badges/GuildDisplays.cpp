#include "game/leagues/screens/badges/GuildDisplays.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/screens/badges/LeaguesAvatarManager.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/ui/text/PlainText.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LeaguesUIGuildDisplay, Component)
REGISTER_COMPONENT(LeaguesUIGuildTierDisplay, Component)
REGISTER_COMPONENT(LeaguesUITierText, Component)
REGISTER_COMPONENT(LeaguesUIClubRacerItem, Component)

static GuildRef FindGuild(int id) {
  return LeaguesManager::DAO() ? LeaguesManager::DAO()->GetGuild(id) : nullptr;
}

static int MyGuildId() {
  return LeaguesManager::DAO() ? LeaguesManager::DAO()->MyProfile()->GuildServerId : -1;
}

LeagueZone ZoneOf(int rank, int tier) {
  if (rank >= 12) return LeagueZone::Demotion;
  return rank >= 1 && rank <= 2 && tier > 1 ? LeagueZone::Promotion : LeagueZone::Normal;
}

// --- a club

void LeaguesUIGuildDisplay::Describe(ClassTable<LeaguesUIGuildDisplay>& t) {
  using D = LeaguesUIGuildDisplay;
  t.Field("guildName", &D::guildName).Field("guildMotto", &D::guildMotto);
  t.Field("guildLevel", &D::guildLevel).Field("guildAvatar", &D::guildAvatar);
  t.Field("defaultToMyGuildOnEnable", &D::defaultToMyGuildOnEnable);
  t.Field("refreshOnMyGuildUpdate", &D::refreshOnMyGuildUpdate);
  t.Call("OnMyGuildUpdate", &D::OnMyGuildUpdate);
  t.Call("OnThisButtonClicked", &D::OnThisButtonClicked);
}

void LeaguesUIGuildDisplay::OnStart() {
  if (refreshOnMyGuildUpdate) NotificationCenter::AddObserver(this, "OnMyGuildUpdate");
}

void LeaguesUIGuildDisplay::OnEnabled() {
  if (defaultToMyGuildOnEnable) OnMyGuildUpdate();
}

void LeaguesUIGuildDisplay::OnMyGuildUpdate() { Refresh(MyGuildId()); }

void LeaguesUIGuildDisplay::Refresh(int guildId) {
  const GuildRef guild = FindGuild(guildId);
  if (!guild) return;
  guildDisplaying = guildId;
  if (guildName) guildName->SetText(PlainText(guild->Name));
  if (guildMotto) guildMotto->SetText(PlainText(guild->Motto));
  if (guildLevel) guildLevel->SetText(Str("LEVEL ", guild->guildLevel));
  if (guildAvatar) {
    guildAvatar->SetPicture(LeaguesUIGuildAvatarHandler::GetGuildSpriteByID(guild->AvatarId));
  }
}

void LeaguesUIGuildDisplay::OnThisButtonClicked() {
  auto* screen = LeaguesUIMainManager::Instance();
  if (screen && guildDisplaying != -1) screen->ShowGuildInfoPopup(guildDisplaying);
}

// --- a tier and a rank

int LeaguesUIGuildTierDisplay::GuildTierToSimpleType(int tier) {
  return tier <= 3 ? std::max(tier, 1) - 1 : tier <= 6 ? 3 : tier <= 9 ? 4 : 5;
}

void LeaguesUIGuildTierDisplay::Describe(ClassTable<LeaguesUIGuildTierDisplay>& t) {
  using D = LeaguesUIGuildTierDisplay;
  t.Field("tierRank", &D::tierRank).Field("tierName", &D::tierName);
  t.Field("timerText", &D::timerText).Field("rolloverText", &D::rolloverText);
  t.Field("rolloverTooltip", &D::rolloverTooltip).Field("rankGroup", &D::rankGroup);
  t.Field("upArrow", &D::upArrow).Field("downArrow", &D::downArrow);
  t.Field("tierImage", &D::tierImage).Field("buttonBackground", &D::buttonBackground);
  t.Field("rankBG", &D::rankBG).Field("uppercaseTierName", &D::uppercaseTierName);
  t.Field("defaultToMyGuildOnEnable", &D::defaultToMyGuildOnEnable);
  t.Field("refreshOnMyGuildUpdate", &D::refreshOnMyGuildUpdate);
  t.Call("OnMyGuildUpdate", &D::OnMyGuildUpdate);
  t.Call("OnGuildStandingsClick", &D::OnGuildStandingsClick);
}

void LeaguesUIGuildTierDisplay::OnStart() {
  if (refreshOnMyGuildUpdate) NotificationCenter::AddObserver(this, "OnMyGuildUpdate");
}

void LeaguesUIGuildTierDisplay::OnEnabled() {
  if (defaultToMyGuildOnEnable) OnMyGuildUpdate();
}

void LeaguesUIGuildTierDisplay::OnMyGuildUpdate() { Refresh(MyGuildId()); }

void LeaguesUIGuildTierDisplay::Refresh(int guildId) {
  const GuildRef guild = FindGuild(guildId);
  if (!guild) return;
  UpdateRankUI(guild->rank, guild->tier, true);
  UpdateTierUI(guild->tier);
}

void LeaguesUIGuildTierDisplay::UpdateRankUI(int rank, int /*tier*/, bool showRank) {
  if (rankGroup) rankGroup->SetActive(showRank);
  if (tierRank) tierRank->SetText(Str(rank));
}

void LeaguesUIGuildTierDisplay::UpdateTierUI(int tier) {
  if (tierImage) tierImage->SetPicture(Str("leagues/tier-", GuildTierToSimpleType(tier)));
}

void LeaguesUIGuildTierDisplay::OnGuildStandingsClick() {
  if (auto* screen = LeaguesUIMainManager::Instance()) screen->ToggleGuildStandingsTearsConainer();
}

void LeaguesUITierText::Describe(ClassTable<LeaguesUITierText>& t) {
  using T = LeaguesUITierText;
  t.Field("tier", &T::tier).Field("uppercaseTierName", &T::uppercaseTierName);
  t.Field("fullTierName", &T::fullTierName);
}

void LeaguesUITierText::UpdateUI(int newTier) { tier = newTier; }

void LeaguesUIClubRacerItem::Describe(ClassTable<LeaguesUIClubRacerItem>& t) {
  using I = LeaguesUIClubRacerItem;
  t.Field("guildImage", &I::guildImage).Field("flagImage", &I::flagImage);
  t.Field("youGroup", &I::youGroup).Field("rankDisplay", &I::rankDisplay);
}

void LeaguesUIClubRacerItem::SetupUI(int, bool, int, int) {}

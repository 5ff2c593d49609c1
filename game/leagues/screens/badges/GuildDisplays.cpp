#include "game/leagues/screens/badges/GuildDisplays.h"

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/screens/badges/LeaguesAvatarManager.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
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
  constexpr int kLowest = static_cast<int>(GuildTier::Bronze_VI);
  if (rank >= 12 && tier < kLowest) return LeagueZone::demotion;
  return rank <= 2 && tier > 1 ? LeagueZone::promotion : LeagueZone::normal;
}

std::string ZonePicture(std::string_view kind, int rank, int tier) {
  return Str("leagues/", kind, "-", EnumName(ZoneOf(rank, tier)));
}

// --- a club

void LeaguesUIGuildDisplay::Describe(ClassTable<LeaguesUIGuildDisplay>& t) {
  using D = LeaguesUIGuildDisplay;
  t.Field("guildName", &D::guildName).Field("guildMotto", &D::guildMotto);
  t.Field("guildLevel", &D::guildLevel).Field("guildAvatar", &D::guildAvatar);
  t.Field("guildGround", &D::guildGround);
  t.Field("defaultToMyGuildOnEnable", &D::defaultToMyGuildOnEnable);
  t.Field("refreshOnMyGuildUpdate", &D::refreshOnMyGuildUpdate);
  t.Call(kMyGuildUpdate, &D::OnMyGuildUpdate);
  t.Call("OnThisButtonClicked", &D::OnThisButtonClicked);
}

void LeaguesUIGuildDisplay::OnStart() {
  if (refreshOnMyGuildUpdate) NotificationCenter::AddObserver(this, kMyGuildUpdate);
}

void LeaguesUIGuildDisplay::OnEnabled() {
  if (defaultToMyGuildOnEnable) OnMyGuildUpdate();
}

void LeaguesUIGuildDisplay::OnMyGuildUpdate() { Refresh(MyGuildId()); }

void LeaguesUIGuildDisplay::Refresh(int guildId) {
  const GuildRef guild = FindGuild(guildId);
  if (!guild) return;
  guildDisplaying = guildId;
  if (guildName) guildName->SetText(guild->Name);
  if (guildMotto) guildMotto->SetText(guild->Motto);
  if (guildLevel) {
    guildLevel->SetText(Format(Localization::Localize("level_#_upper"), {Str(guild->guildLevel)}));
  }
  if (guildAvatar) {
    guildAvatar->SetPicture(LeaguesUIGuildAvatarHandler::GetGuildSpriteByID(guild->AvatarId));
  }
  if (guildGround) {
    guildGround->SetPicture(LeaguesUIGuildAvatarHandler::GroundOf(guildAvatar->Picture()));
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
  t.Field("rankBG", &D::rankBG).Field("rankFrame", &D::rankFrame);
  t.Field("uppercaseTierName", &D::uppercaseTierName);
  t.Field("defaultToMyGuildOnEnable", &D::defaultToMyGuildOnEnable);
  t.Field("refreshOnMyGuildUpdate", &D::refreshOnMyGuildUpdate);
  t.Call(kMyGuildUpdate, &D::OnMyGuildUpdate);
  t.Call("OnGuildStandingsClick", &D::OnGuildStandingsClick);
}

void LeaguesUIGuildTierDisplay::OnStart() {
  if (refreshOnMyGuildUpdate) NotificationCenter::AddObserver(this, kMyGuildUpdate);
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

static bool IsBetweenSeasons() {
  return LeaguesManager::Instance() && LeaguesManager::Instance()->IsInSeasonRollover;
}

static Colour ColourOf(LeagueZone zone) {
  return zone == LeagueZone::promotion  ? Colour{0.478f, 0.714f, 0.02f}
         : zone == LeagueZone::demotion ? Colour{1, 0, 0}
                                        : Colour{0, 0.341f, 0.906f};
}

void LeaguesUIGuildTierDisplay::UpdateRankUI(int rank, int tier, bool showRank) {
  if (rankGroup) rankGroup->SetActive(showRank);
  const bool isKnown = !IsBetweenSeasons();
  const LeagueZone zone = isKnown ? ZoneOf(rank, tier) : LeagueZone::normal;
  if (tierRank) tierRank->SetText(isKnown ? Str(rank) : "?");
  if (upArrow) upArrow->SetActive(zone == LeagueZone::promotion);
  if (downArrow) downArrow->SetActive(zone == LeagueZone::demotion);
  if (rankBG) rankBG->colour = ColourOf(zone);
}

void LeaguesUIGuildTierDisplay::UpdateTierUI(int tier) {
  if (rolloverText) rolloverText->SetActive(IsBetweenSeasons());
  if (timerText) timerText->Owner()->SetActive(!IsBetweenSeasons());
  if (tierName) {
    tierName->SetStyle(LeaguesUITierText::StyleOf(tier));
    tierName->SetText(LeaguesUITierText::NameOf(tier, true, uppercaseTierName));
  }
  const int kind = GuildTierToSimpleType(tier);
  if (tierImage) tierImage->SetPicture(Str("leagues/tier-", kind));
  if (buttonBackground) buttonBackground->SetPicture(Str("leagues/plate-", kind));
  if (rankFrame) rankFrame->SetPicture(Str("leagues/rank-", kind));
}

void LeaguesUIGuildTierDisplay::OnGuildStandingsClick() {
  if (IsBetweenSeasons()) {
    if (rolloverTooltip) rolloverTooltip->SetActive(true);
  } else if (auto* screen = LeaguesUIMainManager::Instance()) {
    screen->ToggleGuildStandingsTearsConainer();
  }
}

void LeaguesUITierText::Describe(ClassTable<LeaguesUITierText>& t) {
  using T = LeaguesUITierText;
  t.Field("tier", &T::tier).Field("uppercaseTierName", &T::uppercaseTierName);
  t.Field("fullTierName", &T::fullTierName);
}

std::string LeaguesUITierText::StyleOf(int tier) {
  return Str("league-tier-", LeaguesUIGuildTierDisplay::GuildTierToSimpleType(tier));
}

std::string LeaguesUITierText::NameOf(int tier, bool full, bool uppercase) {
  std::string name = EnumName(static_cast<GuildTier>(tier));  // "Gold_II"
  const std::size_t numeral = name.find('_');
  if (numeral != name.npos) name = full ? name.replace(numeral, 1, " ") : name.substr(0, numeral);
  return uppercase ? ToUpper(name) : name;
}

void LeaguesUITierText::UpdateUI(int newTier) {
  tier = newTier;
  auto* label = Get<Label>();
  label->SetStyle(StyleOf(tier));
  label->SetText(NameOf(tier, fullTierName, uppercaseTierName));
}

void LeaguesUIClubRacerItem::Describe(ClassTable<LeaguesUIClubRacerItem>& t) {
  using I = LeaguesUIClubRacerItem;
  t.Field("guildImage", &I::guildImage).Field("flagImage", &I::flagImage);
  t.Field("youGroup", &I::youGroup).Field("rankDisplay", &I::rankDisplay);
}

// The player's club lies on top of the others.
void LeaguesUIClubRacerItem::SetupUI(int avatarId, bool yours, int rank, int displayTier) {
  guildImage->SetPicture(LeaguesUIGuildAvatarHandler::GetGuildSpriteByID(avatarId));
  youGroup->SetActive(yours);
  Owner()->SetIndex(yours ? static_cast<int>(Owner()->Parent()->Children().size()) - 1 : 0);
  flagImage->SetPicture(ZonePicture("flag", rank, displayTier));
  rankDisplay->SetText(Str(rank));
}

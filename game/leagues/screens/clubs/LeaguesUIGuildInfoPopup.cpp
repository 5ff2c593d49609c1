/*
 * Shows one club in a window and lets the player join it or ask to. ShowGuild hands the club's id
 * to the four displays, which look up the record by themselves; notices of changed clubs lead back
 * to it through Redraw. Each frame checks a timer, and when that has run out RequestGuildUpdate
 * asks for the club and its members and chooses between content, waiting and a message. A join
 * clears the closing callback before the window goes, so the callback runs only when the player
 * leaves without one.
 */
#include "game/leagues/screens/clubs/LeaguesUIGuildInfoPopup.h"

#include <utility>

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "game/leagues/screens/clubs/LeaguesUICreateGuildView.h"
#include "game/leagues/screens/frame/LeaguesUITabManager.h"
#include "game/leagues/screens/home/LeaguesUIMembersView.h"
#include "game/player/VipHandler.h"
#include "game/player/VipTiers.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LeaguesUIGuildInfoView, Component)
REGISTER_COMPONENT(LeaguesUIGuildInfoPopup, Component)

// --- the figures

void LeaguesUIGuildInfoView::Describe(ClassTable<LeaguesUIGuildInfoView>& t) {
  using V = LeaguesUIGuildInfoView;
  t.Field("coinsPerDay", &V::coinsPerDay).Field("pointsPerWeek", &V::pointsPerWeek);
  t.Field("activeMembers", &V::activeMembers).Field("vipRequirement", &V::vipRequirement);
  t.Field("requirementMetByYou", &V::requirementMetByYou).Field("joinButton", &V::joinButton);
  t.Field("yours", &V::yours).Field("errorTooltip", &V::errorTooltip);
  t.Field("errorTooltipMessage", &V::errorTooltipMessage).Field("parentWindow", &V::parentWindow);
  t.Call("OnJoinGuildClick", &V::OnJoinGuildClick);
}

// Looked up by id at each use, so a newer record is picked up by itself. Null when there is no
// data controller or it does not know the club.
GuildRef LeaguesUIGuildInfoView::CurrentGuild() const {
  return LeaguesManager::DAO() ? LeaguesManager::DAO()->GetGuild(currentGuildId) : nullptr;
}

static std::string About(const Decimal& amount) { return "~" + MetricSystem::Abbreviate(amount); }

// The profile holds a single pending request, so at most one club at a time counts as asked.
static bool HasAsked(const Guild& club) {
  return LeaguesManager::DAO()->MyProfile()->PendingGuildRequestId == club.Id();
}

void LeaguesUIGuildInfoView::Refresh(int guildId) {
  // Kept even if the club is still unknown. The labels then stay as they were until a later
  // Refresh finds the record.
  currentGuildId = guildId;
  const GuildRef club = CurrentGuild();
  if (!club) return;
  coinsPerDay->SetText(About(
      LeaguesEconomy::GetRewardedCoinsPerDay(club->GetTotalRewardedCoins(), club->TotalLeagues)));
  // A club without a finished league would divide by zero, so it counts as one: 1200 points in 4
  // leagues give 300, 0 points in 0 leagues give 0.
  pointsPerWeek->SetText(About(club->TotalPoints / std::max(club->TotalLeagues, 1)));
  activeMembers->SetText(Str(club->ActiveMemberCount));

  const int level = club->requiredVIPLevel;
  vipRequirement->SetText(
      LeaguesUICreateGuildView::GetDropdownName(VipTiers::GetTierNameFromVipLevel(level)));
  // At level 0 there is nothing to meet, so neither tick nor cross is seen.
  requirementMetByYou->SetActive(level > 0);
  requirementMetByYou->SetPicture(VipHandler::GetVIPLevel() >= level ? "tournaments/tick"
                                                                     : "tournaments/cross");

  const bool isMine = guildId == LeaguesManager::DAO()->MyProfile()->GuildServerId;
  joinButton->SetActive(!isMine);
  yours->SetActive(isMine);
  joinButton->SetText(!club->InviteRequired ? Localization::Localize("join_upper")
                      : HasAsked(*club)     ? Localization::Localize("requested_upper")
                                            : Localization::Localize("request_upper"));
}

// Gives the first reason that applies, and an empty string if the way is free. A player of level 2
// before a full club that wants level 3 is told of the level, not of the missing place.
std::string LeaguesUIGuildInfoView::WhyNotToJoin(const Guild& club) const {
  if (VipHandler::GetVIPLevel() < club.requiredVIPLevel) {
    return Localization::Localize("clubs_vip_required_upper");
  }
  if (club.MemberCount >= club.maximumMembers) {
    return Localization::Localize("club_is_full_upper");
  }
  // An earlier request stands in the way only while the club is by invitation; if it has opened
  // since, the player may simply join.
  if (club.InviteRequired && HasAsked(club)) {
    return Localization::Localize("request_already_sent_upper");
  }
  return {};
}

void LeaguesUIGuildInfoView::OnJoinGuildClick() {
  const GuildRef club = CurrentGuild();
  if (!club) return;
  if (const std::string reason = WhyNotToJoin(*club); !reason.empty()) {
    errorTooltipMessage->SetText(reason);
    errorTooltip->SetActive(false);  // it comes anew
    errorTooltip->SetActive(true);
    return;
  }
  // Closing the window leads to OnDisabled, which would run the callback, so it has to be dropped
  // before anything here can close it.
  if (parentWindow) {
    if (auto* popup = parentWindow->Get<LeaguesUIGuildInfoPopup>()) popup->OnDisable_callback = {};
  }
  LeaguesManager::Instance()->OnLeaveGuildClicked(club->Id(), club->InviteRequired);
  if (parentWindow) parentWindow->SetActive(false);
}

// Otherwise the old message would still be standing there at the next opening.
void LeaguesUIGuildInfoView::OnDisabled() { errorTooltip->SetActive(false); }

// --- the window

void LeaguesUIGuildInfoPopup::Describe(ClassTable<LeaguesUIGuildInfoPopup>& t) {
  using P = LeaguesUIGuildInfoPopup;
  t.Field("guildDisplay", &P::guildDisplay).Field("tierDisplay", &P::tierDisplay);
  t.Field("guildView", &P::guildView).Field("membersView", &P::membersView);
  t.Field("tabManager", &P::tabManager);
  t.Call(kMyGuildUpdate, &P::Redraw).Call(kGuildListUpdate, &P::Redraw);
}

void LeaguesUIGuildInfoPopup::OnStart() {
  NotificationCenter::AddObserver(this, kMyGuildUpdate);
  NotificationCenter::AddObserver(this, kGuildListUpdate);
}

void LeaguesUIGuildInfoPopup::ShowGuild(int guildId, bool firstTab) {
  if (firstTab) tabManager->EnableTab(0);
  // Only another club makes the next frame ask at once. Redraw passes the same id and leaves the
  // timer alone, so a notice does not set off a further request.
  if (guildId != guildIdToDisplay) nextSlowRefresh = 0;
  guildIdToDisplay = guildId;
  guildDisplay->Refresh(guildId);
  tierDisplay->Refresh(guildId);
  guildView->Refresh(guildId);
  membersView->Refresh(guildId);
}

void LeaguesUIGuildInfoPopup::OnFrame() {
  // The id is -1 until the first ShowGuild, and there is nothing to ask for before that.
  if (guildIdToDisplay != -1 && Time::Now() > nextSlowRefresh) RequestGuildUpdate();
}

// A profile may lead to a club that nobody has told of yet.
void LeaguesUIGuildInfoPopup::RequestGuildUpdate() {
  // Moved on before anything can fail, so a failed attempt also waits out the interval instead of
  // repeating at each frame.
  nextSlowRefresh = Time::Now() + LeaguesManager::SlowRefreshRequestInterval;
  LeaguesDataController* data = LeaguesManager::DAO();
  auto* frame = Get<WindowFrame>();
  if (!data) return frame->ShowNothing();
  auto answered = [self = Ref<LeaguesUIGuildInfoPopup>(this), id = guildIdToDisplay](bool) {
    // The window may be gone, or showing another club whose own request decides what is seen.
    if (!self || self->guildIdToDisplay != id) return;
    auto* frame = self->Get<WindowFrame>();
    // What counts is whether the club is known, not whether the request succeeded: an older record
    // is still shown after a failure.
    if (LeaguesManager::DAO()->GetGuild(id)) {
      frame->ShowContent();
    } else {
      frame->ShowNothing(Localization::Localize("clubs_unreachable"));
    }
  };
  // On true the content is shown straight away; otherwise the frame waits until the answer settles
  // it.
  if (data->GetGuildAndMembers(guildIdToDisplay, answered)) {
    frame->ShowContent();
  } else {
    frame->Wait();
  }
}

void LeaguesUIGuildInfoPopup::OnDisabled() {
  if (Owner()->IsOn()) return;  // it merely goes with its scene
  // The member is emptied before the call, so a callback that opens the window again may set a new
  // one without losing it.
  if (auto closed = std::exchange(OnDisable_callback, {})) closed();
}

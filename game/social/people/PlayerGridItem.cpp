/*
 * Fills a row of a player list from one of two sources, a profile or a club's member, and passes a
 * tap to the callback of that source. Each filling clears the other source and its callback, so at
 * most one pair is set. Derived rows add their own fields in UpdateMoreFromProfile.
 */
#include "game/social/people/PlayerGridItem.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/social/people/PlayerStanding.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(PlayerGridItem, Component)

void PlayerGridItem::Describe(ClassTable<PlayerGridItem>& t) {
  t.Field("avatarSlot", &PlayerGridItem::avatarSlot).Field("nameText", &PlayerGridItem::nameText);
  t.Field("standing", &PlayerGridItem::standing);
  t.Call("OnPlayerClicked", &PlayerGridItem::OnPlayerClicked);
}

void PlayerGridItem::UpdateFromProfile(const ProfileRef& profile,
                                       std::function<void(const ProfileRef&)> clicked) {
  curr_profile = profile;
  curGuildMember = nullptr;
  ThisClickedCallback = std::move(clicked);
  // A row used before for a club's member would otherwise keep that callback.
  ThisClickedGuildCallback = {};
  if (profile) {
    // A layout may leave out any of these parts, hence the tests.
    if (avatarSlot) avatarSlot->Setup(profile->Look());
    if (nameText) nameText->SetText(profile->Name);
    if (standing) standing->Show(profile->ServerId, profile->VipLevel);
    // The hook runs after curr_profile and curGuildMember are both set, so a derived row can tell
    // from them which source it has.
    UpdateMoreFromProfile();
  }
  SetActive(profile != nullptr);
}

void PlayerGridItem::UpdateFromGuildProfile(const GuildMemberRef& member,
                                            std::function<void(const GuildMemberRef&)> clicked) {
  curGuildMember = member;
  curr_profile = nullptr;
  ThisClickedGuildCallback = std::move(clicked);
  ThisClickedCallback = {};
  if (member) {
    if (avatarSlot) avatarSlot->Setup({member->avatarId, member->FacebookId, member->UseFacebook});
    if (nameText) nameText->SetText(member->name);
    if (standing) {
      const Decimal points = LeaguesEconomy::GetLeaguePointsForMember(*member, false);
      standing->Show(member->Id(), member->vipLevel,
                     Format(Localization::Localize("people_league_points"),
                            {MetricSystem::Abbreviate(points)}));
    }
    UpdateMoreFromProfile();
  }
  // A null member hides the row, which lets a caller blank it.
  SetActive(member != nullptr);
}

// What is called may fill this very row anew.
void PlayerGridItem::OnPlayerClicked() {
  // Copies keep the callback and its argument alive through the call. Both pairs are taken before
  // either runs, so a refill cannot set off the second call.
  const auto clicked = ThisClickedCallback;
  const auto clickedMember = ThisClickedGuildCallback;
  const ProfileRef profile = curr_profile;
  const GuildMemberRef member = curGuildMember;
  if (profile && clicked) clicked(profile);
  if (member && clickedMember) clickedMember(member);
}

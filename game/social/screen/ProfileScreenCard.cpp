#include "game/social/screen/ProfileScreenCard.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/player/Player.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/screen/PlayerProfilePopupManager.h"
#include "game/social/screen/UIPlayerProfileHandler.h"
#include "game/social/window/PlayerProfileEditPopup.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(ProfileScreenCard, Component)
REGISTER_COMPONENT(ReportUserSupportButton, Component)

namespace {

struct BlockPlayerQuestion : Component {
  static void Describe(ClassTable<BlockPlayerQuestion>&) {}
};
REGISTER_COMPONENT(BlockPlayerQuestion, Component)

std::shared_ptr<PlayerProfile> ShownProfile() {
  const auto* screen = UIPlayerProfileHandler::Instance();
  return screen ? screen->currentProfile : nullptr;
}

std::string RelationInWords(const std::string& member) {
  const SocialManager* social = SocialManager::IfMade();
  const auto own = social ? social->GetCachedProfile(PlayerMember::kMe) : nullptr;
  const std::string relation = own ? own->GetRelation(member) : "Other";
  return relation == "Other" ? "" : Localization::Localize("profile_relation_" + relation);
}

}  // namespace

void ProfileScreenCard::Describe(ClassTable<ProfileScreenCard>& t) {
  using C = ProfileScreenCard;
  t.Field("avatarSlot", &C::avatarSlot).Field("nameText", &C::nameText);
  t.Field("locationText", &C::locationText).Field("relationText", &C::relationText);
  t.Field("ownButtons", &C::ownButtons).Field("othersButtons", &C::othersButtons);
  t.Field("followButton", &C::followButton).Field("unfollowButton", &C::unfollowButton);
  t.Call(UIPlayerProfileHandler::OnPlayerProfileUpdate, &C::OnPlayerProfileUpdate);
  t.Call("Follow", &C::Follow).Call("Unfollow", &C::Unfollow);
  t.Call("AskToBlock", &C::AskToBlock).Call("Edit", &C::Edit);
}

void ProfileScreenCard::OnCreated() {
  NotificationCenter::AddObserver(this, UIPlayerProfileHandler::OnPlayerProfileUpdate);
}

void ProfileScreenCard::OnPlayerProfileUpdate() {
  const auto profile = ShownProfile();
  if (!profile) return;
  const std::string member = profile->MemberId();
  PlayerMember shown = *profile;  // of the player the device knows more than the last answer
  if (profile->me) SocialManager::SetPlayerProperties(shown);
  avatarSlot->Setup(shown.Look());
  nameText->SetText(shown.name);
  locationText->SetText(profile->me ? PlainText(Player::Instance().properties.profile_location)
                                    : profile->Location());
  relationText->SetText(RelationInWords(member));
  ownButtons->SetActive(profile->me);
  othersButtons->SetActive(!profile->me);
  const bool follows = UIPlayerProfileHandler::IsFollowing(member);
  followButton->SetActive(!follows);
  unfollowButton->SetActive(follows);
}

// The change shows at once; a refusal closes the screen.
void ProfileScreenCard::Follow() {
  const auto profile = ShownProfile();
  if (!profile || profile->me) return;
  SocialManager::Instance()->FollowMember(profile->MemberId());
  OnPlayerProfileUpdate();
}

void ProfileScreenCard::Unfollow() {
  const auto profile = ShownProfile();
  if (!profile || profile->me) return;
  SocialManager::Instance()->UnfollowMember(profile->MemberId());
  OnPlayerProfileUpdate();
}

void ProfileScreenCard::AskToBlock() {
  const auto profile = ShownProfile();
  auto* popups = UIPlayerProfileHandler::popUpManager();
  if (!profile || profile->me || !popups) return;
  auto* question = popups->ShowPopUp<BlockPlayerQuestion>();
  if (!question) return;
  question->Get<WindowFrame>()->Show(
      Localization::Localize("profile_block_title"),
      Format(Localization::Localize("profile_block_text"), {profile->name}),
      {{Localization::Localize("profile_block_upper"),
        [member = profile->MemberId()] { SocialManager::Instance()->BlockMember(member); }},
       {Localization::Localize("profile_keep_upper")}});
}

void ProfileScreenCard::Edit() {
  if (auto* popups = UIPlayerProfileHandler::popUpManager()) {
    popups->ShowPopUp<PlayerProfileEditPopup>();
  }
}

// --- reporting

void ReportUserSupportButton::Describe(ClassTable<ReportUserSupportButton>& t) {
  t.Call("OnClick", &ReportUserSupportButton::OnClick);
}

void ReportUserSupportButton::OnClick() {
  const auto profile = ShownProfile();
  if (!profile) return;
  HelpshiftPlugin::Instance()->ShowSupport(Format(Localization::Localize("ReportUser_PrefillText"),
                                                  {profile->name.Raw(), profile->MemberId()}));
}

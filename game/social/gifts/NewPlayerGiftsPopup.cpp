#include "game/social/gifts/NewPlayerGiftsPopup.h"

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/player/Game.h"
#include "game/social/faces/AvatarSlot.h"
#include "game/social/gifts/NewPlayerGiftsManager.h"
#include "game/social/graph/SocialManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(NewPlayerGiftsButton, Component)
REGISTER_COMPONENT(NewPlayerGiftsMemberButton, Component)
REGISTER_COMPONENT(NewPlayerGiftsPopup, Component)

// --- the lobby's button

void NewPlayerGiftsButton::Describe(ClassTable<NewPlayerGiftsButton>& t) {
  t.Field("lightEffects", &NewPlayerGiftsButton::lightEffects);
  t.Call("OpenOffer", &NewPlayerGiftsButton::OpenOffer);
}

void NewPlayerGiftsButton::OnEnabled() { lightEffects->PlayIdleAnimations(); }
void NewPlayerGiftsButton::OnDisabled() { lightEffects->ForceStopAllAnimations(); }

// Opening the offer takes it: the next one comes an interval later.
void NewPlayerGiftsButton::OpenOffer() {
  NotificationCenter::PostNotification(this, NewPlayerGiftsManager::OnNewPlayerGiftsButtonClicked);
  ConnectionlessPopupManager::EnableWindow<NewPlayerGiftsPopup>(128, true);
}

// --- one of those who are new

void NewPlayerGiftsMemberButton::Describe(ClassTable<NewPlayerGiftsMemberButton>& t) {
  t.Field("nameLabel", &NewPlayerGiftsMemberButton::nameLabel);
  t.Field("avatarSprite", &NewPlayerGiftsMemberButton::avatarSprite);
}

void NewPlayerGiftsMemberButton::SetMember(std::shared_ptr<PlayerMember> member) {
  member_ = std::move(member);
  nameLabel->SetText(member_->name);
  ShowFace();
}

void NewPlayerGiftsMemberButton::ShowFace() {
  if (member_ && IsActive()) avatarSprite->SetAvatarSprite(member_.get());
}

// --- the window

void NewPlayerGiftsPopup::Describe(ClassTable<NewPlayerGiftsPopup>& t) {
  t.Field("yourRewardLabel", &NewPlayerGiftsPopup::yourRewardLabel);
  t.Field("nextChanceLabel", &NewPlayerGiftsPopup::nextChanceLabel);
  t.Field("memberButtons", &NewPlayerGiftsPopup::memberButtons);
  t.Call("Send", &NewPlayerGiftsPopup::Send).Call("Decline", &NewPlayerGiftsPopup::Decline);
}

void NewPlayerGiftsPopup::OnEnabled() {
  auto* gifts = SocialManager::Instance()->Get<NewPlayerGiftsManager>();
  members_ = gifts ? gifts->PlayersToGift() : PlayerMembers();
  if (members_.empty()) return SetActive(false);
  for (std::size_t i = 0; i < std::min(members_.size(), memberButtons.size()); ++i) {
    memberButtons[i]->SetMember(members_[i]);
  }
  const Decimal reward = NewPlayerGiftsManager::RewardsWhenSelecting(members_.size());
  yourRewardLabel->SetText(FormatNumber(reward, Game::numberFormatInt));
  NewPlayerGiftsManager::kReward.Note(reward);
  const double days = std::ceil(NewPlayerGiftsManager::TotalSecondsToGift() / 86400);
  const std::string once = Localization::Localize("welcome_gifts_once");
  nextChanceLabel->SetText(
      Format(Localization::Localize("welcome_gifts_once", once, days == 1), {days}));
}

// Whoever sends nothing gets nothing. One who was cut off does.
void NewPlayerGiftsPopup::Decline() { NewPlayerGiftsManager::kReward.Note(0); }

void NewPlayerGiftsPopup::Send() {
  Get<WindowFrame>()->PayAndClose([this] {
    Sound::Play("gifts/unwrap");
    NotificationCenter::PostNotification(this, NewPlayerGiftsManager::OnConfirmDonations, members_);
  });
}

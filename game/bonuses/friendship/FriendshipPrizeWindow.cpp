#include "game/bonuses/friendship/FriendshipPrizeWindow.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/coins/CanvasGenericCoinsGainedAnim.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(FriendshipPrizeMiniDisplay, Component)
void FriendshipPrizeMiniDisplay::Describe(ClassTable<FriendshipPrizeMiniDisplay>& t) {
  t.Field("profile1", &FriendshipPrizeMiniDisplay::profile1);
  t.Field("profile2", &FriendshipPrizeMiniDisplay::profile2);
}

void FriendshipPrizeMiniDisplay::Show(bool isSender, const PrizeFriend& other) {
  (isSender ? profile1 : profile2)->Setup(AvatarSlots::MyProfile());
  (isSender ? profile2 : profile1)->Setup(other.Look());
}

void FriendshipPrizeMiniDisplay::RefreshDisplay() {
  const auto* prizes = FriendshipPrizeManager::Instance();
  if (auto other = prizes ? prizes->GetFriendToShow() : std::nullopt) {
    Show(!prizes->HasPrizeToCollect(), *other);
  }
}

REGISTER_COMPONENT(FriendshipPrizeWindow, Component)
void FriendshipPrizeWindow::Describe(ClassTable<FriendshipPrizeWindow>& t) {
  using Self = FriendshipPrizeWindow;
  t.Field("rewardAmount", &Self::rewardAmount).Field("description", &Self::description);
  t.Field("ErrorText", &Self::ErrorText).Field("collectButton", &Self::collectButton);
  t.Field("faces", &Self::faces).Field("coinsAnim", &Self::coinsAnim);
  t.Field("DisableOnError", &Self::DisableOnError).Field("EnableOnError", &Self::EnableOnError);
  t.Call("OnClick_Collect", &Self::OnClick_Collect);
}

void FriendshipPrizeWindow::Setup(bool is_sender, const PrizeFriend& other_user) {
  isSender = is_sender;
  otherUser = other_user;
  ShowError(false, "");
  coinsAnim->SetActive(false);
  rewardAmount->SetText(
      FormatNumber(FriendshipPrizeManager::FriendshipPrizeValue(), Game::numberFormatInt));
  faces->Show(isSender, otherUser);
  description->SetText(Format(
      Localization::Localize(isSender ? "fshp_prz_for_you_and_other" : "fshp_prz_other_sent_you"),
      {otherUser.Name()}));
  collectButton->SetText(isSender ? Localization::Localize("send_and_collect")
                                  : Localization::Localize("collect"));
  collectButton->SetUsable(true);
}

void FriendshipPrizeWindow::OnEnabled() {
  auto* prizes = FriendshipPrizeManager::Instance();
  if (!prizes) return;
  const Ref<FriendshipPrizeWindow> self = this;
  prizes->OnSendResponse = [self](bool posted) {
    if (self) self->OnSendResponse(posted);
  };
  prizes->OnSendError = [self](const std::string& errors) {
    if (self)
      self->ShowError(true, errors.empty() ? Localization::Localize("fshp_failed") : errors);
  };
}

void FriendshipPrizeWindow::OnDisabled() {
  if (Frame::IsQuitting()) return;
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  NotificationCenter::PostNotification(this, BonusMenuController::RETURN_CHECK);
}

void FriendshipPrizeWindow::OnClick_Collect() {
  collectButton->SetUsable(false);
  auto* prizes = FriendshipPrizeManager::Instance();
  if (isSender) {
    Get<WindowFrame>()->Wait();
    prizes->SendFriendshipPrize(otherUser);
  } else if (prizes->CollectFriendshipPrize()) {
    ShowReward();
  }
}

void FriendshipPrizeWindow::OnSendResponse(bool posted) {
  Get<WindowFrame>()->ShowContent();
  posted ? ShowReward() : SetActive(false);
}

void FriendshipPrizeWindow::ShowError(bool showing, const std::string& errorMessage) {
  Get<WindowFrame>()->ShowContent();
  ErrorText->SetText(errorMessage);
  for (Object* object : DisableOnError) object->SetActive(!showing);
  for (Object* object : EnableOnError) object->SetActive(showing);
}

void FriendshipPrizeWindow::ShowReward() {
  if (!IsActive()) return;
  Sound::Play("gifts/unwrap");
  const Decimal balance = Player::Instance().credits();
  coinsAnim->Play(balance - FriendshipPrizeManager::FriendshipPrizeValue(), balance, 1);
}

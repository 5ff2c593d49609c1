/*
 * Shows what other players gave and collects it, from one donor or from the whole list. Both
 * windows go through Collect, which pays by way of the donations' handler and then plays the coins
 * from the old balance to the new. The collect buttons double as the state of a window: usable
 * means not yet collected, and they are switched off before the payment and on again when the
 * window is next enabled. SetupWindow names the donor whom the single window later collects from,
 * while the list takes its own copy of the records when enabled.
 */
#include "game/social/donations/DonationReceivedWindow.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/social/Censor.h"
#include "game/social/donations/Donations25Manager.h"
#include "game/social/people/PlayerGridItem.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/coins/CanvasGenericCoinsGainedAnim.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(DonationReceivedWindow, Component)
REGISTER_COMPONENT(DonationGridItem, Component)
REGISTER_COMPONENT(DonationReceivedMultiWindow, Component)

namespace {

std::string DefaultThanks() { return Localization::Localize("donations_thanks"); }

// Amounts arrive in packs, so the same gift reads differently for each player: 1.5 packs are 1,500
// credits where the base pack is 1,000.
std::string Credits(const Decimal& packs) {
  return FormatNumber(Donations25Manager::ToCredits(packs), Game::numberFormatInt);
}

void Collect(const std::vector<int>& givers, bool thanks, const std::string& message,
             CanvasGenericCoinsGainedAnim& coins) {
  // Must be read before collecting, which changes the balance at once; read after it, the
  // animation would count from the new balance to itself.
  const Decimal before = Player::Instance().credits();
  Donations25Manager::Handler()->CollectDonations(givers, thanks, message);
  Sound::Play("gifts/unwrap");
  coins.Play(before, Player::Instance().credits(), 1);
}

}  // namespace

// --- one donation

void DonationReceivedWindow::Describe(ClassTable<DonationReceivedWindow>& t) {
  using W = DonationReceivedWindow;
  t.Field("profileImage1", &W::profileImage1).Field("profileName1", &W::profileName1);
  t.Field("profileImage2", &W::profileImage2).Field("profileName2", &W::profileName2);
  t.Field("donationAmount", &W::donationAmount).Field("messageInput", &W::messageInput);
  t.Field("coinsAnim", &W::coinsAnim).Field("collectButtons", &W::collectButtons);
  t.Call("OnClick_CollectButton", &W::OnClick_CollectButton).Call("OnEndEdit", &W::OnEndEdit);
  t.Call("OnBackKey", &W::OnBackKey);
}

void DonationReceivedWindow::SetupWindow(const ProfileRef& sender, const DonationModel& donation) {
  // Only the id is kept, as that is what collecting asks for. The sender must not be null.
  donor_ = sender->ServerId;
  profileImage1->Setup(sender->Look());
  profileName1->SetText(sender->Name);
  // Without the profiles the player's own face and name stay as they were; the gift can be
  // collected all the same.
  if (auto* profiles = ProfilesManager::PROFILES()) {
    profileImage2->Setup(profiles->MyProfile()->Look());
    profileName2->SetText(profiles->MyProfile()->Name);
  }
  donationAmount->SetText(Credits(donation.donation));
}

void DonationReceivedWindow::OnEnabled() {
  coinsAnim->SetActive(false);
  // Only an empty field is filled, so words left from an earlier opening stay.
  if (messageInput->Text().empty()) messageInput->SetText(DefaultThanks());
  for (Button* button : collectButtons) button->SetUsable(true);
}

void DonationReceivedWindow::OnDisabled() {
  // On the way out of the game nobody needs to draw the new balance, so no notice is posted.
  if (Frame::IsQuitting()) return;
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  NotificationCenter::PostNotification(this, BonusMenuController::RETURN_CHECK);
}

void DonationReceivedWindow::OnEndEdit() {
  // Blank input counts as none: three spaces become the default thanks, while " hi " goes to the
  // censor as "hi".
  const std::string words(Trim(messageInput->Text()));
  messageInput->SetText(words.empty() ? DefaultThanks() : Censor::CensorText(words));
}

// It has no close button: coins that wait want to be taken.
void DonationReceivedWindow::OnBackKey() {
  // The buttons are switched together, so the first speaks for all. The back key collects without
  // thanks, and does nothing here once collecting has begun.
  if (collectButtons[0]->IsUsable()) OnClick_CollectButton(false);
}

void DonationReceivedWindow::OnClick_CollectButton(bool thanks) {
  messageInput->Blur();
  // Off before the payment, so a second tap on either button can't ask for the same gift again.
  for (Button* button : collectButtons) button->SetUsable(false);
  Collect({donor_}, thanks, messageInput->Text(), *coinsAnim);
}

// --- all of them

void DonationGridItem::Describe(ClassTable<DonationGridItem>& t) {
  t.Field("player", &DonationGridItem::player);
  t.Field("donationAmount", &DonationGridItem::donationAmount);
}

// The profile may be null, for a giver who isn't known here; the amount is shown regardless.
void DonationGridItem::Setup(const ProfileRef& profile, const Decimal& packs) {
  player->UpdateFromProfile(profile);
  donationAmount->SetText(Credits(packs));
}

void DonationReceivedMultiWindow::Describe(ClassTable<DonationReceivedMultiWindow>& t) {
  using W = DonationReceivedMultiWindow;
  t.Field("coinsAnim", &W::coinsAnim).Field("collectButtons", &W::collectButtons);
  t.Call("OnClick_CollectAllButton", &W::OnClick_CollectAllButton);
  t.Call("ClosePopup", &W::ClosePopup);
}

void DonationReceivedMultiWindow::OnEnabled() {
  coinsAnim->SetActive(false);
  for (Button* button : collectButtons) button->SetUsable(true);
  curr_donation_list.clear();
  // The records are copied, so rows keep their index and amount even if the handler's list changes
  // while the window is open.
  for (const auto& [id, record] : Donations25Manager::Handler()->UncollectedDonations()) {
    curr_donation_list.push_back(record);
  }
  Get<WindowFrame>()->ShowRows(static_cast<int>(curr_donation_list.size()),
                               [this](Object* row, int index) { SetupGridItem(row, index); });
}

void DonationReceivedMultiWindow::SetupGridItem(Object* row, int index) {
  const DonationModel& record = curr_donation_list[index];
  const ProfileRef donor = Donations25Manager::Handler()->GetProfileFromDonationId(record.id);
  row->Get<DonationGridItem>()->Setup(donor, record.donation);
  // The search includes inactive buttons, because the line below may have hidden this one when the
  // row last held a stranger.
  auto* open = row->GetBelow<Button>(Inactive::Include);
  open->SetActive(donor != nullptr);
  // A row can be set up more than once; without removing the old listener a tap would also open
  // the former donor's gift.
  open->onClick.Remove(this);
  open->onClick.Add(this, [this, donor] {
    if (!collectButtons[0]->IsUsable()) return;  // they are being collected
    Donations25Manager::Handler()->ShowCollectableDonation(donor);
    // No return check here, since the single donor's window posts its own when it is disabled.
    ClosePopup(false);
  });
}

void DonationReceivedMultiWindow::OnClick_CollectAllButton(bool thanks) {
  for (Button* button : collectButtons) button->SetUsable(false);
  std::vector<int> givers;
  // Collects from the givers in the copied list, so someone whose gift arrived after the window
  // opened is left for the next time.
  for (const DonationModel& record : curr_donation_list) givers.push_back(record.id);
  Collect(givers, thanks, DefaultThanks(), *coinsAnim);
}

void DonationReceivedMultiWindow::ClosePopup(bool returnCheck) {
  SetActive(false);
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  if (returnCheck) NotificationCenter::PostNotification(this, BonusMenuController::RETURN_CHECK);
}

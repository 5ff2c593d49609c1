/*
 * Draws the donation control beside the reels and runs its bubble. Notices of the store, the
 * server, a new donee or a finished spin lead to UpdateDonationButtonState, which stores in
 * CanShow whether donations are on offer; the bubble checks read that flag instead of asking
 * again. After a spin, or when the choice of donee closes, a bubble may follow, and the friend it
 * names stays in eligibleFriend until the bubble is tapped. One tooltip object serves both kinds
 * of bubble, with a group for each.
 */
#include "game/social/donations/DonationGameplayUI.h"

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/net/JsonApiRequester.h"
#include "game/social/donations/Donations25Manager.h"
#include "game/social/donations/UIDonationsPopup.h"
#include "game/social/donations/UIDonorPlayerGridItem.h"
#include "game/sync/ServerHandler.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

static constexpr Notice<> kUpdateDonationButtonState{"UpdateDonationButtonState"};

REGISTER_COMPONENT(DonationGameplayUI, Component)

void DonationGameplayUI::Describe(ClassTable<DonationGameplayUI>& t) {
  using D = DonationGameplayUI;
  t.Field("face", &D::face).Field("NotDonatingIcon", &D::NotDonatingIcon);
  t.Field("Notifier", &D::Notifier).Field("DonatingPlayerItem", &D::DonatingPlayerItem);
  t.Field("DonationsTooltip", &D::DonationsTooltip).Field("MaxxedGroup", &D::MaxxedGroup);
  t.Field("PityGroup", &D::PityGroup).Field("PityTooltipText", &D::PityTooltipText);
  t.Field("PityPlayerItem", &D::PityPlayerItem);
  t.Field("updateAfterSpinDelay", &D::updateAfterSpinDelay);
  t.Call(kStoreClose, &D::UpdateDonationButtonState);
  t.Call(kUpdateDonationButtonState, &D::UpdateDonationButtonState);
  t.Call(Donations25Manager::NOTIFICATION_DONOR_UPDATE, &D::UpdateDonationButtonState);
  t.Call(kServerResponded, &D::OnServerResponded).Call(kSpinEnded, &D::OnSpinEnded);
  t.Call(UIDonationsPopup::CLOSED, &D::OnUIDonationsPopupClosed);
  // Delayed calls go by these names too: CallLater is given "CloseTooltip" and
  // "UpdateDonationButtonState" as texts, so renaming a method's entry means changing those texts.
  t.Call("OnClicked", &D::OnClicked).Call("OnPityTooltipClicked", &D::OnPityTooltipClicked);
  t.Call("CloseTooltip", &D::CloseTooltip);
}

void DonationGameplayUI::OnCreated() {
  // Each of the six notices here has its handler in Describe; a new one needs an entry in both
  // places.
  NotificationCenter::AddObserver(
      this, {kStoreClose, kUpdateDonationButtonState, kServerResponded, kSpinEnded,
             Donations25Manager::NOTIFICATION_DONOR_UPDATE, UIDonationsPopup::CLOSED});
}

// --- the control

void DonationGameplayUI::UpdateDonationButtonState() {
  ADonationsHandler* donations = Donations25Manager::Handler();
  // IsOffered is false without a handler, so past the check below the pointer can be used without
  // a test of its own.
  CanShow = Donations25Manager::IsOffered();
  face->SetActive(CanShow);
  if (!CanShow) return;
  // Only ids from 1 up are donees. kNobody is -1, so once the donee without a profile is dropped
  // below, the next pass takes the other branch and doesn't drop again.
  const bool isDonating = donations->DonorTarget() > 0;
  const ProfileRef donee = donations->GetDonorTargetProfile();
  // Tells us again.
  if (isDonating && !donee) return donations->SelectDonorTarget(ADonationsHandler::kNobody);
  NotDonatingIcon->SetActive(!isDonating);
  // The donee is null here when nobody is chosen; the item is still updated, to clear the last
  // face, and a tap on it opens the same choice as the button.
  DonatingPlayerItem->UpdateFromProfile(donee, [this](const ProfileRef&) { OnClicked(); });
  Notifier->SetActive(isDonating && donations->IsDoneeMaxedOut());
}

void DonationGameplayUI::OnServerResponded() {
  // Server answers are frequent, so the control is drawn anew only when the offer differs from
  // what was last drawn.
  if (Donations25Manager::IsOffered() != CanShow) UpdateDonationButtonState();
}

void DonationGameplayUI::OnClicked() {
  if (JsonApiRequester::Instance().Reachable()) {
    CanvasWindowManager::Instance()->ShowCanvasMonolith<UIDonationsPopup>(128);
  } else {
    // The popup's retry runs OnClicked from the start, so the connection is tested again before
    // the choice opens. Meanwhile the current donee is given up.
    NoConnectionPopup::ShowPopup("DonationPopUp",
                                 Localization::Localize("leagues_requires_internet"),
                                 NoConnectionPopup::Again(this, [this] { OnClicked(); }));
    Donations25Manager::Handler()->SelectDonorTarget(ADonationsHandler::kNobody);
  }
  CloseTooltip();
}

// --- the bubble

void DonationGameplayUI::OnSpinEnded() {
  CancelCalls();
  CallLater("UpdateDonationButtonState", updateAfterSpinDelay);
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  if (!machine || !CanShow) return;
  // The reminder needs a player without a donee and the other bubble one with a donee, so at most
  // one can show. A big win with a donee falls through to the second check.
  if (machine->bigWin && CheckFriendReminderTooltip(true)) return;
  if (machine->finalCreditPayout.Sign() > 0) CheckMaxxedTooltip();
}

bool DonationGameplayUI::CheckFriendReminderTooltip(bool fromBigWin) {
  const ADonationsHandler* donations = Donations25Manager::Handler();
  if (!CanShow || donations->DonorTarget() > 0) return false;
  // After a big win a draw of 1, 2 or 3 goes on and 4 or more ends here. Closing the choice of
  // donee skips the draw.
  if (fromBigWin && Random::Looks().Next(1, 11) > 3) return false;
  const auto friends = donations->GetProfiles(ADonationsHandler::DONATIONLESS);
  if (friends.empty()) return false;
  // The list is known not to be empty, so there is an index to draw: with 4 friends, 0 to 3.
  eligibleFriend = friends[Random::Looks().Next(static_cast<int>(friends.size()))];
  PityPlayerItem->UpdateFromProfile(eligibleFriend);
  PityTooltipText->SetText(
      Format(Localization::Localize("friend_no_donations_month"), {eligibleFriend->Name}));
  ShowTooltip(PityGroup, 5);
  return true;
}

void DonationGameplayUI::CheckMaxxedTooltip() {
  const ADonationsHandler* donations = Donations25Manager::Handler();
  if (donations->DonorTarget() < 1 || !donations->IsDoneeMaxedOut()) return;
  // A draw of 0.10 shows the bubble and 0.40 doesn't, so it comes after roughly 15 of 100 wins
  // with a maxed donee.
  if (Random::Looks().NextDouble() <= 0.15) ShowTooltip(MaxxedGroup, 4.5f);
}

void DonationGameplayUI::ShowTooltip(const Object* group, float seconds) {
  CancelCalls();
  DonationsTooltip->SetActive(true);
  // The caller passes the group it wants, and comparing pointers hides the other, which may still
  // be on from the last bubble.
  PityGroup->SetActive(group == PityGroup);
  MaxxedGroup->SetActive(group == MaxxedGroup);
  CallLater("CloseTooltip", seconds);
}

void DonationGameplayUI::OnPityTooltipClicked() {
  if (eligibleFriend) {
    // The last argument marks the donee as one the game suggested, not one picked from the list.
    Donations25Manager::Handler()->SelectDonorTarget(eligibleFriend->ServerId,
                                                     eligibleFriend->VipLevel, true);
  }
  CloseTooltip();
}

void DonationGameplayUI::CloseTooltip() {
  CancelCalls();
  DonationsTooltip->SetActive(false);
}

// A tap anywhere closes it.
void DonationGameplayUI::OnFrame() {
  // While an overlay covers the machine, taps are meant for it and don't count here.
  const bool listens =
      DonationsTooltip->IsActive() && SlotsEngine::Instance()->GetOverlayCount() < 1;
  // The exchange returns the last frame's state and stores this one's, so the bubble closes on
  // release: down then up gives wasDown true and lastFrameWasDown false. If an overlay opens
  // during the press, false is stored and nothing closes.
  const bool wasDown = std::exchange(lastFrameWasDown, listens && Pointer::IsDown());
  if (listens && wasDown && !lastFrameWasDown) CloseTooltip();
}

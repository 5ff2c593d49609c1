/*
 * Asks a big spender for an opinion once a purchase has completed and the store is out of the way.
 * The notice leads to DoCheckFeedback, which starts a routine that waits and then opens the popup.
 * Either answer in the popup sets one stored preference, and DoCheckFeedback reads it before it
 * asks again.
 */
#include "game/vip/VipRecognitionFeedback.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/vip/ConsolationAward.h"
#include "game/vip/VipScreenSlots.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(VipRecognitionFeedback, Component)
void VipRecognitionFeedback::Describe(ClassTable<VipRecognitionFeedback>& t) {
  t.Call(kPurchaseCompleted, &VipRecognitionFeedback::DoCheckFeedback);
}

void VipRecognitionFeedback::OnCreated() {
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
}

bool VipRecognitionFeedback::HasPromptedFeedback() {
  return Preferences::GetInt("vip_feedback") > 0;
}

void VipRecognitionFeedback::SetHasPromptedFeedback(bool answered) {
  Preferences::Set("vip_feedback", answered ? 1 : 0);
}

void VipRecognitionFeedback::DoCheckFeedback() {
  // asking_ covers the time before an answer exists: a second purchase while the first wait still
  // runs does not start another.
  if (!ConsolationAward::PlayerIsWhale() || HasPromptedFeedback() || asking_.IsRunning()) return;
  asking_ = Start(AskAfterTheStore());
}

Routine VipRecognitionFeedback::AskAfterTheStore() {
  co_await NextFrame();  // the receipts are yet to open
  co_await Until([] { return !VipScreenSlots::IsStoreShowing(); });
  ConnectionlessPopupManager::EnableWindow<VipFeedbackPopup>(
      OtherWindowsManager::DefaultPriorityIndex, true);
}

REGISTER_COMPONENT(VipFeedbackPopup, Component)
void VipFeedbackPopup::Describe(ClassTable<VipFeedbackPopup>& t) {
  using Self = VipFeedbackPopup;
  t.Field("feedbackPrompt", &Self::feedbackPrompt).Field("thankYouPrompt", &Self::thankYouPrompt);
  t.Call("noFeedback", &Self::noFeedback).Call("yesFeedback", &Self::yesFeedback);
}

void VipFeedbackPopup::noFeedback() {
  // A refusal counts as an answer too, so the question does not come back.
  VipRecognitionFeedback::SetHasPromptedFeedback(true);
  SetActive(false);
}

void VipFeedbackPopup::yesFeedback() {
  // The popup stays open here to show its thanks; OnEnabled puts the question back in front.
  VipRecognitionFeedback::SetHasPromptedFeedback(true);
  ShowThanks(true);
}

void VipFeedbackPopup::ShowThanks(bool thanks) {
  feedbackPrompt->SetActive(!thanks);
  thankYouPrompt->SetActive(thanks);
}

/*
 * Shows one purchase question and holds the player's first answer for Chosen to report. Offer
 * fills in the card and slides it up, Buy swaps the question for the working state, ShowOutcome
 * tells how the payment went, and Leave drops the card and destroys the object.
 */
#include "platform/billing/BillingSheet.h"

#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(BillingSheet, Component)
void BillingSheet::Describe(ClassTable<BillingSheet>& t) {
  t.Call("Buy", &BillingSheet::Buy).Call("Cancel", &BillingSheet::Cancel);
}

void BillingSheet::Offer(const std::string& title, const std::string& price, bool isSubscription) {
  showing_ = this;
  Part("Product")->Get<Label>()->SetText(title);
  Part("Price")->Get<Label>()->SetText(price);
  Part("Once")->SetActive(!isSubscription);
  Part("Weekly")->SetActive(isSubscription);
  Tween::MoveY(Part("Card"), 0, 0.3f).Ease(Ease::CubicOut);
  Sound::Play("ui/open");
}

void BillingSheet::Buy() {
  // A second press, or one after Cancel, changes neither the answer nor the card.
  if (chosen_ != Choice::None) return;
  chosen_ = Choice::Buy;
  Part("Question")->SetActive(false);
  Part("Working")->SetActive(true);
}

void BillingSheet::Cancel() {
  if (chosen_ == Choice::None) chosen_ = Choice::Cancel;
}

Routine BillingSheet::ShowOutcome(bool isPaid) {
  Part("Working")->SetActive(false);
  Part(isPaid ? "Paid" : "Pending")->SetActive(true);
  Sound::Play(isPaid ? "ui/toggle" : "ui/toast");
  co_await Seconds(isPaid ? 0.6f : 3);
}

Routine BillingSheet::Leave() {
  constexpr float kBelowTheScreen = -720;
  Tween fall = Tween::MoveY(Part("Card"), kBelowTheScreen, 0.2f).Ease(Ease::CubicIn);
  // Destroying the object before the fall ends would cut the movement short.
  co_await Finished(fall);
  Owner()->Destroy();
}

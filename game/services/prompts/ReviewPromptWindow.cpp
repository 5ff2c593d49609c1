// Asks for one to five stars. Five lead to the store's listing and a reward, three or four to
// thanks, fewer to a form whose words go nowhere. One of its five panels shows at a time.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/time/GameClock.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "game/player/Game.h"
#include "game/player/UnpaidPrize.h"
#include "game/services/prompts/ReviewPromptManager.h"
#include "game/tracking/EventCalculators.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"
#include "game/tracking/TrackingComponent.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/windows/ConnectionlessPopupSingleton.h"
#include "platform/Device.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// Runs from the question through SetRating and Submit to the panel that fits the stars. Five stars
// go on through Share, which books the reward, and Collect, which pays it; closing the window pays
// whatever is still owed.
class ReviewPromptWindow : public ConnectionlessPopupSingleton<ReviewPromptWindow> {
 public:
  static void Describe(ClassTable<ReviewPromptWindow>& t);

  Ref<Object> rateQuestion, shareRating, shareFeedback, feedbackThanks, ratingThanks;
  std::vector<Ref<Sprite>> rateQuestion_stars;
  Ref<Button> rateQuestion_submit, shareRating_submit, feedback_submit;
  Ref<Button> ratingThanks_collect;  // if it has one
  Ref<Object> closeButton;           // of the question, the share and the form
  Ref<Label> collectReawardLabel;    // counts down as the coins leave
  std::vector<Ref<Label>> collectAmountLabels;
  Ref<Object> coinStartPos, coinEndPos;

  void SetRating(int star);
  void Submit();
  void Dismissed();
  void Share();
  void SendFeedback();
  void Collect();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowPanel(const Object* panel);
  Routine ShowSoon(Ref<Object> panel);
  Routine CountDown(Decimal bonus);
  static void Track(int rating);
  static std::string Coins(const Decimal& amount) {
    return FormatNumber(amount, Game::numberFormatInt);
  }

  // The handlers share this one number; -1 means that no star is chosen, and Submit stays unusable
  // meanwhile.
  int rating = -1;  // 0 is one star
};

// Holds the reward between Share and its payment, outside the window object.
static constexpr UnpaidPrize kRatingCoins{Events::RATINGS_FEEDBACK};

REGISTER_COMPONENT(ReviewPromptWindow, Component)

void ReviewPromptWindow::Describe(ClassTable<ReviewPromptWindow>& t) {
  using Self = ReviewPromptWindow;
  t.Field("rateQuestion", &Self::rateQuestion).Field("shareRating", &Self::shareRating);
  t.Field("shareFeedback", &Self::shareFeedback).Field("feedbackThanks", &Self::feedbackThanks);
  t.Field("ratingThanks", &Self::ratingThanks).Field("closeButton", &Self::closeButton);
  t.Field("rateQuestion_stars", &Self::rateQuestion_stars);
  t.Field("rateQuestion_submit", &Self::rateQuestion_submit);
  t.Field("shareRating_submit", &Self::shareRating_submit);
  t.Field("feedback_submit", &Self::feedback_submit);
  t.Field("ratingThanks_collect", &Self::ratingThanks_collect);
  t.Field("collectReawardLabel", &Self::collectReawardLabel);
  t.Field("collectAmountLabels", &Self::collectAmountLabels);
  t.Field("coinStartPos", &Self::coinStartPos).Field("coinEndPos", &Self::coinEndPos);
  t.Call("SetRating", &Self::SetRating).Call("Submit", &Self::Submit);
  t.Call("Dismissed", &Self::Dismissed).Call("Share", &Self::Share);
  t.Call("SendFeedback", &Self::SendFeedback).Call("Collect", &Self::Collect);
}

// It is kept, and asks anew each time.
void ReviewPromptWindow::OnEnabled() {
  for (Label* label : collectAmountLabels) {
    label->SetText(Coins(ReviewPromptManager::FeedbackBonusAmount()));
  }
  // Their handlers made them unusable on the last visit. The collect button may be absent, hence
  // the test for null.
  for (Button* button : {shareRating_submit, feedback_submit, ratingThanks_collect}) {
    if (button) button->SetUsable(true);
  }
  // Puts out the stars of the last visit and locks the submit button.
  SetRating(-1);
  ShowPanel(rateQuestion);
}

void ReviewPromptWindow::OnDisabled() {
  // Nothing below may start while the application is being torn down.
  if (Frame::IsQuitting()) return;
  // Catches a reward that was earned in Share but never collected by hand.
  kRatingCoins.Pay();
  NotificationCenter::PostNotification(this, BonusMenuController::RETURN_CHECK);
  // The bank display stays if coins are still on their way to it.
  if (auto* coins = CoinsEffectsManager::Instance(); !coins->IsFlying()) coins->HideBank();
}

void ReviewPromptWindow::ShowPanel(const Object* panel) {
  for (Object* each : {rateQuestion, shareRating, shareFeedback, feedbackThanks, ratingThanks}) {
    // The panel is matched by identity, so switching one on switches the other four off in the
    // same pass.
    each->SetActive(each == panel);
  }
  // The two thanks panels can't be closed with this button.
  closeButton->SetActive(panel != feedbackThanks && panel != ratingThanks);
}

Routine ReviewPromptWindow::ShowSoon(Ref<Object> panel) {
  // Gives the last panel a second more before the change.
  co_await Seconds(1);
  ShowPanel(panel);
}

// --- the question

void ReviewPromptWindow::SetRating(int star) {
  rating = star;
  for (int i = 0; i < std::ssize(rateQuestion_stars); ++i) {
    Sprite* lit = rateQuestion_stars[i];
    // Only stars that were dark get the punch: going from rating 1 to 3 moves the third and
    // fourth, not the first two.
    if (i <= rating && !lit->IsOn()) Tween::PunchScale(lit->Owner(), {0.3f, 0.3f, 0}, 0.4f, 6);
    lit->SetEnabled(i <= rating);
  }
  rateQuestion_submit->SetUsable(rating >= 0);
}

void ReviewPromptWindow::Submit() {
  // Locked first, so a second click can't count the answer twice.
  rateQuestion_submit->SetUsable(false);
  FD::Execute(ReviewPromptFDConst::manager, ReviewPromptFDConst::destroyReviewPromptButton);
  // The moment and the rating belong together: the wait is looked up by the rating and counted
  // from the moment.
  ReviewPromptManager::SetHasRatedApp();
  ReviewPromptManager::SetLastRating(rating);
  Track(rating);
  // Ratings 0 and 1, one or two stars, get the form; 2 and 3 get thanks; only 4 goes on to the
  // reward.
  if (rating < 4) return ShowPanel(rating >= 2 ? feedbackThanks : shareFeedback);
  CoinsEffectsManager::Instance()->ShowBank(nullptr, true);
  collectReawardLabel->SetText(Coins(ReviewPromptManager::FeedbackBonusAmount()));
  ShowPanel(shareRating);
}

void ReviewPromptWindow::Dismissed() {
  // Closing the share panel or the form is no dismissal, so it neither starts the hours of quiet
  // nor sends a second event.
  if (!rateQuestion->IsOn()) return;  // it was answered
  ReviewPromptManager::SetLastIgnore(GameClock::UtcNow());
  Track(-1);
}

void ReviewPromptWindow::Track(int rating) {
  AggregateEventCalculator shown("rev_prmpt");
  // The count goes up with an answer or a dismissal, and not when the window opens.
  shown.Calculate(1);
  // The enum's name becomes readable text: Big_Win is sent as "Big Win".
  std::string source = Replace(EnumName(ReviewPromptManager::CurrentPoint()), "_", " ");
  TrackerManager::track(
      Events::REVIEW_PROMPT,
      Json::MakeMap(
          {{"Num Times Shown", shown.Aggregate()}, {"Rating", rating}, {"Source", source}}));
}

// --- what follows

void ReviewPromptWindow::Share() {
  shareRating_submit->SetUsable(false);
  closeButton->SetActive(false);  // the reward is earned, and mustn't be closed away
  // Booked before the player leaves for the store, so that OnDisabled can pay it even if Collect
  // is never reached.
  kRatingCoins.Add(ReviewPromptManager::FeedbackBonusAmount());
  // The thanks come whether or not a listing is configured.
  Start(ShowSoon(ratingThanks));
  if (auto listing = AppConfigs::Get().appConfig.Key("marketUrl")) {
    // Set before the link opens, as that may pause the app and the pause is then known to come
    // from rating.
    TrackingComponent::CurrentIntent = AppPauseIntent::Ratings;
    Device::OpenUrl(*listing);
  }
}

void ReviewPromptWindow::SendFeedback() {
  feedback_submit->SetUsable(false);
  Start(ShowSoon(feedbackThanks));
}

void ReviewPromptWindow::Collect() {
  if (ratingThanks_collect) ratingThanks_collect->SetUsable(false);
  // The amount is read before Pay, so the label doesn't depend on what Pay leaves behind.
  Start(CountDown(kRatingCoins.Amount()));
  kRatingCoins.Pay();
  CoinsEffectsManager::Instance()->PlayEffect(coinStartPos, coinEndPos, true, 2.5f);
}

Routine ReviewPromptWindow::CountDown(Decimal bonus) {
  Decimal step = bonus * 0.03_d;
  // Each tick takes off 3% of the whole. A bonus of 10,000,000 shows 9,700,000 first and 100,000
  // on the 33rd tick, then the 0 below. A zero step would never bring the amount down, so it skips
  // the loop.
  for (Decimal left = bonus - step; left > 0 && step > 0; left -= step) {
    collectReawardLabel->SetText(Coins(left));
    co_await FixedTick();
  }
  collectReawardLabel->SetText("0");
  co_await Seconds(0.5f);
  // Closing comes last and runs OnDisabled.
  SetActive(false);
}

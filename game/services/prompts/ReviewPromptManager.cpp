/*
 * Decides when the player may be asked to rate, and offers the question after a big win or through
 * a lobby card. Hooks filled at load time lead here from the win celebration and the lobby row;
 * card actions run by name through FD. Two stored moments, the last answer and the last dismissal,
 * are held against the cooldowns in knobs, which game data may replace. Opening the window records
 * the entry point first, and an answer in the window comes back here as a rating, a moment and the
 * removal of the card.
 */
#include "game/services/prompts/ReviewPromptManager.h"

#include <utility>

#include "core/Random.h"
#include "core/Text.h"
#include "game/ads/AdsManager.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/player/Player.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/Preferences.h"
#include "runtime/draw/Atlas.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

// These are the names under which the values are stored, so renaming one loses what players
// already have.
constexpr const char* kLastRatingKey = "last_rating";
constexpr StoredMoment kLastRated("ratings_last_rated"), kLastIgnore("review_prompt_last_ignore");

// The paid spin that starts a feature belongs to it, and may well be a big win.
bool IsInFeature(const MachineFront& machine) {
  const SpinType spin = machine.spinType;
  return spin == SpinType::FREESPIN || spin == SpinType::BONUS || spin == SpinType::RESPIN ||
         machine.NextToken() != SpinType::NONE || machine.freespinFeatureTriggered ||
         machine.minigameFeatureTriggered;
}

}  // namespace

REGISTER_COMPONENT(ReviewPromptManager, Component)
void ReviewPromptManager::Describe(ClassTable<ReviewPromptManager>& t) {
  t.Call(kDataReady, &ReviewPromptManager::OnDataReady);
}

FILL_SLOTS {
  BigWinSlots::TryShowForcedReviewPrompt = [] {
    // Tested at the win, so that no waiting starts in vain, and again in AskBetweenSpins when the
    // time to show has come.
    if (ReviewPromptManager::ShouldShowForcedReviewPopup())
      ReviewPromptManager::Instance()->AskAfterWin();
  };
  LobbySlots::AddFeatureButtons.Add(
      [](Object* row) {
        ReviewPromptManager::Instance();  // the lobby may be quicker than the app's services
        FD::Execute(ReviewPromptFDConst::manager, ReviewPromptFDConst::tryAddingSliderButton,
                    {Ref<Object>(row)});
      },
      2);
}

// Defaults until game data says otherwise: the bonus, the days by rating and the hours after a
// dismissal. Rating 0, one star, waits 21 days; rating 4, five stars, waits 16.
ReviewPromptManager::Knobs ReviewPromptManager::knobs{10'000'000, {21, 18, 15, 12, 16}, 24};

void ReviewPromptManager::OnCreated() {
  Owner()->KeepAcrossLoads();
  // Callers in the lobby and the window reach these two actions by the same constants, so the FD
  // names must match on both sides.
  FD::RegisterManager(this)
      .Action(ReviewPromptFDConst::tryAddingSliderButton,
              &ReviewPromptManager::TryReviewPromptButtonAddition)
      .Action(ReviewPromptFDConst::destroyReviewPromptButton,
              &ReviewPromptManager::DestroyReviewPromptButton);
  NotificationCenter::AddObserver(this, kDataReady);
  // The data may have come before this observer existed, so it is read once without waiting for
  // the notice.
  OnDataReady();
}

// What can't be read changes nothing.
void ReviewPromptManager::OnDataReady() {
  JsonDictionary sent = KnobsModel::getGameplayKnobs().getJsonDictionary("rev_pro");
  // A negative bonus becomes 0; a missing one keeps the present value.
  knobs.feedbackBonus = std::max<Decimal>(sent.getDecimal("abc", knobs.feedbackBonus), 0);
  knobs.lastIgnoreDelayHours = sent.getInt("ig_del_hrs", knobs.lastIgnoreDelayHours);
  const Json& days = sent.getData()["p_del_days"];
  // A list of any length but five is refused whole, though the bonus and hours above have already
  // been taken. In a list of five, an unreadable entry keeps its old days.
  if (days.Items().size() != knobs.cooldownDays.size()) return;
  for (std::size_t i = 0; i < days.Size(); ++i) {
    knobs.cooldownDays[i] = days[i].AsInt(knobs.cooldownDays[i]);
  }
}

void ReviewPromptManager::OpenReviewPromptWindow(ReviewPromptEntryPoint from) {
  // Set before the window opens, since the window's tracking reads it as the source.
  curPoint = from;
  ConnectionlessPopupManager::EnableWindow("ReviewPromptWindow", QConsts::ReviewPromptWindow, true);
}

void ReviewPromptManager::AskAfterWin() {
  Stop(asking_);  // after an earlier win, it would come amid this one's coins
  asking_ = Start(AskBetweenSpins());
}

// The coins of a great win fly to the balance, which then counts up: nothing may cover them.
Routine ReviewPromptManager::AskBetweenSpins() {
  constexpr float kUntilCounted = 4.5f;
  // The delay counts from the end of the shown result, not from the win.
  co_await Until([] { return !AtRestSlots::IsResultShown(); });
  co_await Seconds(kUntilCounted);
  co_await ShowBetweenSpins([] {
    // Several seconds have gone by, and a feature may have begun or the question been answered, so
    // the conditions are tested afresh.
    if (ShouldShowForcedReviewPopup()) OpenReviewPromptWindow(ReviewPromptEntryPoint::Big_Win);
  });
}

// --- who is asked

bool ReviewPromptManager::FeatureCanBeShown() {
  return FeatureLocker::FeatureCanBeShown(FeatureNames::REVIEW_PROMPT_C);
}

// A troll counts as locked at whatever level, which also makes IsAvailable false.
bool ReviewPromptManager::IsUnlocked() {
  return FeatureLocker::IsFeatureUnlocked(FeatureNames::REVIEW_PROMPT_C,
                                          AdsManager::playerLevel_reviewPrompt, true) &&
         !Player::Instance().isTroll;
}

int ReviewPromptManager::UnlockLevel() {
  // Gives 0 when there is no gate of that name.
  LockedFeature* gate =
      FeatureLocker::Instance()->GetFeatureFromName(FeatureNames::REVIEW_PROMPT_C);
  return gate ? gate->unlockLevel : 0;
}

// --- and when

int ReviewPromptManager::LastRating() { return Preferences::GetInt(kLastRatingKey, -1); }
void ReviewPromptManager::SetLastRating(int rating) {
  // Saved at once, so the rating doesn't wait for some later save.
  Preferences::Set(kLastRatingKey, rating);
  Preferences::Save();
}

int ReviewPromptManager::DaysFromRating() {
  int rating = LastRating();
  // A rating outside the table, such as the -1 of a player who never answered, gives no wait at
  // all.
  return rating >= 0 && rating < std::ssize(knobs.cooldownDays) ? knobs.cooldownDays[rating] : 0;
}

TimeSpan ReviewPromptManager::TimeRemaining() {
  // Four stars given 5 days ago leave 12 - 5 = 7 days; after 13 days the result is -1 day.
  return TimeSpan::Days(DaysFromRating()) - kLastRated.Since();
}

// Tells whether the wait is still running, not whether the player ever rated. Exactly zero still
// counts as waiting.
bool ReviewPromptManager::HasRatedApp() { return TimeRemaining() >= TimeSpan(); }
void ReviewPromptManager::SetHasRatedApp() { kLastRated.SetNow(); }
// Clears only the moment; the stored rating stays.
void ReviewPromptManager::HardReset() { kLastRated.Set({}); }

DateTime ReviewPromptManager::LastIgnore() { return kLastIgnore.Get(); }
void ReviewPromptManager::SetLastIgnore(DateTime utc) { kLastIgnore.Set(utc); }

bool ReviewPromptManager::HasPassedLastIgnoreCooldown() {
  // Strictly more than the delay: at exactly 24 hours the default wait isn't over yet. Only the
  // forced question asks this; the lobby card goes by the rating alone.
  return kLastIgnore.Since() > TimeSpan::Hours(knobs.lastIgnoreDelayHours);
}

bool ReviewPromptManager::ShouldShowForcedReviewPopup() {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  // With no machine open there is no feature to disturb, so the other three conditions decide.
  return !(machine && IsInFeature(*machine)) && IsUnlocked() && HasPassedLastIgnoreCooldown() &&
         ReadyToCollect();
}

// --- the card in the lobby

void ReviewPromptManager::TryReviewPromptButtonAddition(Ref<Object> grid) {
  if (!ReadyToCollect()) return;
  Ref<Object>& card = ReviewPromptMachineButton_Instance;
  // The card is made once and then only switched on again, so a repeated call adds no second one.
  if (!card) {
    card = Template::Make("NotAutoLoaded/ReviewPromptMachineButton", grid);
    card->SetName("2_" + card->Name());  // its place in the row
  }
  card->SetActive(true);
}

void ReviewPromptManager::DestroyReviewPromptButton() {
  // The reference is emptied first, so that a later call makes a new card instead of reviving the
  // one being destroyed.
  if (Object* card = std::exchange(ReviewPromptMachineButton_Instance, nullptr)) {
    card->SetActive(false);
    card->Destroy(1);
  }
  // The answer may be given where no slider exists. Where one does, the card is already inactive
  // when the row is refreshed.
  if (auto* slider = MachineButtonSliderController::Instance()) {
    slider->RefreshSlider();
    slider->setToLeftmostMachine();
  }
}

namespace {

// The lobby card itself: it picks a picture for the current game, splits its text over two labels
// and opens the window when one of its buttons is clicked.
class ReviewPromptMachineButtonUI : public Component {
 public:
  static void Describe(ClassTable<ReviewPromptMachineButtonUI>& t) {
    using Self = ReviewPromptMachineButtonUI;
    t.Field("bgT", &Self::bgT).Field("buttons", &Self::buttons);
    t.Field("enjoyLabel", &Self::enjoyLabel).Field("gameLabel", &Self::gameLabel);
    t.Call(kLocalize, &Self::OnLocalize);
  }
  Ref<Sprite> bgT;
  std::vector<Ref<Button>> buttons;
  Ref<Label> enjoyLabel, gameLabel;

  void OnStart() override {
    std::string graphic = Format("graphic-ReviewPrompt_{0}_{1}",
                                 {EnumName(CanopexGames::currentGame), Random::Looks().Next(1, 4)});
    // Without such a picture in the atlas, the sprite keeps the one it has.
    if (Atlas::Find(bgT->AtlasName())->Has(graphic)) bgT->SetSprite(graphic);
    bgT->FitPicture();
    for (Button* button : buttons) button->onClick.Add(this, &Open);
    NotificationCenter::AddObserver(this, kLocalize);
  }
  void OnEnabled() override { OnLocalize(); }

  void OnLocalize() {
    std::string text = Localization::Localize("enjoying_the_game_upper");
    // The first line goes to one label and the rest to the other. A translation without a line
    // break goes whole to the first and leaves the second empty.
    std::size_t end = text.find('\n');
    enjoyLabel->SetText(text.substr(0, end));
    gameLabel->SetText(end == text.npos ? "" : text.substr(end + 1));
  }

  static void Open() {
    // The adding of the card looks only at the cooldown, so trolls are turned away here.
    if (Player::Instance().isTroll) return;
    ReviewPromptManager::OpenReviewPromptWindow(ReviewPromptEntryPoint::Carousel);
  }
};
REGISTER_COMPONENT(ReviewPromptMachineButtonUI, Component)

}  // namespace

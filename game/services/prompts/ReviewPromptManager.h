#pragma once
// When the player is asked to rate the game: after a big win, from the bonus menu, and by a card
// among the lobby's machines. An answer keeps the question away for days, the more the fewer stars
// it gave; a dismissal keeps only the big wins quiet, and for hours.
#include <array>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "core/Decimal.h"
#include "core/Enum.h"
#include "game/app/bus/FD.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

NAMED_ENUM(ReviewPromptEntryPoint, Not_Set = 0, Big_Win = 1, Bonus_Menu = 2, Carousel = 3)

namespace ReviewPromptFDConst {
inline constexpr const char* manager = "ReviewPromptManager";
inline constexpr const char* tryAddingSliderButton = "TryReviewPromptButtonAddition";
inline constexpr const char* destroyReviewPromptButton = "DestroyReviewPromptButton";
}  // namespace ReviewPromptFDConst

class ReviewPromptManager : public SelfGeneratingSingleton<ReviewPromptManager>, public IFeature {
 public:
  static void Describe(ClassTable<ReviewPromptManager>& t);

  static void OpenReviewPromptWindow(ReviewPromptEntryPoint from);
  static ReviewPromptEntryPoint CurrentPoint() { return curPoint; }
  static const Decimal& FeedbackBonusAmount() { return knobs.feedbackBonus; }  // for five stars

  // --- who is asked
  static bool FeatureCanBeShown();
  static bool IsUnlocked();
  static int UnlockLevel();
  bool IsAvailable() const override { return IsUnlocked(); }

  // --- and when
  static int LastRating();  // 0 is one star, -1 none yet
  static void SetLastRating(int rating);
  static bool HasRatedApp();  // lately
  static void SetHasRatedApp();
  static int DaysFromRating();
  static TimeSpan TimeRemaining();  // negative once the player may rate
  static bool ReadyToCollect() { return !HasRatedApp(); }
  static DateTime LastIgnore();
  static void SetLastIgnore(DateTime utc);
  static bool HasPassedLastIgnoreCooldown();
  static bool ShouldShowForcedReviewPopup();
  void AskAfterWin();  // once that has been celebrated and paid
  static void HardReset();

  // --- the card in the lobby, through FD
  void TryReviewPromptButtonAddition(Ref<Object> grid);
  void DestroyReviewPromptButton();

  void OnCreated() override;
  void OnDataReady();

 private:
  struct Knobs {
    Decimal feedbackBonus;
    std::array<int, 5> cooldownDays;  // by stars
    int lastIgnoreDelayHours;
  };
  static Knobs knobs;
  static inline ReviewPromptEntryPoint curPoint = ReviewPromptEntryPoint::Not_Set;

  Routine AskBetweenSpins();

  Ref<Object> ReviewPromptMachineButton_Instance;
  RoutineHandle asking_;
};

// The games bonus and the question for feedback, as the bonus menu shows them.
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/BonusResets.h"
#include "game/bonuses/menu/BonusMenuPopup.h"
#include "game/services/promotion/MoreGamesBonusManager.h"
#include "game/services/prompts/ReviewPromptManager.h"
#include "game/staff/StaffPage.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"

FILL_SLOTS {
  auto& games = BonusMenuSlots::Of(Bonuses::GAMES_BONUS);
  games.TimeRemaining = [] { return MoreGamesBonusManager::GetTimeRemaining(); };
  games.IsReady = [] { return MoreGamesBonusManager::CanCollect(); };

  auto& review = BonusMenuSlots::Of(Bonuses::REVIEW_BONUS);
  review.TimeRemaining = [] { return ReviewPromptManager::TimeRemaining(); };
  review.IsReady = [] {
    return ReviewPromptManager::IsUnlocked() && ReviewPromptManager::ReadyToCollect();
  };

  BonusResets::All.Add(MoreGamesBonusManager::HardReset);
  BonusResets::All.Add(ReviewPromptManager::HardReset);
}

static const StaffOptions moreGamesReset("DebugOptions_Resets", [](StaffPage& page) {
  page.Category("Resets");
  page.Button("Reset More Games Bonus", [] {
    Log::Warning("CS: RESET MORE GAMES");
    MoreGamesBonusManager::HardReset();
  });
});

class BMI_MoreGames : public BMI_Abstract {
  Bonuses GetBonusType() const override { return Bonuses::GAMES_BONUS; }
  std::string GetFeatureNameString() const override {
    return Localization::Localize("games_bonus_upper");
  }
  bool FeatureCanBeShown() const override { return MoreGamesBonusManager::FeatureCanBeShown(); }
  void HandleBonusClicked() override {
    CloseBonusMenuPopup(true);
    ConnectionlessPopupManager::EnableWindow("MoreGamesPopup", 128, true);
  }
};
REGISTER_COMPONENT(BMI_MoreGames, BMI_Abstract)

class BMI_Review : public BMI_Abstract {
  Bonuses GetBonusType() const override { return Bonuses::REVIEW_BONUS; }
  std::string GetFeatureNameString() const override {
    return Localization::Localize("feedback_upper");
  }
  bool FeatureCanBeShown() const override { return ReviewPromptManager::FeatureCanBeShown(); }
  bool IsLocked() const override { return !ReviewPromptManager::IsUnlocked(); }
  LockedTexts GetLockedExplanation() const override {
    return Requires(Format("LVL {0}", {ReviewPromptManager::UnlockLevel()}));
  }
  void HandleBonusClicked() override {
    if (!IsReady()) return Refuse();
    CloseBonusMenuPopup(true);
    ReviewPromptManager::OpenReviewPromptWindow(ReviewPromptEntryPoint::Bonus_Menu);
  }
};
REGISTER_COMPONENT(BMI_Review, BMI_Abstract)

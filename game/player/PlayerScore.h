#pragma once
// The way in which credits and experience change while the game shows them: wins and prices, the
// experience of a spin, and the level-up. Works without any screen; the experience bar, where there
// is one, listens to ExperienceChanged, and balance displays to the notice kUpdatePlayerStats.
#include <optional>
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/singletons/SceneSingleton.h"
#include "runtime/scene/Signal.h"

struct LevelUpReward;
struct Notification;

class PlayerScore : public SceneSingleton<PlayerScore> {
 public:
  static void Describe(ClassTable<PlayerScore>& t);
  void InitSceneSingleton() override;  // stands in the first scene and lasts, to hear the notices

  // The balance changes at once; the displays hear of it after the delay, if at all. In tournament
  // mode the amount goes to the tournament's score instead.
  static void AddCredits(const Decimal& amount, float updateDelay, bool tournamentMode,
                         bool postNotification, const std::string& sourceOfCredits);
  static void AddCredits(const Decimal& amount) {
    AddCredits(amount, 0, false, false, "Not Tracked");
  }
  static void RemoveCredits(const Decimal& amount);
  static void SetCredits(const Decimal& amount);
  static void UpdateCreditsDisplays();
  static inline Decimal displayCredits;  // the balance before the latest gain

  static void AddExp(const Decimal& amount);
  static void CheckForLevelUp();      // one level at most
  static double ExperiencePercent();  // of the level, 0 to 1
  static bool isLevelingUp() { return checkForLevelUp_; }
  static Decimal addRewardsToPlayer();  // the credits of the level, once more

  struct ExperienceChange {
    float delay;    // before the bar moves
    bool newLevel;  // it starts from empty
  };
  static Signal<ExperienceChange>& ExperienceChanged();

  // Collected bonuses also let the next experience count double, up to their amount.
  void OnCollectBonus(const Notification& notice);
  void OnCollectMegaBonus(const Notification& notice);
  static inline Decimal restedExp;

  // A share of the balance as a bet, cut to its two leading digits.
  static Decimal GetBetFromPercentage(const Decimal& percent, const Decimal& minCreds,
                                      const Decimal& maxCreds);

  // A level-up brought one; the glow is that of the open screen, if it has one.
  static void SetNewBetAvailable() { ShowNewBet(true); }
  static void ClearNewBetAvailable() { ShowNewBet(false); }
  static inline bool NewBetIsAvailable = false;
  static inline Ref<Object> newBetShine;

  // --- for the staff
  static void ResetToDefaultLevel();
  static void ResetPurchaseStatus();
  static inline bool forceFastExp = false;
  static inline bool forceNoExp = false;
  static inline Decimal LastAddedXp;

 private:
  void UpdateCreditsByEvent() { UpdateCreditsDisplays(); }
  static void ShowNewBet(bool available);
  static Decimal ApplyRest(const Decimal& amount);
  static void CollectBonus(const Decimal& amount, bool postNotification);
  static void TrackLevelUp(const Decimal& credits, const std::optional<LevelUpReward>& reward);

  static inline bool checkForLevelUp_ = false;
};

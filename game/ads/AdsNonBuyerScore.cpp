/*
 * Keeps the score and the latest action in Preferences; changes pass through SaveState, and the
 * filled slot reads both back for the user's analytics properties.
 */
#include "game/ads/AdsNonBuyerScore.h"

#include <utility>

#include "game/tracking/UserProperties.h"
#include "runtime/Preferences.h"

FILL_SLOTS {
  UserProperties::Collect.Add([](Json& user) {
    user.Set("non_buyer_score", AdsNonBuyerScore::Score());
    user.Set("non_buyer_latest_event", EnumName(AdsNonBuyerScore::CurrentAction()));
  });
}

int AdsNonBuyerScore::Score() { return Preferences::GetInt("score", 100); }

NonBuyerAction AdsNonBuyerScore::CurrentAction() {
  return static_cast<Actions>(Preferences::GetInt("currentAction"));
}

// The action's own number is the change: a score of 100 becomes 70 after Visit_Store.
void AdsNonBuyerScore::Call(Actions action) {
  SaveState(Score() + static_cast<int>(action), action);
}

void AdsNonBuyerScore::CompareBet(const Decimal& bet) {
  Decimal before = std::exchange(CurrentBet, bet);
  if (bet != before) Call(bet < before ? Actions::Decreasing_Bet : Actions::Increasing_Bet);
}

void AdsNonBuyerScore::SetScore(int score) {
  if (HackEnabled) SaveState(score, CurrentAction());
}

void AdsNonBuyerScore::SaveState(int score, Actions action) {
  Preferences::Set("score", score);
  Preferences::Set("currentAction", static_cast<int>(action));
  // Written back as it was, or as "True" the first time, so the key exists after any save.
  Preferences::Set("showPopup", Preferences::GetText("showPopup", "True"));
  Preferences::Save();
}

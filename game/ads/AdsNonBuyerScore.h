#pragma once
// A number that rises with what players who never buy tend to do, and falls with signs of interest.
// It is reported with every event of the analytics; nothing acts on it.
#include "core/Decimal.h"
#include "core/Enum.h"

// Each is worth its change of the score.
NAMED_ENUM(NonBuyerAction, None = 0, Visit_Store = -30, Tap_4_Credits_Locked = 50,
           Increasing_Bet = -5, Decreasing_Bet = 2, Close_Sale = 2)

class AdsNonBuyerScore {
 public:
  using Actions = NonBuyerAction;
  static constexpr int threshold = 200;

  static void Call(Actions action);
  static int Score();
  static Actions CurrentAction();
  static bool ShowAnAd() { return Score() > threshold; }

  static inline Decimal CurrentBet;            // before the last change, or of the last spin
  static void CompareBet(const Decimal& bet);  // of a spin that has ended

  static inline bool HackEnabled = false;
  static void SetScore(int score);  // only with that

 private:
  static void SaveState(int score, Actions action);
};

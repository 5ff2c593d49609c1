#pragma once
// Double or nothing. The last win leaves the balance and lies on the table; each right guess of the
// next card's colour doubles it, of its suit quadruples it. What lies there when the window closes,
// in whatever way, is the player's.
#include <deque>
#include <string>

#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class CountUpLabel;
class Label;
class Particles;
class TwinvaleCard;

class TwinvaleManager : public Component {
 public:
  static void Describe(ClassTable<TwinvaleManager>& t);
  static inline int timesOfferedTwinvale = 0;   // in this session
  static inline int timesOptedForTwinvale = 0;  // guesses at this table

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

  // The stake that was just lost, while a purchase brings it back; else 0.
  Decimal SecondChance() const;
  bool IsRetrying() const { return state_ == State::Retrying; }

 private:
  enum class State { Waiting, Drawing, Lost, Retrying };
  void SetState(State state);
  void SetAmount(const Decimal& amount);
  void setWinnings();
  void StartSession(bool isRetry);
  void TrackSessionResult() const;

  TwinvaleCard* addCard(int suit);
  void randomCardsOut(int count);
  void rearrangeCardsDepthPosition(float seconds);

  void Guess(int choice);
  Routine getNewCardAndCheck(int suit);
  Routine DisableManagerDelayed(float seconds);
  void takeWinnings();
  void PayOut();

  void OnSecondChanceButton();
  void OnPurchaseComplete();
  Routine Retry();

  Ref<Object> spawnPoint, cardParent, choices, takeButton;
  std::string cardTemplate, cardDrawnSound;
  float MAX_LENGTH = 200, cardScale = 1.13f;  // of the row; of a card that is dealt
  Ref<CountUpLabel> winningLabel;
  Ref<Label> twoTimesWinningLabel, fourTimesWinningLabel;
  Ref<Object> showLost, showRetry, secondChanceButton;
  Ref<Particles> showWin;

  State state_ = State::Waiting;
  std::deque<Ref<TwinvaleCard>> cards;  // the oldest first
  Decimal amount_;                      // on the table
  Decimal cachedAmount;                 // before the last guess
  Decimal startCredits;
  bool isRetryEvent = false;
  RoutineHandle closing_;
};

#pragma once
// Tortoise County Race. The one window of the race: its rules, the prize, or the news that the
// opponent won.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/bus/Notice.h"
#include "runtime/scene/Component.h"

class Label;

class RacetrackPopup : public Component {
 public:
  static void Describe(ClassTable<RacetrackPopup>& t);
  // As soon as the race is won. What is never collected here is paid in the lobby.
  static void OwePrize(const Decimal& prize);

  void ShowInitialPopup() { Show(initialPopup); }
  void ShowPlayerWinPopup(const Decimal& winAmount);
  void ShowOpponentWinPopup() { Show(playerLostPopup); }

  // Autospin waits for the end of a race to be answered.
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Show(const Object* panel);
  void JustClosePopup() { SetActive(false); }
  void CollectWinnings();
  void ClosePopup();
  void GetMoreChips();
  void Dismissed();

  Ref<Object> initialPopup, playerWinPopup, playerLostPopup, closeButton;
  Ref<Label> playerWinAmountLabel;
  bool isOpen_ = false, showsResult_ = false;
};

inline constexpr Notice<> kResetDisplay{"ResetDisplay"};

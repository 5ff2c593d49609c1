#pragma once
// Word of other players who have won a jackpot: one after the other in the lobby, and on a card for
// each tier at a machine.
#include <deque>
#include <vector>

#include "game/jackpots/JackpotPanels.h"

class AvatarSlotCanvas;
class Tweener;

// A card that comes, stays a while and goes.
class UIJackpotWinner : public Component {
 public:
  static void Describe(ClassTable<UIJackpotWinner>& t);

  Ref<AvatarSlotCanvas> avatarSlot;
  Ref<Label> totalLabel, detailLabel;
  Ref<Tweener> tween;  // from shown to hidden
  std::vector<Ref<Object>> tierObjects;
  Ref<Object> displayRoot;
  float winnerDisplayTime = 6;

  void SetInfo(JackpotTier tier);  // its last winner
  void CollapsePanel();            // also anew, while it shows
  bool IsShowing() const { return tweenOperation_.IsRunning(); }

  void OnEnabled() override { displayRoot->SetActive(false); }

 private:
  Routine ComeAndGo();
  RoutineHandle tweenOperation_;
};

class UIJackpotWinnersCollapsable : public Component {
 public:
  static void Describe(ClassTable<UIJackpotWinnersCollapsable>& t);
  std::vector<Ref<UIJackpotWinner>> jackpotWinnerTiers;

  void ShowWinner(JackpotTier tier);
  void DebugTestUI(bool state);
  void OnCreated() override;

 private:
  void ShowRandomWinners();
};

// The lobby's panel.
class UIJackpotLobby : public UIJackpotTierDisplay {
 public:
  static void Describe(ClassTable<UIJackpotLobby>& t);
  Ref<UIJackpotWinner> banner;

  void DebugTestUI(bool state);
  void UpdateLogic() override;
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void QueueRandomWinner();
  void OpenLevels();

  std::deque<JackpotTier> showTier_;
};

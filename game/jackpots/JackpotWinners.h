#pragma once
// Word of other players who have won a jackpot, one after the other, in the lobby and at a machine.
#include <deque>
#include <vector>

#include "game/jackpots/JackpotPanels.h"

class AvatarSlotCanvas;
class Tweener;

// A card that comes, stays a while and goes, for each winner anew.
class UIJackpotWinner : public Component {
 public:
  static void Describe(ClassTable<UIJackpotWinner>& t);

  Ref<AvatarSlotCanvas> avatarSlot;
  Ref<Label> totalLabel, detailLabel;
  Ref<Tweener> tween;  // from shown to hidden
  std::vector<Ref<Object>> tierObjects;
  Ref<Object> displayRoot;
  float winnerDisplayTime = 6;

  void ShowWinner(JackpotTier tier);  // its last one, when it is his turn

  void OnEnabled() override;

 private:
  void SetInfo(JackpotTier tier);
  Routine CollapsePanel();

  std::deque<JackpotTier> waiting_;
  RoutineHandle tweenOperation_;
};

class UIJackpotWinnersCollapsable : public Component {
 public:
  static void Describe(ClassTable<UIJackpotWinnersCollapsable>& t);
  Ref<UIJackpotWinner> card;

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
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void QueueRandomWinner();
  void OpenLevels();
};

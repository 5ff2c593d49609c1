#pragma once
// The screen around the map's band: its top bar, and which of its windows shows.
#include "game/goals/adventure/screens/MapPopups.h"

class CurrencyStatView;

class AdventureModeMap : public Component {
 public:
  static void Describe(ClassTable<AdventureModeMap>& t);
  Ref<Object> topGroup, rewardPopup, completePopup;
  Ref<MapMachinesPopup> machinesPopup;
  Ref<CurrencyStatView> statView;

  void ShowMachinePopup(int challengeId);
  void ShowRewardPopup();
  void ShowCompletePopup() { ShowPopup(completePopup); }
  static void Leave();  // for the lobby

  void OnStart() override;
  void OnFrame() override;

 private:
  void ShowPopup(Object* popup);  // that one alone, or none
  void OnChallengeCompleted() { ShowPopup(nullptr); }
  void OnBackButton() { Leave(); }
};

#pragma once
// Toffee Shop Window. The four jackpots, and the pot into which each wild flies. It fills with the
// wilds since the last jackpot.
#include "game/machine_screens/base/JackpotTable.h"

class shake;

class RuzorOrorirTopUI : public JackpotTable {
 public:
  static void Describe(ClassTable<RuzorOrorirTopUI>& t);

  void UpdateCoinPotStatus();
  void ShowFulCoinPot();
  void MoveUpTopUI(bool up);
  void SetJackpotWin();

 private:
  void Init() override;
  void OnEnabled() override;
  void OnSpinStarted(const Notification&) override;
  void OnBetSelectionChange(const Notification&) override { UpdateAll(); }
  void OnEngineReelStopping(const Notification& notice) override;
  void OnFreeSpinsStart(const Notification&) override { MoveUpTopUI(true); }
  void OnFreeSpinsEnd(const Notification&) override { MoveUpTopUI(false); }

  void UpdateAll();
  void SetPotStatus(int status);
  Routine SendWilds(int reel, std::vector<int> rows);
  Routine FlyToPot(Vec3 from);

  Ref<Object> topUI, potOpenning;
  float raisedBy = 40;
  Ref<Sprite> coinsPot_base;
  std::vector<Ref<Sprite>> coinsPots;  // from the second step on
  Ref<shake> shakePot;
  std::string flyingWild, wildToPotSound;
};

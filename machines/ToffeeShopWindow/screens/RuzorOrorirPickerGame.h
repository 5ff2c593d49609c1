#pragma once
// Toffee Shop Window. Twelve sweets to unwrap until one jackpot shows three times. It decides
// nothing: what each tap reveals is arranged beforehand, so that the jackpot which the machine has
// paid comes first.
#include <string>
#include <vector>

#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "runtime/sound/Sound.h"

class Label;
class RuzorOrorirPickerItem;

class RuzorOrorirPickerGame : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<RuzorOrorirPickerGame>& t);
  // What the first, second, ... tap shows. The winner's third is the fourth to eighth.
  static std::vector<int> SetWinPoses(int winJackpot);

  bool IsInPickerGame = false;  // until it has closed
  void StartPickerGame();

 private:
  void Init() override;
  void OnDestroyed() override { jackpotAudioSource.Stop(); }
  void OnItemClicked(RuzorOrorirPickerItem& item);
  void CheckPlayerWin();
  Routine ClosePickerGame();

  std::string itemTemplate, jackpotWinSound, pickerPickSound;
  Ref<Object> pickerIteamsRoot, pickerGame;
  Ref<Object> won;      // shown at the third of a kind,
  Ref<Label> wonLabel;  // with what it pays

  std::vector<Ref<RuzorOrorirPickerItem>> pickerIteams;
  std::vector<int> winPoses;
  int currentSelectIteamIndex = 0, winJackpot = -1;
  SoundHandle jackpotAudioSource;
};

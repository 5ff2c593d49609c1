#pragma once
// Crab Pot Harbour. The fishing trip that the player may take in place of free spins: a ground on
// the sea map, which tells the number of picks, then twelve traps, then the catch is paid. The
// machine has drawn or draws all of it; where the player taps changes nothing.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SceneSingleton.h"
#include "runtime/sound/Sound.h"

class CountUpLabel;
class GridLayout;
class Label;
class Sprite;
class VeziRidorPicker;
class VeziRidorSlotMachine;

class FreeSpinVeziRidorPickBonusGame : public SceneSingleton<FreeSpinVeziRidorPickBonusGame> {
 public:
  static void Describe(ClassTable<FreeSpinVeziRidorPickBonusGame>& t);

  Ref<Object> screen;  // holds the next spin while it shows
  Ref<Sprite> frameRenderer;
  Ref<CountUpLabel> totalWinCountUpLabel;
  Ref<Object> mapPanel, mapCover;
  Ref<Label> mapCoverLabel;
  std::string trapTemplate;
  Ref<GridLayout> pickerGrid;
  Ref<Object> pickerPanel;
  Ref<Label> pickerRemainLabel;
  Ref<Object> winWindow, winStartPos, winEndPos;
  Ref<CountUpLabel> winCountUp;
  std::string bonusPickGameBGSound, pickerClickSound, winSound;

  void Open();          // after SelectPrizePick
  void OpenAtPayout();  // for a bonus whose picks are made

  void OnAreaClicked();
  void ShowPicker();

  void OnDisabled() override { bgSoundAudioSource.Stop(); }

 private:
  static VeziRidorSlotMachine& machine();
  void ShowScreen();
  void CreatePickers();
  void SetMapCover(bool show);
  void SetPickerTopLabel();
  Routine SetMapCoverTimeout();
  Routine EnterPickers();
  void OnPickerClick(VeziRidorPicker& picker);
  Routine PlayWheel(Ref<VeziRidorPicker> picker);
  Routine WheelPickerClickedCallback(Ref<VeziRidorPicker> picker);
  void AfterPick();
  Routine FinishPickerGame(float delay);
  void HandBack();

  std::vector<Ref<VeziRidorPicker>> pickers;
  SoundHandle bgSoundAudioSource;
  bool onWheelPlay = false;
};

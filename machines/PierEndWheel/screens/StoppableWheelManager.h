#pragma once
// Pier End Wheel. A prize wheel that turns by itself until it is stopped, on a wedge that its
// caller names. The wedges are coloured by what they are worth.
//
//   wheel->Initialize(prizes);  wheel->Spin();  ...  wheel->Stop(won);
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"
#include "runtime/sound/Sound.h"

class UIRadialGrid;
class WheelWedgeData;

class StoppableWheelManager : public Component {
 public:
  static void Describe(ClassTable<StoppableWheelManager>& t);

  // In a template: its four colours, separated by "/".
  struct WedgeColorRangePreset {
    Colour textColor, effectColor, wedgeColor, frameColor;
    Decimal value = {};  // the most that a wedge of this band is worth
  };
  std::vector<WedgeColorRangePreset> wedgeColorRangePresetList;  // the most precious first
  Ref<UIRadialGrid> radialGrid;  // holds the wedges, and is what turns
  std::string wedgeObject;       // the template of a WheelWedgeData
  Ref<Object> wedgeHighlight;
  int extraSpinRotations = 5, extraStopRotations = 5;
  float spinDuration = 6;                         // of those rounds; stopping takes half of it
  float stopForce = 2, spinStopDuration = 0.75f;  // the recoil
  std::string wheelSpinSound, wheelStopSound, wheelWinSound;
  Event onStartWindup, onSpinComplete, onPunchComplete;  // it brakes; it stands; it has recoiled

  bool isSpinning = false;
  std::vector<Ref<WheelWedgeData>> wedgeDataList;

  void Initialize(const std::vector<Decimal>& values);  // once
  void UpdateData(const std::vector<Decimal>& values);  // nothing unless they are as many
  void Spin();
  void Stop(int index);

  void OnDisabled() override;

 private:
  int UpdateWheelWedges(const std::vector<Decimal>& values);  // the last wedge of the first band
  void InitializeWedgeColorPresets(std::vector<Decimal> values);
  int GetColorPresetIndexFromValue(const Decimal& value) const;
  Routine WindDown(float angle);
  void StopWheelSound();
  Object* Disc() const;

  SoundHandle wheelAudioSource;
};

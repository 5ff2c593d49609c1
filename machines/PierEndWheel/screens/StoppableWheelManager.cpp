/*
 * Builds a disc of wedges, colours them by value and turns it until Stop names the wedge to land
 * on. Initialize has to come before Spin and Stop, because it makes the wedges and works out the
 * angle that brings each to the pointer. Stop hands over to WindDown, which brakes, recoils and
 * fires the events by which the owner follows the wheel.
 */
#include "machines/PierEndWheel/screens/StoppableWheelManager.h"

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/wheels/UIRadialGrid.h"
#include "game/ui/wheels/WheelWedgeData.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

template <>
struct TextForm<StoppableWheelManager::WedgeColorRangePreset> {
  using Preset = StoppableWheelManager::WedgeColorRangePreset;
  // A part that can't be read as a colour is dropped, and the count then decides: three good
  // colours and a bad one give nothing. The band's value isn't part of the text;
  // InitializeWedgeColorPresets sets it.
  static std::optional<Preset> Read(std::string_view text) {
    std::vector<Colour> colours;
    for (std::string_view part : Split(text, '/')) {
      if (auto colour = TextForm<Colour>::Read(Trim(part))) colours.push_back(*colour);
    }
    if (colours.size() != 4) return std::nullopt;
    return Preset{colours[0], colours[1], colours[2], colours[3]};
  }
  static std::string Write(const Preset& preset) {
    constexpr auto write = TextForm<Colour>::Write;
    return Str(write(preset.textColor), "/", write(preset.effectColor), "/",
               write(preset.wedgeColor), "/", write(preset.frameColor));
  }
};

REGISTER_COMPONENT(StoppableWheelManager, Component)
void StoppableWheelManager::Describe(ClassTable<StoppableWheelManager>& t) {
  using W = StoppableWheelManager;
  t.Field("wedgeColorRangePresetList", &W::wedgeColorRangePresetList);
  t.Field("radialGrid", &W::radialGrid).Field("wedgeObject", &W::wedgeObject, "template");
  t.Field("wedgeHighlight", &W::wedgeHighlight).Field("spinDuration", &W::spinDuration);
  t.Field("extraSpinRotations", &W::extraSpinRotations);
  t.Field("extraStopRotations", &W::extraStopRotations);
  t.Field("stopForce", &W::stopForce).Field("spinStopDuration", &W::spinStopDuration);
  t.Field("wheelSpinSound", &W::wheelSpinSound, "sound");
  t.Field("wheelStopSound", &W::wheelStopSound, "sound");
  t.Field("wheelWinSound", &W::wheelWinSound, "sound");
  t.Field("onStartWindup", &W::onStartWindup).Field("onSpinComplete", &W::onSpinComplete);
  t.Field("onPunchComplete", &W::onPunchComplete);
}

Object* StoppableWheelManager::Disc() const { return radialGrid->Owner(); }

// --- the wedges

void StoppableWheelManager::Initialize(const std::vector<Decimal>& values) {
  if (values.empty()) return;
  while (wedgeDataList.size() < values.size()) {
    wedgeDataList.emplace_back(Template::Make(wedgeObject, Disc())->Get<WheelWedgeData>());
  }
  // Comes before UpdateWheelWedges, which reads the turn of each wedge to find its angle at the
  // pointer.
  radialGrid->Reposition();
  // The wheel first shows with a wedge of the top band at the pointer.
  Disc()->SetTurn(wedgeDataList[UpdateWheelWedges(values)]->angle);
  wedgeHighlight->SetActive(false);
}

void StoppableWheelManager::UpdateData(const std::vector<Decimal>& values) {
  // The wedges keep their places, so a list of another length is ignored and the old values stay.
  if (values.size() == wedgeDataList.size()) UpdateWheelWedges(values);
}

// Needs a wedge for each value and at least one colour band. Returns 0 when no value falls into
// the first band.
int StoppableWheelManager::UpdateWheelWedges(const std::vector<Decimal>& values) {
  InitializeWedgeColorPresets(values);
  int precious = 0;
  for (int i = 0; i < std::ssize(values); ++i) {
    const int band = GetColorPresetIndexFromValue(values[i]);
    const WedgeColorRangePreset& preset = wedgeColorRangePresetList[band];
    const float turn = wedgeDataList[i]->Owner()->Turn().z;
    wedgeDataList[i]->SetWedge({MetricSystem::Abbreviate(values[i], 4, false, false),
                                preset.textColor, preset.effectColor, preset.wedgeColor,
                                preset.frameColor, WheelWedgeData::AngleAtPointer(turn), turn});
    if (band == 0) precious = i;
  }
  return precious;
}

// Each band takes as many wedges.
void StoppableWheelManager::InitializeWedgeColorPresets(std::vector<Decimal> values) {
  std::ranges::sort(values, std::greater());
  const std::size_t bands = wedgeColorRangePresetList.size();
  // Rounded up, so that the bands hold all values. Twenty values in four bands give a width of 5,
  // and the limits are the sorted values at 0, 5, 10 and 15.
  const std::size_t width = (values.size() + bands - 1) / bands;
  for (std::size_t i = 0; i < bands && i * width < values.size(); ++i) {
    wedgeColorRangePresetList[i].value = values[i * width];
  }
}

// Climbs from the cheapest band until the limit is no longer below the value. With limits 100, 50,
// 20 and 5, a value of 30 passes 5 and 20 and stops at band 1, while 20 itself belongs to band 2.
int StoppableWheelManager::GetColorPresetIndexFromValue(const Decimal& value) const {
  int band = static_cast<int>(wedgeColorRangePresetList.size()) - 1;
  while (band > 0 && wedgeColorRangePresetList[band].value < value) --band;
  return band;
}

// --- turning

void StoppableWheelManager::Spin() {
  isSpinning = true;
  wedgeHighlight->SetActive(false);
  // Whole rounds, so that one loop runs into the next.
  Tween::Turn(Disc(), Disc()->Turn().z + 360.f * extraSpinRotations, spinDuration)
      .Ease(Ease::Linear)
      .Loop();
  wheelAudioSource = Sound::Play(wheelSpinSound, {.loop = true});
}

void StoppableWheelManager::Stop(int index) {
  // The endless loop has to go first, or it would go on turning the disc against WindDown.
  Tween::Kill(Disc());
  // Drops the whole rounds, so that the way left to go doesn't depend on how long the wheel has
  // turned. From 1530 degrees it goes back to 90, and a wedge at 36 is then reached at 1836.
  Disc()->SetTurn(std::fmod(Disc()->Turn().z, 360.f));
  // An index without a wedge makes at() throw.
  Start(WindDown(wedgeDataList.at(index)->angle));
  onStartWindup.Fire();
}

Routine StoppableWheelManager::WindDown(float angle) {
  co_await Finished(Tween::Turn(Disc(), 360.f * extraStopRotations + angle, spinDuration / 2)
                        .Ease(Ease::CubicOut));
  StopWheelSound();
  onSpinComplete.Fire();
  co_await Finished(Tween::PunchTurn(Disc(), {0, 0, stopForce}, spinStopDuration, 10, 1));
  wedgeHighlight->SetActive(true);
  isSpinning = false;
  // The same position without the extra rounds: 1836 becomes 36. It is set before onPunchComplete,
  // so listeners find the wheel at rest.
  Disc()->SetTurn(angle);
  onPunchComplete.Fire();
}

void StoppableWheelManager::StopWheelSound() {
  wheelAudioSource.Stop();
  Sound::Play(wheelStopSound);
  Sound::Play(wheelWinSound, {.delay = 0.3f});
}

// A wheel closed in mid-turn would otherwise leave its looping sound and its endless tween
// running. Disc() goes through radialGrid, hence the test.
void StoppableWheelManager::OnDisabled() {
  wheelAudioSource.Stop();
  if (radialGrid) Tween::Kill(Disc());
  isSpinning = false;
}

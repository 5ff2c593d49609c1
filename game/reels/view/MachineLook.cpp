#include "game/reels/view/MachineLook.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/ClassTable.h"
#include "core/Json.h"
#include "core/Text.h"
#include "game/app/JsonRecord.h"
#include "game/engine/machine/SlotMachine.h"
#include "runtime/Resources.h"
#include "runtime/draw/Atlas.h"

REGISTER_CLASS(MachineLook)

namespace {
constexpr Vec2 kRoom{1500, 690};     // between the bars of the screen
constexpr float kLargestCell = 300;  // of a machine with few rows
constexpr float kColumnShape = 1.13f;
constexpr float kPictureInCell = 0.88f;
// How far the drum's visible front reaches around it: what stands at its edge looks half as high.
constexpr float kDrumFront = 0.87f;
constexpr float kLeastDrum = 1.5f;  // in cells
}  // namespace

MachineLook MachineLook::current_;

void MachineLook::Describe(ClassTable<MachineLook>& t) {
  t.Field("spinStyle", &MachineLook::spinStyle).Field("isAnimated", &MachineLook::isAnimated);
  t.Field("columnWidth", &MachineLook::gridColumnWidth);
  t.Field("symbolSpacing", &MachineLook::symbolSpacing);
  t.Field("symbolScale", &MachineLook::symbolScale);
  t.Field("reelsPerLine", &MachineLook::reelsPerLine);
  t.Field("useMotionBlur", &MachineLook::useMotionBlur);
  t.Field("drumRadius", &MachineLook::motionBlurRadius);
  t.Field("drumSymbols", &MachineLook::motionBlurSymbolsCount);
  t.Field("useSymbolRankFrames", &MachineLook::useSymbolRankFrames);
  t.Field("symbolBackground", &MachineLook::symbolBackground);
  t.Field("symbolDecoration", &MachineLook::symbolDecoration);
  t.Field("backgroundTile", &MachineLook::backgroundTile);
  t.Field("scenery", &MachineLook::scenery);
  t.Field("freeSpinColumn", &MachineLook::freeSpinColumn);
  t.Field("bonusColour", &MachineLook::bonusColour);
  t.Field("bonusWonColour", &MachineLook::bonusWonColour);
}

std::string MachineLook::Picture(std::string_view sprite) { return Str("machine/", sprite); }

void MachineLook::Use(const SlotMachine& machine) {
  current_ = {};
  current_.levelName = EnumName(machine.type);
  std::string file = Str("machines/looks/", current_.levelName, ".json");
  if (Resources::FindFile(file)) JsonRecord::Read(current_, Resources::ReadJson(file));
  current_.FitTo(machine.numberOfReels, machine.numberOfRows);
  if (Atlas* art = Atlas::Find("machine")) {
    art->StandIn(Atlas::Find(Str("machines/", current_.levelName)));
  }
}

void MachineLook::FitTo(int reels, int rows) {
  int columns = reelsPerLine > 0 ? reelsPerLine : reels;
  int lines = rows * ((reels + columns - 1) / columns);
  if (symbolSpacing == 0) {
    float widest = kRoom.x / static_cast<float>(columns) / kColumnShape;
    symbolSpacing = std::min({kRoom.y / static_cast<float>(lines), widest, kLargestCell});
  }
  if (gridColumnWidth == 0) gridColumnWidth = symbolSpacing * kColumnShape;
  if (symbolScale == 0) {
    symbolScale = std::min(symbolSpacing, gridColumnWidth) * kPictureInCell /
                  static_cast<float>(symbolHeight);
  }
  if (motionBlurRadius == 0) {
    motionBlurRadius =
        symbolSpacing * std::max(kLeastDrum, static_cast<float>(rows) / 2 / kDrumFront);
  }
  if (motionBlurSymbolsCount == 0) {
    float around = 2 * std::numbers::pi_v<float> * motionBlurRadius;
    motionBlurSymbolsCount = static_cast<int>(std::lround(around / symbolSpacing));
  }
}

Vec2 MachineLook::WindowSize(const SlotMachine& machine) const {
  int columns = reelsPerLine > 0 ? reelsPerLine : machine.numberOfReels;
  int lines = (machine.numberOfReels + columns - 1) / columns;
  return {gridColumnWidth * static_cast<float>(columns),
          symbolSpacing * static_cast<float>(machine.numberOfRows * lines)};
}

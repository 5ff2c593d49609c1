/*
 * Works out how the open machine's reels are measured and styled, and keeps the result in one
 * shared record that Current() hands out. Use picks the level, has its atlases loaded and then
 * builds the record: the level's lobby.json is read, the level's own entry is laid over it, and
 * FitTo turns measures still at 0 into sizes that suit the number of reels and rows. The order
 * counts, since FitTo may take its sizes from the frame picture, and the background and viewport
 * are in turn derived from what FitTo found.
 */
#include "game/reels/view/MachineLook.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/ClassTable.h"
#include "core/Text.h"
#include "game/app/data/JsonRecord.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/MachineFront.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/lobby/help/PaytablePages.h"
#include "runtime/Resources.h"
#include "runtime/draw/Picture.h"

// Reads the name up to the first blank and the colour from the rest: in "bo #ff00ff" the blank is
// at 2, so the name is "bo" and Trim takes the blank off " #ff00ff". Text without a blank, or with
// a colour that can't be read, gives no value at all instead of half an entry. Write puts the same
// blank back, so a name must not contain one.
template <>
struct TextForm<SpecialSymbolColor> {
  static std::optional<SpecialSymbolColor> Read(std::string_view text) {
    std::size_t blank = text.find(' ');
    if (blank == text.npos) return std::nullopt;
    auto color = TextForm<Colour>::Read(Trim(text.substr(blank)));
    if (!color) return std::nullopt;
    return SpecialSymbolColor{std::string(text.substr(0, blank)), *color};
  }
  static std::string Write(const SpecialSymbolColor& entry) {
    return entry.symbolName + " " + TextForm<Colour>::Write(entry.color);
  }
};

REGISTER_CLASS(MachineLook, LevelDefinition)
void MachineLook::Describe(ClassTable<MachineLook>& t) {
  using Self = MachineLook;
  // reelsPerLine and overhang are not in this table, because Of sets them from the machine.
  // hasComboWins is in it, but the Of that takes a machine overwrites whatever was read.
  t.Field("spinStyle", &Self::spinStyle)
      .Field("normalSpinsWinStyle", &Self::normalSpinsWinStyle)
      .Field("freeSpinsWinStyle", &Self::freeSpinsWinStyle)
      .Field("respinsWinStyle", &Self::respinsWinStyle)
      .Field("IsAnimated", &Self::IsAnimated)
      .Field("viewportTopLeft", &Self::viewportTopLeft)
      .Field("viewportBottomRight", &Self::viewportBottomRight)
      .Field("overrideLeftOffset", &Self::overrideLeftOffset)
      .Field("overrideRightOffset", &Self::overrideRightOffset)
      .Field("symbolScale", &Self::symbolScale)
      .Field("symbolHeight", &Self::symbolHeight)
      .Field("symbolWidth", &Self::symbolWidth)
      .Field("symbolSpacing", &Self::symbolSpacing)
      .Field("gridColumnWidth", &Self::gridColumnWidth)
      .Field("lockedSymbolScale", &Self::lockedSymbolScale)
      .Field("reelColumnTexture", &Self::reelColumnTexture)
      .Field("reelColumnBGTemplate", &Self::reelColumnBGTemplate)
      .Field("reelColumnBGWidth", &Self::reelColumnBGWidth)
      .Field("reelColumnBGHeight", &Self::reelColumnBGHeight)
      .Field("usesMechanicalReels", &Self::usesMechanicalReels)
      .Field("hasComboWins", &Self::hasComboWins)
      .Field("useMotionBlur", &Self::useMotionBlur)
      .Field("motionBlurRadius", &Self::motionBlurRadius)
      .Field("motionBlurSymbolsCount", &Self::motionBlurSymbolsCount)
      .Field("backgroundTileTemplate", &Self::backgroundTileTemplate)
      .Field("customBackgroundScale", &Self::customBackgroundScale)
      .Field("customBackgroundPosition", &Self::customBackgroundPosition)
      .Field("useSymbolRankFrames", &Self::useSymbolRankFrames)
      .Field("specialSymbolFX", &Self::specialSymbolFX)
      .Field("reelColumn", &Self::reelColumn)
      .Field("winLineColor", &Self::winLineColor)
      .Field("specialSymbolColors", &Self::specialSymbolColors)
      .Field("zirozezIroziColorScheme", &Self::zirozezIroziColorScheme)
      .Field("DidizIzOravColorScheme", &Self::DidizIzOravColorScheme)
      .Field("winBoxFXDefinition", &Self::winBoxFXDefinition)
      .Field("HideWinBoxHighlighterColor", &Self::HideWinBoxHighlighterColor)
      .Field("HideWinBoxHighlighter", &Self::HideWinBoxHighlighter)
      .Field("HideWinBoxShadow", &Self::HideWinBoxShadow)
      .Field("HideWinBoxHighlighterForSymbol", &Self::HideWinBoxHighlighterForSymbol)
      .Field("HideWinBoxShadowForSymbol", &Self::HideWinBoxShadowForSymbol)
      .Field("UnhighlightedDarkenStrength", &Self::UnhighlightedDarkenStrength)
      .Field("winBoxWidthScale", &Self::winBoxWidthScale)
      .Field("abbreviatedMetricColors", &Self::abbreviatedMetricColors)
      .Field("textLocalPos", &Self::textLocalPos)
      .Field("fillColorStyle", &Self::fillColorStyle)
      .Field("textColor", &Self::textColor)
      .Field("textColorBottom", &Self::textColorBottom)
      .Field("textOutlineColor", &Self::textOutlineColor)
      .Field("SymbolBackground", &Self::SymbolBackground)
      .Field("SymbolDecoration", &Self::SymbolDecoration)
      .Field("TopSymbolLockEffectTemplate", &Self::TopSymbolLockEffectTemplate)
      .Field("MiniGameTemplate", &Self::MiniGameTemplate)
      .Field("VidavezoReelsEffect", &Self::VidavezoReelsEffect)
      .Field("AnimatedReelSymbol", &Self::AnimatedReelSymbol)
      .Field("machineSpecificFX", &Self::machineSpecificFX)
      .Field("AdditionalMachineUI", &Self::AdditionalMachineUI)
      .Field("AdditionalMachineUI_Background", &Self::AdditionalMachineUI_Background)
      .Field("useBackgroundEffects", &Self::useBackgroundEffects)
      .Field("useBGffects", &Self::useBGffects);
}

namespace {

constexpr Vec2 kRoom{1300, 690};                                 // between the bars of the screen
constexpr float kLargestCell = 300;                              // of a machine with few rows
constexpr float kNarrowestColumn = 1.13f, kWidestColumn = 1.7f;  // in heights of a cell
constexpr float kLeastWidth = 900;                               // wanted for the whole window
// In rows, on each side: a window of one row is measured as 1 + 2 * 0.7 = 2.4 rows high.
constexpr float kOverhang = 0.7f;
constexpr float kPictureInCell = 0.97f;
// How far the drum's visible front reaches around it: what stands at its edge looks half as high.
constexpr float kDrumFront = 0.87f;
constexpr float kLeastDrum = 1.5f;  // in cells

// The one that the player chose; another with these rules when the machine was set without it.
const LevelDefinition* LevelOf(const MachineFront& machine) {
  // Several levels may share a machine type, so the current level is asked first; the cached ones
  // only serve when it is unset or of another type.
  const LevelDefinition* level = LevelManager::CurrentLevel();
  if (level && level->machineType == machine.type) return level;
  for (const LevelDefinition* other : LevelManager::cachedLevels) {
    if (other && other->machineType == machine.type) return other;
  }
  return nullptr;
}

}  // namespace

// Holds the plain member defaults until Use is first called.
MachineLook MachineLook::current_;

std::string MachineLook::Picture(std::string_view sprite) { return Str("machine/", sprite); }

void MachineLook::Use(const MachineFront& machine) {
  const LevelDefinition* level = LevelOf(machine);
  // Has to come before Of, because FitTo looks up the frame picture.
  if (level) LevelAtlasLoader::LoadAtlases(level);
  // The whole record is replaced, so an IsAnimated set through MarkAnimated for the machine before
  // does not carry over. Without a level, a default LevelDefinition stands in.
  current_ = Of(level ? *level : LevelDefinition(), machine);
}

MachineLook MachineLook::Of(const LevelDefinition& level) {
  MachineLook look;
  JsonRecord::Read(look, Resources::ReadJson(MachineFolder(level.levelName) + "/lobby.json"));
  // Assigning through the base type copies only the LevelDefinition part and leaves the fields of
  // MachineLook as they were read. Done before the read, it would let the file override the level.
  static_cast<LevelDefinition&>(look) = level;  // which may have changed since
  return look;
}

MachineLook MachineLook::Of(const LevelDefinition& level, const MachineFront& machine) {
  MachineLook look = Of(level);
  // reelsPerLine and overhang must be known before FitTo and WindowSize, which both count with
  // them.
  look.reelsPerLine = MachineTypeDefinition::Get(machine.type).reelsPerLine;
  look.hasComboWins = PaytableDisplayPage::ShowsMixedWins(machine);
  if (machine.numberOfRows == 1 && look.reelsPerLine == 0) look.overhang = kOverhang;
  look.FitTo(machine.numberOfReels, machine.numberOfRows);
  if (look.reelColumnBGWidth == 0) look.reelColumnBGWidth = look.gridColumnWidth;
  if (look.reelColumnBGHeight == 0) {
    // The column belongs to one reel, so only its own rows count here, not those of further lines
    // of reels as in WindowSize.
    look.reelColumnBGHeight =
        look.symbolSpacing * (static_cast<float>(machine.numberOfRows) + 2 * look.overhang);
  }
  // Equal corners span nothing and count as not given. The window is then centred on the origin
  // with y upwards: 1300 by 690 runs from (-650, 345) to (650, -345).
  if (look.viewportTopLeft == look.viewportBottomRight) {
    Vec2 half = look.WindowSize(machine) / 2;
    look.viewportTopLeft = Vec3(-half.x, half.y, 0);
    look.viewportBottomRight = Vec3(half.x, -half.y, 0);
  }
  return look;
}

// Each step fills a measure only while it is 0, so a value from lobby.json stays and the later
// steps build on it: spacing first, then column width, symbol scale, drum radius and blur count.
// There must be at least one column, as the sizes are divided by their number.
void MachineLook::FitTo(int reels, int rows) {
  int columns = reelsPerLine > 0 ? reelsPerLine : reels;
  // Rounds the lines of reels up: 15 reels at 5 per line make (15 + 4) / 5 = 3 lines, while 11
  // reels also need 3, the last one not full.
  float lines = static_cast<float>(rows * ((reels + columns - 1) / columns)) + 2 * overhang;
  // A cabinet is drawn for a window of its own size; only a plain frame stretches around any.
  if (::Picture frame = ::Picture::Find(Picture("frame")); frame && frame.Border() == Rect()) {
    // The cells share out the picture exactly: a frame of 1000 by 600 around five reels of three
    // rows gives cells of 200 by 200.
    if (symbolSpacing == 0) symbolSpacing = frame.Size().y / lines;
    if (gridColumnWidth == 0) gridColumnWidth = frame.Size().x / static_cast<float>(columns);
  }
  if (symbolSpacing == 0) {
    // Dividing by the narrowest column leaves room for the width chosen below. Five reels of three
    // rows get min(690 / 3, 1300 / 5 / 1.13, 300) = 230, and five columns of at least 230 * 1.13 =
    // 259.9 still fit into 1300.
    float widest = kRoom.x / static_cast<float>(columns) / kNarrowestColumn;
    symbolSpacing = std::min({kRoom.y / lines, widest, kLargestCell});
  }
  if (gridColumnWidth == 0) {
    // With a spacing of 230 the limits are 259.9 and 391. Three reels keep their 900 / 3 = 300,
    // but five would get 180 and are raised to 259.9.
    gridColumnWidth = std::clamp(kLeastWidth / static_cast<float>(columns),
                                 symbolSpacing * kNarrowestColumn, symbolSpacing * kWidestColumn);
  }
  if (symbolScale == 0) {
    // The tighter direction decides, so that the symbol keeps its proportions and stays inside the
    // cell. For 200 by 200 art in a cell 230 high and 259.9 wide that is 0.97 * 1.15, about 1.12.
    symbolScale = kPictureInCell * std::min(symbolSpacing / static_cast<float>(symbolHeight),
                                            gridColumnWidth / static_cast<float>(symbolWidth));
  }
  if (motionBlurRadius == 0) {
    // Half the rows must fit on the visible front: three rows need 1.5 / 0.87, about 1.72 cells.
    // One or two rows would need less than 1.5 and get that minimum.
    motionBlurRadius =
        symbolSpacing * std::max(kLeastDrum, static_cast<float>(rows) / 2 / kDrumFront);
  }
  if (motionBlurSymbolsCount == 0) {
    float around = 2 * std::numbers::pi_v<float> * motionBlurRadius;
    // As many symbols as fit around the drum, to the nearest whole: a radius of 1.72 cells gives
    // 10.8, so 11, and the minimum of 1.5 gives 9.
    motionBlurSymbolsCount = static_cast<int>(std::lround(around / symbolSpacing));
  }
}

bool MachineLook::disableSpecialSymbolFXGlow() const {
  // Goes by the level's name, not its machine type, so other levels with the same type are not
  // affected.
  return EqualsIgnoreCase(levelName, "youngsage");
}

WINLINE_STYLE MachineLook::GetWinLineStyleFromSpinType(SpinType spinType) const {
  if (spinType == SpinType::FREESPIN) return freeSpinsWinStyle;
  if (spinType == SpinType::RESPIN) return respinsWinStyle;
  // Takes in every other spin type too, SpinType::NONE among them.
  return normalSpinsWinStyle;
}

// The first entry with the name wins if there are duplicates, and upper and lower case must match.
Colour MachineLook::GetSpecialSymbolColor(std::string_view symbol, Colour otherwise) const {
  for (const SpecialSymbolColor& entry : specialSymbolColors) {
    if (entry.symbolName == symbol) return entry.color;
  }
  return otherwise;
}

// Counts columns and lines as FitTo does, so the two must change together. The overhang is added
// once above and once below the whole window, not for each line.
Vec2 MachineLook::WindowSize(const MachineFront& machine) const {
  int columns = reelsPerLine > 0 ? reelsPerLine : machine.numberOfReels;
  int lines = (machine.numberOfReels + columns - 1) / columns;
  return {gridColumnWidth * static_cast<float>(columns),
          symbolSpacing * (static_cast<float>(machine.numberOfRows * lines) + 2 * overhang)};
}

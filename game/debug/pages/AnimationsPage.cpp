// Tunes suspense, symbol effects and win boxes of the machine that is played, until the game ends.
// Outside a machine the rows of its objects show nothing and change nothing.
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/symbolfx/SymbolFX.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/SymbolHighlightScaleAnimation.h"
#include "game/reels/winboxes/WinBoxFXDefinition.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/staff/HudRow.h"

namespace {

using Highlight = SymbolHighlightScaleAnimation;

int winBoxFXNumber = 0;  // the preset that was tried last

void TestPreset(Decimal chosen) {
  // The number is kept before anything can return, so the row shows it even where there are no win
  // boxes to try it on.
  winBoxFXNumber = chosen.ToInt();
  WinBoxes* boxes = WinBoxes::Instance();
  if (!boxes) return;
  boxes->SetWinBoxFX(winBoxFXNumber);
  const int count = WinBoxFXDefinitionDebug::numberOfWinBoxFX();
  // The row's range runs to 1000, whatever the size of the table, so the number is checked before
  // it is used as an index. With 12 presets, 11 is the last to get a message, and 12 returns here.
  if (winBoxFXNumber >= count) return;
  const auto& look = WinBoxFXDefinitionDebug::allWinBoxFXDefinitions()[winBoxFXNumber];
  StaffSlots::DisplayMessage(Str("Win Box Effect: <b>", look.name, "</b> (",
                                 boxes->currentAnimatedEffect(), " of ", count - 1, ")"),
                             3);
}

// One function serves several flags of WinBoxes: the pointer to member says which field, and the
// instance is looked up again at each call. The callbacks thus hold no object that could be gone
// when they run.
void AddWinBoxSwitch(StaffPage& page, const char* label, int sort, bool WinBoxes::* flag) {
  page.Toggle(
          label, [flag] { return WinBoxes::Instance() && WinBoxes::Instance()->*flag; },
          [flag](bool on) {
            if (WinBoxes::Instance()) WinBoxes::Instance()->*flag = on;
          })
      .Sort(sort);
}

// Works like AddWinBoxSwitch, for the speeds of ReelWinCycler, and shows 1 where no cycler exists.
// The symbol effects are told after the new speed is stored, and are told even when there was no
// cycler to store it in.
void AddSpeed(StaffPage& page, const char* label, int sort, float ReelWinCycler::* speed) {
  page.Number(
          label,
          [speed] {
            const ReelWinCycler* cycler = ReelWinCycler::Instance();
            return Decimal(cycler ? cycler->*speed : 1);
          },
          [speed](Decimal to) {
            if (ReelWinCycler* cycler = ReelWinCycler::Instance()) cycler->*speed = to.ToFloat();
            if (auto* scenes = SymbolFXRenderManager::IfMade()) scenes->OnAnimationSpeedChanged();
          })
      .Range(0.5, 2, 0.1)
      .Sort(sort);
}

// Bursts and cycling wins share it.
StaffOption& AddHighlightNumber(StaffPage& page, const char* label, float* burst, float* cycle) {
  // The row shows the burst value alone, while a change writes both. If the two differ at first,
  // the cycling value stays unseen until a change makes them equal. The callbacks keep the raw
  // pointers, so these must point to something that lasts as long as the row, such as static
  // fields.
  return page.Number(
      label, [burst] { return Decimal(*burst); },
      [=](Decimal to) { *burst = *cycle = to.ToFloat(); });
}

void AddReelRows(StaffPage& page) {
  page.Category("Reel FX");
  page.Toggle("Old Anticipation ReelFX", &ReelsManager::UseOldReelFX).Sort(300);
  page.Toggle(
          "Always Anticipate", [] { return SlotsEngine::Instance()->debug.alwaysAnticipate; },
          [](bool on) { SlotsEngine::Instance()->debug.alwaysAnticipate = on; })
      .Sort(351);
  page.Number(
          "Anticipation Selector",
          [] { return Decimal(ReelFXRoot::reelFXAnticipationDebugOverride); },
          [](Decimal to) { ReelFXRoot::reelFXAnticipationDebugOverride = to.ToInt(); })
      .Range(-1, 14)
      .Sort(352);
}

void AddSymbolRows(StaffPage& page) {
  page.Category("SymbolFX");
  page.Toggle(
          "Enabled", [] { return SymbolFXRenderManager::isEnabled; },
          [](bool on) {
            SymbolFXRenderManager::isEnabled = on;
            // This runs on switching on and off alike, after the flag is set, and is skipped while
            // there is no manager.
            if (auto* scenes = SymbolFXRenderManager::IfMade())
              scenes->DisableAllRenderToTextures();
          })
      .Sort(135);
  AddHud(page, "SymbolFX Info HUD", [] {
    const auto* scenes = SymbolFXRenderManager::IfMade();
    return scenes ? scenes->GetRenderInfo() : "";
  }).Sort(138);
}

void AddWinBoxRows(StaffPage& page) {
  page.Category("WinBoxFX");
  page.Number(
          "Test Preset", [] { return Decimal(winBoxFXNumber); }, TestPreset)
      .Range(0, 1000)
      .Sort(105);
  AddWinBoxSwitch(page, "Win Box Particles", 119, &WinBoxes::playWinParticles);
  AddWinBoxSwitch(page, "Win Box Outline", 120, &WinBoxes::showWinBoxes);
  AddWinBoxSwitch(page, "Win Box Color Animate", 121, &WinBoxes::tweenHighlightColor);
  // This row and the darken strength go through setters of WinBoxes, so they can't use
  // AddWinBoxSwitch, which writes a field directly.
  page.Toggle(
          "Use Custom Line Color",
          [] {
            const WinBoxes* boxes = WinBoxes::Instance();
            return boxes && boxes->useCustomWinLineColorFromMachine();
          },
          [](bool on) {
            if (WinBoxes* boxes = WinBoxes::Instance())
              boxes->SetUseCustomWinLineColorFromMachine(on);
          })
      .Sort(123);
  AddWinBoxSwitch(page, "Win Box Shadow", 124, &WinBoxes::showWinBoxShadow);
  AddWinBoxSwitch(page, "Line Color Shadow", 124, &WinBoxes::colorWinBoxShadow);
  AddSpeed(page, "Win Results Speed", 125, &ReelWinCycler::initialResultsSpeed);
  AddSpeed(page, "Line Cycle Speed", 126, &ReelWinCycler::cycleSpeed);
  page.Number(
          "Non-Win Darken Strength",
          [] {
            const WinBoxes* boxes = WinBoxes::Instance();
            return Decimal(boxes ? boxes->unhighlightedDarkenStrength() : 0);
          },
          [](Decimal to) {
            if (auto* boxes = WinBoxes::Instance())
              boxes->SetUnhighlightedDarkenStrength(to.ToFloat());
          })
      .Range(0, 1, 0.05)
      .Sort(127);
  AddWinBoxSwitch(page, "Show All Win Lines On Win", 128, &WinBoxes::showAllWinLinesOnWin);

  // The choices come from the enum's own names. The callback below depends on that, as it
  // dereferences the result of ParseEnum unchecked: a name that doesn't parse would be undefined
  // behaviour there.
  std::vector<std::string> styles;
  for (const auto& [name, value] : NamesOf(HighlightStyle{}).Members()) styles.push_back(name);
  page.Choice(
          "Highlight Scale Animation", styles,
          [] { return EnumName(Highlight::highlightStyleOption); },
          [](std::string name) {
            Highlight::highlightStyleOption = *ParseEnum<HighlightStyle>(name);
          })
      .Sort(129);
  AddHighlightNumber(page, "Highlight Scale Up", &Highlight::winBurstScale,
                     &Highlight::lineCycleScale)
      .Range(0, 0.3, 0.01)
      .Sort(130);
  AddHighlightNumber(page, "Highlight Scale Duration", &Highlight::winBurstDuration,
                     &Highlight::lineCycleDuration)
      .Range(0, 1.5, 0.05)
      .Sort(131);
  page.Toggle("Highlight Scale for Win Cycling", &Highlight::scaleWhileCyclingOption).Sort(132);
}

// Each helper names its category before it adds rows, since a row belongs to the category named
// last. The helpers can therefore change places without rows changing groups.
const StaffOptions animationsPage("DebugOptions_AnimsAndFX", [](StaffPage& page) {
  page.Title("Anims & FX").ListedUnder("ENG HACKS", 0);
  AddReelRows(page);
  AddSymbolRows(page);
  AddWinBoxRows(page);
});

}  // namespace

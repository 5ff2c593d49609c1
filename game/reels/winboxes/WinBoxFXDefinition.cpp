/*
 * Loads the list of looks and puts a chosen one into effect. The list is read from the resources
 * at first use, kept for the whole run, and may grow when a look of an unknown name is asked for.
 * Apply copies a look's values into the shared state of the win boxes and of the symbol animation,
 * so one look holds for all boxes at once.
 */
#include "game/reels/winboxes/WinBoxFXDefinition.h"

#include <algorithm>

#include "core/ClassTable.h"
#include "core/Json.h"
#include "game/app/data/JsonRecord.h"
#include "game/reels/winboxes/SymbolHighlightScaleAnimation.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/Resources.h"

REGISTER_CLASS(WinBoxFXDefinition)

void WinBoxFXDefinition::Describe(ClassTable<WinBoxFXDefinition>& t) {
  using Look = WinBoxFXDefinition;
  t.Field("name", &Look::name).Field("winBoxColorAnimate", &Look::winBoxColorAnimate);
  t.Field("animatedEffect", &Look::animatedEffect);
  t.Field("useWinBoxParticles", &Look::useWinBoxParticles);
  t.Field("visibleBoxOutline", &Look::visibleBoxOutline).Field("underlay", &Look::underlay);
  t.Field("winBurstScale", &Look::winBurstScale).Field("winBurstDuration", &Look::winBurstDuration);
  t.Field("lineCycleScale", &Look::lineCycleScale);
  t.Field("lineCycleScaleDuration", &Look::lineCycleScaleDuration);
  t.Field("highlightScaleOnWin", &Look::highlightScaleOnWin);
  t.Field("highlightScaleOnCycling", &Look::highlightScaleOnCycling);
  t.Field("staggerAnimDelay", &Look::staggerAnimDelay);
  t.Field("popoutEffectMultiplier", &Look::popoutEffectMultiplier);
}

std::deque<WinBoxFXDefinition>& WinBoxFXDefinitionDebug::allWinBoxFXDefinitions() {
  static std::deque<WinBoxFXDefinition> all = [] {
    std::deque<WinBoxFXDefinition> looks;
    // Each entry is first made with the struct's defaults, then read over.
    for (const Json& entry : Resources::ReadJson("reels/winboxes.json").Items()) {
      JsonRecord::Read(looks.emplace_back(), entry);
    }
    // An empty list gets one look of defaults, so there is an entry at index 0.
    if (looks.empty()) looks.emplace_back();
    return looks;
  }();
  return all;
}

int WinBoxFXDefinitionDebug::GetIndex(const WinBoxFXDefinition& look) {
  auto& all = allWinBoxFXDefinitions();
  // Looks are compared by name alone. For an unknown one the index equals the old size, which is
  // where push_back then puts it: with 5 looks, the new one is number 5. In a deque this leaves
  // references to the others valid.
  auto index = std::ranges::find(all, look.name, &WinBoxFXDefinition::name) - all.begin();
  if (index == std::ssize(all)) all.push_back(look);
  return static_cast<int>(index);
}

void WinBoxFXDefinition::Apply() const {
  WinBoxes& boxes = *WinBoxes::Instance();
  boxes.playWinParticles = useWinBoxParticles;
  boxes.tweenHighlightColor = winBoxColorAnimate;
  boxes.showWinBoxes = visibleBoxOutline;
  // ColorGlow sets both shadow flags, Shadow only the first, None neither.
  boxes.showWinBoxShadow = underlay != WinBoxUnderlayStlye::None;
  boxes.colorWinBoxShadow = underlay == WinBoxUnderlayStlye::ColorGlow;
  boxes.SetUseCustomWinLineColorFromMachine(false);

  using Dance = SymbolHighlightScaleAnimation;
  // These are static, so a running box sees them at its next highlight. The animated effect and
  // the popout multiplier are missing here because each box takes them through SetAnimatedEffect.
  Dance::winBurstScale = winBurstScale;
  Dance::winBurstDuration = winBurstDuration;
  Dance::lineCycleScale = lineCycleScale;
  Dance::lineCycleDuration = lineCycleScaleDuration;
  Dance::scaleOnWinOption = highlightScaleOnWin;
  Dance::scaleWhileCyclingOption = highlightScaleOnCycling;
  Dance::staggerAnimDelay = staggerAnimDelay;
}

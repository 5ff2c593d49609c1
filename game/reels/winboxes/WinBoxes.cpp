/*
 * Keeps one box for each cell of the reels and passes every request to show, hide or lock a symbol
 * on to the box of that cell. CreateWinBoxes has to fill the grid first; until then lookups give
 * null and the boxes are left out. AddWinBox leads, at once or after a delay, to ShowBox, which
 * hands colour, win and symbol to the box and darkens the reels. Hiding runs through HideWinBox,
 * which also drops boxes still waiting and brightens the reels once none is left. Both ways share
 * darkened_, so the shade starts and ends once however many boxes come and go.
 */
#include "game/reels/winboxes/WinBoxes.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/view/LinesManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/ReelsDarkenerPanel.h"
#include "game/reels/winboxes/WinBoxFXDefinition.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(WinBoxes, Component)

void WinBoxes::Describe(ClassTable<WinBoxes>& t) {
  t.Field("highlightDelay", &WinBoxes::highlightDelay);
  t.Field("showAllWinLinesOnWin", &WinBoxes::showAllWinLinesOnWin);
  t.Field("cheaperDarken", &WinBoxes::cheaperDarken);
  t.Field("hideBackgroundSymbolWhenHighlighting", &WinBoxes::hideBackgroundSymbolWhenHighlighting);
  // The scene's name differs from the member because unhighlightedDarkenStrength() is the getter,
  // which prefers the machine's own value to this one.
  t.Field("unhighlightedDarkenStrength", &WinBoxes::darkenStrength_);
  t.Field("winBoxesRoot", &WinBoxes::winBoxesRoot_);
  t.Field("fallbackWinBoxFX", &WinBoxes::fallbackWinBoxFX);
  t.Field("flyingStar", &WinBoxes::flyingStar);
  t.Field("flyingPowerUp", &WinBoxes::flyingPowerUp);
  t.Field("flyingStarParent", &WinBoxes::flyingStarParent);
  t.Field("flyingStarMidPoint", &WinBoxes::flyingStarMidPoint);
  t.Field("powerUpEffectCount", &WinBoxes::powerUpEffectCount);
  t.Field("lightningPointsMin", &WinBoxes::lightningPointsMin);
  t.Field("lightningPointsMax", &WinBoxes::lightningPointsMax);
  t.Field("ignoreTimeScale", &WinBoxes::ignoreTimeScale);
  t.Field("flyDelay", &WinBoxes::flyDelay);
  t.Field("flyTime", &WinBoxes::flyTime);
  t.Field("easeType", &WinBoxes::easeType);
  // Registered by name because HideWinBox schedules it through CallLater and DarkenReels cancels
  // it through CancelCall, both with this text.
  t.Call("Undarken", &WinBoxes::Undarken);
}

namespace {

// Seconds in which the tint of DarkenReels fades in; Undarken takes it away without a fade.
constexpr float kDarken = 0.3f;
constexpr float kUntilNextWin = 0.25f;  // when one is about to follow

}  // namespace

// --- set-up

void WinBoxes::InitSceneSingleton() {
  // Kept hidden until AddWinBoxLightning moves it onto a cell and switches it on.
  powerUpWinBox_ = Scenes::FindTag("PowerUpWinBox");
  if (powerUpWinBox_) powerUpWinBox_->SetActive(false);
}

Routine WinBoxes::CreateWinBoxes() {
  // A root set in the scene wins; the tag is only searched when there is none.
  if (!winBoxesRoot_) winBoxesRoot_ = Scenes::FindTag("WinBoxes");
  if (!winBoxesRoot_) Log::Error("No object for the win boxes: it is tagged \"WinBoxes\"");
  if (Object* darkener = Scenes::FindTag("ReelDarkener"))
    darkenBG_ = darkener->Get<ReelsDarkenerPanel>();
  if (!darkenBG_) Log::Error("Nothing darkens the reels: it is tagged \"ReelDarkener\"");
  co_await NextFrame();

  auto* places = SymbolPositionManager::Instance();
  CameraSpace space = places->GetWinboxCameraSpace();
  bool laterAbove = MachineTypeDefinition::Current().upperSymbolsAbove;
  // Depths are counted so that no two boxes share one. With 5 reels of 3 rows they run from 1 up
  // to 15 if later boxes lie above, else from 19 down to 5.
  int depth = laterAbove ? 0 : PlayedMachine().numberOfReels * PlayedMachine().numberOfRows + 5;
  for (int reel = 0; reel < PlayedMachine().numberOfReels; ++reel) {
    for (int row = 0; row < PlayedMachine().numberOfRows; ++row) {
      Object* made = Template::Make("reels/WinBox", winBoxesRoot_);
      WinBoxHighlighter* box = made ? made->Get<WinBoxHighlighter>() : nullptr;
      // A template that can't be made, or has no WinBoxHighlighter, ends the set-up here: created_
      // stays false and onCreationComplete is not emitted.
      if (!box) co_return;
      reelWinBoxes_[reel][row] = box;
      made->SetName(Str("WinBox (", reel, ", ", row, ")"));
      places->RecursivelyChangeLayer(space, made);
      // Places count rows one further than the grid does, so row 0 asks for place 1. Only x and y
      // come from there; z is the root's, which keeps all boxes in one plane.
      Vec3 place = places->GetPosition(space, reel, row + 1);
      made->SetWorldPosition({place.x, place.y, winBoxesRoot_->WorldPosition().z});
      made->SetScale(1);
      depth += laterAbove ? 1 : -1;
      // No co_await may come between making the box and this call, since the box needs its cell
      // before its first frame.
      box->InitializeTopSymbol(reel, row, depth);
    }
  }
  co_await NextFrame();
  created_ = true;
  HideAll(true);
  co_await NextFrame();
  SetWinBoxFX(WinBoxFXDefinitionDebug::GetIndex(GetPreferredWinBoxFX()));
  onCreationComplete.Emit();
}

// Tries the names in order of precedence and takes the first that matches a look. An empty name
// that matches nothing is passed over silently, an unknown one is logged and the next is tried.
// The last resort is the first look, so the list must not be empty. The result refers into that
// list.
const WinBoxFXDefinition& WinBoxes::GetPreferredWinBoxFX() const {
  const auto& all = WinBoxFXDefinitionDebug::allWinBoxFXDefinitions();
  for (const std::string* name :
       {&MachineLook::Current().winBoxFXDefinition,
        &MachineTypeDefinition::Current().winBoxFXDefinition, &fallbackWinBoxFX}) {
    auto found = std::ranges::find(all, *name, &WinBoxFXDefinition::name);
    if (found != all.end()) return *found;
    if (!name->empty()) Log::Error(Str("There is no look of win boxes named ", *name));
  }
  return all.front();
}

void WinBoxes::SetWinBoxFX(int number) {
  // A number out of range takes the nearest look: of 6 looks, 9 gives number 5 and -1 gives 0.
  currentAnimatedEffect_ = std::clamp(number, 0, WinBoxFXDefinitionDebug::numberOfWinBoxFX() - 1);
  const auto& look = WinBoxFXDefinitionDebug::allWinBoxFXDefinitions()[currentAnimatedEffect_];
  ForEach([&](WinBoxHighlighter& box) {
    // Adding comes before setting, because a box can only be set to a look it was given.
    box.AddAnimatedEffect(look);
    box.SetAnimatedEffect(look);
  });
  look.Apply();
}

float WinBoxes::unhighlightedDarkenStrength() const {
  // Zero or less means that the machine has no strength of its own, so a machine can't ask for no
  // darkening this way.
  float ofMachine = MachineLook::Current().UnhighlightedDarkenStrength;
  return ofMachine > 0 ? ofMachine : darkenStrength_;
}

void WinBoxes::SetUseCustomWinLineColorFromMachine(bool on) {
  // Set before the lines refresh, so that whatever reads the flag during the refresh finds the new
  // value.
  useCustomWinLineColor_ = on;
  if (auto* lines = LinesManager::Instance()) lines->RefreshLineColors();
}

WinBoxHighlighter* WinBoxes::GetWinBoxHighlighter(int reel, int row) const {
  // The check is against the size of the grid, not of the machine. A cell that the machine lacks
  // is inside the grid but was never filled, so it gives null too.
  bool known = reel >= 0 && reel < kMaxReels && row >= 0 && row < kMaxRows;
  return known ? reelWinBoxes_[reel][row].Get() : nullptr;
}

void WinBoxes::ForEach(const std::function<void(WinBoxHighlighter&)>& work) const {
  for (const auto& reel : reelWinBoxes_) {
    for (WinBoxHighlighter* box : reel) {
      if (box) work(*box);
    }
  }
}

bool WinBoxes::IsWinboxShowing(int reel, int row) const {
  WinBoxHighlighter* box = GetWinBoxHighlighter(reel, row);
  return box && box->IsShowing();
}

// --- showing

void WinBoxes::AddWinBox(const WinBox& box) {
  ReelsManager* reels = ReelsManager::Instance();
  // Only boxes of a line wait for their turn. With a highlightDelay of 0.05, reel 0 shows at once
  // and reel 3 after 0.15 seconds; once the spin is cancelled, all show at once.
  bool inTurn = !box.preHighlight && box.lineNumber > 0 && !(reels && reels->spinCancelled);
  float seconds = inTurn ? highlightDelay * static_cast<float>(box.reel) : 0;
  if (seconds > 0)
    Start(ShowBoxLater(box, seconds));
  else
    ShowBox(box);
}

void WinBoxes::Prehighlight(int reel, int row, Colour colour) {
  // Goes straight to ShowBox, with no delay. The line number stays 0 and the win index -1, so the
  // box is connected to no win.
  ShowBox(
      {.reel = reel, .row = row, .colour = colour, .playFullEffect = false, .preHighlight = true});
}

Routine WinBoxes::ShowBoxLater(WinBox box, float seconds) {
  // The box is taken by value because the caller's may be gone when the wait ends. The symbol is
  // read from the machine only then, in ShowBox.
  co_await Seconds(seconds);
  ShowBox(box);
}

void WinBoxes::ShowBox(const WinBox& box) {
  if (WinBoxHighlighter* shown = GetWinBoxHighlighter(box.reel, box.row)) {
    if (!LinesManager::IsMechanicalWinType(PlayedMachine().spinType)) {
      shown->TweenHighlightColor(box.colour, 0.05f);
    }
    // Lines count from 1 and win indices from 0, hence the two different tests; a box left at the
    // defaults of 0 and -1 passes neither.
    if (box.lineNumber > 0) shown->ConnectLineToWinBox(box.lineNumber);
    if (box.reelWinIndex >= 0) shown->ConnectNonLineToWinBox(box.reelWinIndex, box.cycleWithOthers);
    shown->ActivateTopSymbol(PlayedMachine().GetSymbol(box.reel, box.row).ToText(),
                             {.startEffect = box.playFullEffect,
                              .animationEffect = box.playFullEffect,
                              .preHighlight = box.preHighlight});
    shown->ActivateBoxHighlight(box.playFullEffect, box.preHighlight);
  }
  // Stands outside the check for a box, so the reels darken even where the cell has none.
  if (!box.preHighlight) DarkenReels();
}

void WinBoxes::AddWinBoxLightning(int reel, int row) {
  WinBoxHighlighter* box = GetWinBoxHighlighter(reel, row);
  if (!box) return;
  if (powerUpWinBox_) {
    powerUpWinBox_->SetWorldPosition(box->Owner()->WorldPosition());
    powerUpWinBox_->SetActive(true);
  }
  // There is no ActivateBoxHighlight here, unlike in ShowBox: the power-up's own object, moved to
  // the cell above, takes the place of the frame.
  box->ActivateTopSymbol(PlayedMachine().GetSymbol(reel, row).ToText(), {.animationEffect = false});
  DarkenReels();
}

void WinBoxes::ActivateTopSymbolPreview(int reel, int row, const std::string& symbol) {
  // Shows the caller's symbol, whatever the machine holds in that cell, without a frame and
  // without darkening the reels.
  if (auto* box = GetWinBoxHighlighter(reel, row)) {
    box->ActivateTopSymbol(symbol, {.animationEffect = false});
  }
}

void WinBoxes::SwapTopSprite(int reel, int row, const std::string& symbol) {
  if (auto* box = GetWinBoxHighlighter(reel, row)) box->SetTopSprite(symbol);
}

void WinBoxes::SetTopSymbolAlwaysActive(int reel, int row, bool state) {
  if (auto* box = GetWinBoxHighlighter(reel, row)) box->SetTopSymbolAlwaysActive(state);
}

BoxSymbolFX* WinBoxes::GetSymbolFXDisplay(int reel, int row) const {
  WinBoxHighlighter* box = GetWinBoxHighlighter(reel, row);
  return box ? box->symbolFXDisplay() : nullptr;
}

void WinBoxes::SetBouncePosition(int reel, float y) {
  // The reel indexes the grid directly, so it must lie within kMaxReels.
  for (WinBoxHighlighter* box : reelWinBoxes_[reel]) {
    if (box && box->IsShowing() && !box->locked()) box->SetBouncePosition(y);
  }
}

void WinBoxes::SetFinalPosition(int reel) {
  for (WinBoxHighlighter* box : reelWinBoxes_[reel]) {
    // Takes hidden and locked boxes too, so that a box hidden in the middle of a bounce doesn't
    // keep its offset.
    if (box) box->SetFinalPosition();
  }
}

// --- hiding

void WinBoxes::HideWinBox(int reel, int row, bool finalClear) {
  // This drops the waiting boxes of all cells, not just of this one.
  StopAll();  // boxes that were still to come
  WinBoxHighlighter* box = GetWinBoxHighlighter(reel, row);
  if (!box) return;
  // Read before the box is hidden. A box that wasn't showing must not schedule an Undarken below.
  const bool wasShowing = box->IsShowing();
  box->DisableTopSymbol(finalClear);
  box->Hide();
  box->ResetWinProps();
  if (!wasShowing) return;
  bool isAnyLeft = false;
  ForEach([&](const WinBoxHighlighter& other) { isAnyLeft |= other.IsShowing(); });
  // The delay bridges the gap between two wins: if another box shows within it, DarkenReels
  // cancels the call and the reels don't flicker.
  if (!isAnyLeft) CallLater("Undarken", kUntilNextWin);
}

void WinBoxes::HideAll(bool finalClear) {
  ForEach([&](WinBoxHighlighter& box) { HideWinBox(box.reelPosX, box.reelPosY, finalClear); });
  // Brightens at once instead of after the delay; an Undarken still scheduled by HideWinBox then
  // finds nothing to do.
  Undarken();
}

void WinBoxes::HideAllOnRow(int row, bool finalClear) {
  for (int reel = 0; reel < PlayedMachine().numberOfReels; ++reel)
    HideWinBox(reel, row, finalClear);
}

void WinBoxes::HideAllOnColumn(int reel) {
  for (int row = 0; row < PlayedMachine().numberOfRows; ++row) HideWinBox(reel, row, false);
}

void WinBoxes::HideOnlyCyclingWins(bool finalClear) {
  ForEach([&](WinBoxHighlighter& box) {
    // A box that doesn't take turns stays up, and while it shows, HideWinBox leaves the reels
    // dark.
    if (box.CycleWithOthers()) HideWinBox(box.reelPosX, box.reelPosY, finalClear);
  });
}

void WinBoxes::ShowUnderneithSymbol(bool finalClear) {
  ForEach([&](WinBoxHighlighter& box) {
    if (box.CycleWithOthers()) box.ShowUnderneithSymbol(finalClear);
  });
}

void WinBoxes::ShowSymbol(int reel, int row, bool finalClear) {
  if (auto* box = GetWinBoxHighlighter(reel, row)) box->ShowUnderneithSymbol(finalClear);
}

// --- locks

void WinBoxes::LockSymbol(int reel, int row, bool lockSymbol, bool forceLock, bool dontShowEffect) {
  if (auto* box = GetWinBoxHighlighter(reel, row)) {
    box->LockSymbol(lockSymbol, forceLock, dontShowEffect);
  }
}

void WinBoxes::ClearLocks() {
  SpinType next = PlayedMachine().NextToken();
  if (next != SpinType::RESPIN && next != SpinType::FREESPIN) HideLocks();
}

void WinBoxes::HideLocks() {
  ForEach([](WinBoxHighlighter& box) { box.HideLock(); });
}

void WinBoxes::SynchronizeEffects() {
  ForEach([](WinBoxHighlighter& box) { box.SynchronizeEffect(); });
}

void WinBoxes::PrintLocked() const {
  const MachineFront& machine = PlayedMachine();
  for (int row = 0; row < machine.numberOfRows; ++row) {
    std::string line;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      // Reads the machine's own record of locks, not locked() of the boxes, so the two can be
      // compared. Each line of the log is one row, from left to right.
      line += machine.symbolsLocked.Has(reel, row) ? "true " : "false ";
    }
    Log::Info(line);
  }
}

// --- the rest of the reels

void WinBoxes::TintSymbols(Colour colour, float seconds) {
  ReelsManager* reels = ReelsManager::Instance();
  if (!reels) return;
  for (int reel = 0; reel < PlayedMachine().numberOfReels; ++reel) {
    for (int row = 0; row < PlayedMachine().numberOfRows; ++row) {
      // These are the symbols on the reels themselves; the copies in the boxes keep their colour
      // and so stand out.
      ReelSymbol* symbol = reels->GetSymbolObject(reel, row);
      if (symbol) Tween::Colour(symbol->sprite, colour, seconds);
    }
  }
}

void WinBoxes::DarkenReels() {
  // Must come before the early return: the reels may still be dark from the last win while an
  // Undarken is already on its way.
  CancelCall("Undarken");
  if (darkened_) return;
  darkened_ = true;
  float strength = unhighlightedDarkenStrength();
  // A strength of 0.45 tints the symbols to 0.55 in red, green and blue and leaves them opaque.
  if (cheaperDarken) return TintSymbols({1 - strength, 1 - strength, 1 - strength, 1}, kDarken);
  if (darkenBG_) darkenBG_->Play(false);
}

void WinBoxes::Undarken() {
  // May be reached twice, by HideAll and by the delayed call, so the second time has to do
  // nothing.
  if (!darkened_) return;
  darkened_ = false;
  if (cheaperDarken)
    TintSymbols({}, 0);
  else if (darkenBG_)
    darkenBG_->Play(true);
}

void WinBoxes::ShowDarkener(bool show) {
  // Switches the panel only and leaves darkened_ as it is.
  if (darkenBG_) darkenBG_->SetActive(show);
}

#pragma once
// The boxes around winning symbols, one for each cell of the reels. A box lays a copy of its symbol
// over the reels, which darken while any is shown, and frames it in the colour of its win.
//
//   WinBoxes::Instance()->AddWinBox({.reel = 2, .row = 0, .colour = gold});
//
// Reels count from the left, rows from the top, both from 0.
#include <functional>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Slot.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/engine/machine/Grid.h"
#include "runtime/scene/Signal.h"

class BoxSymbolFX;
class Widget;
class WinBoxHighlighter;

struct WinBox {
  int reel = 0, row = 0;
  int lineNumber = 0;  // from 1; 0 for what is no line
  Colour colour;
  bool playFullEffect = true;
  int reelWinIndex = -1;  // of the win cycler, for what is no line
  bool cycleWithOthers = true;
  bool preHighlight = false;  // while other reels still spin: the reels stay bright
};

// A star on its way from a box to a bar.
struct FlyingStar {
  int reel = 0, row = 0;
  Vec3 target;                  // in the world
  std::string amountText = {};  // shown when it arrives
  Object* receiver = nullptr;   // hears "DestinationReached"
  float flightTime = 0.5f;
  bool useMidPoint = true;
};

struct FlightSlots {
  static inline constinit Slot<void(const FlyingStar& star)> CreateFlyingStarEffect;
  static inline constinit Slot<void(int reel, int row)> FlyExperience;  // to its bar
};

class WinBoxes : public SceneSingleton<WinBoxes> {
 public:
  static void Describe(ClassTable<WinBoxes>& t);

  // --- as the look says (WinBoxFXDefinition)
  bool playWinParticles = false;
  bool showWinBoxes = true, showWinBoxShadow = true, colorWinBoxShadow = true;
  bool tweenHighlightColor = true;
  void SetWinBoxFX(int number);
  int currentAnimatedEffect() const { return currentAnimatedEffect_; }

  // --- as the scene says
  float highlightDelay = 0.05f;       // boxes of a line come reel after reel
  bool showAllWinLinesOnWin = false;  // else lines show only in their turn
  bool cheaperDarken = false;         // tints the symbols instead of laying a shade over them
  bool hideBackgroundSymbolWhenHighlighting = false;
  float unhighlightedDarkenStrength() const;
  bool useCustomWinLineColorFromMachine() const { return useCustomWinLineColor_; }
  void SetUseCustomWinLineColorFromMachine(bool on);

  Routine CreateWinBoxes();  // one in a frame
  Signal<> onCreationComplete;

  // --- boxes
  void AddWinBox(const WinBox& box);
  void Prehighlight(int reel, int row, Colour colour = {});  // as its reel lands
  void HideWinBox(int reel, int row, bool finalClear);
  void HideAll(bool finalClear);  // and brightens the reels
  void HideAllOnRow(int row);
  void HideAllOnColumn(int reel);
  void HideOnlyCyclingWins(bool finalClear);
  bool IsWinboxShowing(int reel, int row) const;
  WinBoxHighlighter* GetWinBoxHighlighter(int reel, int row) const;  // none where there is none

  // --- their symbols
  void ShowUnderneithSymbol(bool finalClear);  // the reels' own, of all boxes that take turns
  void ShowSymbol(int reel, int row, bool finalClear);
  void SwapTopSprite(int reel, int row, const std::string& symbol);
  void SetTopSymbolAlwaysActive(int reel, int row, bool state);
  void ActivateTopSymbolPreview(int reel, int row, const std::string& symbol);
  void AddWinBoxLightning(int reel, int row);  // the box of the power-up
  BoxSymbolFX* GetSymbolFXDisplay(int reel, int row) const;

  // --- a reel that bounces takes its boxes along, but for the locked ones
  void SetBouncePosition(int reel, float y);
  void SetFinalPosition(int reel);

  // --- locks
  void LockSymbol(int reel, int row, bool lockSymbol, bool forceLock, bool dontShowEffect);
  void ClearLocks();  // not while another free spin or respin follows
  void HideLocks();
  void SynchronizeEffects();

  // --- the rest of the reels
  void DarkenReels();
  void Undarken();
  bool darkened() const { return darkened_; }
  void ShowDarkener(bool show);

  void InitSceneSingleton() override;

 private:
  void ForEach(const std::function<void(WinBoxHighlighter&)>& work) const;
  void ShowBox(const WinBox& box);
  Routine ShowBoxLater(WinBox box, float seconds);
  void TintSymbols(Colour colour, float seconds);
  void Shade(float alpha, float seconds);

  Grid<Ref<WinBoxHighlighter>> reelWinBoxes_;
  Ref<Object> winBoxesRoot_, powerUpWinBox_;
  Ref<Widget> darkenBG_;
  bool created_ = false, darkened_ = false, useCustomWinLineColor_ = false;
  int currentAnimatedEffect_ = 0;
  float darkenStrength_ = 0.45f;
};

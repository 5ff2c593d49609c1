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
#include "game/app/singletons/SceneSingleton.h"
#include "game/engine/machine/Grid.h"
#include "runtime/motion/Ease.h"
#include "runtime/motion/Range.h"
#include "runtime/scene/Signal.h"

class BoxSymbolFX;
class FlyToTarget;
class ReelsDarkenerPanel;
class WinBoxHighlighter;
struct WinBoxFXDefinition;

struct WinBox {
  int reel = 0, row = 0;
  int lineNumber = 0;  // from 1; 0 for what is no line
  Colour colour;
  bool playFullEffect = true;
  int reelWinIndex = -1;  // of the win cycler, for what is no line
  bool cycleWithOthers = true;
  bool preHighlight = false;  // while other reels still spin: the reels stay bright
};

// The way of a star, or of something else, from a box to a bar.
struct Flight {
  int reel = 0, row = 0;
  Vec3 target;                  // in the world
  std::string amountText = {};  // shown when it arrives
  Object* receiver = nullptr;   // hears "DestinationReached"
  float flightTime = 0.5f;
  bool useMidPoint = true;
};

class WinBoxes : public SceneSingleton<WinBoxes> {
 public:
  static void Describe(ClassTable<WinBoxes>& t);

  // --- as the look says (WinBoxFXDefinition)
  bool playWinParticles = false;
  bool showWinBoxes = true, showWinBoxShadow = true, colorWinBoxShadow = true;
  bool tweenHighlightColor = true;
  std::string fallbackWinBoxFX = "Party";
  const WinBoxFXDefinition& GetPreferredWinBoxFX() const;  // the machine's, its type's, or that
  void SetWinBoxFX(int number);
  int currentAnimatedEffect() const { return currentAnimatedEffect_; }

  // --- as the scene says
  float highlightDelay = 0.05f;       // boxes of a line come reel after reel
  bool showAllWinLinesOnWin = false;  // else lines show only in their turn
  bool cheaperDarken = false;         // tints the symbols instead of laying a shade over them
  bool hideBackgroundSymbolWhenHighlighting = false;
  float unhighlightedDarkenStrength() const;  // the machine's, if it has one
  void SetUnhighlightedDarkenStrength(float strength) { darkenStrength_ = strength; }
  bool useCustomWinLineColorFromMachine() const { return useCustomWinLineColor_; }
  void SetUseCustomWinLineColorFromMachine(bool on);

  Routine CreateWinBoxes();  // over a few frames
  Signal<> onCreationComplete;

  // --- boxes
  void AddWinBox(const WinBox& box);
  void Prehighlight(int reel, int row, Colour colour = {});  // as its reel lands
  void HideWinBox(int reel, int row, bool finalClear);
  void HideAll(bool finalClear);  // and brightens the reels
  void HideAllOnRow(int row, bool finalClear = false);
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
  void PrintLocked() const;  // into the log, for the staff

  // --- what flies out of them (flights/WinBoxFlights.cpp). On arrival the free spins count anew.
  void CreateFlyingStarEffect(const Flight& flight);
  void CreateFlyingGenericEffect(const std::string& path, const Flight& flight,
                                 Ease ease);  // pops first
  void CreateFlyingPowerUpEffect(int reel, int row, Vec3 target,
                                 Object* receiver);  // like lightning
  void CreateFlyingHarrowgateEffect(int reel, int row, Vec3 target);
  static std::vector<Vec3> CreateLightningPath(Vec3 start, Vec3 end, int min, int max);  // bends
  static std::vector<Vec3> StartAndEndPath(Vec3 start, Vec3 end, std::vector<Vec3> path);
  Object* FlyingStarParentObject();
  Object* FlyingStarMidPoint();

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
  FlyToTarget* MakeFlyer(const std::string& path, int reel, int row, bool tellsFreeSpins);
  std::vector<Vec3> PathOf(const FlyToTarget& flyer, const Flight& flight);
  void FlyPowerUps(int reel, int row, Vec3 target, Object* receiver, Range seconds);
  void UpdateFreeSpinsText();

  std::string flyingStar = "flights/Star", flyingPowerUp = "flights/PowerUp";
  Ref<Object> flyingStarParent, flyingStarMidPoint;  // else those of the free spins' screen
  std::string specialShowAmmount;
  // Of power-ups.
  int powerUpEffectCount = 3, lightningPointsMin = 4, lightningPointsMax = 9;
  bool ignoreTimeScale = false;
  float flyDelay = 0;
  Range flyTime{0.03f, 0.16f};
  Ease easeType = Ease::Linear;

  Grid<Ref<WinBoxHighlighter>> reelWinBoxes_;
  Ref<Object> winBoxesRoot_, powerUpWinBox_;
  Ref<ReelsDarkenerPanel> darkenBG_;
  bool created_ = false, darkened_ = false, useCustomWinLineColor_ = false;
  int currentAnimatedEffect_ = 0;
  float darkenStrength_ = 0.45f;
};

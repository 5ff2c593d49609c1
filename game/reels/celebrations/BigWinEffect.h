#pragma once
// The celebration of the largest wins. A meter fills again and again, and each time the headline
// rises to the next tier of assets/reels/big-win-tiers.json, while the coins are counted. How far
// it climbs depends on what the win is worth in the store. The player may collect at once.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/motion/Curve.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"
#include "runtime/sound/Sound.h"

class Button;
class CountUpLabel;
class Label;
class Panel;
class Particles;
class Sprite;
class Widget;

struct BigWinCrescendoItem {
  static void Describe(ClassTable<BigWinCrescendoItem>& t);
  std::string word, localizationKey;
  float multiplier = 0;  // of the store's smallest package, from which on it is reached
  float animationTime = 5;
  Colour color;
  Decimal creditThreshold;
};

class BigWinEffect : public Component {
 public:
  static void Describe(ClassTable<BigWinEffect>& t);

  static inline Decimal FinalCreditPayout;  // of all big-win windows, set before they are shown

  static bool showCoinStack();  // there are stacks to fall

  float finalResultsDuration = 1.5f;
  Curve crescendoTimePerLevelCurve;

  void Skip();
  int finalIndex() const { return finalIndex_; }  // one more than the tier reached

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  int ReachedTier() const;
  Routine Climb();
  Routine FadeAway(float delay, float seconds);
  void FillEnded(int tier);
  void ShowTier(int tier);
  void ShowColour(Colour colour);
  void CountUpFinished();
  void HideSkipButton();
  void Fill(float from, float to, float seconds);

  // Its parts.
  Ref<Panel> panel_;
  Ref<CountUpLabel> coinLabel_;
  Ref<Label> textLabel_, glowLabel_;
  Ref<Object> textGroup_, coinSourceGlow_;
  Ref<Sprite> sliderFill_, fullMeterGlow_, rays_, amountFlash_;
  Ref<Button> skipButton_;
  Ref<Particles> coinParticles_, fillBarParticles_, confetti_;
  std::vector<Ref<Particles>> particles_;  // a burst for each tier, in its colour
  std::vector<Ref<Widget>> widgets_;       // lit in its colour

  std::vector<BigWinCrescendoItem> crescendoDataList_;
  int finalIndex_ = 0;
  float headlineScale_ = 1;  // it grows with each tier
  float headlineWidth_ = 0;  // at most
  Decimal lastBigWinValue_;
  bool skipping_ = false, counting_ = false;
  SoundHandle countUpSound_;
  RoutineHandle climbing_;
  Tween filling_;
  Vec3 originalTextGroupScale_, originalTextGroupPosition_;
};

// What the same spin would have paid at the highest bet.
class BigWinMaxBetUI : public Component {
 public:
  static void Describe(ClassTable<BigWinMaxBetUI>& t);
  Ref<Label> amountLabel;
  void SetLabel(const std::string& text);
  void SetLabel(const Decimal& amount);
  void OnEnabled() override;
};

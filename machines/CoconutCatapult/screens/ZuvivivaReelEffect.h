#pragma once
// The covers of Coconut Catapult's reels: foliage, a lock, and marks for the coconuts that open it.
// Every reel has one; all but the last two roll up when the machine opens.
//
//   covers->SetState(machine.cannonSets);
#include <vector>

#include "game/reels/effects/ReelFXType.h"
#include "runtime/motion/Curve.h"

class Panel;
class Particles;
class Tweener;

// Rows of three coconuts, each with a check mark.
class ZuvivivaMarkGroup : public Component {
 public:
  static void Describe(ClassTable<ZuvivivaMarkGroup>& t);
  std::vector<Ref<Tweener>> tweenColors, checkMarks;

  void SetState(int rowsWon);
};

// Stands at the top of its reel, which is the middle of its cut-out.
class ZuvivivaReelEffect : public Component {
 public:
  static void Describe(ClassTable<ZuvivivaReelEffect>& t);

  Ref<Panel> targetPanel;
  Curve easeType = Ease::Linear;
  float duration = 1;
  Ref<Object> lockedUI, unlockUI, lockSprite;
  Ref<Tweener> unlockTweenPos, markGroupPanelAlpha;
  Ref<ZuvivivaMarkGroup> markGroup3, markGroup6;
  std::vector<Ref<Particles>> particles;
  Ref<Tweener> bottomParticleTween;  // takes falling leaves up with the cover's edge
  Ref<Object> scaleRoot, foliageParent;
  float scale = 1;   // of what is drawn below it
  Ref<Object> veil;  // over a reel that has opened and not spun yet: its symbols didn't play
  bool isRevealed = false;

  void SetUp(int index);
  void ShowFullSymbol();
  void AnimatedReveal();
  bool IsOpening() const { return opening_.IsRunning(); }
  void ShowLock();
  void HideLock();
  void SetCheckMarks(int count);
  void PlayBrushFoliage(bool forward);

  void OnCreated() override;

 private:
  Routine Open();
  void PlayParticles(float delay);
  void OnUpdateAnimate(float rolledUp);

  std::vector<Ref<Tweener>> foliageTweens;
  Vec2 expandingFullBodyScale;
  RoutineHandle opening_;
};

class ReelFXTypeZuvivivaReel : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeZuvivivaReel>& t);
  Ref<ZuvivivaReelEffect> zuvivivaReelEffect;
};

class ZuvivivaReelEffectHandler : public Component {
 public:
  static void Describe(ClassTable<ZuvivivaReelEffectHandler>& t);
  static constexpr const char* kEffect = "ZuvivivaReelEffect (ReelFX)";
  std::vector<Ref<ZuvivivaReelEffect>> zuvivivaReels;

  void SetState(int state);  // the machine's cannonSets
  int State() const { return prevState; }
  // The cover that this state opens; none for the first two.
  ZuvivivaReelEffect* OpenedBy(int state) const;

  void OnCreated() override;

 private:
  void OnReelsInitialized();
  void ApplyState(ZuvivivaReelEffect& cover, int state);

  int prevState = -1;
};

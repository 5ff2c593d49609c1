#pragma once
// For luck: while the reels spin, a tap on them sparkles, and a finger that stays or moves draws
// light. Each counts as a luck tap; the spin is none the better for it.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Particles;

class InteractiveSpinEffects : public Component {
 public:
  static void Describe(ClassTable<InteractiveSpinEffects>& t);
  static int TotalTapsThisSession();  // and counts from 0 again

  std::string dragTemplate = "reelfx/parts/LuckDrag", tapTemplate = "reelfx/parts/LuckTap";
  float touchTapTime = 0.4f;  // held longer, it is a drag

  bool IsPointInViewport(Vec2 pixel) const;
  void ToggleRandomTapsTest();  // for the staff

  void OnStart() override;
  void OnFrame() override;

 private:
  enum class Touch { None, Tapping, Dragging };

  Object* FindViewportMarker(const char* tag);
  Vec2 ToWorld(Vec2 pixel) const;
  void OnHeld(Vec2 pixel);
  void OnClickReleased();
  void TapAt(Vec3 world);
  void TestRandomTap();

  static inline int totalTapsThisSession = 0;
  Ref<Object> topLeft, bottomRight;
  Ref<Particles> dragInstance, tapInstance;
  Touch touch_ = Touch::None;
  float touchDuration = 0;
  Vec2 lastMousePosition;
  bool testingRandomTaps = false;
};

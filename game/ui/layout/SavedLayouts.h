#pragma once
// An object may have two states, one for a window that is wider than high and one for the other
// kind. The manager watches the window; every saved layout that is shown follows it.
//
//   <UISavedLayoutTransform landscape="600 0" portrait="0 -700 | 0 | 1.5"/>
#include "core/Enum.h"
#include "game/app/singletons/SceneSingleton.h"
#include "runtime/scene/Signal.h"

NAMED_ENUM(UISavedLayoutType, Landscape, Portrait)

class UISavedLayoutsManager : public SceneSingleton<UISavedLayoutsManager> {
 public:
  static void Describe(ClassTable<UISavedLayoutsManager>& t);
  static inline UISavedLayoutType currentLayoutType = UISavedLayoutType::Landscape;
  static inline Signal<> OnLayoutChanged;  // at every change of the window's size
  Signal<> OnLayoutChangedAction;          // after it

  void CheckAspect();
  void ApplyAspect();
  void RaiseOnLayoutChanged();
  void ToggleLayouts();
  void SetLayout(UISavedLayoutType type);  // until the window changes

  void InitSceneSingleton() override;
  void OnStart() override { CheckAspect(); }
  void OnFrame() override { CheckAspect(); }
  void OnDestroyed() override;

 private:
  Vec2 lastScreenSize_;
};

class UISavedLayout : public Component {
 public:
  static void Describe(ClassTable<UISavedLayout>& t);
  virtual void Reposition(UISavedLayoutType) {}
  void OnLayoutChanged() { Reposition(UISavedLayoutsManager::currentLayoutType); }

  void OnEnabled() override;
  void OnStart() override;
  void OnDisabled() override { UISavedLayoutsManager::OnLayoutChanged.Remove(this); }
};

// Sets how many units the UIRoot beside it is high.
class UISavedLayoutUIRoot : public UISavedLayout {
 public:
  static void Describe(ClassTable<UISavedLayoutUIRoot>& t);
  Vec2 baseAspectRatio{3, 2};
  int landscapeBaseHeight = 480, portraitBaseHeight = 480;
  bool scaleToFitAspect = true;  // a squarer window gets more units, to keep its width

  void AdjustSize(float percentage);  // 0.1 makes room for a tenth more; 0 takes it back
  void Reposition(UISavedLayoutType type) override;
  void OnCreated() override { landscapeInitialHeight = landscapeBaseHeight; }
  void OnEnabled() override;

 private:
  void adjustAspect();
  void SetHeight(float units);
  int landscapeInitialHeight = 0;
};

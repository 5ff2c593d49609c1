#pragma once
// Makes room for the advert at the top of the screen. The machine screen does so as a whole; this
// is for what stands outside its root.
//   <UIReactToBanner currentMode="ScaleDown" scalingFactor="0.1" RunOnStart="true"/>
#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

NAMED_ENUM(BannerReaction, None, UIRoot, AnchoredUI, YOffset, ScaleDown, XOffset, CanvasScaler,
           CanvasOffsetTop)

class UIReactToBanner : public Component {
 public:
  static void Describe(ClassTable<UIReactToBanner>& t);
  using ComponentMode = BannerReaction;

  ComponentMode currentMode = ComponentMode::None;
  Vec2 offset;  // AnchoredUI: the relative offset of the object's UIAnchor
  // YOffset: of the window's width and of 1024 units. CanvasOffsetTop: of the widget's height.
  float xOffsetPercentage = 0, yOffsetPercentage = 0;
  float scalingFactor = 0.15f;  // by how much the object shrinks, or the root's units grow
  bool RunOnStart = false;      // else a second later

  void SetMode(ComponentMode mode) { currentMode = mode; }  // from the next change on
  void Initialize();
  void OnBannerChangedState(bool shown);
  void OnCreated() override;

 private:
  bool initialized = false;
  float initialScale = 1, initialHeight = 0;
  Vec2 initialLocalPosition, initialAnchorOffset;
};

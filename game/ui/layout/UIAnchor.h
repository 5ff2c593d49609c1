#pragma once
// Keeps its object at a side of a panel, a widget, a plain object or, without any, the screen. Pin
// does the everyday job; this one also has offsets in parts of the container, limits, and rests
// while a clip moves the object.
//   <UIAnchor side="Top" widgetContainer="#Bar" relativeOffset="0 0.1"/>
#include <optional>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Signal.h"
#include "runtime/widgets/Pin.h"

class UIRoot;

class UIAnchor : public Component {
 public:
  static void Describe(ClassTable<UIAnchor>& t);

  Side side = Side::Centre;
  // The first that is set counts.
  Ref<Panel> panelContainer;
  Ref<Widget> widgetContainer;
  Ref<Object> transformObject;  // a box as large as its scale, hanging from its place
  Ref<Camera> uiCamera;         // the one that sees the object, unless told otherwise
  bool ForceParentCamera = false;

  Vec2 relativeOffset;  // in parts of the container
  Vec2 pixelOffset;     // moves a clipping panel's, widget's or object's box too: it counts twice
  bool pixelPerfect = false;
  bool runOnce = false;  // shortly after it is shown, and when the root's scale changes
  bool lockZ = false;
  bool limited = false;  // its local place stays between these
  Vec2 minimum{-1920, -1080}, maximum{1920, 1080};
  Signal<> onAnchor;

  void Anchor();
  void UpdateLockZ();
  void InactiveInitialize();  // for an object that has not been active yet

  // What others need that stand at a side of the screen. Pixels count from its lower left here.
  static Rect PixelsOf(const Camera* camera);
  static Vec2 WorldAtPixel(const Camera* camera, Vec2 pixel);
  static Vec2 WholeUnits(Vec2 at);  // halves go to the even one
  static bool IsMovedByClip(const Object* object);

  void OnCreated() override { FindRoot(); }
  void OnEnabled() override { CallLater("Anchor", 0.3f); }
  void OnStart() override;
  void OnFrame() override;

 private:
  struct Container {
    Rect box;
    const Object* space;  // none: the world
  };
  std::optional<Container> FindContainer() const;
  Vec2 PointIn(const Rect& box) const;
  Vec2 WorldPoint() const;
  void FindRoot();

  Ref<UIRoot> root_;
  bool wasLockZ_ = false;
  float lockedZPosition_ = 0;
};

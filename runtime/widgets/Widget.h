#pragma once
// Everything that is seen or touched: a coloured rectangle in its object's local space, drawn in
// order of its panel, its depth and its place in the tree.
//
// Two habits live side by side. A widget of `size` 1 takes its size from its object's scale, so
// that code and tweens size it by scaling. Elsewhere `size` is in units of the screen, the scale
// stays 1, and 0 means the natural size of what is shown.
#include "runtime/math/Geometry.h"
#include "runtime/scene/Component.h"

class Canvas;

class Widget : public Component {
 public:
  static void Describe(ClassTable<Widget>& t);

  int depth = 0;
  Colour colour;
  Vec2 size;
  Vec2 pivot{0.5f, 0.5f};  // the point of the rectangle that lies on the object's place

  float Alpha() const { return colour.a; }
  void SetAlpha(float alpha) { colour.a = alpha; }

  virtual void Draw(Canvas& /*canvas*/) {}
  virtual Vec2 NaturalSize() { return {}; }
  virtual bool CatchesPointer() const { return false; }

  Widget* AsWidget() final { return this; }
  virtual Vec2 Size();  // with 0 replaced by the natural size
  virtual Rect Area();  // in local space
  bool Covers(Vec2 world);
  bool IsSizedByScale() const { return size == Vec2{1, 1}; }

  // The rectangle that the visible widgets of an object and of all below it fill, in the space of
  // another one, or in the world. What a panel cuts away doesn't count.
  static Rect Bounds(const Object* object, const Object* space = nullptr);

 protected:
  // The same rectangle measured in units of the screen, whichever habit sizes it.
  struct Frame {
    Affine place;
    Rect area;
  };
  Frame InUnits();
};

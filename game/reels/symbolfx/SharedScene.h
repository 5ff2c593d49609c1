#pragma once
// A small scene that moves once and shows in many places. It is never seen where it stands; each
// view draws its widgets anew, sharp at any size.
//
//   <Object name="Dance"><SharedScene size="200 200"/> ... </Object>
//   <Object name="Cell"><SharedSceneView scene="#Dance" size="220 220"/></Object>
#include "runtime/widgets/Widget.h"

class SharedScene : public Component {
 public:
  static void Describe(ClassTable<SharedScene>& t);

  Vec2 size{200, 200};  // the part of it that fills a view; what reaches beyond is not cut off

  void OnCreated() override;
  // Its middle lies at the origin of `place`. Objects on the layer "Additive" are a picture of
  // their own, which a view may lay below or above the rest.
  void Draw(Canvas& canvas, const Affine& place, bool additive);
};

class SharedSceneView : public Widget {
 public:
  static void Describe(ClassTable<SharedSceneView>& t);

  Ref<SharedScene> scene;
  bool additive = false;

  Vec2 NaturalSize() override { return scene ? scene->size : Vec2(); }
  void Draw(Canvas& canvas) override;
};

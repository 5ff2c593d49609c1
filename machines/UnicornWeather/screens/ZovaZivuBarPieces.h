#pragma once
// Unicorn Weather. Pieces of the bar of five stars.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

// Marks where the bar sits, and takes no taps.
class ZovaZivuBarTransformMount : public Component {
 public:
  void OnCreated() override;
};

// One star.
class ZovaZivuFilledSprite : public Component {
 public:
  static void Describe(ClassTable<ZovaZivuFilledSprite>& t);
  Ref<Object> wildActivate, flyToPoint;

  void GoWild() { wildActivate->SetActive(true); }
  void HideWild();  // and the star with it
};

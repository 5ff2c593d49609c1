#pragma once
// The shade over the reels from which winning symbols stand out, and a deeper one for respins that
// follow each other. Each is a tween from dark to clear.
#include "core/ClassTableFwd.h"
#include "game/engine/machine/SpinResult.h"
#include "runtime/scene/Component.h"

class TweenAlpha;

class ReelsDarkenerPanel : public Component {
 public:
  static void Describe(ClassTable<ReelsDarkenerPanel>& t);

  void Play(bool forward);  // backward darkens
  void OnCreated() override;

 private:
  void OnSlotsEngine_SpinStarted();
  void OnSlotsEngine_SpinEnded();

  Ref<TweenAlpha> gridTa, wholeTa;
  SpinType lastSpinType = SpinType::NONE;
};

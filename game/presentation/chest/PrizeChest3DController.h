#pragma once
// The chest itself: it drops in, waits for its tap, opens, and after a while closes and takes the
// picker with it.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class ChestPickerUI;
class Label;
class Layout;
class Particles;
class StateMachine;

// A prize in it. The object is put in its place at once; what is seen trails behind.
class ChestPickTreasure : public Component {
 public:
  static void Describe(ClassTable<ChestPickTreasure>& t);
  Ref<Label> label;
  Ref<Object> lag;

  void SetLabel(const std::string& text);
  void SetPosition(Vec2 position);  // without trailing
  void OnLateFrame() override;

 private:
  Vec2 shown_;
};

class PrizeChest3DController : public Component {
 public:
  static void Describe(ClassTable<PrizeChest3DController>& t);

  Ref<StateMachine> animator;           // has the flag "Open"
  Ref<StateMachine> lightRaysAnimator;  // hears "OutwardsFadeOut"
  Ref<Particles> openParticles;
  Ref<Object> tapToOpenPanel;
  Ref<Layout> contentsGrid;
  std::vector<Ref<ChestPickTreasure>> treasures;
  float lightRaysShowDelay = 0.2f, disappearTime = 3.5f;
  Ref<ChestPickerUI> chestPickerUI;

  void Open();
  void OnEnabled() override;
  void OnDisabled() override { CancelCalls(); }

 private:
  void ShowLightRays();
  void PlayParticles();
  void FadeOutBackground();
  void HideChest();
  void DisableSelf() { Start(Leave()); }
  Routine Leave();

  bool isOpen_ = false;
};

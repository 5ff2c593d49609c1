#pragma once
// The window that announces free spins and waits for the player to start them.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class TapArea;
class TweenAlpha;

class FreeSpinStartBar : public Component {
 public:
  static void Describe(ClassTable<FreeSpinStartBar>& t);

  Ref<Label> spinsStartLabel;
  Ref<TapArea> buttonCollider;               // of the start button
  std::vector<Ref<TweenAlpha>> tweenAlphas;  // from hidden to shown

  void SetSpinsStartLabel(const std::string& text);
  void CloseAnimation();  // the player has started
  void ShutOff() { SetActive(false); }
  void OnEnabled() override;
  void OnDisabled() override { CancelCall("ShutOff"); }
};

// On the start button.
class FreeSpinSpinEmButton : public Component {
 public:
  static void Describe(ClassTable<FreeSpinSpinEmButton>& t);
  void OnClick();
};

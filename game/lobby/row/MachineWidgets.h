#pragma once
// What the display of a machine in the lobby is made of.
#include <string>

#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "runtime/math/Geometry.h"

// A picture that bears the machine's name; "*" in `pattern` stands for it. Without one it hides.
class MachineSprite : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineSprite>& t);
  std::string pattern = "lobby/*";
  Colour LOCKED_TINT{0.5f, 0.5f, 0.5f, 1};
  void onUpdate(MachineButtonState state) override;
};

class MachineTitle : public MachineDisplay {
 public:
  void onUpdate(MachineButtonState state) override;
};

// The level that unlocks the machine.
class MachineLevelLocked : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineLevelLocked>& t);
  std::string text = "{0}";
  bool vip = false;
  void onUpdate(MachineButtonState state) override;
};

// Slides out when a locked machine is tapped, and says what it takes.
class MachinePopOutBanner : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachinePopOutBanner>& t);
  Ref<Object> ui_root;
  float timeToHideBanner = 3.5f;
  void onUpdate(MachineButtonState state) override;
  void OnLockedClicked();
  void Hide();
};

// Counts down to the machine's release.
class MachineComingSoonDisplay : public MachineDisplay {
 public:
  void OnFrame() override;
};

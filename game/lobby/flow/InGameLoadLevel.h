#pragma once
// Switches from one machine to another without the lobby between.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Slot.h"
#include "runtime/scene/Component.h"

class Sprite;

class InGameLoadLevel : public Component {
 public:
  static void Describe(ClassTable<InGameLoadLevel>& t);

  // While the reels turn it only stops them (or autospin): the player taps again. Free spins and
  // respins are never left.
  static void LoadNewMachineFromMachine(const std::string& levelName);

  std::string levelNombre;
  Ref<Sprite> decal;     // the machine's logo
  Ref<Object> VipLabel;  // shown while the VIP level is too low

  void SetLevel(const std::string& level);
  bool isUnlockedVipMachine() const;
  void PlaySelectedMachine() { LoadNewMachineFromMachine(levelNombre); }
  void OnClick();
};

// What it asks of the reels.
struct MachineSwitchSlots {
  static inline constinit Slot<bool()> StopReels;  // true when they were turning
};

#pragma once
// Opens the machine that a link names, once every window that waits has had its turn.
#include <string>

#include "core/Slot.h"
#include "runtime/scene/Component.h"

class ShowSceneManager {
 public:
  static constexpr const char* TEMPORARY_UNLOCKED_SCENES = "promo_unlocked_scenes";
  static constexpr int UNLOCK_VALID_TIME = 86400;  // minutes

  // True when that is settled, even by a no; false: ask again later.
  static bool ShowScene(const std::string& scene);
  static void ShowSceneWithUI(const std::string& scene);

  // Whether a promotion has opened the machine; one that is over is forgotten.
  static bool IsTemporaryUnlockScene(const std::string& sceneName);

  // The tournaments want to be ready before a machine opens; false when they can't be.
  static inline constinit Slot<bool()> TryForceIntialization{[] { return true; }};
};

// Stands in the queue for that machine.
class ShowSceneTrigger : public Component {
 public:
  void Setup(const std::string& machine) { machineName = machine; }
  void ShowMachine();
  void OnEnabled() override;

 private:
  std::string machineName;
};

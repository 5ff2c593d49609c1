#pragma once
// The one way to another scene.
#include <string>
#include <string_view>

#include "core/Slot.h"

class TMRWrapper {
 public:
  // A scene that the game doesn't have becomes a machine, for names like "X_Game", or the lobby.
  static void LoadLevel(std::string_view scene);
  // On the way out of a machine, before the next load.
  static void QuitLevel(const std::string& scene);
  // Ends the visit, if the player is in a machine, in mid-spin too. Every way out leads through it.
  static void LeaveMachine();
  static std::string Resolve(std::string_view scene);

 private:
  static void ExecuteBeforeLevelLoad(const std::string& scene);
  static void ExecuteAfterLevelLoad(const std::string& scene);  // right after it was asked for
};

// What a change of scene asks of the floors above.
struct SceneSlots {
  static inline constinit SlotList<void()> TransitionStarted;
  static inline constinit SlotList<void()> CloseWindows;  // the open ones and those that wait
  static inline constinit Slot<void()> CancelAutoSpin;
};

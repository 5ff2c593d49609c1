#pragma once
// The one way to another scene.
#include <string>
#include <string_view>

class TMRWrapper {
 public:
  // A scene that the game doesn't have becomes a machine, for names like "X_Game", or the lobby.
  static void LoadLevel(std::string_view scene);
  // On the way out of a machine, before the next load.
  static void QuitLevel(const std::string& scene);
  static std::string Resolve(std::string_view scene);
};

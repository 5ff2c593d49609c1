#pragma once
// What the server may have the game do by name, and nothing else:
//   {"cmd": "Localization", "mtd": "SetCurrentLanguage", "prms": ["en"]}
#include <string>
#include <string_view>

#include "core/Json.h"

class ServerCommands {
 public:
  using Command = void (*)(const Json& parameters);
  static void Add(std::string name, Command command);  // "Class.Method"
  static void Run(std::string_view text);              // one that is unknown or fails is logged
};

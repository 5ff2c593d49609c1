#pragma once
// What is left of a prompt to recommend the game. It never shows, but keeps its counters.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "game/ui/windows/ConnectionlessPopupSingleton.h"

class RatingsFlow : public ConnectionlessPopupSingleton<RatingsFlow> {
 public:
  static void Describe(ClassTable<RatingsFlow>& t);
  std::string s = "(Debug Devices Only)\nRatingsFlow: Google +1";  // for the staff's overlay

  static bool CanShowPlusOnePrompt() { return false; }
  static void PromptPlusOne();
  static bool HasPlusOned();
  static void SetHasPlusOned(bool has);
  static DateTime LastPromptedPlusOne();
  static void SetLastPromptedPlusOne(DateTime utc);
  static int TimesCanceledPlusOne();
  static void SetTimesCanceledPlusOne(int times);

  void ClickedGooglePlusOne(const std::string& message);
  void CanceledGooglePlusOne(const std::string& message);
  void OnEnabled() override { SetActive(false); }
};

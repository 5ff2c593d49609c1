#pragma once
// The dialog over the start of the game, whose taps are paid out once the lobby is up.
#include <string>

class LoadingDialogPlugin {
 public:
  static void ShowOnlyLoadAnim();  // the turning coin stays, and can still be tapped
  static void HideTapItemView();
  static void HideHelpView();
  static void HideImageView();
  static void HideView();
  static void RemoveView();

  static std::string getTaps();
  static bool isLocked();
};

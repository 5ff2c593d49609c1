#pragma once
// Explains FREE TIME, says how far the next one is, or sums one up: whichever is due when it
// opens.
#include <string>

#include "game/app/time/FrameSkipper.h"

class Label;

class FreeTimeBonusPopup : public FrameSkipper {
 public:
  static void Describe(ClassTable<FreeTimeBonusPopup>& t);
  static void Show(int priority = 128);
  static std::string GetRetriggerTimeRemaining();  // "39:41", "01:05:09"

  void OnCollectButtonClicked();
  void OnEnabled() override;
  void UpdateLogic() override;

 private:
  void OnCloseButtonClicked();
  void ShowRetrigger();

  Ref<Object> readyGroup, lockedGroup, collectGroup;
  Ref<Label> descText_ready, spinsRemainingText, timeRemainingText, descText_locked;
  Ref<Label> prizeAmountText, collectDescriptionText;
};

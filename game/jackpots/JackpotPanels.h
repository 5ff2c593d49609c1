#pragma once
// Panels on which the shared pools are seen to grow. Their templates lie in templates/jackpots; a
// machine with a top bar of its own puts base="jackpots/Interactive" into that.
#include <string>
#include <vector>

#include "core/DateTime.h"
#include "game/app/time/FrameSkipper.h"
#include "game/engine/machine/JackpotPool.h"

class Label;
class LightEffects;
class Sprite;

// One pool. It appears once the pools are known.
class UIJackpot : public FrameSkipper {
 public:
  static void Describe(ClassTable<UIJackpot>& t);
  static void ShowAll(bool state);  // of the scene, at once

  JackpotTier tier = JackpotTier::Standard;
  Ref<Label> jackpotLabel;
  float showDelay = 1.5f;
  bool isTransitionElement = false;     // starts over whenever it is enabled
  bool selfInitForCurrentLevel = true;  // else its owner calls Init

  virtual void Init();
  void Show(bool state, float delay);
  void ResetTotal() { UpdateLogic(); }
  void forcedUIUpdate();

  void UpdateLogic() override;
  void OnCreated() override;
  void OnEnabled() override;

 protected:
  virtual std::string GetTotalFromTier() const;
  bool initialized_ = false;

 private:
  void TryInit();

  Vec3 originalScale_;
  bool shown_ = false, firstAttempt_ = true;
};

// Standard, Mega and Epic in turn.
class UIJackpotTierDisplay : public UIJackpot {
 public:
  static void Describe(ClassTable<UIJackpotTierDisplay>& t);

  Ref<LightEffects> lightEffects;
  Ref<Sprite> headerSprite;
  std::vector<Ref<Object>> objectTiers;  // the one of the tier is on
  float changeInterval = 8;

  void UpdateLogic() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void SwitchJackpotTier();
  void SwitchSpriteTier();

  DateTime lastChangedTimestamp_;
};

// Above the reels: it also says whether this bet can win.
class UIJackpotInteractive : public UIJackpotTierDisplay {
 public:
  static void Describe(ClassTable<UIJackpotInteractive>& t);

  Ref<Object> redXGraphic, raiseBetTooltip;
  Ref<Object> targetToDisable;  // during free spins

  void OnCreated() override;
  void OnStart() override;
  void OnFreeSpinsStart();

 private:
  void CheckAvailability();
  void OnGameSceneVisible();
  void PromptUnasked();
  void OnFreeSpinsEnd();
  void OpenBetPrompt();
  void OpenLevels();
  void JackpotInfoOnClick();
};

#pragma once
// Some levels bring their coins wrapped up.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Label;
class ToggleStatusBarAlpha;

// The unwrapping. It holds the reels, and pays when it closes.
class SecretGiftAnimation : public Component {
 public:
  static void Describe(ClassTable<SecretGiftAnimation>& t);
  void UpdateSecretGift(const Decimal& amount, int level);

  Ref<Label> giftLabel;
  Ref<Object> wrapped, unwrapped;
  std::string offset = "  ";
  float timeLimit = 8;  // should its template never close it

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Unwrap();
  void OnBackKey();
  Routine CloseInTime();

  Decimal secretGiftAmount;
  int level_ = 0;
};

// Beside the level bar: the level of the next secret gift or perk, whichever comes first.
class SecretGiftIndicator : public Component {
 public:
  static void Describe(ClassTable<SecretGiftIndicator>& t);
  void UpdateLevelCounter();
  void ToggleLevelLabel(bool show);

  Ref<Label> levelCounterLabel;
  Ref<Object> SecretGiftLevelDisplay, BonusPerkLevelDisplay;
  Ref<ToggleStatusBarAlpha> toggle;

  void OnCreated() override;
  void OnEnabled() override { UpdateLevelCounter(); }
};

#pragma once
// The vault's window. A tap on its button opens the door, and only then is the store asked.
#include <string>
#include <vector>

#include "game/app/time/FrameSkipper.h"
#include "game/ui/effects/Effect3DInstiator.h"
#include "runtime/sound/Sound.h"

class Button;
class Label;
class Panel;

// On the vault itself (templates/vault/Vault): the sounds that its clip calls for.
class TheVault3DAnimatorEvents : public Component {
 public:
  static void Describe(ClassTable<TheVault3DAnimatorEvents>& t);

  void PlayLockTurningLoop() { Loop(lockTurningLoopAS, lockTurningLoop); }
  void StopLockTurningLoop() { lockTurningLoopAS.Stop(); }
  void PlayCoinsLoop() { Loop(coinsLoopAS, coinsLoop); }
  void StopCoinsLoop() { coinsLoopAS.Stop(); }
  void PlayLockUnlock();
  void StopAllSounds();

  std::string lockTurningLoop, lockUnlock, coinsLoop;

  void OnDisabled() override { StopAllSounds(); }

 private:
  static void Loop(SoundHandle& playing, const std::string& sound);
  SoundHandle lockTurningLoopAS, coinsLoopAS;
};

// Stages the vault in the window, and clears the window's words away while it opens.
class TheVault3DUIHelper : public Effect3DInstiator {
 public:
  static void Describe(ClassTable<TheVault3DUIHelper>& t);

  bool isPurchasing() const { return isPurchasing_; }
  void OpenVault();
  void StartFadeToWhite() { fadeToWhite->SetActive(true); }
  void OnPurchaseHappening();

  Ref<Object> viewport, fadeToWhite;
  Ref<Panel> foregroundPanel;
  std::vector<Ref<Button>> buttons;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  const char* overlayName() const override { return "TheVault3D"; }
  void OnInstantiatedEffect3D() override;
  void SetButtonState(bool usable);

  bool isPurchasing_ = false;
};

class TheVaultWindow : public FrameSkipper {
 public:
  static void Describe(ClassTable<TheVaultWindow>& t);

  void UpdateVaultWindow();
  void PurchaseVault();

  Ref<Label> amountVaultLabel, openVaultPriceLabel, resetLabel, daysRemainingLabel,
      vaultBadgePriceLabel;
  Ref<Object> resetTimerGroup, valueBadgeGroup, percentBonusPerkGroup;
  float animationTime = 7;

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void UpdateLogic() override;

 private:
  Routine OpenAndBuy();
  bool hidesBanner_ = false;
};

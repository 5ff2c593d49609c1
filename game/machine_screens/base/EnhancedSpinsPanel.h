#pragma once
// Offers the enhanced spins of a machine that sells them (game/machines/locks/EnhancedSpins.h),
// begins to play them on autospin, and counts them. On any other machine it hides. A machine's own
// is built on the template "pools/EnhancedSpins" and named in its AdditionalMachineUI.
#include <string>
#include <vector>

#include "game/presentation/screens/BaseMachineAnimationEffects.h"

class Button;
class Label;
class SellsEnhancedSpins;

class EnhancedSpinsPanel : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<EnhancedSpinsPanel>& t);

  Ref<Button> activateBtn;
  Ref<Label> btnText, contentCoinsLabel, contentSpinRemainslabel;
  Ref<Object> contentCoins, contentSpinRemains;
  Ref<Object> coinGo;                 // restarted by a purchase
  std::vector<Ref<Object>> flyIcons;  // one a reel; they fly from it to their parent
  std::string activateSound;          // of the machine's set

  void Purchase();

  void Init() override;
  void OnFrame() override;
  void OnBetSelectionChange(const Notification&) override { UpdateStatus(); }
  void OnSpinStarted(const Notification&) override;
  void OnSpinEnded(const Notification&) override;
  void OnAutoSpinEnd(const Notification&) override { NoteStop(); }

 private:
  bool CanBuy() const;
  bool CanPlayNext() const;
  void NoteStop();
  void UpdateStatus();
  void FlyIcons();
  Routine Resume();
  Routine AutoSpinAfter(float seconds);

  SellsEnhancedSpins* seller_ = nullptr;  // the played machine, which outlives its screen
  bool startedAutoSpin_ = false;          // and so stops it after the last
  bool inEnhancedSpin_ = false;
};

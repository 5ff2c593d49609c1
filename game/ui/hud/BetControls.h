#pragma once
// The bet on a machine's bar, between its minus and plus. It shows what a spin costs; the bet
// itself belongs to the spin controller, the ladder to the economy.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class Tweener;

class BetControls : public Component {
 public:
  static void Describe(ClassTable<BetControls>& t);
  static BetControls* Instance();  // of the scene; none where it has none

  Ref<Tweener> betHighlight1, betHighlight2;  // played whenever the shown bet changes
  Ref<Object> betChangedPanelActivate;        // a tip, shown when the player changes the bet
  Ref<Label> betPopupLabel;
  Ref<Label> betUnlitLabel;  // the dark digits behind it, on classic machines
  Ref<Button> buttonMinus, buttonPlus;
  Ref<Button> buttonMax;              // its work is the screen's
  bool displayMultipliedBets = true;  // the price of a spin, not the bet on a line
  bool soundsEnabled = false;

  void SetText();  // shows the current bet
  void SetLabelText(const std::string& bet);
  void SetUnlitText();
  void UpdateBetPopupChoices(bool selectMin = true);  // the ladder has changed
  std::vector<std::string> MakeBetList() const;

  void BetPlusButton();  // also stop autospin
  void BetMinusButton();
  void OnBetSelectionChange(const std::string& selected);  // by this control
  void EnableSounds();
  void PlayBetChangedEffect();
  void PlayBetChangedSound(bool betRaised);

  void OnBetButtonLock() { LockButtons(true); }
  void OnBetButtonUnlock() { LockButtons(false); }
  void OnCreated() override;
  void OnEnabled() override;

 private:
  Routine Initialize();
  Decimal ShownBet() const;
  void LockButtons(bool locked);
  void RefreshButtons();  // there is no way beyond the ends of the ladder

  bool initialized = false;  // before that, changes are silent
  bool locked_ = false;
  Decimal lastBet;
};

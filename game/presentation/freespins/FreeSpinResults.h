#pragma once
// What free spins have won. The player takes it with Continue, or plays the same free spins once
// more in its stead while a sale allows that.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"
#include "runtime/sound/Sound.h"

class Button;
class CountUpLabel;
class Label;
class MachineFront;
class Particles;
class TableLayout;
class TweenAlpha;

class FreeSpinResults : public Component {
 public:
  static void Describe(ClassTable<FreeSpinResults>& t);
  // The player has seen the total, in this window or in a machine's own: play goes on.
  static void Settle(Component* window);

  Ref<Label> spinsResultsLabel;
  Ref<CountUpLabel> amount;
  Ref<Button> continueButton;  // its object has the tag "FreespinContinue"
  Ref<Button> respinButton;
  Ref<Label> respinLabel;  // on it
  Ref<TableLayout> buttonsGrid;
  Ref<Object> respinLTOIndicator;  // shown while the sale is on
  Ref<Object> winEffect;           // while it is up, when something was won
  Ref<Particles> continueEffect;   // when that is taken
  std::string particleSound = "wins/collect";
  float effectTime = 0.7f;  // seconds until it fades
  Ref<TweenAlpha> fade;     // from hidden to shown

  void SetResult(const Decimal& won, const std::string& text);
  void OnContinueClick();
  void OnRespinClick();
  bool AbleToRespin() const;
  void Repaint();

  void OnPurchaseFailed();
  void TryDeductForRespin();
  void TryRestoreFreeSpin();

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;

 private:
  MachineFront& machine() const;
  void StopCounting();
  void Take();  // the total is the player's
  void CleanupForRespin();
  Routine CloseAfterEffect(bool won);

  Decimal won_;
  SoundHandle counting_;
  bool isTaken_ = false;
  bool respinedThisSet = false;
  bool deductedForRespin = false;
};

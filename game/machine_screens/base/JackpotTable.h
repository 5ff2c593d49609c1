#pragma once
// A machine's own jackpots, above its reels: dark while the bet is too small for them. The
// templates are in assets/templates/pools; a machine's own is built on "pools/Table" and named in
// its AdditionalMachineUI:
//
//   <Object name="TopUI" base="pools/Table"><JackpotTable logo="#Logo" .../>
//     <Object name="Grand" base="pools/Row" at="-272 50"><JackpotPayoutGroup pool="12"/></Object>
//
// As it stands it shows the pools of a LocalJackpotSlotMachine. A machine's own bar derives from it
// to light rows when they are won, or to show other jackpots.
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"

class Label;
class LocalJackpotSlotMachine;
class Sprite;

// One row: what wins a jackpot, and what it is worth.
class JackpotPayoutGroup : public Component {
 public:
  static void Describe(ClassTable<JackpotPayoutGroup>& t);

  int pool = 0;
  Ref<Label> multiplierLabel, payoutLabel;
  Ref<Object> bgDarkener, highlighter;
  Ref<Sprite> symbol;

  void SetupUI(const std::string& count, const std::string& payout);
  std::string GetMultiplier() const;
  std::string GetPayout() const;
  void SetDarkener(bool dark);  // also puts its light out
  void Win(bool lit);
};

class JackpotTable : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<JackpotTable>& t);

  std::string countText = "{0}";  // of the pool's number; empty: the rows keep their own titles
  Ref<Object> logotDarkener;      // shown while the bet is too small,
  Ref<Label> minBetLabel;         // and says which would do
  Ref<Sprite> logo;

  bool betIsEligible() const { return betIsEligible_; }  // as of the last UpdateUI
  JackpotPayoutGroup* GroupOf(int pool) const;           // none for a pool without a row
  void UpdateUI();
  void HideHighlights();

  void Init() override;
  void OnEnabled() override;
  void OnSpinStarted(const Notification&) override { UpdateUI(); }
  void OnBetSelectionChange(const Notification&) override { UpdateUI(); }

 protected:
  static LocalJackpotSlotMachine& PoolsMachine();  // the machine played must be one
  virtual Decimal MinJackpotBet() const;
  virtual Decimal GetJackpotValue(int pool, bool isFreeTime) const;

  std::vector<Ref<JackpotPayoutGroup>> payoutItems;  // all below it

 private:
  bool betIsEligible_ = false;
};

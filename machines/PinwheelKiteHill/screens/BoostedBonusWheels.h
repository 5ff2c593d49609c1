/*
 * Puts one abstract pinwheel on top of the tap-to-spin wheel and derives two concrete wheels from
 * it. The shared class overrides the button and closing routines once, so both wheels behave alike
 * there. A concrete wheel supplies only its amounts, captions, winning wedge and prize text, and
 * says whether it pays coins.
 */
#pragma once
// The two pinwheels of Pinwheel Kite Hill. They show what the rules have drawn, before it is paid.
#include "game/machine_screens/base/TapToSpinWheel.h"

class BoostedBonusPinwheel : public TapToSpinWheel {
 public:
  static void Describe(ClassTable<BoostedBonusPinwheel>& t);

  Ref<Object> spinButton, prizeSign;
  Ref<Label> prizeLabel;
  bool isAwaited = false;  // until it closes

  void OnDisabled() override;

 protected:
  // Pure virtual like PaysCoins, so a further wheel cannot be created until it defines both.
  virtual std::string PrizeText() const = 0;
  virtual bool PaysCoins() const = 0;

 private:
  Routine OfferButton() override;
  Routine AnswerButton() override;
  Routine CloseWheel() override;
};

class BoostedBonusWheel : public BoostedBonusPinwheel {
  std::vector<Decimal> Amounts() const override;
  std::string Caption(int index, const Decimal& amount) const override;
  int WinningWedge() const override;
  std::string PrizeText() const override;
  bool PaysCoins() const override;
};

class BoostedJackpotWheel : public BoostedBonusPinwheel {
  std::vector<Decimal> Amounts() const override;
  std::string Caption(int index, const Decimal& amount) const override;
  int WinningWedge() const override;
  std::string PrizeText() const override;
  bool PaysCoins() const override { return true; }
};

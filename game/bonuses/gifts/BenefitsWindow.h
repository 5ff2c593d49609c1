#pragma once
// What a purchase brings besides its coins, a tile for each. The template says which:
//
//   <BenefitsWindow BenefitsToShow="VIP_POINTS, CASH_BACK"/>
#include <functional>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

NAMED_ENUM(Benefits, VIP_POINTS, CASH_BACK, SCRATCH_CARD, VAULT_CONTRIBUTION, REBUY_BONUS,
           THREE_HOUR_POWER, CARD_COLLECTION)

class BenefitDisplay : public Component {
 public:
  static void Describe(ClassTable<BenefitDisplay>& t);

  static std::string GetLocalizedBenefit(Benefits benefit);
  static std::string GetParameterBenefit(Benefits benefit);
  void Display(Benefits benefit);
  void OnLocalize();
  void OnEnabled() override { OnLocalize(); }

  Ref<Label> explanationLabel;
  Ref<Sprite> graphic;

 private:
  Benefits currentBenefits = Benefits::VIP_POINTS;
};

class BenefitsWindow : public Component {
 public:
  static void Describe(ClassTable<BenefitsWindow>& t);

  std::vector<Benefits> BenefitsToShow;
  std::string tileTemplate;
  Ref<Object> gridTop, gridBottom;
  int maxPerLine = 3;
  std::function<void()> onCloseAction;

  void OnCloseButtonClicked();
  void OnStart() override;
};

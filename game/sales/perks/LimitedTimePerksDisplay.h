#pragma once
// A row of the perks window, and the names and icons of perks for whoever shows one
// (assets/sales/perks.json).
#include <array>
#include <optional>
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/time/FrameSkipper.h"
#include "game/perks/Sale.h"
#include "runtime/math/Geometry.h"

class Button;
class Label;
class Sprite;

class LimitedTimePerksDisplay : public FrameSkipper {
 public:
  static void Describe(ClassTable<LimitedTimePerksDisplay>& t);

  // --- of any perk. "NA", and a warning, for what is none.
  static std::string getTitle(SaleType type);  // perhaps in two lines
  static std::string getPerkName(SaleType type);
  static std::string getIconName(SaleType type);
  static std::string IconPicture(const std::string& iconName) { return "sales/" + iconName; }
  static const Json& LooksOf(SaleType type);  // none for what is no perk
  // Top small, bottom small, top big, bottom big, single; any may be none.
  using TitleLabels = std::array<Label*, 5>;
  static void UpdateTitleAndIcon(SaleType type, Sprite* icon, const TitleLabels& labels);

  // --- the row: of a perk that the player has, or of a type that could be had
  void Show(const TimedSale& perk);
  void Show(SaleType nonActiveType);
  void ExtendTiming();

  Ref<Label> titleSingleLabel, titleTopSmallLabel, titleBottomBigLabel, titleTopBigLabel,
      titleBottomSmallLabel, timeLabel, effectLabel;
  Ref<Object> activeLabel, vipOnlyLabel, timeGroup, enableGroup, disableGroup;
  Ref<Button> saleButton;
  Ref<Sprite> iconSprite;
  Colour greyTextColor, originalTextColor;

  void UpdateLogic() override;

 private:
  SaleType currentPerkType() const {
    return currentPerk ? currentPerk->saleType : nonActiveSaleType;
  }
  TitleLabels titleLabels() const;
  void refresh();
  void UpdateUITimedSale();

  std::optional<TimedSale> currentPerk;
  SaleType nonActiveSaleType{};
  bool isTimedSaleActive = false;
};

/*
 * Fills a row with a perk's texts, icon and timer, and gives the same texts and icons by sale type
 * to other callers. What a perk looks like is read from its entry in sales/perks.json, where the
 * texts are localisation keys. Show takes either a perk the player has or a bare type, and
 * currentPerkType hides the difference from the rest. After refresh has drawn everything,
 * UpdateLogic keeps the timer going and redraws the state only when the perk starts or stops.
 * Labels, groups and buttons may be unset, so they are tested before use.
 */
#include "game/sales/perks/LimitedTimePerksDisplay.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "game/ui/text/TimeTool.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LimitedTimePerksDisplay, FrameSkipper)
void LimitedTimePerksDisplay::Describe(ClassTable<LimitedTimePerksDisplay>& t) {
  using Self = LimitedTimePerksDisplay;
  t.Field("titleSingleLabel", &Self::titleSingleLabel);
  t.Field("titleTopSmallLabel", &Self::titleTopSmallLabel);
  t.Field("titleBottomBigLabel", &Self::titleBottomBigLabel);
  t.Field("titleTopBigLabel", &Self::titleTopBigLabel);
  t.Field("titleBottomSmallLabel", &Self::titleBottomSmallLabel);
  t.Field("timeLabel", &Self::timeLabel).Field("timeGroup", &Self::timeGroup);
  t.Field("effectLabel", &Self::effectLabel);
  t.Field("activeLabel", &Self::activeLabel).Field("vipOnlyLabel", &Self::vipOnlyLabel);
  t.Field("enableGroup", &Self::enableGroup).Field("disableGroup", &Self::disableGroup);
  t.Field("saleButton", &Self::saleButton).Field("iconSprite", &Self::iconSprite);
  t.Field("greyTextColor", &Self::greyTextColor);
  t.Field("originalTextColor", &Self::originalTextColor);
}

namespace {

// Only warns: an unknown type still returns an empty entry, which the caller has to handle.
const Json& LooksOrWarn(SaleType type) {
  const Json& looks = LimitedTimePerksDisplay::LooksOf(type);
  if (looks.IsNone()) Log::Warning("Unhandled SaleType <" + EnumName(type) + ">");
  return looks;
}

// "a, ^b" are the keys of two lines, the second in capitals.
std::string LinesOf(const Json& keys) {
  std::vector<std::string> lines;
  for (const std::string& key : SplitItems(keys.AsText())) {
    // With "Double" for a and "coins" for b, "a, ^b" becomes "Double" above "COINS".
    lines.push_back(key.starts_with('^') ? ToUpper(Localization::Localize(key.substr(1)))
                                         : Localization::Localize(key));
  }
  // Formatting follows the join, so a placeholder in any of the lines can take the multiplier.
  return Format(Join(lines, "\n"), {PowerPlaySlots::multiplier()});
}

std::string PerkText(SaleType type, const char* which) {
  const Json& looks = LooksOrWarn(type);
  // An entry with one text for all uses gives just "single". A separate "title" or "name" takes
  // precedence over it.
  return looks.IsNone() ? "NA" : LinesOf(looks.Has(which) ? looks[which] : looks["single"]);
}

}  // namespace

const Json& LimitedTimePerksDisplay::LooksOf(SaleType type) {
  return Resources::ReadJson("sales/perks.json")[EnumName(type)];
}

std::string LimitedTimePerksDisplay::getTitle(SaleType type) { return PerkText(type, "title"); }

std::string LimitedTimePerksDisplay::getPerkName(SaleType type) { return PerkText(type, "name"); }

std::string LimitedTimePerksDisplay::getIconName(SaleType type) {
  return LooksOrWarn(type)["icon"].AsText("NA");
}

void LimitedTimePerksDisplay::UpdateTitleAndIcon(SaleType type, Sprite* icon,
                                                 const TitleLabels& labels) {
  // The order must match TitleLabels and titleLabels(), because texts and labels are paired by
  // index alone.
  constexpr const char* kPlaces[] = {"topSmall", "bottomSmall", "topBig", "bottomBig", "single"};
  constexpr float kIconWidth = 130;
  const Json& looks = LooksOrWarn(type);
  for (std::size_t i = 0; i < labels.size(); ++i) {
    if (!labels[i]) continue;
    labels[i]->SetText(LinesOf(looks[kPlaces[i]]));
    // Hiding empty labels lets the same five serve titles of one line or two, and clears what a
    // previous perk left behind.
    labels[i]->SetActive(!labels[i]->Text().empty());
  }
  // For an unknown type the labels have been updated by now, but the icon keeps its picture.
  if (!icon || looks.IsNone()) return;
  icon->SetPicture(IconPicture(getIconName(type)));
  const Vec2 natural = icon->NaturalSize();
  // Scales to a width of 130 and keeps the proportions: 260 by 200 becomes 130 by 100. A picture
  // without width is left alone, which avoids dividing by zero.
  if (natural.x > 0) icon->size = natural * (kIconWidth / natural.x);
}

// --- the row

void LimitedTimePerksDisplay::Show(const TimedSale& perk) {
  currentPerk = perk;
  refresh();
}

void LimitedTimePerksDisplay::Show(SaleType nonActiveType) {
  // While a perk is set, currentPerkType prefers it, so it must go for the new type to count.
  currentPerk.reset();
  nonActiveSaleType = nonActiveType;
  refresh();
}

LimitedTimePerksDisplay::TitleLabels LimitedTimePerksDisplay::titleLabels() const {
  return {titleTopSmallLabel, titleBottomSmallLabel, titleTopBigLabel, titleBottomBigLabel,
          titleSingleLabel};
}

void LimitedTimePerksDisplay::refresh() {
  UpdateTitleAndIcon(currentPerkType(), iconSprite, titleLabels());
  if (effectLabel) effectLabel->SetText(LinesOf(LooksOf(currentPerkType())["does"]));
  // A league sale is shown as active even when it is a VIP perk.
  const bool isVipOnly = currentPerk && currentPerk->isVipPerk && !currentPerk->IsLeagueSale();
  if (activeLabel) activeLabel->SetActive(!isVipOnly);
  if (vipOnlyLabel) vipOnlyLabel->SetActive(isVipOnly);
  if (saleButton) saleButton->SetUsable(SalesHandler::GameAllowsSale(currentPerkType()));
  // Must precede UpdateUITimedSale, which reads currentPerk whenever isTimedSaleActive is set.
  // After Show with a bare type the flag may still be true from the last perk, and this call
  // clears it. The second call is needed because UpdateLogic redraws nothing if the state is
  // unchanged.
  UpdateLogic();
  UpdateUITimedSale();
}

void LimitedTimePerksDisplay::UpdateLogic() {
  const bool runs = currentPerk && TimedSalesHandler::IsTimedSaleActive(*currentPerk);
  // The new state is stored before the redraw, which reads it from the field.
  if (std::exchange(isTimedSaleActive, runs) != runs) UpdateUITimedSale();
  if (runs && timeLabel) {
    timeLabel->SetText(
        TimeTool::FormatTimer(TimedSalesHandler::GetRemainingTimeForLTO(*currentPerk)));
  }
}

void LimitedTimePerksDisplay::UpdateUITimedSale() {
  const bool runs = isTimedSaleActive;
  if (timeGroup) timeGroup->SetActive(runs);
  if (enableGroup) enableGroup->SetActive(runs);
  if (disableGroup) disableGroup->SetActive(!runs);
  // The perk is read only while it runs, and a running state implies that one is set.
  if (saleButton) saleButton->SetActive(runs && !currentPerk->isVipPerk);
  const Colour tint = runs ? originalTextColor : greyTextColor;
  if (iconSprite) iconSprite->colour = tint;
  for (Label* label : titleLabels()) {
    if (label) label->colour = tint;
  }
}

void LimitedTimePerksDisplay::ExtendTiming() {
  SaleWindowManager* windows = SaleWindowManager::Instance();
  if (!windows) return;
  // Set before the window opens, so that the renewal is already the current purchase point when
  // the sale appears.
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Renew_Perk;
  windows->SetSaleAndShow(currentPerkType());
  if (currentPerkType() == SaleType::TimedSale19_LeaguePowerPlay) {
    windows->SaleEntryPoint = TrackerPurchasePoints::Renew_Perk;
  }
}

/*
 * Dresses the lobby's sale button in one of three looks: for any sale, for timed perks and for
 * seasons. UpdateButton is the way in: a change of sale type redraws the word, icons and
 * background, while the countdown is rewritten on every call made for the lobby. The virtual
 * getters supply what is drawn, so a derived look changes the content and not the drawing steps.
 * The static helpers keep no state and skip null sprites.
 */
#include "game/sales/buttons/SalesButtonStyle.h"

#include "game/app/data/Localization.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/perks/LimitedTimePerksDisplay.h"
#include "game/ui/text/TimeTool.h"
#include "game/ui/themes/ApplyGameColorTheme.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(SalesButtonStyle, Component)
void SalesButtonStyle::Describe(ClassTable<SalesButtonStyle>& t) {
  using Self = SalesButtonStyle;
  t.Field("countdownLabel", &Self::countdownLabel).Field("saleLabel", &Self::saleLabel);
  t.Field("background", &Self::background).Field("icons", &Self::icons);
}

void SalesButtonStyle::UpdateButton(const Sale& sale, bool isLobbyButton) {
  const bool isNew = std::exchange(lastSaleDisplayed, sale.saleType) != sale.saleType;
  if (!isLobbyButton) return;
  if (isNew) UpdateDisplay(sale);
  if (countdownLabel) {
    countdownLabel->SetText(TimeTool::FormatTimeRemainingFlexible(sale.RemainingTimeSaleBtn()));
  }
}

void SalesButtonStyle::UpdateDisplay(const Sale& sale) {
  if (saleLabel) saleLabel->SetText(GetSaleLabelText(sale));
  for (Sprite* icon : icons) ShowIcon(icon, GetIconName(sale));
  // Paint gets a pointer to this local, so it may use it only during the call.
  const Colour custom = GetCustomBackgroundColor(sale);
  Paint(background, HasCustomBackgroundColor(sale) ? &custom : nullptr);
}

std::string SalesButtonStyle::WordFor(const Sale& sale) {
  if (sale.saleType == SaleType::game_of_the_week) return Localization::Localize("NEW!");
  return Localization::Localize(sale.saleType == SaleType::subscription ? "deal_upper"
                                                                        : "sale_upper");
}

void SalesButtonStyle::ShowIcon(Sprite* icon, const std::string& name) {
  if (!icon) return;
  icon->SetPicture(LimitedTimePerksDisplay::IconPicture(name));
  icon->FitPicture();
}

void SalesButtonStyle::Paint(Sprite* background, const Colour* custom) {
  if (!background) return;
  // Without a custom colour the default is put back first, so that an earlier sale's tint goes
  // even where the sprite has no theme. A custom colour skips the theme, which could paint over
  // it.
  background->colour = custom ? *custom : Colour();
  auto* theme = background->Get<ColorThemeApplier>();
  if (theme && !custom) theme->ApplyColorTheme();
}

class SalesButtonStyleLTO : public SalesButtonStyle {
 public:
  int GetDisplayPriority() const override { return 1; }
  bool CanDisplay(const Sale& sale) const override { return sale.IsTimedSale(); }
  std::string GetSaleLabelText(const Sale&) const override {
    return Localization::Localize("perk_deal_upper");
  }
  std::string GetIconName(const Sale& sale) const override {
    return LimitedTimePerksDisplay::LooksOf(sale.saleType)["icon"].AsText(defaultCoinSpriteName);
  }
};
REGISTER_COMPONENT(SalesButtonStyleLTO, SalesButtonStyle)

class SalesButtonStyleSeasonal : public SalesButtonStyle {
 public:
  // Perks have 1 and the plain look 0, so a sale that several looks can show goes to the seasonal
  // one.
  int GetDisplayPriority() const override { return 2; }
  bool CanDisplay(const Sale& sale) const override { return sale.IsSeasonalSale(); }
  std::string GetIconName(const Sale&) const override { return Season().saleButtonSpriteName; }
  bool HasCustomBackgroundColor(const Sale&) const override {
    return Season().saleButtonCustomColor;
  }
  Colour GetCustomBackgroundColor(const Sale&) const override { return Season().saleButtonColor; }

 private:
  // Asks afresh on each call and returns a copy. With no seasonal handler it yields the coin icon
  // and leaves the other fields at their defaults.
  static SeasonalSaleDefinition Season() {
    const auto* season = SalesHandler::GetSeasonalHandler<SeasonalSaleHandler>();
    if (season) return season->saleDefinition();
    return {.saleButtonSpriteName = defaultCoinSpriteName};
  }
};
REGISTER_COMPONENT(SalesButtonStyleSeasonal, SalesButtonStyle)

// The buttons that show the current sale and open its window. Without a sale they hide.
#include <algorithm>

#include "core/Random.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/FrameSkipper.h"
#include "game/perks/PerkSlots.h"
#include "game/sales/SaleClocks.h"
#include "game/sales/buttons/SalesButtonStyle.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

// A click does nothing while there is no window manager.
void OpenCurrentSale() {
  if (auto* windows = SaleWindowManager::Instance()) windows->ShowOnClick();
}

// Switches the direct children and leaves the button's own object as it is, so that the component
// which asks can bring them back when a sale turns up.
void ShowAllBelow(const Component* button, bool on) {
  for (Object* child : button->Owner()->Children()) child->SetActive(on);
}

}  // namespace

// The lobby's: of its styles, the one with the highest priority that can show the sale.
class SalesButtonV2 : public FrameSkipper {
 public:
  static void Describe(ClassTable<SalesButtonV2>& t) {
    t.Field("SaleButtonDisplayStyles", &SalesButtonV2::SaleButtonDisplayStyles);
    t.Field("initialDelay", &SalesButtonV2::initialDelay);
    t.Call("OnClickSalesButtonV2", &SalesButtonV2::OnClickSalesButtonV2);
  }
  std::vector<Ref<SalesButtonStyle>> SaleButtonDisplayStyles;
  float initialDelay = 1;

  void OnCreated() override {
    // Sorted once, highest first, so that SetCurrentDisplayStyle can take the first style that
    // fits: priorities 0, 2, 1 become 2, 1, 0. Equal priorities keep the order in which they were
    // listed. No entry may be empty, as each is asked without a check.
    std::ranges::stable_sort(SaleButtonDisplayStyles, std::greater(),
                             [](const auto& style) { return style->GetDisplayPriority(); });
  }
  void OnStart() override { startTime = Time::Now(); }
  void OnClickSalesButtonV2() { OpenCurrentSale(); }

  void UpdateLogic() override {
    // Until the delay is over the children stay as they were. With a start at 10 and a delay of 1,
    // the first sale is asked for at 11.
    if (Time::Now() < startTime + initialDelay) return;
    const SaleRef sale = CurrentSaleSlots::GetCurrentSale();
    // This comes before the style is chosen: it switches on all children, and a style among them
    // that doesn't fit is switched off again below.
    ShowAllBelow(this, sale != nullptr);
    if (!sale) return;
    SetCurrentDisplayStyle(*sale);
    // There may be no style that can show the sale; then the children are on but nothing is
    // written to them.
    if (CurrentDisplayStyle)
      CurrentDisplayStyle->UpdateButton(*sale, GameLevelLoadLogic::InLobby());
  }

 private:
  void SetCurrentDisplayStyle(const Sale& sale) {
    CurrentDisplayStyle = nullptr;
    // The loop goes on after the match, because the remaining styles still have to be switched
    // off.
    for (SalesButtonStyle* style : SaleButtonDisplayStyles) {
      const bool isIt = !CurrentDisplayStyle && style->CanDisplay(sale);
      if (isIt) CurrentDisplayStyle = style;
      style->SetActive(isIt);
    }
  }

  Ref<SalesButtonStyle> CurrentDisplayStyle;
  double startTime = 0;
};
REGISTER_COMPONENT(SalesButtonV2, FrameSkipper)

// The machine's: no more than the countdown.
class SalesButtonGameplay : public FrameSkipper {
 public:
  static void Describe(ClassTable<SalesButtonGameplay>& t) {
    using Self = SalesButtonGameplay;
    t.Field("timerLabel", &Self::timerLabel).Field("showsHours", &Self::showsHours);
    t.Call("OnClick", &Self::OnClick);
  }
  Ref<Label> timerLabel;
  bool showsHours = false;

  void OnClick() { OpenCurrentSale(); }
  void UpdateLogic() override {
    const SaleRef sale = CurrentSaleSlots::GetCurrentSale();
    ShowAllBelow(this, sale != nullptr);
    // The label is optional. Without one the button still shows and hides with the sale.
    if (sale && timerLabel) {
      timerLabel->SetText(SaleClocks::Countdown(*sale, sale->RemainingTimeSaleBtn(), showsHours));
    }
  }
};
REGISTER_COMPONENT(SalesButtonGameplay, FrameSkipper)

// The lobby's before there were styles: one group of labels for seasons, one for all other sales.
class SalesButton : public Component {
 public:
  static void Describe(ClassTable<SalesButton>& t) {
    using Self = SalesButton;
    t.Field("otherSalesLabelGroup", &Self::otherSalesLabelGroup);
    t.Field("countdownLabel", &Self::countdownLabel).Field("saleLabel", &Self::saleLabel);
    t.Field("seasonalSalesLabelGroup", &Self::seasonalSalesLabelGroup);
    t.Field("seasonalCountdownLabel", &Self::seasonalCountdownLabel);
    t.Field("seasonalSaleLabel", &Self::seasonalSaleLabel);
    t.Field("seasonalSaleIcon", &Self::seasonalSaleIcon).Field("background", &Self::background);
    t.Call("SlowRefresh", &Self::SlowRefresh);
    t.Call("OnSalesButtonClicked", &Self::OnSalesButtonClicked);
  }
  Ref<Object> otherSalesLabelGroup, seasonalSalesLabelGroup;
  Ref<Label> countdownLabel, saleLabel, seasonalCountdownLabel, seasonalSaleLabel;
  Ref<Sprite> background, seasonalSaleIcon;

  void OnEnabled() override {
    ShowAllBelow(this, false);
    // The call goes by name, so the text must match the one given in Describe. The random part
    // puts the second argument between 2.1 and 2.3.
    CallEvery("SlowRefresh", 2 + Random::Looks().Range(0.1f, 0.3f), 1);
  }
  // Pairs with OnEnabled: calls left over from before would add to those started when the button
  // is enabled again.
  void OnDisabled() override { CancelCalls(); }
  void OnSalesButtonClicked() { OpenCurrentSale(); }

 private:
  void SlowRefresh() {
    const SaleRef sale = CurrentSaleSlots::GetCurrentSale();
    ShowAllBelow(this, sale != nullptr);
    if (!sale) return;
    // Labels and background are redone only for another type of sale; the countdown below is
    // rewritten at each refresh in the lobby.
    if (sale->saleType != saleType) UpdateButtonStyle(*sale);
    if (GameLevelLoadLogic::InLobby() && currentCountdownLabel) {
      currentCountdownLabel->SetText(SaleClocks::Countdown(*sale, sale->RemainingTime(), false));
    }
  }

  void UpdateButtonStyle(const Sale& sale) {
    const bool isLobbyButton = GameLevelLoadLogic::InLobby();
    if (isLobbyButton && otherSalesLabelGroup && seasonalSalesLabelGroup) {
      seasonalSalesLabelGroup->SetActive(sale.IsSeasonalSale());
      otherSalesLabelGroup->SetActive(!sale.IsSeasonalSale());
    }
    if (!sale.IsSeasonalSale()) {
      // SlowRefresh writes the time through this reference, so it has to follow the group of
      // labels that is in use.
      currentCountdownLabel = countdownLabel;
      SalesButtonStyle::Paint(background, nullptr);
      if (saleLabel) saleLabel->SetText(SalesButtonStyle::WordFor(sale));
    } else if (isLobbyButton) {
      const auto* handler = SalesHandler::GetSeasonalHandler<SeasonalSaleHandler>();
      // Leaving here skips the last line, so saleType still differs and SlowRefresh tries again,
      // until the handler and the label are there.
      if (!handler || !seasonalSaleLabel) return;  // until the next time
      const SeasonalSaleDefinition& season = handler->saleDefinition();
      currentCountdownLabel = seasonalCountdownLabel;
      seasonalSaleLabel->SetText(SalesButtonStyle::WordFor(sale));
      SalesButtonStyle::Paint(background,
                              season.saleButtonCustomColor ? &season.saleButtonColor : nullptr);
      SalesButtonStyle::ShowIcon(seasonalSaleIcon, season.saleButtonSpriteName);
    }
    // Set last, as the mark that the work is done.
    saleType = sale.saleType;
  }

  // Starts at the type's zero value, so the first sale of any other type gets the button dressed.
  SaleType saleType{};  // that it is dressed for
  Ref<Label> currentCountdownLabel;
};
REGISTER_COMPONENT(SalesButton, Component)

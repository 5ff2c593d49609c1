// The rebuy bonus while it runs: its button, in the lobby and in the store, and its window.
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/lobby/bars/TopMenu.h"
#include "game/sales/rebuy/RebuyBonusHandler.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/text/TimeTool.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowSlots.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

static std::string RebuyTimeLeft() {
  return TimeTool::FormatTimer(RebuyBonusHandler::GetRebuyTimeRemaining());
}

class RebuyBonusWindow : public FrameSkipper {
 public:
  static void Describe(ClassTable<RebuyBonusWindow>& t) {
    using Self = RebuyBonusWindow;
    t.Field("timerLabel", &Self::timerLabel).Field("descLabel", &Self::descLabel);
    t.Field("percentLabel", &Self::percentLabel).Call("GoShopping", &Self::GoShopping);
  }
  Ref<Label> timerLabel, percentLabel, descLabel;

  void OnEnabled() override {
    std::string percent = FormatNumber(RebuyBonusHandler::REBUY_BONUS_MULT * 100, "00");
    percentLabel->SetText(Format("+{0}%", {percent}));
    descLabel->SetText(
        Format(Localization::Localize("rebuy_info"), {RebuyBonusHandler::kHours, percent}));
    timerLabel->SetText(RebuyTimeLeft());
  }
  void UpdateLogic() override {
    timerLabel->SetText(RebuyTimeLeft());
    SetActive(RebuyBonusHandler::IsOpen());
  }

 private:
  void GoShopping() {
    SetActive(false);
    if (!StoreViewUI::IsShowing()) WindowSlots::ShowCreditsStore("");
  }
};
REGISTER_COMPONENT(RebuyBonusWindow, FrameSkipper)

class RebuyBonusButton : public UILobbyTopMenuButton {
 public:
  static void Describe(ClassTable<RebuyBonusButton>& t) {
    t.Field("timerLabel", &RebuyBonusButton::timerLabel);
    t.Call("OpenInStore", &RebuyBonusButton::OpenInStore);
  }
  Ref<Label> timerLabel;

  void OnCreated() override {
    Owner()->GetOrAdd<FrameSkipper>()->updateLogic.Add(this, [this] { Refresh(); });
  }
  void OnEnabled() override { Refresh(); }

 private:
  virtual void Refresh() {
    SetActiveStateAndHanldeGrid(RebuyBonusHandler::IsOpen());
    timerLabel->SetText(RebuyTimeLeft());
  }
  void OpenInStore() { StoreViewUI::GetInstance()->ShowRebuyWindow(); }
};
REGISTER_COMPONENT(RebuyBonusButton, UILobbyTopMenuButton)

// Has its place in the lobby for the rest of the time, and says what a purchase brings.
class BenefitsButton : public RebuyBonusButton {
 public:
  static void Describe(ClassTable<BenefitsButton>& t) { t.Call("Open", &BenefitsButton::Open); }

 private:
  void Refresh() override { SetActiveStateAndHanldeGrid(!RebuyBonusHandler::IsOpen()); }
  void Open() { ConnectionlessPopupManager::EnableWindow("BenefitsWindow", 1, true); }
};
REGISTER_COMPONENT(BenefitsButton, RebuyBonusButton)

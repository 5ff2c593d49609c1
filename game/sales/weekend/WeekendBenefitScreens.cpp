// The weekend's button in the lobby and its window. Each has one look for every benefit: the child
// of its groups that bears the benefit's name.
#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/time/FrameSkipper.h"
#include "game/lobby/bars/TopMenu.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/sales/weekend/WeekendBenefitController.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowSlots.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Child names must equal the enum's names exactly. If none matches, all groups are hidden.
static void ShowGroupOfTheWeekend(Object* groups) {
  std::string benefit = EnumName(WeekendBenefitController::WkendBenefitType());
  for (Object* group : groups->Children()) group->SetActive(group->Name() == benefit);
}

// Picks its group only when enabled, while the countdown goes on with each UpdateLogic. It hides
// itself once the weekend has run out.
class WeekendBenefitPopup : public FrameSkipper {
 public:
  static void Describe(ClassTable<WeekendBenefitPopup>& t) {
    using Self = WeekendBenefitPopup;
    t.Field("weekendBenefitGroups", &Self::weekendBenefitGroups);
    t.Field("timerLabel", &Self::timerLabel);
    t.Call("OnStatusBoostCloseButtonClicked", &Self::OnStatusBoostCloseButtonClicked);
  }
  Ref<Object> weekendBenefitGroups;
  Ref<Label> timerLabel;

  void OnEnabled() override {
    ShowGroupOfTheWeekend(weekendBenefitGroups);
    // Fills the label at once, so it doesn't show an old text until the first UpdateLogic.
    UpdateTimer();
  }
  void UpdateLogic() override {
    WeekendBenefitController::IsThisActive() ? UpdateTimer() : SetActive(false);
  }

 private:
  void UpdateTimer() {
    // The time left is negative after the end, and opening the window does not check for that, so
    // it is held at zero. One day, 2 hours, 3 minutes and 4 seconds read 01:02:03:04.
    TimeSpan left = std::max(WeekendBenefitController::GetTimeLeft(), TimeSpan());
    timerLabel->SetText(Format("{0:00}:{1:00}:{2:00}:{3:00}",
                               {left.Days(), left.Hours(), left.Minutes(), left.Seconds()}));
  }
  void OnStatusBoostCloseButtonClicked() {
    // The boost's own window is requested before this one is hidden, so closing the status boost
    // panel leads on to it.
    ConnectionlessPopupManager::EnableWindow("VipStatusBoostWindow", 1, true);
    SetActive(false);
  }
};
REGISTER_COMPONENT(WeekendBenefitPopup, FrameSkipper)

// The window's panel for the status boost: what the lifted tier gives.
class WeekendStatusBoostPopup : public Component {
 public:
  static void Describe(ClassTable<WeekendStatusBoostPopup>& t) {
    using Self = WeekendStatusBoostPopup;
    t.Field("purchaseBonusLabel", &Self::purchaseBonusLabel);
    t.Field("loginBonusLabel", &Self::loginBonusLabel);
    t.Field("vipPointsBonusLabel", &Self::vipPointsBonusLabel);
    t.Field("cashBackBonusLabel", &Self::cashBackBonusLabel);
    t.Field("purchasePoint", &Self::purchasePoint);
    t.Call("OnStoreButtonClicked", &Self::OnStoreButtonClicked);
  }
  Ref<Label> purchaseBonusLabel, loginBonusLabel, vipPointsBonusLabel, cashBackBonusLabel;
  // A default only: it is also listed in Describe, so it can be set from there.
  TrackerPurchasePoints purchasePoint = TrackerPurchasePoints::VIP_Status_Boost;

  void OnEnabled() override {
    // Built anew at each enabling, so the labels aren't left with texts from an earlier opening.
    VipBenefitTexts gives(VipHandler::kOwn);
    purchaseBonusLabel->SetText(gives.storePurchases);
    loginBonusLabel->SetText(gives.loginBonus);
    vipPointsBonusLabel->SetText(gives.vipPoints);
    cashBackBonusLabel->SetText(gives.cashBack);
  }

 private:
  void OnStoreButtonClicked() {
    // Set before the store opens, so that purchases made there can be put down to this panel.
    PurchaseProxy::CurrentPurchasePoint = purchasePoint;
    // The panel has to sit beneath a WindowFrame, since the result is used without a check.
    Owner()->GetAbove<WindowFrame>()->Close();
    WindowSlots::ShowCreditsStore("");
  }
};
REGISTER_COMPONENT(WeekendStatusBoostPopup, Component)

class WeekendBenefitLobbyButton : public UILobbyTopMenuButton {
 public:
  static void Describe(ClassTable<WeekendBenefitLobbyButton>& t) {
    using Self = WeekendBenefitLobbyButton;
    t.Field("timerLabel", &Self::timerLabel).Field("benefitGroups", &Self::benefitGroups);
    t.Call(kNotice, &Self::UpdateLogic).Call("Open", &Self::Open);
  }
  Ref<Label> timerLabel;
  Ref<Object> benefitGroups;

  void OnCreated() override {
    // Two triggers serve the same method. The notice brings the button up as soon as the weekend's
    // data is in; the FrameSkipper keeps the countdown going and hides the button at the end, for
    // which the controller posts no notice.
    NotificationCenter::AddObserver(this, kNotice);
    Owner()->GetOrAdd<FrameSkipper>()->updateLogic.Add(this, [this] { UpdateLogic(); });
  }

 private:
  static constexpr auto kNotice =
      WeekendBenefitController::Notification_OnWeekendBenefitDataReceived;

  void UpdateLogic() {
    bool isActive = WeekendBenefitController::IsThisActive();
    SetActiveStateAndHanldeGrid(isActive);
    if (!isActive) return;
    // Chosen again on every update, because a new event may bring another benefit while the button
    // exists.
    ShowGroupOfTheWeekend(benefitGroups);
    UpdateTimer(WeekendBenefitController::GetTimeLeft());
  }
  void UpdateTimer(TimeSpan left) {
    // Leading units that are zero are dropped, while the numbers in the patterns still point at
    // the same four values. One day, 2 hours, 3 minutes and 4 seconds give 1:02:03:04; without the
    // day 2:03:04; without the hours 03:04.
    const char* form = left.Days() > 0    ? "{0:#0}:{1:00}:{2:00}:{3:00}"
                       : left.Hours() > 0 ? "{1:#0}:{2:00}:{3:00}"
                                          : "{2:00}:{3:00}";
    timerLabel->SetText(Format(form, {left.Days(), left.Hours(), left.Minutes(), left.Seconds()}));
  }
  // Goes past ShowWeekendBenefitPopup, so the limit of one showing per session doesn't hold for a
  // press on the button.
  void Open() { ConnectionlessPopupManager::EnableWindow<WeekendBenefitPopup>(128, true); }
};
REGISTER_COMPONENT(WeekendBenefitLobbyButton, UILobbyTopMenuButton)

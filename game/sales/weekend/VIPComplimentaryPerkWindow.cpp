/*
 * Offers two perks side by side and grants the marked one when the player confirms. Opening marks
 * the left side and then draws a pair, or shows a message if there are no perks to offer. The left
 * checkmark is the only record of the choice: Select sets it and onActivatePerk reads it back.
 */
#include "game/sales/weekend/VIPComplimentaryPerkWindow.h"

#include "core/Random.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/data/Localization.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/perks/LimitedTimePerksDisplay.h"
#include "game/staff/StaffPage.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(VIPComplimentaryPerkWindow, Component)
void VIPComplimentaryPerkWindow::Describe(ClassTable<VIPComplimentaryPerkWindow>& t) {
  using Self = VIPComplimentaryPerkWindow;
  t.Field("checkmarkLeft", &Self::checkmarkLeft).Field("checkmarkRight", &Self::checkmarkRight);
  t.Field("buttonGlowLeft", &Self::buttonGlowLeft).Field("buttonGlowRight", &Self::buttonGlowRight);
  t.Field("leftPerkSprite", &Self::leftPerkSprite).Field("rightPerkSprite", &Self::rightPerkSprite);
  t.Field("leftPerkDescription", &Self::leftPerkDescription);
  t.Field("rigthPerkDescription", &Self::rigthPerkDescription);
  t.Call("onLeftButton", &Self::onLeftButton).Call("onRightButton", &Self::onRightButton);
  t.Call("HackRefreshPerks", &Self::HackRefreshPerks);
}

static const StaffOptions complimentaryOptions("DebugOptions_Store", [](StaffPage& page) {
  page.Category("Perks");
  page.Button("Complimentary Perk",
              [] {
                StaffSlots::HidePanel();
                ConnectionlessPopupManager::EnableWindow<VIPComplimentaryPerkWindow>(1, true);
              })
      .Sort(1);
});

void VIPComplimentaryPerkWindow::OnEnabled() {
  // Marks a side before anything can be confirmed, so confirming without a choice grants the left
  // perk.
  onLeftButton();
  setupRandomPerks();
}

void VIPComplimentaryPerkWindow::setupRandomPerks() {
  // The draw picks only the first index and the neighbour in the list becomes the second perk, so
  // not every pairing can come up.
  std::vector<SaleType> perks = SalesHandler::GameTimeSalesWithoutTwinvale();
  if (!perks.empty())
    return SetupUIPerks(perks, Random::Looks().Next(static_cast<int>(perks.size())));
  auto* frame = Get<WindowFrame>();
  // This choice has no action attached, so nothing is granted.
  frame->SetChoices({{Localization::Localize("ok")}});
  frame->ShowNothing(Localization::Localize("complimentary_none"));
}

void VIPComplimentaryPerkWindow::HackRefreshPerks() {
  std::vector<SaleType> perks = SalesHandler::GameTimeSales();
  if (!CompanyDevices::CompanyDevice() || perks.empty()) return;
  SetupUIPerks(perks, HackProgression);
  // Steps by a pair and is never set back here; SetupUIPerks wraps it. With five perks the pairs
  // are 0 and 1, 2 and 3, 4 and 0, then 1 and 2.
  HackProgression += 2;
}

void VIPComplimentaryPerkWindow::SetupUIPerks(const std::vector<SaleType>& perks,
                                              std::size_t first) {
  auto show = [](SaleType perk, Sprite* icon, Label* description) {
    using Display = LimitedTimePerksDisplay;
    icon->SetPicture(Display::IconPicture(Display::getIconName(perk)));
    description->SetText(Display::getTitle(perk));
  };
  // The list must not be empty, as the remainder would divide by zero; both callers check. A list
  // of one shows the same perk on both sides.
  leftSaleType = perks[first % perks.size()];
  rightSaleType = perks[(first + 1) % perks.size()];
  show(leftSaleType, leftPerkSprite, leftPerkDescription);
  show(rightSaleType, rightPerkSprite, rigthPerkDescription);
  // The action reads the two sale types when pressed, so after a refresh it grants what is then on
  // show.
  Get<WindowFrame>()->SetChoices(
      {{Localization::Localize("complimentary_activate"), [this] { onActivatePerk(); }}});
}

void VIPComplimentaryPerkWindow::Select(bool left) {
  // All four objects are set on each call, which keeps exactly one side marked whatever the scene
  // began with.
  checkmarkLeft->SetActive(left);
  buttonGlowLeft->SetActive(left);
  checkmarkRight->SetActive(!left);
  buttonGlowRight->SetActive(!left);
}

void VIPComplimentaryPerkWindow::onActivatePerk() {
  TimedSalesHandler::GiveFreePerk(checkmarkLeft->IsOn() ? leftSaleType : rightSaleType, kMinutes,
                                  true);
  // Called after the perk has been given, so whoever fills the slot can count on it.
  ConfirmGranted();
}

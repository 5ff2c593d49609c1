/*
 * Builds the bonus menu from templates and draws the frame that its items have in common. The
 * popup makes its items once, then shows those whose feature allows it and fits its height to
 * them. Each item works out its state in UpdateLogic and writes it into its SharedBMIContent,
 * while subclasses supply the name, the lock, the readiness and the click. Closing passes on to
 * BonusMenuController whether the menu should come back.
 */
#include "game/bonuses/menu/BonusMenuPopup.h"

#include <utility>

#include "game/app/data/Localization.h"
#include "game/bonuses/BonusCountdown.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(BonusMenuPopup, Component)
void BonusMenuPopup::Describe(ClassTable<BonusMenuPopup>& t) {
  using Self = BonusMenuPopup;
  t.Field("grid", &Self::grid).Field("items", &Self::items);
  t.Call("OnCloseButtonClicked", &Self::OnCloseButtonClicked);
}

void BonusMenuPopup::OnCreated() {
  for (const std::string& name : items) {
    Object* made = Template::Make("bonus_menu/" + name, grid);
    // A name without a template is skipped, and the other items are still made.
    if (!made) continue;
    // The template must carry a BMI_Abstract. The pointer back to the popup is what lets an item
    // reach the menu it belongs to.
    spawnedButtons.emplace_back(made->Get<BMI_Abstract>())->BonusMenu = this;
  }
}

void BonusMenuPopup::ShowItems() {
  int shown = 0;
  for (BMI_Abstract* item : spawnedButtons) {
    item->SetActive(item->FeatureCanBeShown());
    shown += item->Owner()->IsOn();
  }
  // The window is as high as its rows.
  constexpr float kMargins = 134;
  const GridLayout& cells = *grid->Get<GridLayout>();
  // Rounds up, so a part-filled row counts in full. With 3 to a line, 7 items give (7 + 2) / 3 = 3
  // rows and 6 give 8 / 3 = 2; with none shown only the margins remain.
  const int rows = (shown + cells.perLine - 1) / cells.perLine;
  Get<Sprite>()->size.y = kMargins + rows * cells.cell.y;
}

void BonusMenuPopup::Close(bool returnToMenuAfter) {
  // Overwrites the flag either way, so a plain close also cancels a return asked for earlier.
  if (auto* menu = BonusMenuController::Instance()) menu->ReturnToMenu = returnToMenuAfter;
  SetActive(false);
}

// --- the frame

REGISTER_COMPONENT(SharedBMIContent, Component)
void SharedBMIContent::Describe(ClassTable<SharedBMIContent>& t) {
  using Self = SharedBMIContent;
  t.Field("TitleLabel", &Self::TitleLabel).Field("TimerLabel", &Self::TimerLabel);
  t.Field("BonusReadyBanner", &Self::BonusReadyBanner);
  t.Field("BackgroundBonusReady", &Self::BackgroundBonusReady);
  t.Field("LockedGroup", &Self::LockedGroup).Field("LockSprite", &Self::LockSprite);
  t.Field("LockedTextTop", &Self::LockedTextTop).Field("LockedTextBottom", &Self::LockedTextBottom);
  t.Field("LockedTextCenter", &Self::LockedTextCenter);
  t.Field("ToolTip", &Self::ToolTip).Field("ToolTipText", &Self::ToolTipText);
  t.Call("CloseToolTip", &Self::CloseToolTip);
}

void SharedBMIContent::ShowToolTip(const std::string& text, float seconds) {
  // Also cancels the closing still due for an earlier tip. Otherwise a 4.5 second tip shown at 0
  // would take away one shown at 3 after only 1.5 seconds.
  CloseToolTip();
  ToolTipText->SetText(text);
  ToolTip->SetActive(true);
  CallLater("CloseToolTip", seconds);
}

void SharedBMIContent::CloseToolTip() {
  CancelCalls();
  if (ToolTip) ToolTip->SetActive(false);
}

// --- an item

REGISTER_COMPONENT(BMI_Abstract, FrameSkipper)
void BMI_Abstract::Describe(ClassTable<BMI_Abstract>& t) {
  t.Call("OnClick", &BMI_Abstract::OnClick);
}

BMI_Abstract::LockedTexts BMI_Abstract::Requires(std::string what) {
  // Fills the top and bottom lines and leaves the center empty, the opposite of an item that gives
  // a single text.
  return {std::move(what), Localization::Localize("REQUIRED"), ""};
}

// Asks the table by default. An item whose bonus has no source there overrides this.
bool BMI_Abstract::BonusReadyToCollect() const {
  return BonusMenuController::ReadyToCollect(GetBonusType());
}

void BMI_Abstract::UpdateLogic() {
  SharedBMIContent& frame = SharedContent();
  const bool locked = IsLocked(), ready = IsReady();
  frame.TitleLabel->SetText(GetFeatureNameString());

  const TimeSpan left = BonusMenuController::GetTimeRemaining(GetBonusType());
  // Zero or less means the wait is over, and Max that no time is known. Neither is a countdown,
  // and the label keeps its old text while hidden.
  const bool counts = left > TimeSpan() && left < TimeSpan::Max();
  frame.TimerLabel->SetActive(FeatureShowsTimer() && counts && !ready && !locked);
  if (counts) frame.TimerLabel->SetText(FormatBonusTimeRemaining(left));

  frame.BonusReadyBanner->SetActive(ready);
  frame.BackgroundBonusReady->SetActive(ready);
  frame.LockedGroup->SetActive(locked);
  if (locked) {
    const LockedTexts texts = GetLockedExplanation();
    frame.LockedTextTop->SetText(texts.top);
    frame.LockedTextBottom->SetText(texts.bottom);
    frame.LockedTextCenter->SetText(texts.center);
  }
  // Comes last, so that a subclass can change what was set above.
  UpdateButtonState();
}

// Answers a tap that can't be followed with a short shake, and leaves the menu open.
void BMI_Abstract::Refuse() { Tween::PunchTurn(Owner(), Vec3(0, 0, 3), 0.4f); }

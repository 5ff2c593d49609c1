/*
 * Runs the help button of a machine. OnStart writes how the machine pays and announces the
 * button's colour; UpdateLogic swaps the lines text for the sale button once the player is past
 * level 1; OnClick opens the help window.
 */
#include "game/ui/buttons/PaytableButton.h"

#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/Clusters.h"
#include "game/engine/machine/Ways.h"
#include "game/player/Player.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(PaytableButton, FrameSkipper)

void PaytableButton::Describe(ClassTable<PaytableButton>& t) {
  t.Field("linesLabel", &PaytableButton::linesLabel);
  t.Field("linesObject", &PaytableButton::linesObject);
  t.Field("salesButton", &PaytableButton::salesButton);
  t.Field("paytableButton", &PaytableButton::paytableButton);
  t.Call("OnClick", &PaytableButton::OnClick);
}

// Clusters are tried first, then ways; a machine that is neither is described by its lines. A
// single line has its own text, so the plural form never gets a 1.
static std::string WhatPlays(const MachineFront& machine) {
  if (PaysByClusters(machine)) return Localization::Localize("clusters_upper");
  if (PaysByWays(machine)) {
    return Format(Localization::Localize("x_ways"), {CountWays(machine)});
  }
  const int lines = static_cast<int>(machine.PlayedLines().size());  // a feature may open more
  if (lines == 1) return Localization::Localize("one_line_upper");
  return Format(Localization::Localize("x_lines"), {lines});
}

void PaytableButton::OnStart() {
  framesToSkip = 60;
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  // The text is written once, so lines opened later don't change it.
  if (linesLabel && machine) linesLabel->SetText(WhatPlays(*machine));
  NotificationData data;
  auto* face = paytableButton ? paytableButton->Get<Sprite>() : nullptr;
  // The notice goes out even without a sprite; it then carries no colour, and observers must allow
  // for that.
  if (face) data.Set("color", face->colour);
  NotificationCenter::PostNotification(this, kUpdateBackButtonColor, data);
}

// Only at a change: in between the sale's button may hide by itself.
void PaytableButton::UpdateLogic() {
  bool isBigger = Player::Instance().level() > 1;
  // Stores the new answer and compares the old one. The first time the old one is empty, which
  // equals neither true nor false, so the objects are always set once. At level 1 the lines show;
  // reaching level 2 swaps them, and level 3 changes nothing.
  if (std::exchange(bigThenOneLevel, isBigger) == isBigger) return;
  if (linesObject) linesObject->SetActive(!isBigger);
  if (salesButton) salesButton->SetActive(isBigger);
}

void PaytableButton::OnClick() {
  ConnectionlessPopupManager::EnableWindow("FullScreenHelpInstantiator", 128, true);
}

/*
 * Hides a support button from trolls and otherwise passes a click on to the page its subclass
 * opens.
 */
#include "game/services/support/SupportButton.h"

#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/player/Player.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SupportButton, Component)
void SupportButton::Describe(ClassTable<SupportButton>& t) {
  t.Call("OnClick", &SupportButton::Execute).Call("Execute", &SupportButton::Execute);
}

void SupportButton::OnEnabled() {
  if (Player::Instance().isTroll) SetActive(false);
}

void SupportButton::Execute() {
  // Tested again, since hiding the button doesn't stop a call to Execute by name.
  if (!Player::Instance().isTroll) Open(*HelpshiftPlugin::Instance());
}

class ButtonOpenFAQs : public SupportButton {
  void Open(HelpshiftPlugin& support) override { support.ShowFAQs(); }
};
REGISTER_COMPONENT(ButtonOpenFAQs, SupportButton)

// What a button needs to lead to customer support. A player who is known as a troll sees none.
#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/player/Player.h"
#include "runtime/scene/Describe.h"

namespace {

// Does the shared part of a click; a subclass only says in Open which page of the plugin to show.
class SupportButton : public Component {
 public:
  static void Describe(ClassTable<SupportButton>& t) {
    // Both names lead to the same method, so either may be used to bind a click.
    t.Call("OnClick", &SupportButton::Execute).Call("Execute", &SupportButton::Execute);
  }
  // Start and each enabling run the same check, so a button shown again is hidden again.
  void OnStart() override { OnEnabled(); }
  void OnEnabled() override {
    if (Player::Instance().isTroll) SetActive(false);
  }
  void Execute() {
    // The plugin's instance is dereferenced unchecked, so it must exist before a click.
    if (!Player::Instance().isTroll) Open(*HelpshiftPlugin::Instance());
  }

 private:
  virtual void Open(HelpshiftPlugin& support) = 0;
};
REGISTER_COMPONENT(SupportButton, Component)

class ButtonOpenFAQs : public SupportButton {
  void Open(HelpshiftPlugin& support) override { support.ShowFAQs(); }
};
REGISTER_COMPONENT(ButtonOpenFAQs, SupportButton)

class ButtonOpenHelpShift : public SupportButton {
  void Open(HelpshiftPlugin& support) override { support.ShowSupport(); }
};
REGISTER_COMPONENT(ButtonOpenHelpShift, SupportButton)

class ButtonOpenSingleFAQSection : public SupportButton {
 public:
  // The section is set from outside through this field, so one class serves every section.
  static void Describe(ClassTable<ButtonOpenSingleFAQSection>& t) {
    t.Field("specificSection", &ButtonOpenSingleFAQSection::specificSection);
  }
  std::string specificSection;  // its id in assets/support/questions.json

 private:
  // Passes the id on as it stands; an unset one goes as an empty string.
  void Open(HelpshiftPlugin& support) override { support.ShowSingleFAQ(specificSection); }
};
REGISTER_COMPONENT(ButtonOpenSingleFAQSection, SupportButton)

}  // namespace

// Other ways to customer support than its list of questions.
#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/services/support/SupportButton.h"
#include "runtime/scene/Describe.h"

// Begins a conversation.
class ButtonOpenHelpShift : public SupportButton {
  void Open(HelpshiftPlugin& support) override { support.ShowSupport(); }
};
REGISTER_COMPONENT(ButtonOpenHelpShift, SupportButton)

class ButtonOpenSingleFAQSection : public SupportButton {
 public:
  static void Describe(ClassTable<ButtonOpenSingleFAQSection>& t) {
    t.Field("specificSection", &ButtonOpenSingleFAQSection::specificSection);
  }
  std::string specificSection;  // its id in assets/support/questions.json

 private:
  void Open(HelpshiftPlugin& support) override { support.ShowSingleFAQ(specificSection); }
};
REGISTER_COMPONENT(ButtonOpenSingleFAQSection, SupportButton)

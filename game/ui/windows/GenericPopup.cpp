#include "game/ui/windows/GenericPopup.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(GenericPopup, Component)

void GenericPopup::Describe(ClassTable<GenericPopup>& t) {
  t.Field("buttons", &GenericPopup::buttons).Call("Dismiss", &GenericPopup::Dismiss);
}

void GenericPopup::OnCreated() {
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    if (buttons[i])
      buttons[i]->Get<Button>()->onClick.Add(this, [this, i] { Finish(choices_[i].work); });
  }
  if (choices_.empty()) Show("", "", {{Localization::Localize("ok", "OK")}});
}

void GenericPopup::Show(const std::string& title, const std::string& text,
                        std::vector<Choice> choices, std::function<void()> dismissed) {
  choices_ = std::move(choices);
  dismissed_ = std::move(dismissed);
  Owner()->FindBelow("Title")->Get<Label>()->SetText(title);
  Owner()->FindBelow("Text")->Get<Label>()->SetText(text);
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    buttons[i]->SetActive(i < choices_.size());
    if (i < choices_.size()) buttons[i]->Get<Button>()->SetText(choices_[i].text);
  }
}

void GenericPopup::Finish(std::function<void()> work) {
  Close();
  if (work) work();
}

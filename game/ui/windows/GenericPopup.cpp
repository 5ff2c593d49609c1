#include "game/ui/windows/GenericPopup.h"

#include "core/Text.h"
#include "game/app/Localization.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(GenericPopup, Component)

void GenericPopup::Describe(ClassTable<GenericPopup>& t) {
  t.Field("buttons", &GenericPopup::buttons).Call("Close", &GenericPopup::Close);
}

void GenericPopup::OnCreated() {
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    if (buttons[i]) buttons[i]->Get<Button>()->onClick.Add(this, [this, i] { Choose(i); });
  }
  if (choices_.empty()) Show("", "", {{Localization::Localize("ok", "OK")}});
}

void GenericPopup::Show(const std::string& title, const std::string& text,
                        std::vector<Choice> choices) {
  choices_ = std::move(choices);
  Owner()->FindBelow("Title")->Get<Label>()->SetText(title);
  Owner()->FindBelow("Text")->Get<Label>()->SetText(text);
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    buttons[i]->SetActive(i < choices_.size());
    if (i < choices_.size()) buttons[i]->Get<Button>()->SetText(choices_[i].text);
  }
}

void GenericPopup::Choose(std::size_t index) {
  std::function<void()> work = index < choices_.size() ? choices_[index].work : nullptr;
  Close();
  if (work) work();
}

// Lists the languages that have texts, and switches to the one that is ticked.
#include "game/app/data/Localization.h"
#include "game/phone/device/SetLangugeFromOS.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/CheckBox.h"

// Each enabling rebuilds the rows from Localization's list, so the tick follows the language that
// is current at that moment. A click on a row hands its language to SetLangugeFromOS and leaves
// the window open.
class LanguageRadioButtons : public Component {
 public:
  static void Describe(ClassTable<LanguageRadioButtons>& t) {
    using L = LanguageRadioButtons;
    t.Field("grid", &L::grid).Field("closeTween", &L::closeTween);
    t.Call("Close", &L::Close).Call("TweenAndClose", &L::TweenAndClose);
  }

  Ref<Object> grid;
  Ref<Tweener> closeTween;  // opens the window when it plays forward

  void OnEnabled() override { UpdateLanguages(); }

  void UpdateLanguages() {
    // The loop walks a copy of the children, because destroying one can alter the grid's own list.
    for (Object* old : std::vector(grid->Children())) old->DestroyNow();
    for (const std::string& language : Localization::Languages()) {
      auto* box = Template::Make("ui/CheckBox", grid)->Get<CheckBox>();
      box->Owner()->SetName(language);
      box->group = "Languages";
      box->SetText(language);
      box->SetChecked(language == Localization::currentLanguage());
      box->onClick.Add(this, [language] { SetLangugeFromOS::SetLanguage(language); });
    }
  }

  void Close() { SetActive(false); }
  void TweenAndClose() {
    closeTween->PlayBackward();
    // A second tap restarts the wait instead of leaving two calls pending. The extra 0.1 lets the
    // tween finish before the object goes inactive.
    CancelCalls();
    CallLater("Close", closeTween->duration + 0.1f);
  }
};

REGISTER_COMPONENT(LanguageRadioButtons, Component)

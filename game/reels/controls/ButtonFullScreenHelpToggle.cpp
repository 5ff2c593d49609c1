// Opens or closes the machine's help. During autospin a tap only ends that.
#include "core/Log.h"
#include "game/lobby/help/FullScreenHelpInstantiator.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"

NAMED_ENUM(HelpToggleMode, toggle, forceOFF, forceON)

class ButtonFullScreenHelpToggle : public Component {
 public:
  static void Describe(ClassTable<ButtonFullScreenHelpToggle>& t) {
    t.Field("action", &ButtonFullScreenHelpToggle::action);
    t.Call("DoAction", &ButtonFullScreenHelpToggle::DoAction);
  }
  HelpToggleMode action = HelpToggleMode::toggle;

  void OnCreated() override {
    auto* button = Get<Button>();
    if (!button) return;
    // The autospin button is looked up anew at each click. While autospin is active the tap is
    // used up by cancelling it, so the help needs another tap.
    button->onClick.Add(this, [this] {
      auto* spin = Scenes::Find<ButtonAutoSpin>();
      spin && spin->autoSpinActive() ? spin->CancelAutoSpin() : DoAction();
    });
  }

  // Also callable by name through Describe, and that way skips the autospin check made in the
  // click handler. With forceOFF, help that has no instance is left alone, so closing twice does
  // no harm.
  void DoAction() {
    constexpr int kPriority = 128;
    if (action == HelpToggleMode::forceON)
      ConnectionlessPopupManager::EnableWindow<FullScreenHelpInstantiator>(kPriority, true);
    else if (action == HelpToggleMode::toggle)
      Log::Error("ButtonFullScreenHelpToggle toggle mode does nothing. :)");
    else if (auto* help = FullScreenHelpInstantiator::Instance())
      help->HideHelp();
  }
};
REGISTER_COMPONENT(ButtonFullScreenHelpToggle, Component)

// Two small messages below a machine's balance, which go by themselves.
#include <algorithm>

#include "core/Text.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Stays for as long as its longest tween, and a second at least.
class CreditsGainMessage : public Component {
 public:
  static void Describe(ClassTable<CreditsGainMessage>& t) {
    using C = CreditsGainMessage;
    t.Field("label", &C::label).Field("extraMessage", &C::extraMessage);
    t.Call("SetValue", &C::SetValue).Call("SetExtraMessage", &C::SetExtraMessage);
    t.Call("HideSelf", &C::HideSelf).Call("close", &C::close);
  }

  void SetValue(const Decimal& amount) { label->SetText(FormatNumber(amount, "#,##0")); }
  void SetExtraMessage(const std::string& text) {
    // The second label is optional in the template.
    if (extraMessage) extraMessage->SetText(text);
  }
  // Keeps the extra text, unlike HideSelf, which clears it so that the next showing does not
  // repeat it.
  void close() { SetActive(false); }
  void HideSelf() {
    close();
    SetExtraMessage("");
  }

  void OnCreated() override {
    // Inactive children are included, as a tween may sit on a part that is still switched off.
    // Tweens of 0.4 and 2.5 seconds give 2.5, while 0.4 alone leaves the initial 1.
    for (const Tweener* tween : Owner()->GetAllBelow<Tweener>(Inactive::Include)) {
      duration = std::max(duration, tween->duration);
    }
  }
  void OnEnabled() override {
    // When the message is enabled again early, the call left from the previous showing would hide
    // it too soon.
    CancelCalls();
    CallLater("HideSelf", duration);
  }

 private:
  Ref<Label> label, extraMessage;
  float duration = 1;
};
REGISTER_COMPONENT(CreditsGainMessage, Component)

// Its template's tween ends it.
class BlackBarTipMessage : public Component {
 public:
  static void Describe(ClassTable<BlackBarTipMessage>& t) {
    t.Call("Reset", &BlackBarTipMessage::Reset);
    t.Call("DisableSelf", &BlackBarTipMessage::DisableSelf);
  }

  // Runs at every enabling, so that no call pending from an earlier showing carries over into this
  // one.
  void Reset() { CancelCalls(); }
  void DisableSelf() { SetActive(false); }
  void OnEnabled() override { Reset(); }
};
REGISTER_COMPONENT(BlackBarTipMessage, Component)

// Small helpers of what the player types and taps.
#include <algorithm>

#include "core/Utf8.h"
#include "runtime/input/Pointer.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/TextInput.h"

// Lets only some kinds of letters into a text input.
class InputFieldPlus : public Component {
 public:
  static void Describe(ClassTable<InputFieldPlus>& t) {
    t.Field("inputField", &InputFieldPlus::inputField);
    t.Field("LetterOrDigit", &InputFieldPlus::LetterOrDigit);
    t.Field("WhiteSpace", &InputFieldPlus::WhiteSpace);
    t.Field("Punctuation", &InputFieldPlus::Punctuation);
    t.Field("Additional", &InputFieldPlus::Additional);
  }
  Ref<TextInput> inputField;  // none: the one beside it
  bool LetterOrDigit = true, WhiteSpace = true, Punctuation = true;
  std::string Additional;

  // The text is decoded first, so a letter of several bytes is compared as a whole. With no
  // additions, nothing matches.
  bool MatchesAdds(char32_t c) const { return Decode(Additional).find(c) != std::u32string::npos; }
  char32_t MyValidate(char32_t c) const {
    // One matching kind is enough. With the three flags off, just the letters in Additional pass;
    // a refused letter comes back as 0.
    bool stays = (LetterOrDigit && IsLetterOrDigit(c)) || (WhiteSpace && IsWhiteSpace(c)) ||
                 (Punctuation && IsPunctuation(c)) || MatchesAdds(c);
    return stays ? c : 0;
  }

  void OnStart() override {
    if (!inputField) inputField = Get<TextInput>();
    // The input may outlive this component. The check holds a reference and not a bare pointer,
    // and once that is empty it lets each letter through unchanged.
    inputField->check = [self = Ref<InputFieldPlus>(this)](const auto&, std::size_t, char32_t c) {
      return self ? self->MyValidate(c) : c;
    };
  }
};
REGISTER_COMPONENT(InputFieldPlus, Component)

// Hides a flyout after a while, or when the player presses elsewhere.
class EventSystemFlyoutCloser : public Component {
 public:
  static void Describe(ClassTable<EventSystemFlyoutCloser>& t) {
    using Self = EventSystemFlyoutCloser;
    t.Field("clickExceptionObjects", &Self::clickExceptionObjects);
    t.Field("closeOnPointerClick", &Self::closeOnPointerClick);
    t.Field("closeTarget", &Self::closeTarget);
    t.Field("tweenOnShow", &Self::tweenOnShow).Field("tweenOnClose", &Self::tweenOnClose);
    t.Field("showDuration", &Self::showDuration).Field("closeAfter", &Self::closeAfter);
    t.Field("closeDuration", &Self::closeDuration);
  }
  std::vector<Ref<Object>> clickExceptionObjects;
  bool closeOnPointerClick = true;
  Ref<Object> closeTarget;  // none: its own object
  bool tweenOnShow = false, tweenOnClose = false;
  float showDuration = 0.2f, closeAfter = 3, closeDuration = 0.1f;

  void OnCreated() override {
    // This has to be stored before OnEnabled flattens the object, as both tweens and OnDisabled go
    // by it.
    originalScale = Owner()->Scale();
    if (!closeTarget) closeTarget = Owner();
  }
  void OnEnabled() override {
    if (tweenOnShow) {
      // Flattened at once, so the object isn't seen at full size before it unfolds.
      Owner()->SetScale(Flat());
      folding_ = Tween::Scale(Owner(), originalScale, showDuration);
    }
    // The wait begins anew at each showing, because OnDisabled stops the one before.
    Start(DelayCloseMessage());
  }
  void OnFrame() override {
    if (Pointer::IsDown()) ProcessInput();
  }
  void OnDisabled() override {
    StopAll();
    folding_.Kill();
    // A killed tween can leave the object half folded. Restoring the scale lets the next showing
    // start at full size even without tweenOnShow.
    Owner()->SetScale(originalScale);
  }

 private:
  // Just the height goes: a scale of 1, 1, 1 becomes 1, 0, 1.
  Vec3 Flat() const { return {originalScale.x, 0, originalScale.z}; }

  void ProcessInput() {
    Widget* pressed = Pointer::Pressed();
    // The pressed widget must lie on a listed object itself; a press on a child of one isn't
    // excepted. A press on nothing isn't either.
    bool excepted = pressed && std::ranges::any_of(clickExceptionObjects, [&](const Object* o) {
                      return o == pressed->Owner();
                    });
    // A press elsewhere hides the target at once, without the folding that tweenOnClose gives.
    if (closeOnPointerClick && !excepted) closeTarget->SetActive(false);
  }

  Routine DelayCloseMessage() {
    // The time to unfold is counted even when tweenOnShow is off: by default 0.2 and 3 give 3.2
    // seconds.
    co_await Seconds(showDuration + closeAfter);
    if (tweenOnClose) {
      folding_ = Tween::Scale(Owner(), Flat(), closeDuration);
      // Waits as long as the folding takes, since hiding the target earlier would cut it short.
      co_await Seconds(closeDuration);
    }
    closeTarget->SetActive(false);
  }

  Vec3 originalScale;
  // Holds the unfolding or the folding, whichever began last, so that OnDisabled can stop it.
  Tween folding_;
};
REGISTER_COMPONENT(EventSystemFlyoutCloser, Component)

// Marks that do nothing: the view scales, and pins keep to the safe part, by themselves.
class ScrollRectChild : public Component {};
REGISTER_COMPONENT(ScrollRectChild, Component)

class CanvasSafeCanvasScaler : public Component {
 public:
  static constexpr int normalReferenceW = 1920, normalReferenceH = 1080;
  static constexpr int adjustedReferenceW = 1920, adjustedReferenceH = 1120;
};
REGISTER_COMPONENT(CanvasSafeCanvasScaler, Component)

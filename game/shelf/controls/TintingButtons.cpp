// Buttons and toggles that colour chosen parts by their state. (A plain Button dims as a whole.)
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/CheckBox.h"
#include "runtime/widgets/Label.h"

// Tints all that lies on it, with or without its texts.
class CanvasMultiGraphicsButton : public Button {
 public:
  static void Describe(ClassTable<CanvasMultiGraphicsButton>& t) {
    using Self = CanvasMultiGraphicsButton;
    t.Field("additionalGraphics", &Self::additionalGraphics)
        .Field("excludeText", &Self::excludeText);
    t.Field("activeColor", &Self::activeColor).Field("disabledColor", &Self::disabledColor);
    t.Field("fadeDuration", &Self::fadeDuration);
  }
  // excludeText matters only when this list is empty. A label that is named here, or that lies on
  // the button's own object, is tinted all the same.
  std::vector<Ref<Widget>> additionalGraphics;  // none: all below it
  bool excludeText = false;
  Colour activeColor, disabledColor{0.6f, 0.6f, 0.6f, 1};  // multiply their own colours
  float fadeDuration = 0.1f;

  // Puts the base's tint back to a default Colour, so that a plain Button's dimming doesn't come
  // on top of disabledColor.
  CanvasMultiGraphicsButton() { offTint = {}; }

  void OnCreated() override {
    if (additionalGraphics.empty()) {
      for (Widget* widget : Owner()->GetAllBelow<Widget>(Inactive::Include)) {
        // Compares the exact type, so a class derived from Label doesn't count as text.
        bool isText = typeid(*widget) == typeid(Label);
        // Widgets on the button's own object are left out here because the next loop takes them;
        // otherwise they would be listed twice.
        if (widget->Owner() != Owner() && !(excludeText && isText)) {
          additionalGraphics.push_back(widget);
        }
      }
    }
    // Colours are remembered before any tint. CrossFade multiplies these and not the current ones,
    // so tints don't pile up: with the default disabledColor a red of 0.5 shows as 0.3 each time,
    // never 0.18.
    for (Widget* widget : Owner()->GetAllBelow<Widget>(Inactive::Include)) {
      if (widget->Owner() == Owner() && widget != this) own_.emplace_back(widget, widget->colour);
    }
    for (Widget* widget : additionalGraphics) {
      if (widget) own_.emplace_back(widget, widget->colour);
    }
  }
  void OnEnabled() override {
    Button::OnEnabled();
    // No fade here, so that the button appears at once in the colours of its present state.
    CrossFade(0);
  }
  void OnFrame() override {
    Button::OnFrame();
    // CrossFade updates shownUsable_, so a change starts one fade and not a new one each frame.
    if (shownUsable_ != IsUsable()) CrossFade(fadeDuration);
  }

 private:
  void CrossFade(float seconds) {
    shownUsable_ = IsUsable();
    for (const auto& [widget, colour] : own_) {
      // A part may have been destroyed since it was gathered.
      if (!widget) continue;
      Colour wanted = colour * (shownUsable_ ? activeColor : disabledColor);
      // A fade that is still running would go on writing its old colour over the new one, also
      // when the new one is set at once.
      Tween::Kill(widget);
      if (seconds > 0)
        Tween::Colour(widget.Get(), wanted, seconds).RealTime();
      else
        widget->colour = wanted;
    }
  }

  std::vector<std::pair<Ref<Widget>, Colour>> own_;
  bool shownUsable_ = true;
};
REGISTER_COMPONENT(CanvasMultiGraphicsButton, Button)

// Tints each part in its own colour for each state.
class CanvasTMRButton : public Button {
 public:
  static void Describe(ClassTable<CanvasTMRButton>& t) {
    t.Field("otherComponents", &CanvasTMRButton::otherComponents);
    t.Field("disabledColors", &CanvasTMRButton::disabledColors);
    t.Call("SetconpomentsColor", &CanvasTMRButton::SetconpomentsColor);
  }
  std::vector<Ref<Object>> otherComponents;
  std::vector<Colour> disabledColors;  // one for each; grey for the rest

  // Leaves interactableMark alone. A state set through this call therefore stays until the
  // button's own usability changes or it is enabled again.
  void SetconpomentsColor(bool interactable) {
    for (const AdditionalTargets& target : targets_) {
      if (target.graphic) {
        target.graphic->colour = interactable ? target.defaultColor : target.disabledColor;
      }
    }
  }

  void OnCreated() override {
    // Makes both lists equally long, so one index serves both. With three parts and one colour,
    // the second and third get grey; surplus colours are cut off.
    disabledColors.resize(otherComponents.size(), {0.5f, 0.5f, 0.5f, 1});
    for (std::size_t i = 0; i < otherComponents.size(); ++i) {
      Widget* graphic = otherComponents[i] ? otherComponents[i]->Get<Widget>() : nullptr;
      // Empty entries and objects without a Widget are passed over. The colour is taken by the
      // original index, so such gaps don't shift the others' colours.
      if (graphic) targets_.push_back({graphic, graphic->colour, disabledColors[i]});
    }
  }
  void OnEnabled() override {
    Button::OnEnabled();
    // The mark is set along with the colours, so that OnFrame acts only on later changes.
    SetconpomentsColor(interactableMark = IsUsable());
  }
  void OnFrame() override {
    Button::OnFrame();
    if (interactableMark != IsUsable()) SetconpomentsColor(interactableMark = IsUsable());
  }

 private:
  struct AdditionalTargets {
    Ref<Widget> graphic;
    Colour defaultColor, disabledColor;
  };
  std::vector<AdditionalTargets> targets_;
  bool interactableMark = true;
};
REGISTER_COMPONENT(CanvasTMRButton, Button)

//   <CheckBox onChange="changeTextColorOnToggle"/><OnToggleChangeTextColor labelColor="#Text"/>
class OnToggleChangeTextColor : public Component {
 public:
  static void Describe(ClassTable<OnToggleChangeTextColor>& t) {
    using Self = OnToggleChangeTextColor;
    t.Field("enabledTextColor", &Self::enabledTextColor).Field("labelColor", &Self::labelColor);
    t.Field("disabledTextColor", &Self::disabledTextColor);
    t.Call("changeTextColorOnToggle", &Self::changeTextColorOnToggle);
  }
  Colour enabledTextColor, disabledTextColor;
  Ref<Label> labelColor;

  // Runs only when called, so the label keeps its template's colour until the first change. It
  // needs a CheckBox on the same object and labelColor to be set.
  void changeTextColorOnToggle() {
    labelColor->colour = Get<CheckBox>()->IsChecked() ? enabledTextColor : disabledTextColor;
  }
};
REGISTER_COMPONENT(OnToggleChangeTextColor, Component)

// Can be used exactly when it is told the opposite.
class UIToggleMeOff : public Component {
 public:
  static void Describe(ClassTable<UIToggleMeOff>& t) {
    t.Call("ToggleNonInteractable", &UIToggleMeOff::ToggleNonInteractable);
  }
  // The CheckBox must be on the same object.
  void ToggleNonInteractable(bool interactable) { Get<CheckBox>()->SetUsable(!interactable); }
};
REGISTER_COMPONENT(UIToggleMeOff, Component)

/*
 * Changes the colours of widgets while remembering what they were, so that each change starts from
 * the original and not from the last result. SetChildColor stores a colour for each widget it
 * finds and writes the product of tint and stored colour. ButtonColorMultiplierWebGL works out
 * three colours of a button's fill at the start, then picks one of them in each late frame.
 */
#include "game/shelf/colours/Tinting.h"

#include "game/ui/colours/HSBColor.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(SetChildColor, Component)
void SetChildColor::Describe(ClassTable<SetChildColor>& t) {
  t.Call("MultiplyColor", &SetChildColor::MultiplyColor);
  t.Call("SetColoBack", &SetChildColor::SetColoBack);
  t.Call("FindAllColorComponents", &SetChildColor::FindAllColorComponents);
}

void SetChildColor::FindAllColorComponents(bool force) {
  // Forcing it reads the colours as they are now, so a tint still in place would be stored as the
  // widgets' own. Take the tint back first.
  if (std::exchange(inited, true) && !force) return;
  own_.clear();
  // Hidden widgets are stored as well, so they already have the tint when they are shown.
  for (Widget* widget : Owner()->GetAllBelow<Widget>(Inactive::Include)) {
    own_.emplace_back(widget, widget->colour);
  }
}

void SetChildColor::MultiplyColor(Colour tint) {
  // Gathers the colours if OnStart hasn't run yet; otherwise this does nothing.
  FindAllColorComponents();
  for (const auto& [widget, colour] : own_) {
    // Tints don't pile up: an own channel of 0.8 under a tint of 0.5 gives 0.4, however often it
    // is called. Destroyed widgets are passed over.
    if (widget) widget->colour = GetMultiplyColor(tint, colour);
  }
}

// A button's plain fill grows lighter under the pointer and darker when it is pressed.
class ButtonColorMultiplierWebGL : public Component {
 public:
  static void Describe(ClassTable<ButtonColorMultiplierWebGL>& t) {
    using Self = ButtonColorMultiplierWebGL;
    t.Field("getColorFromWebGL", &Self::getColorFromWebGL);
    t.Field("setCustomHoverColor", &Self::setCustomHoverColor);
    t.Field("customHoverColor", &Self::customHoverColor);
  }
  bool getColorFromWebGL = true, setCustomHoverColor = false;
  Colour customHoverColor{0.6f, 1, 0.2f, 1};

  void Setup(Button* button, Sprite* fill) {
    button_ = button, fill_ = fill;
    // This must be read before OnLateFrame first paints the fill, as the other two colours derive
    // from it.
    regularButtonColor = fill->colour;
    currentPressedColor = Shade(regularButtonColor, 0.75f).WithAlpha(1);
    // A custom hover colour is used as it stands, alpha included; the derived one is made opaque.
    currentHoverColor =
        setCustomHoverColor ? customHoverColor : Shade(regularButtonColor, 1.25f).WithAlpha(1);
    button->pressTint = {};
    button->SetEnabled(true);
  }

  void OnStart() override {
    Button* button = Owner()->GetAbove<Button>();
    if (!button || !getColorFromWebGL) return;
    for (Sprite* sprite : Owner()->GetAllBelow<Sprite>()) {
      // The first sprite with this name is taken. If none has it, button_ and fill_ stay empty and
      // OnLateFrame does nothing.
      if (sprite->SpriteName() == "sliced_btn_fill_bg") return Setup(button, sprite);
    }
  }
  void OnLateFrame() override;

 private:
  Ref<Button> button_;
  Ref<Sprite> fill_;
  Colour currentHoverColor, currentPressedColor, regularButtonColor;
};
REGISTER_COMPONENT(ButtonColorMultiplierWebGL, Component)

void ButtonColorMultiplierWebGL::OnLateFrame() {
  if (!button_ || !fill_) return;
  bool isHovered = button_->IsUsable() && Pointer::Hovered() == button_.Get();
  // A press wins over hovering, and an unusable button doesn't light up. The fill is written in
  // each late frame, so a colour set on it elsewhere doesn't last.
  fill_->colour = button_->IsPressed() ? currentPressedColor
                  : isHovered          ? currentHoverColor
                                       : regularButtonColor;
}

#include "game/lobby/catalogue/MachineColours.h"

#include "game/lobby/catalogue/LevelManager.h"
#include "game/ui/colours/HSBColor.h"
#include "game/ui/themes/ButtonColours.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/Label.h"

Colour MachineColour(const LevelDefinition& level, ColorTheme which, ColorTheme last) {
  constexpr Colour kMagenta{1, 0, 1, 1};
  const Colour colours[] = {level.buttons, kMagenta, level.reelsBG, level.machineLevelColor,
                            level.spinButtonColor};
  return which <= last ? colours[static_cast<std::size_t>(which)] : kMagenta;
}

class SetColorFromMachineTheme : public Component {
 public:
  static void Describe(ClassTable<SetColorFromMachineTheme>& t) {
    using Self = SetColorFromMachineTheme;
    t.Field("colorTheme", &Self::colorTheme).Field("colorMultiply", &Self::colorMultiply);
    t.Field("applyToParentButton", &Self::applyToParentButton).Field("onEnable", &Self::onEnable);
    t.Field("preserveAlpha", &Self::preserveAlpha).Call("SetColor", &Self::SetColor);
  }
  ColorTheme colorTheme = ColorTheme::ButtonColor;
  float colorMultiply = 1;
  bool applyToParentButton = false, preserveAlpha = false, onEnable = false;

  void OnCreated() override {
    if (IsOn()) SetColor();
  }
  void OnEnabled() override {
    if (onEnable) SetColor();
  }
  void SetColor() {
    const LevelDefinition* level = LevelManager::CurrentLevel();
    if (!level) return;
    Colour colour = MachineColour(*level, colorTheme);
    if (auto* widget = Get<Widget>()) {
      if (preserveAlpha) colour.a = widget->Alpha();
      widget->colour = Shade(colour, colorMultiply);
    }
    if (auto* camera = Get<Camera>()) camera->background = Shade(colour, colorMultiply);
    Button* button = applyToParentButton ? ParentButton() : nullptr;
    if (!button) return;
    ButtonColours& states = ButtonColours::Of(*button);
    states.normal = colour;
    states.disabled = HSBColor::ChangeHSB(colour, 0, 0.9f, 0.6f);
    states.hover = HSBColor::ChangeHSB(colour, 0, 1.5f, 1.5f);
    states.pressed = HSBColor::ChangeHSB(colour, 0.05f, 1.5f, 1.5f);
  }

 private:
  Button* ParentButton() const {
    Object* above = Owner()->Parent();
    if (above && !above->Get<Button>()) above = above->Parent();
    return above ? above->Get<Button>() : nullptr;
  }
};
REGISTER_COMPONENT(SetColorFromMachineTheme, Component)

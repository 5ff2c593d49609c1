// Parts that take on the colours and the forms of the variant, or of the machine.
#include <string>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/catalogue/MachineColours.h"
#include "game/ui/colours/HSBColor.h"
#include "game/ui/themes/ApplyGameColorTheme.h"
#include "game/ui/themes/ButtonColours.h"
#include "runtime/draw/Atlas.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// A label in the colours of the machine. Give it an effectColor: the default has none.
class SetLabelColorFromTheme : public Component {
 public:
  static void Describe(ClassTable<SetLabelColorFromTheme>& t) {
    using Self = SetLabelColorFromTheme;
    t.Field("applyFontColor", &Self::applyFontColor).Field("fontColor", &Self::fontColor);
    t.Field("fontColorMultiply", &Self::fontColorMultiply);
    t.Field("applyEffectColor", &Self::applyEffectColor).Field("effectColor", &Self::effectColor);
    t.Field("effectColorMultiply", &Self::effectColorMultiply);
  }
  bool applyFontColor = true, applyEffectColor = true;
  ColorTheme fontColor = ColorTheme::ButtonColor, effectColor = ColorTheme::BackgroundColor;
  float fontColorMultiply = 1, effectColorMultiply = 1;

  void OnCreated() override {
    // The colours are taken once, when the label is created. In the lobby, or with no current
    // level, the label keeps the style it has.
    const LevelDefinition* level = LevelManager::CurrentLevel();
    auto* label = Get<Label>();
    if (GameLevelLoadLogic::InLobby() || !level || !label) return;
    auto colour = [&](ColorTheme which, float multiply) {
      // The alpha is set last, so the result is opaque whatever the machine's colour or the
      // shading leaves there.
      return Shade(MachineColour(*level, which, ColorTheme::ReelColor), multiply).WithAlpha(1);
    };
    // Both parts are changed in one copy and handed over together, so a part that is switched off
    // keeps the label's present look.
    TextStyle style = label->CurrentStyle();
    // The three heights of a letter get the same colour, which replaces a gradient with a plain
    // fill.
    if (applyFontColor)
      style.top = style.middle = style.bottom = colour(fontColor, fontColorMultiply);
    if (applyEffectColor) {
      // Outline and shadow share one colour, so they can't be told apart by it.
      style.outlineColour = style.shadowColour = colour(effectColor, effectColorMultiply);
    }
    label->SetOwnStyle(style);
  }
};
REGISTER_COMPONENT(SetLabelColorFromTheme, Component)

// For canvas windows, whose buttons darken when pressed and whose texts keep their size.
class ApplyGameColorThemeCanvas : public ColorThemeApplier {
 public:
  ApplyGameColorThemeCanvas();

 private:
  void Apply(const GameColorTheme& theme) override;
};

REGISTER_COMPONENT(ApplyGameColorThemeCanvas, ColorThemeApplier)
ApplyGameColorThemeCanvas::ApplyGameColorThemeCanvas() {
  // These are fields of the base class, so the defaults for canvas windows have to be set in the
  // constructor.
  preserveMaxFontSize = true;
  gradientDirection = ThemeGradientDirection::Vertical;
}
void ApplyGameColorThemeCanvas::Apply(const GameColorTheme& theme) {
  // The first kind found is the one that is painted: on an object with both a button and a sprite,
  // the button's states are set and the sprite isn't touched here.
  if (auto* button = Get<Button>()) {
    ButtonColours& states = ButtonColours::Of(*button);
    // The alpha that the normal state already has is passed in along with the theme's colour.
    states.normal = Themed(theme.GetColor(applyColor), colorMultiply, states.normal.a);
    Colour c = Shade(states.normal, colorMultiply);
    // Hover and pressed are both shaded from the same colour, by a quarter up and a quarter down,
    // so neither builds on the other.
    states.hover = Shade(c, 1.25f);
    states.pressed = Shade(c, 0.75f);
    // Halfway to white, then halved: a channel of 0.6 gives 0.4, 0 gives 0.25 and 1 gives 0.5. Any
    // colour between 0 and 1 thus ends as a dull one in that narrow band, with its alpha kept.
    states.disabled = {(c.r + 1) / 4, (c.g + 1) / 4, (c.b + 1) / 4, c.a};
  } else if (auto* sprite = Get<Sprite>()) {
    PaintSprite(theme, *sprite);
    // With the constructor's Vertical this is false; it turns true just for a horizontal gradient.
    sprite->sideways = gradientDirection == ThemeGradientDirection::Horizontal;
  } else if (auto* label = Get<Label>()) {
    PaintLabel(theme, *label, false);
  }
}

// Takes the variant's own form of a sprite, where its atlas has one.
class SetSpriteToGameColorThemeSuffix : public Component {
 public:
  static void Describe(ClassTable<SetSpriteToGameColorThemeSuffix>& t);
  std::string baseSpriteName;
  void Refresh();
  void OnStart() override { Refresh(); }
};

REGISTER_COMPONENT(SetSpriteToGameColorThemeSuffix, Component)
void SetSpriteToGameColorThemeSuffix::Describe(ClassTable<SetSpriteToGameColorThemeSuffix>& t) {
  t.Field("baseSpriteName", &SetSpriteToGameColorThemeSuffix::baseSpriteName);
  t.Call("Refresh", &SetSpriteToGameColorThemeSuffix::Refresh);
}
void SetSpriteToGameColorThemeSuffix::Refresh() {
  auto* sprite = Get<Sprite>();
  if (!sprite) return;
  const GameColorTheme* theme = GameColorTheme::currentGameColorTheme();
  // Without a theme the suffix is empty, and both names tried below are the same.
  std::string name = baseSpriteName + (theme ? theme->GetSpriteSuffix() : "");
  const Atlas* atlas = Atlas::Find(sprite->AtlasName());
  // The variant's form goes first: a base of "frame" and a suffix of "_b" look for "frame_b", then
  // for "frame". The first one the atlas has is set and ends the method.
  for (const std::string& wanted : {name, baseSpriteName}) {
    if (atlas && atlas->Has(wanted)) return sprite->SetSprite(wanted);
  }
  // Reached when the atlas is missing or has neither name; the sprite then keeps the picture it
  // had.
  Log::Error(Str("Sprites: '", name, "' & '", baseSpriteName, "' not found in atlas ",
                 sprite->AtlasName(), ". Not a problem, but please fix ", Owner()->Path()));
}

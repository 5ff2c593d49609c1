/*
 * Paints a widget in the colours of the current theme. ColorThemeApplier finds the theme, on the
 * first enabling or when called, and hands it to Apply; ApplyGameColorTheme then paints the label,
 * sprite or plain widget on its object, and can also swap the sprite's picture and colour a
 * button's states. The theme entry to use is named by `applyColor`, and None there means that
 * nothing is applied.
 */
#include "game/ui/themes/ApplyGameColorTheme.h"

#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/ui/colours/HSBColor.h"
#include "game/ui/themes/ButtonColours.h"
#include "runtime/draw/Atlas.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Pin.h"
#include "runtime/widgets/Sprite.h"

// Scales the alpha along with the colour: 0.6 by 1.25 gives 0.75.
static Colour ShadeWithAlpha(Colour colour, float by) {
  return Shade(colour, by).WithAlpha(colour.a * by);
}

REGISTER_COMPONENT(ColorThemeApplier, Component)
void ColorThemeApplier::Describe(ClassTable<ColorThemeApplier>& t) {
  using Self = ColorThemeApplier;
  t.Field("applyColor", &Self::applyColor).Field("colorMultiply", &Self::colorMultiply);
  t.Field("gradientColor", &Self::gradientColor);
  t.Field("gradientColorMultiply", &Self::gradientColorMultiply);
  t.Field("gradientDirection", &Self::gradientDirection);
  t.Field("preserveAlpha", &Self::preserveAlpha).Field("doOnceOnEnable", &Self::doOnceOnEnable);
  t.Field("preserveMaxFontSize", &Self::preserveMaxFontSize);
  t.Field("preserveFontEffectDistance", &Self::preserveFontEffectDistance);
  t.Call("ApplyColorTheme", &Self::ApplyColorTheme);
}

void ColorThemeApplier::OnEnabled() {
  // The flag is spent on the first enabling, so later ones don't paint again; a change of theme
  // has to call ApplyColorTheme.
  if (std::exchange(doOnceOnEnable, false)) ApplyColorTheme();
}

void ColorThemeApplier::ApplyColorTheme() {
  if (!IsOn()) return;
  const GameColorTheme* theme = CurrentTheme();
  if (!theme) {
    return Log::Warning(Str("No current color theme for ", Name(), " in game ",
                            AppConfigs::Get().appConfig.gamePathName));
  }
  if (applyColor != GameColorThemeSettings::None) Apply(*theme);
}

Colour ColorThemeApplier::Themed(Colour colour, float multiply, float ownAlpha) const {
  // `multiply` never reaches the alpha, which is either the widget's own or the theme's.
  return Shade(colour, multiply).WithAlpha(preserveAlpha ? ownAlpha : colour.a);
}

void ColorThemeApplier::PaintSprite(const GameColorTheme& theme, Sprite& sprite) const {
  // Read before the colour is replaced, so that both ends of the gradient get the alpha the sprite
  // had.
  float alpha = sprite.Alpha();
  sprite.colour = Themed(theme.GetColor(applyColor), colorMultiply, alpha);
  if (gradientColor == GameColorThemeSettings::None) return;
  sprite.bottom = Themed(theme.GetColor(gradientColor), gradientColorMultiply, alpha);
}

void ColorThemeApplier::PaintLabel(const GameColorTheme& theme, Label& label,
                                   bool withGradient) const {
  const TextColorSetting& setting = theme.GetTextColorSetting(applyColor);
  if (!preserveMaxFontSize && setting.maxFontScale > 0) {
    // Has to come before the effect distance is worked out below, which depends on the font size.
    label.SetFontSize(static_cast<float>(setting.maxFontScale));
  }
  TextStyle style = label.CurrentStyle();
  style.middle.a = 0;
  style.top = Themed(setting.color, colorMultiply, label.Alpha());
  if (withGradient && gradientColor != GameColorThemeSettings::None) {
    style.bottom = Themed(theme.GetTextEffectColor(gradientColor, false), gradientColorMultiply,
                          label.Alpha());
  } else {
    // The alpha is multiplied only once, since Themed leaves it alone.
    style.bottom = style.top = ShadeWithAlpha(style.top, colorMultiply);  // twice, as themes expect
  }
  // The label's own colour would tint the outline too: it only carries the alpha.
  label.colour = Colour().WithAlpha(std::min(style.bottom.a, 1.f));
  // The alpha now sits in the label's colour; left here as well, it would count twice.
  style.top.a = style.bottom.a = 1;

  // Distances are scaled against the font size: at size 50 a distance of 2 becomes 4.
  Vec2 distance = setting.effectDistance * (100 / label.FontSize());
  bool shadow = setting.effect == LabelEffect::Shadow;
  bool outline = !shadow && setting.effect != LabelEffect::None;
  // `preserveFontEffectDistance` keeps only the distance of the effect that the theme asks for;
  // the other effect is always cleared.
  if (!shadow || !preserveFontEffectDistance) {
    style.shadow = shadow ? Vec2{distance.x, -distance.y} : Vec2();
  }
  if (!outline || !preserveFontEffectDistance) {
    style.outline = outline ? std::max(distance.x, distance.y) : 0;
  }
  style.shadowColour = style.outlineColour = ShadeWithAlpha(setting.effectColor, colorMultiply);
  label.SetOwnStyle(style);
}

REGISTER_COMPONENT(ApplyGameColorTheme, ColorThemeApplier)
void ApplyGameColorTheme::Describe(ClassTable<ApplyGameColorTheme>& t) {
  t.Field("setSprite", &ApplyGameColorTheme::setSprite);
}

void ApplyGameColorTheme::Apply(const GameColorTheme& theme) {
  // A label ends it here: neither the picture nor the button is touched.
  if (auto* label = Get<Label>()) return PaintLabel(theme, *label, true);
  if (auto* sprite = Get<Sprite>())
    PaintSprite(theme, *sprite);
  else if (auto* widget = Get<Widget>())
    widget->colour = Themed(theme.GetColor(applyColor), colorMultiply, widget->Alpha());
  if (setSprite && !SetSprite(theme)) return;
  if (auto* button = Get<Button>()) ApplyToButtonComponent(*button);
}

// Answers whether Apply may go on to the button. An overlay without a pinned target answers false.
bool ApplyGameColorTheme::SetSprite(const GameColorTheme& theme) {
  auto* sprite = Get<Sprite>();
  if (!sprite) {
    Log::Error("No sprite!!!");
    return false;
  }
  std::string name = theme.GetSpriteName(applyColor);
  // The picture is set only when the name differs from the last one set here. An empty name
  // changes neither the picture nor what is remembered.
  if (!name.empty() && name != std::exchange(lastSpriteUsed, name)) {
    sprite->SetPicture("theme/" + name);
  }
  bool onButton = applyColor == GameColorThemeSettings::ButtonBevelOverlay;
  if (!onButton && applyColor != GameColorThemeSettings::WindowBevelOverlay) {
    sprite->centre = true;
    return true;
  }
  auto* overlayStretch = Get<Pin>();
  if (!overlayStretch || !overlayStretch->to) return false;
  const BorderSettings& border = onButton ? theme.buttonOverlayBorder : theme.windowOverlayBorder;
  // Halves as floats, so that an odd sum such as 5 gives 2.5.
  auto half = [](int x, int y) { return Vec2{static_cast<float>(x), static_cast<float>(y)} / 2; };
  sprite->SetEnabled(onButton ? theme.useButtonBevelOverlay : theme.useBevelOverlayOnWindow);
  sprite->centre = false;
  overlayStretch->fit = Fit::Stretch;
  // The margin is the mean of two opposite borders and the offset makes up the difference: left 10
  // and right 4 give a margin of 7 and a shift of 3.
  overlayStretch->margin = half(border.left + border.right, border.top + border.bottom);
  overlayStretch->offset = half(border.left - border.right, border.bottom - border.top) +
                           border.positionOffset.XY() * sprite->border;
  return true;
}

void ApplyGameColorTheme::ApplyToButtonComponent(Button& button) const {
  const GameColorTheme* theme = CurrentTheme();
  if (!theme) return;
  ButtonColours& states = ButtonColours::Of(button);
  bool own = applyColor == GameColorThemeSettings::None;
  states.normal =
      Themed(own ? states.normal : theme->GetColor(applyColor), colorMultiply, states.normal.a);
  // These build on the normal colour just set above, so they have to follow it.
  states.hover = ShadeWithAlpha(states.normal, 1.25f);
  states.pressed = ShadeWithAlpha(states.normal, 1.5f);
  // Goes through Shade alone, without the alpha being multiplied as for the other two.
  states.disabled = Shade(states.normal, 0.5f);
}

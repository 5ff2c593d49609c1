#pragma once
// Puts an entry of the colour theme on the label, sprite or button beside it:
//   <Sprite picture="theme/box_trough"/>
//   <ApplyGameColorTheme applyColor="ButtonDefault" setSprite="true"/>
#include <string>

#include "game/ui/themes/GameColorTheme.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class Sprite;

NAMED_ENUM(ThemeGradientDirection, Vertical, Horizontal, Rotate45, Rotate135)

class ColorThemeApplier : public Component {
 public:
  static void Describe(ClassTable<ColorThemeApplier>& t);
  GameColorThemeSettings applyColor = GameColorThemeSettings::None;
  GameColorThemeSettings gradientColor = GameColorThemeSettings::None;  // the lower edge's
  ThemeGradientDirection gradientDirection = ThemeGradientDirection::Horizontal;
  float colorMultiply = 1, gradientColorMultiply = 1;
  bool preserveAlpha = false, preserveMaxFontSize = false, preserveFontEffectDistance = false;
  bool doOnceOnEnable = false;

  void ApplyColorTheme();
  const GameColorTheme* CurrentTheme() const { return GameColorTheme::currentGameColorTheme(); }

  void OnCreated() override { ApplyColorTheme(); }
  void OnEnabled() override;

 protected:
  virtual void Apply(const GameColorTheme& theme) = 0;
  Colour Themed(Colour colour, float multiply, float ownAlpha) const;
  void PaintSprite(const GameColorTheme& theme, Sprite& sprite) const;
  void PaintLabel(const GameColorTheme& theme, Label& label, bool withGradient) const;
};

class ApplyGameColorTheme : public ColorThemeApplier {
 public:
  static void Describe(ClassTable<ApplyGameColorTheme>& t);
  bool setSprite = false;  // also takes the theme's fill or bevel; a bevel is pinned to its fill
  void ApplyToButtonComponent(Button& button) const;

 private:
  void Apply(const GameColorTheme& theme) override;
  bool SetSprite(const GameColorTheme& theme);
  std::string lastSpriteUsed;
};

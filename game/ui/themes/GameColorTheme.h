#pragma once
// The colours of this variant's buttons, windows and texts: ColorTheme_NAME.json among its
// settings. ApplyGameColorTheme puts them on widgets; the sprites that it names are the white
// shapes of the atlas "theme".
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/math/Geometry.h"

NAMED_ENUM(LabelEffect, None, Shadow, Outline, Outline8)
NAMED_ENUM(GameColorThemeSettings, None, ButtonDefault, ButtonImportant, Trough, Window,
           WindowBackground, VIP, VIPBackground, VIPWindow, VIPLight, ButtonBevelOverlay,
           WindowBevelOverlay, SpecialOverlay, PlayerExprienceBar, SpinButton, ButtonSecondary,
           TitleText, DescriptionText, Subtext, WindowGradientTop, WindowGradientBottom,
           AlternativeText, LeaguesButtonDefault, LeaguesButtonSecondary)

struct TextColorSetting {
  static void Describe(ClassTable<TextColorSetting>& t);
  Colour color;
  LabelEffect effect = LabelEffect::None;
  Colour effectColor{0.25f, 0.25f, 0.25f, 0.25f};
  Vec2 effectDistance{1, 1};
  int maxFontScale = 0;  // 0: the label's own size
};

// How far a bevel stands in from the edges of its fill.
struct BorderSettings {
  static void Describe(ClassTable<BorderSettings>& t);
  int left = 2, right = 2, top = 2, bottom = 2;
  Vec3 positionOffset;
};

struct GameColorTheme {
  static void Describe(ClassTable<GameColorTheme>& t);
  static const GameColorTheme* currentGameColorTheme();  // none, and a warning, when it is missing
  static const GameColorTheme* LoadGameColorTheme(std::string gameName);
  static void FlushStatics();

  // A setting that has no such entry is logged, and gives white or the title's style.
  Colour GetColor(GameColorThemeSettings setting) const;
  const TextColorSetting& GetTextColorSetting(GameColorThemeSettings setting) const;
  Colour GetTextEffectColor(GameColorThemeSettings setting, bool getEffectColor) const;
  std::string GetSpriteName(GameColorThemeSettings setting) const;  // may be empty
  std::string GetSpriteSuffix() const { return spriteSuffix == "Default" ? "" : spriteSuffix; }

  // --- buttons
  Colour buttonDefault{0.04f, 1, 0.58f, 1}, buttonSecondary{0, 1, 1, 1},
      buttonImportant{0, 1, 1, 1};
  TextColorSetting buttonDefaultText, buttonSecondaryText, buttonImportantText;
  bool useButtonBevelOverlay = true;
  Colour buttonBevelOverlay;
  std::string buttonSpriteName = "sliced_btn_fill_bg";
  std::string buttonBevelOverlaySprite = "sliced_btn_overlay";
  BorderSettings buttonFillAdjust, buttonOverlayBorder;
  Colour leaguesButtonDefault{0.04f, 1, 0.58f, 1}, leaguesButtonSecondary{0, 1, 1, 1};
  TextColorSetting leaguesButtonDefaultText, leaguesButtonSecondaryText;

  // --- windows
  TextColorSetting titleText, descriptionText, subtext, alternativeText;
  Colour trough;
  std::string troughSpriteName = "box_trough";
  Colour windowTop{0.05f, 0.23f, 0.29f, 1}, windowBottom{0.2f, 0.43f, 0.49f, 1};
  std::string windowSpriteName = "sliced_window_fill_bg";
  bool useBevelOverlayOnWindow = true;
  Colour windowBevelOverlay;
  std::string windowBevelOverlaySprite = "button_white03_overlay";
  BorderSettings windowOverlayBorder;
  Colour windowSolid{0, 0.13f, 0.16f, 1}, windowBackground{0, 0, 0, 0.5f};

  // --- the rest
  Colour VIP{0.46f, 0.149f, 0.717f, 1}, VIPBackground = VIP, VIPWindow = VIP, VIPLight = VIP;
  Colour playerXPFill{0, 1, 0.56f, 1};
  std::string spriteSuffix = "Default";
  std::string ScratchCardTexture, ScratchLayerTexture;  // pictures
  std::string gameLogos;  // an atlas with a logo for each machine; none: each has its own
  std::string avatarsAtlas;
};

/*
 * Reads the colour theme of the running variant from JSON, keeps it in one cache and answers
 * questions about it by setting. The first call to currentGameColorTheme loads the file, and later
 * calls share the result until FlushStatics or another load replaces it. The getters don't switch
 * over the settings: each takes a row from one table of member pointers and applies the pointer it
 * needs to this theme. A null pointer in the row means that the setting has no such entry, and the
 * getter then falls back.
 */
#include "game/ui/themes/GameColorTheme.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/JsonRecord.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"

// A record inside the theme's.
template <class T>
struct ThemeRecordForm {
  // The value has to hold a Json exactly; any_cast gives null for every other type, text included,
  // and the result is then empty. Write goes the other way but returns text, so its output must be
  // parsed before it can come back through here.
  static std::optional<T> From(const std::any& value) {
    auto* map = std::any_cast<Json>(&value);
    if (!map) return std::nullopt;
    T record;
    JsonRecord::Read(record, *map);
    return record;
  }
  static std::string Write(const T& record) { return JsonRecord::Write(record).Write(); }
};
// A specialisation must be declared before anything instantiates TextForm for the same type, so
// keep these two above the Describe functions.
template <>
struct TextForm<TextColorSetting> : ThemeRecordForm<TextColorSetting> {};
template <>
struct TextForm<BorderSettings> : ThemeRecordForm<BorderSettings> {};

REGISTER_CLASS(TextColorSetting)
void TextColorSetting::Describe(ClassTable<TextColorSetting>& t) {
  using Self = TextColorSetting;
  t.Field("color", &Self::color).Field("maxFontScale", &Self::maxFontScale);
  t.Field("effect", &Self::effect).Field("effectColor", &Self::effectColor);
  t.Field("effectDistance", &Self::effectDistance);
}

REGISTER_CLASS(BorderSettings)
void BorderSettings::Describe(ClassTable<BorderSettings>& t) {
  t.Field("left", &BorderSettings::left).Field("right", &BorderSettings::right);
  t.Field("top", &BorderSettings::top).Field("bottom", &BorderSettings::bottom);
  t.Field("positionOffset", &BorderSettings::positionOffset);
}

REGISTER_CLASS(GameColorTheme)
void GameColorTheme::Describe(ClassTable<GameColorTheme>& t) {
  using Self = GameColorTheme;
  t.Field("buttonDefault", &Self::buttonDefault)
      .Field("buttonDefaultText", &Self::buttonDefaultText)
      .Field("buttonSecondary", &Self::buttonSecondary)
      .Field("buttonSecondaryText", &Self::buttonSecondaryText)
      .Field("buttonImportant", &Self::buttonImportant)
      .Field("buttonImportantText", &Self::buttonImportantText)
      .Field("useButtonBevelOverlay", &Self::useButtonBevelOverlay)
      .Field("buttonBevelOverlay", &Self::buttonBevelOverlay)
      .Field("buttonSpriteName", &Self::buttonSpriteName)
      .Field("buttonFillAdjust", &Self::buttonFillAdjust)
      .Field("buttonBevelOverlaySprite", &Self::buttonBevelOverlaySprite)
      .Field("buttonOverlayBorder", &Self::buttonOverlayBorder)
      .Field("leaguesButtonDefault", &Self::leaguesButtonDefault)
      .Field("leaguesButtonDefaultText", &Self::leaguesButtonDefaultText)
      .Field("leaguesButtonSecondary", &Self::leaguesButtonSecondary)
      .Field("leaguesButtonSecondaryText", &Self::leaguesButtonSecondaryText)
      .Field("titleText", &Self::titleText)
      .Field("descriptionText", &Self::descriptionText)
      .Field("subtext", &Self::subtext)
      .Field("alternativeText", &Self::alternativeText)
      .Field("trough", &Self::trough)
      .Field("troughSpriteName", &Self::troughSpriteName)
      .Field("windowTop", &Self::windowTop)
      .Field("windowBottom", &Self::windowBottom)
      .Field("windowSpriteName", &Self::windowSpriteName)
      .Field("useBevelOverlayOnWindow", &Self::useBevelOverlayOnWindow)
      .Field("windowBevelOverlay", &Self::windowBevelOverlay)
      .Field("windowBevelOverlaySprite", &Self::windowBevelOverlaySprite)
      .Field("windowOverlayBorder", &Self::windowOverlayBorder)
      .Field("windowSolid", &Self::windowSolid)
      .Field("windowBackground", &Self::windowBackground)
      .Field("VIP", &Self::VIP)
      .Field("VIPBackground", &Self::VIPBackground)
      .Field("VIPWindow", &Self::VIPWindow)
      .Field("VIPLight", &Self::VIPLight)
      .Field("playerXPFill", &Self::playerXPFill)
      .Field("spriteSuffix", &Self::spriteSuffix)
      .Field("ScratchCardTexture", &Self::ScratchCardTexture)
      .Field("ScratchLayerTexture", &Self::ScratchLayerTexture)
      .Field("gameLogos", &Self::gameLogos)
      .Field("avatarsAtlas", &Self::avatarsAtlas);
}

namespace {

// The pointers handed out by the two load functions point into this object. A reload or a flush
// ends the theme they refer to, so callers should ask again instead of keeping them.
std::optional<GameColorTheme> cachedTheme;

using Theme = GameColorTheme;
// Member pointers rather than values, so one constant table serves whichever theme is loaded. Text
// and effect are separate because they can differ: WindowBackground takes its text style from
// subtext but its effect colours from titleText.
struct ThemeRow {
  Colour Theme::* colour = nullptr;
  TextColorSetting Theme::* text = nullptr;
  TextColorSetting Theme::* effect = nullptr;
  std::string Theme::* sprite = nullptr;
};

// The number of the setting is the index of its row: Trough is 3 and finds the fourth row. A
// setting that is inserted or moved in the enum needs the same change here, or all rows after it
// answer for the wrong setting. Settings without entries keep an empty row to hold their place.
ThemeRow RowOf(GameColorThemeSettings setting) {
  constexpr auto button = &Theme::buttonSpriteName, window = &Theme::windowSpriteName;
  constexpr auto title = &Theme::titleText, description = &Theme::descriptionText;
  // clang-format off
  constexpr ThemeRow kRows[] = {  // in the order of the settings
      {},
      {&Theme::buttonDefault, &Theme::buttonDefaultText, &Theme::buttonDefaultText, button},
      {&Theme::buttonImportant, &Theme::buttonImportantText, &Theme::buttonImportantText, button},
      {&Theme::trough, description, description, window},
      {&Theme::windowSolid, title, title, window},
      {&Theme::windowBackground, &Theme::subtext, title, window},
      {&Theme::VIP, description, title, button},
      {&Theme::VIPBackground, description, title, window},
      {&Theme::VIPWindow},
      {&Theme::VIPLight},
      {&Theme::buttonBevelOverlay, nullptr, nullptr, &Theme::buttonBevelOverlaySprite},
      {&Theme::windowBevelOverlay, nullptr, nullptr, &Theme::windowBevelOverlaySprite},
      {},
      {&Theme::playerXPFill},
      {},
      {&Theme::buttonSecondary, &Theme::buttonSecondaryText, &Theme::buttonSecondaryText, button},
      {nullptr, title, title},
      {nullptr, description, description},
      {nullptr, &Theme::subtext, &Theme::subtext},
      {&Theme::windowTop, nullptr, nullptr, window},
      {&Theme::windowBottom, nullptr, nullptr, window},
      {nullptr, &Theme::alternativeText, &Theme::alternativeText},
      {&Theme::leaguesButtonDefault, nullptr, &Theme::leaguesButtonDefaultText},
      {&Theme::leaguesButtonSecondary, nullptr, &Theme::leaguesButtonSecondaryText}};
  // clang-format on
  auto index = static_cast<std::size_t>(setting);
  // A value past the end gets an empty row, so the getters treat it like a setting without
  // entries.
  return index < std::size(kRows) ? kRows[index] : ThemeRow();
}

}  // namespace

// A failed load leaves the cache empty, so while the file is missing each call searches for it and
// warns again.
const GameColorTheme* GameColorTheme::currentGameColorTheme() {
  return cachedTheme ? &*cachedTheme : LoadGameColorTheme(AppConfigs::Get().appConfig.gamePathName);
}

const GameColorTheme* GameColorTheme::LoadGameColorTheme(std::string gameName) {
  const std::string& folder = AppConfigs::Get().appConfig.gamePathName;
  // This one name is an alias for the variant's own. Any other name changes only the file name, as
  // the folder is still that of the running variant: folder "abc" and name "xyz" give
  // config/abc/ColorTheme_xyz.json.
  if (gameName == "Canopex") gameName = folder;
  std::string file = Str("config/", folder, "/ColorTheme_", gameName, ".json");
  if (!Resources::FindFile(file)) {
    // The theme loaded before is dropped too, so a failed load never leaves the colours of another
    // game in use.
    cachedTheme.reset();
    Log::Warning(Str("Color theme not found: game/", gameName, "/ColorTheme_", gameName));
    return nullptr;
  }
  // The emplace builds a fresh theme with the defaults of the header before the file is read into
  // it, so nothing carries over from the previous theme.
  JsonRecord::Read(cachedTheme.emplace(), Resources::ReadJson(file));
  return &*cachedTheme;
}

void GameColorTheme::FlushStatics() { cachedTheme.reset(); }

Colour GameColorTheme::GetColor(GameColorThemeSettings setting) const {
  if (auto colour = RowOf(setting).colour) return this->*colour;
  Log::Warning("Color not implemented? GameColorThemeSettings." + EnumName(setting));
  return {};
}

// Returns a reference into this theme, the fallback included, so it lives only as long as the
// theme does.
const TextColorSetting& GameColorTheme::GetTextColorSetting(GameColorThemeSettings setting) const {
  if (auto text = RowOf(setting).text) return this->*text;
  Log::Info("Warning: Text setting not implemented for GameColorThemeSettings." +
            EnumName(setting));
  return titleText;
}

// Chooses between the two colours of one text style: effectColor when getEffectColor is true, else
// the colour of the text itself.
Colour GameColorTheme::GetTextEffectColor(GameColorThemeSettings setting,
                                          bool getEffectColor) const {
  if (auto text = RowOf(setting).effect) {
    return getEffectColor ? (this->*text).effectColor : (this->*text).color;
  }
  Log::Warning("Text Effect Color not implemented? GameColorThemeSettings." + EnumName(setting));
  return {};
}

// A missing sprite is not logged, unlike a missing colour: VIPWindow, for one, has a colour but
// gives an empty name.
std::string GameColorTheme::GetSpriteName(GameColorThemeSettings setting) const {
  auto sprite = RowOf(setting).sprite;
  return sprite ? this->*sprite : "";
}

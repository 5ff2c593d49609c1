/*
 * Chooses the language when the component is created and at each return from a pause, since the
 * player may have changed the device's settings meanwhile. The device's locale is matched to a
 * text table and compared with the match stored last time; only if both agree does the language
 * chosen in the game stay.
 */
#include "game/phone/device/SetLangugeFromOS.h"

#include <algorithm>

#include "game/app/config/GameCurrencyTheme.h"
#include "game/app/data/Localization.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SetLangugeFromOS, Component)
void SetLangugeFromOS::Describe(ClassTable<SetLangugeFromOS>& t) {
  t.Field("languageSelection", &SetLangugeFromOS::languageSelection);
  t.Field("disableLanguageSelection", &SetLangugeFromOS::disableLanguageSelection);
}

void SetLangugeFromOS::OnCreated() {
  // Without a picker this component sets no language until the first return from a pause.
  if (!languageSelection) return;
  languageSelection->SetActive(!disableLanguageSelection);
  SetupLanguage();
}

void SetLangugeFromOS::OnAppPause(bool paused) {
  if (!paused) SetupLanguage();
}

std::optional<std::string> SetLangugeFromOS::checkIfLanguageExists(
    const std::string& locale, const std::vector<std::string>& tables) {
  std::string language = locale.substr(0, locale.find('-'));
  // Searches from the end, and the full locale has no precedence over the bare language: for
  // "pt-BR", the tables {"pt", "pt-BR"} give "pt-BR", but {"pt-BR", "pt"} give "pt".
  auto last = std::find_if(tables.rbegin(), tables.rend(), [&](const std::string& table) {
    return table == locale || table == language;
  });
  return last == tables.rend() ? std::nullopt : std::optional(*last);
}

void SetLangugeFromOS::SetupLanguage() {
  constexpr const char* kPrevious = "previousLanguage";  // of the device
  std::vector<std::string> tables = Localization::Languages();
  std::string ofDevice =
      checkIfLanguageExists(DeviceProperties::LocaleFromDevice(), tables).value_or("en");
  std::string chosen = DeviceProperties::LanguageCode();
  // Must be read before the next line overwrites the stored value. That value is the matched
  // table, not the raw locale, so going from "pt-BR" to "pt-PT" is no change if both match "pt". A
  // chosen language whose table is gone does not hold either.
  bool holds = Preferences::GetText(kPrevious) == ofDevice && std::ranges::count(tables, chosen);
  Preferences::Set(kPrevious, ofDevice);
  SetLanguage(holds ? chosen : ofDevice);
}

void SetLangugeFromOS::SetLanguage(const std::string& language) {
  Localization::SetCurrentLanguage(language);
  Localization::setLocalizedCurrency(GameCurrencyTheme::Current().MainCurrencyPrettyName());
}

#include "game/app/config/GameCurrencyTheme.h"

#include <algorithm>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/JsonRecord.h"
#include "runtime/scene/Describe.h"

REGISTER_CLASS(GameCurrencyTheme)
void GameCurrencyTheme::Describe(ClassTable<GameCurrencyTheme>& t) {
  using Self = GameCurrencyTheme;
  t.Field("NumberFormat", &Self::NumberFormat)
      .Field("mainCurrencyType", &Self::mainCurrencyType)
      .Field("mainCurrencyPrettyName", &Self::mainCurrencyPrettyName)
      .Field("currencyFlatTemplate", &Self::currencyFlatTemplate)
      .Field("currencyParticleMaterial2D", &Self::currencyParticleMaterial2D)
      .Field("currencyParticleMaterial3D", &Self::currencyParticleMaterial3D)
      .Field("ticketParticleMaterial2D", &Self::ticketParticleMaterial2D)
      .Field("currencyParticleMesh", &Self::currencyParticleMesh)
      .Field("currencyColor", &Self::currencyColor)
      .Field("currencyTextures", &Self::currencyTextures)
      .Field("atlas", &Self::atlas)
      .Field("atlasSpriteNameFormat", &Self::atlasSpriteNameFormat);
}

GameCurrencyTheme GameCurrencyTheme::Current() {
  GameCurrencyTheme theme;
  JsonRecord::Read(theme, AppConfigs::Get().storeConfig.CurrencyTheme);
  return theme;
}

std::string GameCurrencyTheme::MainCurrencyPrettyName() const {
  return mainCurrencyPrettyName.empty() ? EnumName(mainCurrencyType) : mainCurrencyPrettyName;
}

std::string GameCurrencyTheme::GetCurrencySpriteSuffix() {
  constexpr const char* kSuffixes[] = {"", "_gold", "_chips", "_cash", "_goldChips"};
  auto index = static_cast<std::size_t>(Current().mainCurrencyType);
  return index < std::size(kSuffixes) ? kSuffixes[index] : "";
}

std::string GameCurrencyTheme::GetCurrencyTexture(int scale) const {
  if (currencyTextures.empty()) {
    Log::Error("No Currency Textures defined in CurrencyTheme - check GameCurrencyTheme");
    return {};
  }
  return currencyTextures[std::clamp(scale, 1, static_cast<int>(currencyTextures.size())) - 1];
}

std::string GameCurrencyTheme::GetCurrencySpriteName(int scale) const {
  return Format(atlasSpriteNameFormat, {scale});
}

std::string GameCurrencyTheme::Required(const std::string& picture, const char* what) const {
  if (picture.empty()) {
    Log::Error(Str("No currency ", what, " found for ", EnumName(mainCurrencyType),
                   " - check the GameCurrencyTheme"));
  }
  return picture;
}

std::string GameCurrencyTheme::GetCurrencyStackTemplate() const {
  return Required(currencyFlatTemplate, "stack template");
}
std::string GameCurrencyTheme::GetParticleMaterial2D() const {
  return Required(currencyParticleMaterial2D, "2D material");
}
std::string GameCurrencyTheme::GetParticleMaterial3D() const {
  return Required(currencyParticleMaterial3D, "3D material");
}
std::string GameCurrencyTheme::GetParticleMesh() const {
  return Required(currencyParticleMesh, "mesh");
}

std::string GameCurrencyTheme::GetTicketMaterial2D() const {
  if (ticketParticleMaterial2D.empty()) {
    Log::Error("No currency 2D material found for ticketParticleMaterial2D");
  }
  return ticketParticleMaterial2D;
}

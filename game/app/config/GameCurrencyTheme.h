#pragma once
// What the money of this variant looks like: "CurrencyTheme" of its store.json. Materials
// and meshes are pictures here; one that is missing is logged and comes back empty.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/math/Geometry.h"

NAMED_ENUM(StoreCurrencySprites, Credits, Coins, Chips, Cash, GoldChips)

struct GameCurrencyTheme {
  static void Describe(ClassTable<GameCurrencyTheme>& t);
  static GameCurrencyTheme Current();

  std::string NumberFormat = "#,##0.00";
  StoreCurrencySprites mainCurrencyType = StoreCurrencySprites::Coins;
  std::string mainCurrencyPrettyName;
  std::string currencyFlatTemplate;  // the object that stacks are made of
  std::string currencyParticleMaterial2D, currencyParticleMaterial3D, ticketParticleMaterial2D;
  std::string currencyParticleMesh;
  Colour currencyColor;
  std::vector<std::string> currencyTextures;  // by the size of a pack, from 1
  std::string atlas;
  std::string atlasSpriteNameFormat = "sprite_store_credits_{0}_something";

  std::string MainCurrencyPrettyName() const;
  static std::string GetCurrencySpriteSuffix();  // "_gold"
  std::string GetCurrencyTexture(int scale) const;
  std::string GetCurrencySpriteName(int scale) const;
  std::string GetCurrencyStackTemplate() const;
  std::string GetParticleMaterial2D() const;
  std::string GetParticleMaterial3D() const;
  std::string GetParticleMesh() const;
  std::string GetTicketMaterial2D() const;
  Colour GetCurrencyColor() const { return currencyColor; }
  std::string GetNumberFormat() const { return NumberFormat; }

 private:
  std::string Required(const std::string& picture, const char* what) const;
};

#pragma once
// Every text that is shown, by key, in the current language:
//
//   Localization::Localize("collect_upper")
//   Localization::Localize(event.key, event.name)    from outside: the second is for unknown keys
//
// Texts lie in assets/texts/<language>/*.txt, "key = text" a line, "//" before a comment; every key
// has an English one. They may name the currency: "#currency" (Coins), "#currency_s" (Coin),
// "#currency_l" (coins) and "#currency_u" (COINS).
#include <string>
#include <string_view>
#include <vector>

#include "game/app/bus/Notice.h"

class Localization {
 public:
  static std::string Localize(std::string_view key, std::string_view defaultValue = {},
                              bool useSingularKey = false);
  // The same for a key that is taken as it stands, spaces included.
  static std::string Get(std::string_view key, std::string_view defaultValue = {},
                         bool useSingularKey = false);

  static const std::string& currentLanguage();
  // Tells all labels (kLocalize). Until a language is chosen it is English; one without texts
  // gives each look-up its default.
  static void SetCurrentLanguage(std::string_view language);
  static std::vector<std::string> Languages();

  static void setLocalizedCurrency(std::string_view currencyKey);
  static const std::string& Currency();
  static const std::string& CurrencySingular();
};

inline constexpr Notice<> kLocalize{"OnLocalize"};

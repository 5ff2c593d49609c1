#include "game/app/data/Localization.h"

#include <algorithm>
#include <map>
#include <optional>

#include "core/Json.h"
#include "core/Slot.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/GameNames.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"

namespace {

using TextsByKey = std::map<std::string, std::string, std::less<>>;

std::string language, currencyKey, currency, currencySingular;

void ReadTexts(std::string_view document, TextsByKey& texts) {
  for (std::string_view line : Split(document, '\n')) {
    line = Trim(line);
    std::size_t equals = line.find('=');
    if (line.starts_with("//") || equals == line.npos) continue;
    std::string_view key = Trim(line.substr(0, equals)), text = Trim(line.substr(equals + 1));
    if (!key.empty() && !text.empty()) texts[std::string(key)] = Replace(text, "\\n", "\n");
  }
}

// Some variants show another text than the rest under a shared key:
//   {"Jackpot": {"Mirelane": "Jackpot of keys"}}
void ExchangeTextsOfVariant(TextsByKey& texts) {
  constexpr const char* kFile = "config/text_exceptions.json";
  if (!Resources::FindFile(kFile)) return;
  const auto shared = texts;
  for (const auto& [key, others] : Resources::ReadJson(kFile).Entries()) {
    auto other = shared.find(others[EnumName(GlobalGameNames::currentGame)].AsText());
    if (other != shared.end()) texts[key] = other->second;
  }
}

TextsByKey TextsIn(std::string_view language) {
  TextsByKey texts;
  for (const std::string& file : Resources::List(Str("texts/", language), ".txt")) {
    ReadTexts(Resources::ReadText(Str("texts/", language, "/", file, ".txt")).value_or(""), texts);
  }
  ExchangeTextsOfVariant(texts);
  return texts;
}

std::optional<TextsByKey> chosenTexts;

const TextsByKey& Texts() {
  if (!chosenTexts) chosenTexts = TextsIn("en");
  return *chosenTexts;
}

}  // namespace

// From the first on: also where the game can't start and only says why.
FILL_SLOTS {
  Label::SetTranslator([](std::string_view key, std::string_view otherwise) {
    return Localization::Localize(key, otherwise);
  });
}

std::vector<std::string> Localization::Languages() {
  std::vector<std::string> languages;
  for (const std::string& file : Resources::List("texts", ".txt")) {
    std::string folder = file.substr(0, file.find('/'));
    if (languages.empty() || languages.back() != folder) languages.push_back(folder);
  }
  return languages;
}

const std::string& Localization::currentLanguage() { return language; }

void Localization::SetCurrentLanguage(std::string_view chosen) {
  if (chosen == language) return;
  std::vector<std::string> there = Languages();
  language.clear();
  if (!std::count(there.begin(), there.end(), chosen)) {
    chosenTexts.emplace();
    Preferences::Remove("Language");
    return;
  }
  chosenTexts = TextsIn(chosen);
  chosenTexts->merge(TextsIn("en"));  // what the translation lacks
  language = chosen;
  setLocalizedCurrency(std::string(currencyKey));
  Preferences::Set("Language", language);
  Preferences::Save();

  std::vector<Ref<Object>> roots;
  for (Scene* scene : Scenes::Loaded()) {
    roots.insert(roots.end(), scene->Roots().begin(), scene->Roots().end());
  }
  for (const Ref<Object>& root : roots) {
    if (root) root->SendToAllBelow("OnLocalize");
  }
  NotificationCenter::PostNotification(nullptr, kLocalize);
}

std::string Localization::Localize(std::string_view key, std::string_view defaultValue,
                                   bool useSingularKey) {
  return Get(Trim(key), defaultValue, useSingularKey);
}

std::string Localization::Get(std::string_view key, std::string_view defaultValue,
                              bool useSingularKey) {
  const TextsByKey& texts = Texts();
  if (auto mobile = texts.find(Str(key, " Mobile")); mobile != texts.end()) return mobile->second;
  std::string wanted(key);
  if (useSingularKey) wanted += "_singular";
  auto found = texts.find(wanted);
  std::string text = found != texts.end()    ? found->second
                     : !defaultValue.empty() ? std::string(defaultValue)
                                             : wanted;
  if (!Contains(text, "#currency")) return text;
  text = Replace(text, "#currency_s", currencySingular);
  // One form a text: a plain token beside a special one stays as it is.
  if (Contains(text, "#currency_l")) return Replace(text, "#currency_l", ToLower(currency));
  if (Contains(text, "#currency_u")) return Replace(text, "#currency_u", ToUpper(currency));
  return Replace(text, "#currency", currency);
}

void Localization::setLocalizedCurrency(std::string_view key) {
  currencyKey = key;
  currency = Get(key, key);
  currencySingular = Get(Str(key, "_singular"), currency);
}

const std::string& Localization::Currency() { return currency; }
const std::string& Localization::CurrencySingular() { return currencySingular; }

#pragma once
// Puts the game into the device's language, or into English if it has no texts for that. A language
// that was chosen in the game holds until the device's changes.
#include <optional>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class SetLangugeFromOS : public Component {
 public:
  static void Describe(ClassTable<SetLangugeFromOS>& t);
  void OnCreated() override;
  void OnAppPause(bool paused) override;

  static void SetupLanguage();
  static void SetLanguage(const std::string& language);
  // The last of the tables that suit a locale such as "pt-BR".
  static std::optional<std::string> checkIfLanguageExists(const std::string& locale,
                                                          const std::vector<std::string>& tables);

  Ref<Object> languageSelection;  // a picker, if there is one
  bool disableLanguageSelection = true;
};

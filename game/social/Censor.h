#pragma once
// Masks the words of assets/social/blacklist_words.txt in what players type. An entry matches whole
// words in any case; "?" stands for one letter and "*" for the shortest run that fits.
#include <optional>
#include <string>
#include <vector>

#include "game/app/singletons/SelfGeneratingSingleton.h"

class Censor : public SelfGeneratingSingleton<Censor> {
 public:
  static void InitCensor();
  static std::string CensorText(const std::string& text);
  Routine CensorText_Async(std::string text);  // posts kCensorTextComplete with "text"

  std::optional<std::vector<std::string>> CensoredWords;  // none until loaded

  void OnStart() override {
    if (!CensoredWords) InitCensor();
  }
};

// Gives the label beside it the text of this variant. The four lists run side by side; "|" parts
// the values of one text.
#include <algorithm>

#include "core/Text.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/Localization.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Finds the running game in GameNames and uses its position in the other lists to translate a key,
// fill in the parameters and write the label on the same object. This happens on enabling and
// again on kLocalize, always from the key, so a change of language starts from a fresh text.
class UILocalizeBasedOnGame : public Component {
 public:
  static void Describe(ClassTable<UILocalizeBasedOnGame>& t) {
    using Self = UILocalizeBasedOnGame;
    t.Field("GameNames", &Self::GameNames).Field("keys", &Self::keys);
    t.Field("defaultText", &Self::defaultText).Field("keyParams", &Self::keyParams);
    t.Call(kLocalize, &Self::OnEnabled);
  }
  std::vector<GlobalGameNames::GameNames> GameNames;
  std::vector<std::string> keys, defaultText, keyParams;

  void OnEnabled() override {
    std::size_t i = std::ranges::find(GameNames, GlobalGameNames::currentGame) - GameNames.begin();
    // A list shorter than GameNames reads as empty there: without a key the label stays as it is.
    auto of = [i](const std::vector<std::string>& list) { return i < list.size() ? list[i] : ""; };
    auto* label = Get<Label>();
    if (i == GameNames.size() || of(keys).empty() || !label) return;
    std::string text = Localization::Localize(of(keys), of(defaultText)), values = of(keyParams);
    int place = 0;
    for (std::string_view value : Split(values, '|')) {
      // With keyParams "3|50", "{0}" becomes 3 and "{1}" becomes 50.
      text = Replace(text, Str("{", place++, "}"), value);
    }
    label->SetKey("");
    label->SetText(text);
  }
};
REGISTER_COMPONENT(UILocalizeBasedOnGame, Component)

// What a label needs in some languages, done at the end of the frame when it is shown or the
// language changes: after whoever writes its text.
#include <map>

#include "game/app/config/GameCurrencyTheme.h"
#include "game/app/data/Localization.h"
#include "game/shelf/texts/EasyFontTextMesh.h"
#include "game/ui/transforms/TextRecord.h"
#include "runtime/scene/Describe.h"

// What they share: the moment, and the label.
class LanguageChange : public Component {
 public:
  static void Describe(ClassTable<LanguageChange>& t) {
    t.Call(kLocalize, &LanguageChange::OnEnabled);
    t.Call("DoChange", &LanguageChange::DoChange).Call("DoReplace", &LanguageChange::DoChange);
  }
  void DoChange() {
    if (auto* label = Get<Label>()) Change(*label);
  }
  void OnEnabled() override { Start(WaitAndChange()); }

 protected:
  virtual void Change(Label& label) = 0;

  // A label that has a key hands it over, or it would show the translation unchanged.
  std::string TakeText(Label& label) {
    if (!label.Key().empty()) key_ = label.Key(), otherwise_ = label.Text();
    label.SetKey("");
    return key_.empty() ? label.Text() : Localization::Localize(key_, otherwise_);
  }

 private:
  Routine WaitAndChange() {
    co_await EndOfFrame();
    DoChange();
  }
  std::string key_, otherwise_;
};
REGISTER_COMPONENT(LanguageChange, Component)

NAMED_ENUM(CaseTypes, Lower, Upper, Title)

// Small or large letters, or one at the head of each word.
class OnLocalizeChangeTextCase : public LanguageChange {
 public:
  static void Describe(ClassTable<OnLocalizeChangeTextCase>& t) {
    t.Field("changeCaseTo", &OnLocalizeChangeTextCase::changeCaseTo);
  }
  CaseTypes changeCaseTo = CaseTypes::Lower;

  static std::string ToTitleCase(const std::string& text) {
    return text.empty() ? text : ToUpper(text.substr(0, 1)) + text.substr(1);
  }

 private:
  void Change(Label& label) override {
    std::string text = TakeText(label);
    label.SetText(changeCaseTo == CaseTypes::Lower   ? ToLower(text)
                  : changeCaseTo == CaseTypes::Upper ? ToUpper(text)
                                                     : ToTitleCase(text));
  }
};
REGISTER_COMPONENT(OnLocalizeChangeTextCase, LanguageChange)

struct LanguageMaxWidth {
  std::string Key;
  int Value = 0;
  auto Parts() { return std::tie(Key, Value); }
};

//   languages="de | 300; fr | 340"
class LanguageLimit : public LanguageChange {
 public:
  static void Describe(ClassTable<LanguageLimit>& t) {
    t.Field("languages", &LanguageLimit::languages);
  }
  std::vector<LanguageMaxWidth> languages;

 protected:
  // What is found the first time serves all languages that aren't listed.
  float Limit(float found) {
    if (!default_) default_ = found;
    float limit = *default_;
    for (const auto& [language, value] : languages) {
      if (language == Localization::currentLanguage()) limit = static_cast<float>(value);
    }
    return limit;
  }

 private:
  std::optional<float> default_;
};
REGISTER_COMPONENT(LanguageLimit, LanguageChange)

// A smaller font for some languages.
class OnLocalizeChangeMaxFontSize : public LanguageLimit {
  void Change(Label& label) override { label.SetFontSize(Limit(label.FontSize())); }
};
REGISTER_COMPONENT(OnLocalizeChangeMaxFontSize, LanguageLimit)

// Another width for some languages.
class OnLocalizeChangeMaxWidth : public LanguageLimit {
  void Change(Label& label) override {
    if (auto* mesh = dynamic_cast<EasyFontTextMesh*>(&label)) {
      mesh->maxWidth = static_cast<int>(Limit(static_cast<float>(mesh->maxWidth)));
    } else {
      label.size.x = Limit(label.size.x);
    }
  }
};
REGISTER_COMPONENT(OnLocalizeChangeMaxWidth, LanguageLimit)

// Puts values of the game in the place of marks.
class OnLocalizeReplaceStringAll : public LanguageChange {
 public:
  static void Describe(ClassTable<OnLocalizeReplaceStringAll>& t) {
    t.Field("oldValue", &OnLocalizeReplaceStringAll::oldValue);
    t.Field("newValue", &OnLocalizeReplaceStringAll::newValue);
  }
  std::string oldValue = "(newline)", newValue = "(space)";

  void AddRuntimeSpecials() {
    std::string name = GameCurrencyTheme::Current().MainCurrencyPrettyName();
    SpecialCharacterCodes.insert({{"(credits)", name}, {"(CREDITS)", ToUpper(name)}});
  }
  std::string TryCheckSpecial(const std::string& text) const {
    auto special = SpecialCharacterCodes.find(text);
    return special == SpecialCharacterCodes.end() ? text : special->second;
  }
  void OnCreated() override { AddRuntimeSpecials(); }

 private:
  void Change(Label& label) override {
    if (oldValue.empty()) return;
    label.SetText(Replace(TakeText(label), TryCheckSpecial(oldValue), TryCheckSpecial(newValue)));
  }
  std::map<std::string, std::string> SpecialCharacterCodes{{"(newline)", "\n"}, {"(space)", " "}};
};
REGISTER_COMPONENT(OnLocalizeReplaceStringAll, LanguageChange)

/*
 * Puts translated texts with filled-in values into labels, input hints and sprite names. KeyedText
 * decides when: at the start, at later enablings and on a language notice if the language differs
 * from the one last used; its subclasses decide in Localize where the text comes from and goes to.
 * Their Localize calls TakeLanguage first, since that may set the key that the lookup needs.
 * UILocalizeParams stands apart and keeps its own language and default text.
 */
#include "game/shelf/texts/Localizers.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TextInput.h"

static std::string FillIn(const std::string& text, const std::vector<std::string>& values) {
  // A place without a value keeps its mark: "{0} of {1}" with the single value 3 gives "3 of {1}".
  // Values after the eighth are ignored.
  auto at = [&](std::size_t i) { return i < values.size() ? values[i] : Str("{", i, "}"); };
  return Format(text, {at(0), at(1), at(2), at(3), at(4), at(5), at(6), at(7)});
}

// --- KeyedText

REGISTER_COMPONENT(KeyedText, Component)
void KeyedText::Describe(ClassTable<KeyedText>& t) {
  t.Field("key", &KeyedText::key, "text").Field("keyParams", &KeyedText::keyParams);
  t.Field("localizeKeyParams", &KeyedText::localizeKeyParams);
  t.Call("Localize", &KeyedText::Localize).Call(kLocalize, &KeyedText::OnLocalize);
}

void KeyedText::OnStart() {
  mStarted = true;
  Localize();
}

void KeyedText::OnEnabled() {
  // An enabling before OnStart does nothing, so the first text is written once, by OnStart.
  if (mStarted) Localize();
}

void KeyedText::OnLocalize() {
  // A notice that comes without a change of language costs no new text.
  if (mLanguage != Localization::currentLanguage()) Localize();
}

void KeyedText::TakeLanguage(const std::string& ownText) {
  mLanguage = Localization::currentLanguage();
  // The label's own text becomes the key only while no language is set and no key was given.
  if (mLanguage.empty() && key.empty()) key = ownText;
}

std::string KeyedText::Filled(const std::string& text) const {
  if (keyParams.empty()) return text;
  std::vector<std::string> values = keyParams;
  if (localizeKeyParams) {
    // The value is its own fallback, so a parameter without a translation is filled in as it
    // stands.
    for (std::string& value : values) value = Localization::Get(value, value);
  }
  return FillIn(text, values);
}

std::optional<std::string> KeyedText::returnKey() const {
  std::string text = Localization::Get(key);
  // Get returns the key itself when it finds nothing, so a translation that equals its key also
  // counts as missing.
  if (text == key) return std::nullopt;
  return Filled(text);
}

// --- UILocalize

REGISTER_COMPONENT(UILocalize, KeyedText)
void UILocalize::Describe(ClassTable<UILocalize>& t) { t.Field("easyFont", &UILocalize::easyFont); }

// Stands after a UILocalize, and sets its text between two others.
class LocalizeConcat : public Component {
 public:
  static void Describe(ClassTable<LocalizeConcat>& t) {
    t.Field("prefix", &LocalizeConcat::prefix).Field("sufix", &LocalizeConcat::sufix);
    t.Call("init", &LocalizeConcat::init);
  }
  std::string prefix, sufix;

  std::string Around(const std::string& text) const { return prefix + text + sufix; }
  void init() {
    auto* localizer = Get<UILocalize>();
    auto* label = Get<Label>();
    if (isInit || !localizer || !label) return;
    // Runs while isInit is still false, so that Localize doesn't add prefix and suffix itself and
    // the next line doesn't double them. Later calls of Localize add them on their own.
    localizer->Localize();
    label->SetText(Around(label->Text()));
    // Set only after both components were found; until then each enabling tries again.
    isInit = true;
  }
  void OnEnabled() override { init(); }
  bool isInit = false;
};
REGISTER_COMPONENT(LocalizeConcat, Component)

void UILocalize::Localize() {
  auto* label = Get<Label>();
  auto* sprite = Get<Sprite>();
  TakeLanguage(label ? label->Text() : "");
  std::string text = returnKey().value_or("");
  if (text.empty()) {
    // What the label shows may already have its prefix and suffix, so they aren't added on this
    // path.
    text = Filled(label ? label->Text() : sprite ? sprite->SpriteName() : "");
  } else if (auto* concat = Get<LocalizeConcat>(); concat && concat->isInit) {
    text = concat->Around(text);
  }
  updateLabel(label, sprite, text);
}

void UILocalize::updateLabel(Label* label, Sprite* sprite, const std::string& text) {
  if (label) {
    auto* input = label->Owner()->GetAbove<TextInput>();
    // Only the input's own child named "Label" is treated as its hint; other labels below an input
    // are written directly.
    if (!input || input->Owner()->Child("Label") != label->Owner()) return label->SetText(text);
    input->hint = text;
    // What the player has typed stays: the hint reaches the label only while the input is empty.
    if (input->Text().empty()) label->SetText(text);
  } else if (sprite) {
    sprite->SetSprite(text);
    sprite->FitPicture();
  }
}

// --- CanvasLocalizeComponent

REGISTER_COMPONENT(CanvasLocalizeComponent, KeyedText)
REGISTER_COMPONENT(CanvasLocalizeText, CanvasLocalizeComponent)

// For labels with marks in their text, which are the same here.
class CanvasLocalizeRichText : public CanvasLocalizeText {};  // every label reads mark-up
REGISTER_COMPONENT(CanvasLocalizeRichText, CanvasLocalizeText)

void CanvasLocalizeComponent::Localize() {
  TakeLanguage(getCurrentText());
  // Kept before the first writing, because the places are gone afterwards: "{0} COINS" turns into
  // "5 COINS", which couldn't take another value.
  if (defaultString.empty()) defaultString = getCurrentText();
  if (!keyParams.empty()) {
    // With values, a missing translation falls back to the default text, or to an empty one if the
    // values are keys themselves. Without values, a missing translation leaves the label alone.
    updateLabel(Filled(Localization::Get(key, localizeKeyParams ? "" : defaultString)));
  } else if (auto text = returnKey()) {
    updateLabel(*text);
  }
}

std::string CanvasLocalizeText::getCurrentText() const {
  auto* label = Get<Label>();
  return label ? label->Text() : "";
}

void CanvasLocalizeText::updateLabel(const std::string& text) {
  if (auto* label = Get<Label>()) label->SetText(text);
}

// --- UILocalizeParams

REGISTER_COMPONENT(UILocalizeParams, Component)
void UILocalizeParams::Describe(ClassTable<UILocalizeParams>& t) {
  t.Field("Key", &UILocalizeParams::Key, "text").Field("Params", &UILocalizeParams::Params);
  t.Call("refreshLabel", &UILocalizeParams::refreshLabel);
  t.Call(kLocalize, &UILocalizeParams::OnLocalize);
}

void UILocalizeParams::OnLocalize() {
  // mLanguage holds nothing at first, which differs from any language, so the first enabling
  // writes the text. New Params in the same language need a call of refreshLabel.
  if (mLanguage != Localization::currentLanguage()) refreshLabel();
}

void UILocalizeParams::refreshLabel() {
  mLanguage = Localization::currentLanguage();
  auto* label = Get<Label>();
  if (!label) return Log::Error("Neither a label nor a text mesh was found on " + Owner()->Path());
  // Taken from the label once, with its places still in it, so that each later language fills the
  // same pattern.
  if (defaultString.empty()) defaultString = label->Text();
  label->SetText(FillIn(Localization::Localize(Key, defaultString), Params));
}

#pragma once
// The text of an object, for code that is given an object and doesn't care what shows it.
#include <optional>
#include <string>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/widgets/Label.h"

class TMRLabel {
 public:
  explicit TMRLabel(Object* object) : gameObject(object) {
    if (!UI_Label()) Log::Error(Str("TMRLabel on ", object->Name(), " failed to initialize."));
  }

  Ref<Object> gameObject;
  Label* UI_Label() const { return gameObject ? gameObject->Get<Label>() : nullptr; }
  Label* Canvas_Label() const { return UI_Label(); }  // there is one kind of label

  std::optional<std::string> text() const {
    return UI_Label() ? std::optional(UI_Label()->Text()) : std::nullopt;
  }
  void SetText(const std::string& text) const {
    if (Label* label = UI_Label()) label->SetText(text);
  }
};

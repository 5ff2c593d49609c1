/*
 * Puts a long text into a scrolling view, colours its stressed parts, and jumps to its start or
 * end.
 */
#include "game/debug/console/TextPane.h"

#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(TextPane, Component)
void TextPane::Describe(ClassTable<TextPane>& t) { t.Field("label", &TextPane::label); }

// Turns "<b>5</b>" into "<color=#ffe3a3>5</color>"; other tags stay as they are.
std::string Stressed(std::string text) {
  for (const char* letter : {"b", "i"}) {
    text = Replace(text, Str("<", letter, ">"), "<color=#ffe3a3>");
    text = Replace(text, Str("</", letter, ">"), "</color>");
  }
  return text;
}

void TextPane::SetText(const std::string& text) {
  auto* view = Get<ScrollView>();
  label->size.x = view->size.x;
  label->SetText(Stressed(text));
  label->Owner()->SetPosition(Vec2{-view->size.x / 2, label->Owner()->Position().y});
  view->SetLength(label->NaturalSize().y);
}

void TextPane::ShowStart() { Get<ScrollView>()->Jump(0); }
void TextPane::ShowEnd() { Get<ScrollView>()->Jump(Get<ScrollView>()->Range()); }
// Looks at where the view is heading, with a tolerance of one unit: for a range of 500, a target
// of 499.5 counts.
bool TextPane::IsAtEnd() const {
  return Get<ScrollView>()->Target() > Get<ScrollView>()->Range() - 1;
}

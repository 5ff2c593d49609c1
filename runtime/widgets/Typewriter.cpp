#include "runtime/widgets/Typewriter.h"

#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(Typewriter, Component)

void Typewriter::Describe(ClassTable<Typewriter>& t) {
  t.Field("speed", &Typewriter::speed).Field("onEnd", &Typewriter::onEnd);
  t.Call("Begin", &Typewriter::Begin).Call("Finish", &Typewriter::Finish);
}

void Typewriter::Begin() {
  Label* label = Get<Label>();
  if (!label) return;
  text_ = label->Text();
  label->letters = 0;
  typed_ = 0;
  types_ = true;
}

void Typewriter::Finish() {
  if (!std::exchange(types_, false)) return;
  if (Label* label = Get<Label>()) label->letters = -1;
  onEnd.Fire();
}

void Typewriter::OnFrame() {
  Label* label = Get<Label>();
  if (!label) return;
  if (label->Text() != text_) Begin();
  if (!types_) return;
  typed_ += speed * Time::Delta();
  label->letters = static_cast<int>(typed_);
  if (label->letters >= label->CountLetters()) Finish();
}

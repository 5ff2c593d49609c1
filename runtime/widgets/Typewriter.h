#pragma once
// Lets the label beside it appear letter by letter, each time it is shown or told a new text.
#include <string>

#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class Typewriter : public Component {
 public:
  static void Describe(ClassTable<Typewriter>& t);

  float speed = 30;  // letters a second
  Event onEnd;

  void Begin();   // from the first letter
  void Finish();  // shows them all
  void OnEnabled() override { Begin(); }
  void OnFrame() override;

 private:
  std::string text_;
  float typed_ = 0;
  bool types_ = false;
};

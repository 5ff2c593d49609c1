#pragma once
// A long text in a view that scrolls: debug/TextPane.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;

// Labels know no bold letters; what the staff's texts stress has a colour of its own.
std::string Stressed(std::string text);

class TextPane : public Component {
 public:
  static void Describe(ClassTable<TextPane>& t);

  Ref<Label> label;

  void SetText(const std::string& text);
  void ShowStart();
  void ShowEnd();
  bool IsAtEnd() const;
};

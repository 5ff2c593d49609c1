#pragma once
// A small sign that grows with its text and vanishes without one: how many, or "NEW".
//   <Object name="Badge" base="ui/Badge">
//     <Badge text="3"/><Pin to="#Inbox" side="TopRight"/></Object>
#include <string>

#include "runtime/scene/Component.h"

class Badge : public Component {
 public:
  static void Describe(ClassTable<Badge>& t);

  std::string Text() const { return text_; }
  void SetText(const std::string& text);
  void SetCount(int count) { SetText(count > 0 ? std::to_string(count) : ""); }

  void OnEnabled() override { Show(false); }

 private:
  void Show(bool pops);
  std::string text_;
};

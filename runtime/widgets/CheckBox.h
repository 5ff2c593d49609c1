#pragma once
// On or off. Of those in one group below the same parent just one is on, as for tabs:
//   <Object name="Fast" base="ui/CheckBox"><CheckBox checked="true" text="Fast spins"/></Object>
#include "runtime/widgets/Button.h"

class CheckBox : public Button {
 public:
  static void Describe(ClassTable<CheckBox>& t);

  std::string group;
  std::string onPicture, offPicture;  // "ui/check-on"; none: the sprite stays
  Ref<Object> mark;                   // shown while it is on
  Event onChange;                     // by the player or by code

  CheckBox() { sound = "ui/toggle"; }
  bool IsChecked() const { return checked_; }
  void SetChecked(bool checked);

  Rect Area() override;  // with the text beside it
  void OnEnabled() override;

 protected:
  void Act() override;

 private:
  void Show();
  bool checked_ = false;
};

/*
 * Adds a lasting on or off to the button. A tap comes in through Act, code through SetChecked, and
 * both end there: it stores the value, shows it, turns off the others of the group and then fires
 * onChange.
 */
#include "runtime/widgets/CheckBox.h"

#include <algorithm>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(CheckBox, Button)

void CheckBox::Describe(ClassTable<CheckBox>& t) {
  t.Field("checked", &CheckBox::IsChecked, &CheckBox::SetChecked).Field("group", &CheckBox::group);
  t.Field("onPicture", &CheckBox::onPicture, "picture");
  t.Field("offPicture", &CheckBox::offPicture, "picture");
  t.Field("mark", &CheckBox::mark).Field("onChange", &CheckBox::onChange);
  t.Call("SetChecked", &CheckBox::SetChecked);
}

void CheckBox::OnEnabled() {
  Button::OnEnabled();
  Show();
}

Rect CheckBox::Area() {
  Rect area = Button::Area();
  Object* text = size == Vec2() ? Owner()->Child("Text") : nullptr;
  if (!text) return area;
  Rect beside = Bounds(text, Owner());
  // Grows to the right only: a box from -30 to 30 with a text that ends at 200 becomes 230 wide.
  if (beside.width > 0) area.width = std::max(area.width, beside.Right() - area.x);
  return area;
}

// In a group a tap can't turn a box off: one that is on stays on, without an event.
void CheckBox::Act() { SetChecked(group.empty() ? !checked_ : true); }

void CheckBox::SetChecked(bool checked) {
  if (checked == checked_) return;
  checked_ = checked;
  if (!IsEnabled()) return;  // being made, or shown later
  Show();
  Ref<CheckBox> self = this;
  if (checked && !group.empty()) {
    const Object* parent = Owner()->Parent();
    for (CheckBox* other :
         parent ? parent->GetAllBelow<CheckBox>(Inactive::Include) : Scenes::FindAll<CheckBox>()) {
      // Goes no deeper, as only a box turned on enters this loop. The others' onChange fires
      // before this one's.
      if (other != this && other->group == group) other->SetChecked(false);
    }
  }
  if (self) onChange.Fire();
}

void CheckBox::Show() {
  if (mark) mark->SetActive(checked_);
  const std::string& picture = checked_ ? onPicture : offPicture;
  Sprite* sprite = Get<Sprite>();
  if (sprite && !picture.empty()) sprite->SetPicture(picture);
}

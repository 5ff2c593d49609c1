// Sizes the light that sweeps over a button (templates/ui/Gleam) so that it crosses all of it.
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Widget.h"

class ButtonGleam : public Component {
 public:
  static void Describe(ClassTable<ButtonGleam>& t) { t.Field("madeFor", &ButtonGleam::madeFor); }
  Vec2 madeFor;  // the button's size at which the light keeps its own

  void OnEnabled() override {
    const Object* button = Owner()->Parent();
    if (!button) return;  // made to be seen alone
    const Vec2 size = button->Get<Widget>()->Size();
    Owner()->SetScale({size.x / madeFor.x, size.y / madeFor.y, 1});
  }
};
REGISTER_COMPONENT(ButtonGleam, Component)

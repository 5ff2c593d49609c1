/*
 * Keeps a text and shows it on the label of the child Text, over a sprite sized to fit it. A
 * change while enabled pops; enabling shows what was kept until then without that.
 */
#include "runtime/widgets/Badge.h"

#include <algorithm>

#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(Badge, Component)

void Badge::Describe(ClassTable<Badge>& t) {
  t.Field("text", &Badge::Text, &Badge::SetText);
  t.Call("SetText", &Badge::SetText).Call("SetCount", &Badge::SetCount);
}

void Badge::SetText(const std::string& text) {
  if (text == text_) return;
  text_ = text;
  if (IsEnabled()) Show(true);
}

void Badge::Show(bool pops) {
  Object* child = Owner()->Child("Text");
  Label* label = child ? child->Get<Label>() : nullptr;
  Sprite* sprite = Get<Sprite>();
  if (!label || !sprite) return;
  label->SetText(text_);
  label->SetAlpha(text_.empty() ? 0.f : 1.f);
  sprite->SetAlpha(text_.empty() ? 0.f : 1.f);
  // At least as wide as it is high: at height 40, a text 10 wide gives 40, one 60 wide gives 88.
  sprite->size.x = std::max(sprite->Size().y, label->Size().x + sprite->Size().y * 0.7f);
  if (pops && !text_.empty()) Tween::PunchScale(Owner(), Vec3(0.3f, 0.3f), 0.4f, 5);
}

#include "game/ui/frames/Afterimage.h"

#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

namespace {

void CopyLook(Component* original, Object* to) {
  auto* sprite = dynamic_cast<Sprite*>(original);
  auto* label = dynamic_cast<Label*>(original);
  if (!original->IsOn() || !(sprite || label || original->AsPanel())) return;
  // The plain class: one derived from it may have a life of its own.
  const ClassInfo* plain = sprite  ? ClassInfo::Of<Sprite>()
                           : label ? ClassInfo::Of<Label>()
                                   : ClassInfo::Of<Panel>();
  Component* copy = to->Add(plain);
  for (const ClassInfo* type = plain; type; type = type->base) {
    for (const FieldInfo& field : type->Fields()) {
      field.set(copy, field.get(original));
    }
  }
  if (sprite) static_cast<Sprite*>(copy)->Show(sprite->Shown());
  if (!label) return;
  auto* words = static_cast<Label*>(copy);
  words->SetText(label->Text());  // its key would show the template's
  const TextStyle& style = label->CurrentStyle();
  if (style != TextStyle::Find(label->Style())) words->SetOwnStyle(style);
}

// Nameless, so that nobody finds it instead of the original.
Object* CopyLooks(const Object* original) {
  Object* copy = Object::MakeLoose("");
  copy->SetLayer(original->Layer());
  copy->SetPosition(original->Position());
  copy->SetTurn(original->Turn());
  copy->SetScale(original->Scale());
  for (const auto& component : original->Components()) CopyLook(component.get(), copy);
  for (const Object* child : original->Children()) {
    const auto* panel = child->Get<Panel>();
    bool isSeen = child->IsOn() && (!panel || panel->Alpha() > 0);  // a long list's far rows aren't
    if (isSeen) CopyLooks(child)->SetParent(copy);
  }
  return copy;
}

// Such as a place that gives way to another.
bool LiesInWhatFadedAway(const Object* object) {
  const auto* panel = object->Get<Panel>();
  return (panel && panel->Alpha() <= 0) ||
         (object->Parent() && LiesInWhatFadedAway(object->Parent()));
}

}  // namespace

void LeaveAfterimage(Object* gone, float scale, float seconds, int above) {
  if (LiesInWhatFadedAway(gone)) return;
  Object* image = CopyLooks(gone);
  auto* panel = image->GetOrAdd<Panel>();
  panel->depth = SceneView::DepthOf(gone) + above;
  image->MoveToRoot();
  image->SetWorldPose(gone->World());
  Tween::Scale(image, image->Scale() * scale, seconds).Ease(Ease::QuadIn).RealTime();
  Tween::Alpha(panel, 0, seconds).Ease(Ease::QuadIn).RealTime().OnComplete(image, [image] {
    image->Destroy();
  });
}

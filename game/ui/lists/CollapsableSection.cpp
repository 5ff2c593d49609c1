/*
 * Opens and shuts a section's contents and scrolls the view around it so that they can be seen. A
 * click on the header runs OnToggle, which flips the state, arranges the list that holds the
 * section and, on opening, calls Recenter. When the contents are arranged anew, the list is asked
 * to follow.
 */
#include "game/ui/lists/CollapsableSection.h"

#include <algorithm>

#include "core/Log.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(CollapsableSection, Component)

void CollapsableSection::Describe(ClassTable<CollapsableSection>& t) {
  using Section = CollapsableSection;
  t.Field("containsDragPanel", &Section::containsDragPanel);
  t.Field("toggleActive", &Section::toggleActive).Field("headerToggle", &Section::headerToggle);
  t.Field("contentsTable", &Section::contentsTable).Field("sign", &Section::sign);
  t.Field("springStrength", &Section::springStrength).Field("halfOffset", &Section::halfOffset);
  t.Call("OnToggle", &Section::OnToggle).Call("ClearContent", &Section::ClearContent);
}

static Layout* ListAround(const Object* section) {
  return section->Parent() ? section->Parent()->Get<Layout>() : nullptr;
}

void CollapsableSection::OnCreated() {
  // The scene decides the starting state: whether toggleActive is on counts, not the default of
  // collapsed.
  collapsed = !toggleActive->IsOn();
  if (sign && !collapsed) sign->Play(true);
  headerToggle->onClick.Add(this, [this] { OnToggle(); });
  contentsTable->onArranged.Add(this, [this] {
    if (Layout* list = ListAround(Owner())) list->ArrangeSoon();
  });
}

void CollapsableSection::OnToggle() {
  collapsed = !collapsed;
  toggleActive->SetActive(!collapsed);
  if (sign) sign->Play(!collapsed);
  // At once, not soon, because Recenter measures world positions right after and would otherwise
  // aim at the old places.
  if (Layout* list = ListAround(Owner())) list->Arrange();
  if (!collapsed) Recenter(contentsTable->Owner(), true);
}

Object* CollapsableSection::AddChildToContents(const std::string& templatePath) {
  return Template::Make(templatePath, contentsTable->Owner());
}

void CollapsableSection::ClearContent() {
  // A reference to the live list, so the loop ends only as DestroyNow takes each child out of it.
  const std::vector<Object*>& contents = contentsTable->Owner()->Children();
  while (!contents.empty()) contents.back()->DestroyNow();
}

ScrollView* CollapsableSection::draggablePanel() {
  auto* view = Owner()->GetAbove<ScrollView>();
  if (!view) {
    Log::Warning("CollapsableSection requires ScrollView on a parent object in order to work");
    // The null that follows makes Recenter return before it moves anything.
    SetEnabled(false);
  }
  return view;
}

void CollapsableSection::Recenter(const Object* target, bool onlySpringDown) {
  constexpr float kHighEnough = 80, kAboveMiddle = 160;
  ScrollView* view = containsDragPanel ? draggablePanel() : nullptr;
  if (!view) return;
  view->Jump(view->Offset());  // stops it
  if (!target) return;
  const Object* space = view->Owner();
  Vec3 middle = space->ToWorld(view->Area().Centre()) * (halfOffset ? 0.5f : 1);
  Vec3 away = space->ToLocal(target->WorldPosition()) - space->ToLocal(middle);
  // A horizontal view ignores onlySpringDown. In others the flag leaves a target alone that
  // already lies more than kHighEnough above the middle.
  if (view->direction == Direction::Horizontal) {
    view->SpringTo(view->Offset() + away.x, springStrength);
  } else if (!onlySpringDown || away.y <= kHighEnough) {
    // In a low view, no higher than leaves the header in sight.
    float header = Widget::Bounds(Owner(), space).Top() - space->ToLocal(target->WorldPosition()).y;
    // If the area's top is 250 above the middle and the header takes 120, the target may go 130
    // up, not 160. A target at -200 then adds 130 + 200 = 330 to the offset.
    float above = std::min(kAboveMiddle, view->Area().Top() - space->ToLocal(middle).y - header);
    view->SpringTo(view->Offset() + above - away.y, springStrength);
  }
}

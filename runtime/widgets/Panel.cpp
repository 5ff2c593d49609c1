#include "runtime/widgets/Panel.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(Panel, Component)

void Panel::Describe(ClassTable<Panel>& t) {
  t.Field("depth", &Panel::depth).Field("tint", &Panel::tint).Field("touchable", &Panel::touchable);
  t.Field("alpha", &Panel::Alpha, &Panel::SetAlpha);
  t.Field("clips", &Panel::clips).Field("clip", &Panel::clip);
}

void Panel::SetAlpha(float alpha) {
  if (alpha == tint.a) return;
  tint.a = alpha;
  onAlphaChanged.Emit(alpha);
}

bool Panel::IsVisible(Vec3 world) const {
  return !clips || clip.Contains(Owner()->ToLocal(world).XY());
}

#include "machines/UnicornWeather/screens/ZovaZivuBarPieces.h"

#include "runtime/scene/Describe.h"
#include "runtime/widgets/TapArea.h"

REGISTER_COMPONENT(ZovaZivuBarTransformMount, Component)
void ZovaZivuBarTransformMount::OnCreated() {
  if (auto* area = Get<TapArea>()) area->SetEnabled(false);
}

REGISTER_COMPONENT(ZovaZivuFilledSprite, Component)
void ZovaZivuFilledSprite::Describe(ClassTable<ZovaZivuFilledSprite>& t) {
  using S = ZovaZivuFilledSprite;
  t.Field("wildActivate", &S::wildActivate).Field("flyToPoint", &S::flyToPoint);
  t.Call("GoWild", &S::GoWild).Call("HideWild", &S::HideWild);
}

void ZovaZivuFilledSprite::HideWild() {
  wildActivate->SetActive(false);
  SetActive(false);
}

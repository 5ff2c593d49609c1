// Long Fuse Circus. The windows at the end of the fuse, one for each look of the meter
// (FuseEffects.h). A tween of the window's own sets it off.
#include "game/app/bus/NotificationCenter.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "machines/LongFuseCircus/screens/FuseEffects.h"
#include "runtime/scene/Describe.h"

namespace {

void Bang(Component* sender) {
  NotificationCenter::PostNotification(sender, kShakeUI);
  SlotsSoundManager::PlaySound(SlotsSoundManager::reels().explosionSound, "UI");
}

}  // namespace

class DidedezoReruvExplosion : public Component {
 public:
  static void Describe(ClassTable<DidedezoReruvExplosion>& t) {
    using Self = DidedezoReruvExplosion;
    t.Field("shakeObject", &Self::shakeObject);
    t.Field("explosionParticleSystem", &Self::explosionParticleSystem);
    t.Call("ExplodeNow", &Self::ExplodeNow).Call("Close", &Self::Close);
  }
  void OnEnabled() override { ShowExploded(false); }  // it is used again

 private:
  void ExplodeNow() {
    Bang(this);
    ShowExploded(true);
    CallLater("Close", 1);
  }
  void ShowExploded(bool exploded) {
    shakeObject->SetActive(!exploded);
    explosionParticleSystem->SetActive(exploded);
  }
  void Close() { SetActive(false); }

  Ref<Object> shakeObject, explosionParticleSystem;
};
REGISTER_COMPONENT(DidedezoReruvExplosion, Component)

class BrisalineExplosion : public DidedezoReruvExplosion {};
class ZeruziVaradiExplosion : public DidedezoReruvExplosion {};
class VuvuvOzivExplosion : public DidedezoReruvExplosion {};
REGISTER_COMPONENT(BrisalineExplosion, DidedezoReruvExplosion)
REGISTER_COMPONENT(ZeruziVaradiExplosion, DidedezoReruvExplosion)
REGISTER_COMPONENT(VuvuvOzivExplosion, DidedezoReruvExplosion)

// It gushes for a while before it bangs.
class ZazUravedExplosion : public Component {
 public:
  static void Describe(ClassTable<ZazUravedExplosion>& t) {
    t.Field("oilBlastParticleSystem", &ZazUravedExplosion::oilBlastParticleSystem);
    t.Call("OilBurstNow", &ZazUravedExplosion::OilBurstNow);
  }
  void OnEnabled() override { oilBlastParticleSystem->SetActive(false); }

 private:
  void OilBurstNow() { Start(Gush()); }
  Routine Gush() {
    oilBlastParticleSystem->SetActive(true);
    co_await Seconds(1);
    Bang(this);
    co_await Seconds(1);
    SetActive(false);
  }

  Ref<Object> oilBlastParticleSystem;
};
REGISTER_COMPONENT(ZazUravedExplosion, Component)

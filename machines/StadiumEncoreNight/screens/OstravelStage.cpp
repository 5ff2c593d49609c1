// Stadium Encore Night. What a stage does around free spins: smoke and fires when they are won, a
// beat while they run.
#include <vector>

#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/reels/places/TransformPositionManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"

namespace {

bool HasJustWonFreeSpins(const SlotMachine& machine) {
  return machine.spinType != SpinType::FREESPIN && machine.NextToken() == SpinType::FREESPIN;
}

}  // namespace

class OstravelBGContrller : public Component {
 public:
  static void Describe(ClassTable<OstravelBGContrller>& t) {
    t.Call("StartFreeSpin", &OstravelBGContrller::StartFreeSpin);
    t.Call("OnFreeSpinsEnd", &OstravelBGContrller::OnFreeSpinsEnd);
  }
  void OnStart() override {
    NotificationCenter::AddObserver(this, "StartFreeSpin");
    NotificationCenter::AddObserver(this, "OnFreeSpinsEnd");
  }

 private:
  void StartFreeSpin() {
    StopAll();
    Start(Pulse());
  }
  void OnFreeSpinsEnd() { StopAll(); }

  Routine Pulse() {
    const Ref<Object> machineBGTrans =
        TransformPositionManager::Instance()->GetPosition("MachineBackground");
    while (machineBGTrans) {
      Tween::Scale(machineBGTrans, machineBGTrans->Scale() * 1.015f, 0.1f).PingPong(2);
      co_await Seconds(0.35f);
    }
  }
};
REGISTER_COMPONENT(OstravelBGContrller, Component)

class OstravelFiresManager : public Component {
 public:
  static void Describe(ClassTable<OstravelFiresManager>& t) {
    t.Field("particles", &OstravelFiresManager::particles);
    t.Call("OnSlotsEngine_SpinEnded", &OstravelFiresManager::OnSpinEnded);
    t.Call("OnFreeSpinsEnd", &OstravelFiresManager::Hide);
  }
  std::vector<Ref<Particles>> particles;

  void OnStart() override {
    Hide();
    NotificationCenter::AddObserver(this, "OnSlotsEngine_SpinEnded");
    NotificationCenter::AddObserver(this, "OnFreeSpinsEnd");
  }

 private:
  void OnSpinEnded() {
    const SlotMachine& machine = PlayedMachine();
    const bool wonFree = machine.spinType == SpinType::FREESPIN && machine.slotWinningSymbols.Any();
    if (!wonFree && !HasJustWonFreeSpins(machine)) return;
    for (Particles* fire : particles) {
      fire->SetActive(true);
      fire->Play();
    }
  }
  void Hide() {
    for (Particles* fire : particles) fire->SetActive(false);
  }
};
REGISTER_COMPONENT(OstravelFiresManager, Component)

class OstravelSmokeContrller : public Component {
 public:
  static void Describe(ClassTable<OstravelSmokeContrller>& t) {
    t.Field("particles", &OstravelSmokeContrller::particles);
    t.Call("OnSlotsEngine_SpinEnded", &OstravelSmokeContrller::OnSpinEnded);
    t.Call("StartFreeSpin", &OstravelSmokeContrller::StopSmoke);
  }
  std::vector<Ref<Particles>> particles;

  void OnStart() override {
    StopSmoke();
    NotificationCenter::AddObserver(this, "OnSlotsEngine_SpinEnded");
    NotificationCenter::AddObserver(this, "StartFreeSpin");
  }

 private:
  void OnSpinEnded() {
    if (!HasJustWonFreeSpins(PlayedMachine())) return;
    for (Particles* smoke : particles) smoke->Play();
  }
  void StopSmoke() {
    for (Particles* smoke : particles) smoke->Stop();
  }
};
REGISTER_COMPONENT(OstravelSmokeContrller, Component)

// Stadium Encore Night. What a stage does around free spins: smoke and fires when they are won, a
// beat while they run.
#include <vector>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFront.h"
#include "game/reels/places/TransformPositionManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"

namespace {

bool HasJustWonFreeSpins(const MachineFront& machine) {
  return machine.spinType != SpinType::FREESPIN && machine.NextToken() == SpinType::FREESPIN;
}

}  // namespace

class OstravelBGContrller : public Component {
 public:
  static void Describe(ClassTable<OstravelBGContrller>& t) {
    t.Call(kStartFreeSpin, &OstravelBGContrller::StartFreeSpin);
    t.Call(kFreeSpinsEnd, &OstravelBGContrller::OnFreeSpinsEnd);
  }
  void OnStart() override {
    NotificationCenter::AddObserver(this, kStartFreeSpin);
    NotificationCenter::AddObserver(this, kFreeSpinsEnd);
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
    t.Call(kSlotsEngineSpinEnded, &OstravelFiresManager::OnSpinEnded);
    t.Call(kFreeSpinsEnd, &OstravelFiresManager::Hide);
  }
  std::vector<Ref<Particles>> particles;

  void OnStart() override {
    Hide();
    NotificationCenter::AddObserver(this, kSlotsEngineSpinEnded);
    NotificationCenter::AddObserver(this, kFreeSpinsEnd);
  }

 private:
  void OnSpinEnded() {
    const MachineFront& machine = PlayedMachine();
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
    t.Call(kSlotsEngineSpinEnded, &OstravelSmokeContrller::OnSpinEnded);
    t.Call(kStartFreeSpin, &OstravelSmokeContrller::StopSmoke);
  }
  std::vector<Ref<Particles>> particles;

  void OnStart() override {
    StopSmoke();
    NotificationCenter::AddObserver(this, kSlotsEngineSpinEnded);
    NotificationCenter::AddObserver(this, kStartFreeSpin);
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

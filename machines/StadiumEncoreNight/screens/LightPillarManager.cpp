// Stadium Encore Night
#include <vector>

#include "core/Random.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"

// A beam that sways about its foot and stretches.
class LightPillar : public Component {
 public:
  static void Describe(ClassTable<LightPillar>& t) {
    t.Field("render", &LightPillar::render);
    t.Call("StartFlash", &LightPillar::StartFlash).Call("FinishFlash", &LightPillar::FinishFlash);
  }
  Ref<Widget> render;

  void StartMoving() {
    Random& dice = Random::Looks();
    const bool fromLeft = dice.Range(0, 1) < 0.5f, grows = dice.Range(0, 1) < 0.5f;
    Owner()->SetTurn(fromLeft ? dice.Range(45, 55) : dice.Range(-90, -60));
    sway_ = Tween::Turn(Owner(), fromLeft ? dice.Range(-80, -60) : dice.Range(60, 85), 1);
    const Vec3 low(1, dice.Range(0.5f, 0.8f), 1), high(1, dice.Range(0.8f, 2), 1);
    Owner()->SetScale(grows ? low : high);
    stretch_ = Tween::Scale(Owner(), grows ? high : low, 1);
    for (Tween motion : {sway_, stretch_}) motion.Ease(Ease::SineInOut).PingPong();
  }
  void SetDurations(float sway, float stretch) {
    sway_.Speed(1 / sway);
    stretch_.Speed(1 / stretch);
  }
  void SetColor(Colour colour, float alpha, float duration) {
    tweener.Kill();
    tweener = Tween::Colour(render.Get(), colour.WithAlpha(alpha), duration);
  }
  void StartFlash() {
    FinishFlash();
    Start(Flash());
  }
  void FinishFlash() {
    StopAll();
    render->SetActive(true);
  }

 private:
  Routine Flash() {
    for (bool on = true;; on = !on) {
      render->SetActive(on);
      co_await Seconds(0.1f);
    }
  }
  Tween tweener, sway_, stretch_;
};
REGISTER_COMPONENT(LightPillar, Component)

// The beams behind the reels: brighter and faster with every bonus symbol that lands, and in all
// colours over smoke while free spins run.
class LightPillarManager : public Component {
 public:
  static void Describe(ClassTable<LightPillarManager>& t) {
    using Self = LightPillarManager;
    t.Field("LightPillars", &Self::LightPillars).Field("bottomRenderer", &Self::bottomRenderer);
    t.Field("smokeUpParticleSystem", &Self::smokeUpParticleSystem);
    t.Call(kStartFreeSpin, &Self::StartFreeSpin).Call(kFreeSpinsEnd, &Self::Rest);
    t.Call(kEngineReelStopping, &Self::OnEngineReelStopping);
  }
  std::vector<Ref<LightPillar>> LightPillars;
  Ref<Widget> bottomRenderer;
  Ref<Particles> smokeUpParticleSystem;

  void OnStart() override {
    for (LightPillar* beam : LightPillars) beam->StartMoving();
    Rest();
    NotificationCenter::AddObserver(this, {kStartFreeSpin, kFreeSpinsEnd, kEngineReelStopping});
  }

 private:
  struct Timing {  // seconds, from and to
    Vec2 sway, stretch;
  };

  void StartFreeSpin() {
    SetTiming({{1, 2}, {2, 3}});
    Start(CycleColours());
    smokeUpParticleSystem->Play();
  }

  void Rest() {
    SetTiming({{5, 8}, {10, 15}});
    Grey(0, 0);
    smokeUpParticleSystem->Stop();
  }

  void OnEngineReelStopping(const Notification& notice) {
    const MachineFront& machine = PlayedMachine();
    if (machine.spinType == SpinType::FREESPIN) return;
    const int reel = notice.Get(kEngineReelStopping, 0);
    const int landed =
        ReelsManager::Instance()->currentmachineReelsHandler()->GetNumberOfSymbolInReels(
            reel, MachineFront::SYMBOL_FREESPIN);
    const Timing timings[] = {{{10, 15}, {20, 28}}, {{4, 6}, {7, 10}}, {{2, 4}, {4, 6}}};
    if (landed >= 2 && landed <= 4) {
      SetTiming(timings[landed - 2]);
      Grey(0.1f * static_cast<float>(landed - 1), 0.3f);
    }
    if (landed <= 2 && reel == machine.numberOfReels) Grey(0, 0);
  }

  void SetTiming(const Timing& timing) {
    auto within = [](Vec2 range) { return Random::Looks().Range(range.x, range.y); };
    for (LightPillar* beam : LightPillars) {
      beam->SetDurations(within(timing.sway), within(timing.stretch));
    }
    StopAll();
  }

  void SetBeams(Colour colour, float alpha, float duration) {
    for (LightPillar* beam : LightPillars) beam->SetColor(colour, kGain * alpha, duration);
  }
  void SetFoot(Colour colour, float alpha, float duration) {
    bottomColorTweener.Kill();
    bottomColorTweener =
        Tween::Colour(bottomRenderer.Get(), colour.WithAlpha(kGain * alpha), duration);
  }
  void Grey(float alpha, float duration) {
    SetBeams({0.5f, 0.5f, 0.5f, 1}, alpha, duration);
    SetFoot({0.5f, 0, 0, 1}, 0.2f, 0.1f);
  }

  Routine CycleColours() {
    const Colour colors[] = {
        {1, 0, 0, 1}, {1, 235 / 255.f, 4 / 255.f, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}, {0, 1, 1, 1}};
    for (;; colorIndex = (colorIndex + 1) % std::size(colors)) {
      SetBeams(colors[colorIndex], 0.3f, 1);
      SetFoot(colors[colorIndex], 0.3f, 1);
      co_await Seconds(0.5f);
    }
  }

  static constexpr float kGain = 3;  // the beams' pictures are faint
  Tween bottomColorTweener;
  std::size_t colorIndex = 0;
};
REGISTER_COMPONENT(LightPillarManager, Component)

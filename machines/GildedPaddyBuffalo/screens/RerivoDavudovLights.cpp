// Gilded Paddy Buffalo. The weather over the rice terraces, and the shine on the cabinet. None of
// it changes play.
#include <algorithm>
#include <cmath>

#include "core/Random.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "machines/GildedPaddyBuffalo/screens/RerivoDavudovNotices.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Panel.h"

// While it is shown: single flashes after a pause, and now and then two or three in a row, with a
// second of calm before and after. More than three within a second may harm a player with epilepsy.
class RerivoDavudovFreeSpinLightning : public Component {
 public:
  static void Describe(ClassTable<RerivoDavudovFreeSpinLightning>& t) {
    t.Field("lightningLight", &RerivoDavudovFreeSpinLightning::lightningLight);
  }
  Ref<Panel> lightningLight;

  void OnEnabled() override {
    lightningLight->SetActive(false);
    Start(Storm());
  }

 private:
  static constexpr float kCalm = 1;

  static float Between(float low, float high) {
    return std::lerp(low, high, static_cast<float>(Random::Looks().NextDouble()));
  }
  static int Below(int limit) { return static_cast<int>(Random::Looks().NextDouble() * limit); }

  Routine Storm() {
    for (;;) {
      if (Below(7) >= 4) {
        co_await Seconds(kCalm);
        co_await Series();
      }
      co_await Seconds(Between(kCalm, 3));
      co_await Flash(Between(0.3f, 0.7f), Between(0.1f, 0.2f));
    }
  }

  // One of them is strong, but never the first.
  Routine Series() {
    const int flashes = 2 + Below(2);
    const int strong = 1 + Below(flashes - 1);
    for (int i = 0; i < flashes; ++i) {
      const float intensity = i == strong ? Between(0.3f, 0.7f) : Between(0.1f, 0.5f);
      co_await Flash(intensity, Between(0.05f, i == strong ? 0.3f : 0.2f));
    }
  }

  Routine Flash(float intensity, float seconds) {
    lightningLight->SetAlpha(0);
    lightningLight->SetActive(true);
    co_await Finished(Tween::Alpha(lightningLight.Get(), intensity, seconds));
    lightningLight->SetActive(false);
  }
};
REGISTER_COMPONENT(RerivoDavudovFreeSpinLightning, Component)

// From the third "bo" until the free spins end, a shine runs down the cabinet again and again.
// Each further reel that stops in that spin triples its speed.
class RizudoZuzariraBorderLight : public BaseMachineReelsBorderAnimationEffects {
 public:
  static void Describe(ClassTable<RizudoZuzariraBorderLight>& t) {
    using Self = RizudoZuzariraBorderLight;
    t.Field("shine", &Self::shine).Field("flashSpeed", &Self::flashSpeed);
    t.Field("startOffset", &Self::startOffset).Field("targetOffset", &Self::targetOffset);
    t.Call(kRerivoDavudovFreegameBonusTriggered, &Self::RerivoDavudovFreegameBonusTriggered);
  }
  Ref<Object> shine;
  float flashSpeed = 2;
  Vec2 startOffset, targetOffset;  // of the shine

  void OnFrame() override {
    if (!shine->IsActive()) return;
    swept_ += sweepsASecond_ * Time::Delta();
    if (swept_ > 1) {
      swept_ = 0;
      shine->SetActive(inFreeSpin);
    }
    shine->SetPosition(startOffset + (targetOffset - startOffset) * swept_);
  }

 private:
  void Init() override {
    NotificationCenter::AddObserver(this, kRerivoDavudovFreegameBonusTriggered);
  }

  void RerivoDavudovFreegameBonusTriggered() {
    inFreeSpin = true;
    if (bonusCount == 0) swept_ = 0;
    bonusCount = std::max(1, 3 * bonusCount);
    sweepsASecond_ = flashSpeed / 15 * static_cast<float>(bonusCount);
    shine->SetActive(true);
  }
  void OnSpinStarted(const Notification&) override { sweepsASecond_ = flashSpeed / 10; }
  void StartFreeSpin(const Notification& notice) override { OnSpinStarted(notice); }
  void OnSpinEnded(const Notification&) override { bonusCount = 0; }
  void OnFreeSpinsEnd(const Notification&) override { inFreeSpin = false; }

  bool inFreeSpin = false;
  int bonusCount = 0;
  float swept_ = 0, sweepsASecond_ = 0;
};
REGISTER_COMPONENT(RizudoZuzariraBorderLight, BaseMachineReelsBorderAnimationEffects)

// Two layers on the background of any machine: one comes with a spin and stays through wins and
// autospin, the other pulses from a win until the next spin.
class Wild2XHighlightBG : public BaseMachineBackgroundAnimationEffects {
 public:
  static void Describe(ClassTable<Wild2XHighlightBG>& t) {
    using Self = Wild2XHighlightBG;
    t.Field("highlightPanel", &Self::highlightPanel).Field("darkPanel", &Self::darkPanel);
    t.Field("highlightIncreaseSpeed", &Self::highlightIncreaseSpeed);
    t.Field("darkenPanelAlpha", &Self::darkenPanelAlpha);
  }
  Ref<Panel> highlightPanel, darkPanel;
  float highlightIncreaseSpeed = 0.02f;  // of the alpha, in a fiftieth of a second
  float darkenPanelAlpha = 0.8f;

  void OnFrame() override {
    const float step = highlightIncreaseSpeed * 50 * Time::Delta();
    highlight_ = std::clamp(highlight_ + (show ? step : -step), 0.f, 1.f);
    const float darkStep = !showDark ? -step : darkAlphaUp ? step / 3 : -step / 3;
    dark_ = std::clamp(dark_ + darkStep, 0.f, darkenPanelAlpha);
    if (dark_ <= 0 || dark_ >= darkenPanelAlpha) darkAlphaUp = dark_ <= 0;
    highlightPanel->SetAlpha(highlight_);
    darkPanel->SetAlpha(dark_);
  }

 private:
  void OnSlotsEngine_SpinStarted(const Notification&) override {
    show = true;
    showDark = false;
  }

  void OnSlotsEngine_SpinEnded(const Notification&) override {
    showDark = darkAlphaUp = PlayedMachine().finalCreditPayout.Sign() > 0;
    if (!showDark && !SlotsEngine::Instance()->HasState(SlotsEngineState::AUTOSPIN)) show = false;
  }

  bool show = false, showDark = false, darkAlphaUp = false;
  float highlight_ = 0, dark_ = 0;
};
REGISTER_COMPONENT(Wild2XHighlightBG, BaseMachineBackgroundAnimationEffects)

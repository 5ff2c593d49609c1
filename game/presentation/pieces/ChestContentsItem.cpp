/*
 * Each showing starts two independent delays, one for the pop-up and one for the puff and fade.
 * Hiding the object cancels both and stops a running fade, so the next showing begins afresh.
 */
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

// One thing out of a chest: whenever it is shown, it pops up after a while, and fades in a puff.
class ChestContentsItem : public Component {
 public:
  static void Describe(ClassTable<ChestContentsItem>& t) {
    using Item = ChestContentsItem;
    t.Field("particles", &Item::particles).Field("revealParticles", &Item::revealParticles);
    t.Field("itemPanel", &Item::itemPanel).Field("tweenScale", &Item::tweenScale);
    t.Field("timeUntilDisable", &Item::timeUntilDisable).Field("fadeDuration", &Item::fadeDuration);
    t.Field("timeUntilReveal", &Item::timeUntilReveal);
    t.Call("Reveal", &Item::Reveal).Call("Disable", &Item::Disable);
  }

  void OnEnabled() override {
    // The last fade may have left the panel transparent.
    itemPanel->SetAlpha(1);
    // By default the item pops up at 1.5 seconds, starts to fade at 4 and is gone at 4.2.
    CallLater("Disable", timeUntilDisable);
    // Without a tween the item is visible from the start, and revealParticles stay unused.
    if (!tweenScale) return;
    tweenScale->SetActive(false);
    CallLater("Reveal", timeUntilReveal);
  }
  void OnDisabled() override {
    CancelCalls();
    fading_.Kill();
  }

 private:
  void Reveal() {
    if (revealParticles) revealParticles->Play();
    tweenScale->SetActive(true);
    tweenScale->Restart(true);
  }
  // Only the alpha goes to 0; the object itself stays active.
  void Disable() {
    if (particles) particles->Play();
    fading_ = Tween::Alpha(itemPanel, 0, fadeDuration).Ease(Ease::Linear);
  }

  Ref<Particles> particles, revealParticles;
  Ref<Panel> itemPanel;
  Ref<TweenScale> tweenScale;
  float timeUntilDisable = 4, fadeDuration = 0.2f, timeUntilReveal = 1.5f;
  Tween fading_;
};
REGISTER_COMPONENT(ChestContentsItem, Component)

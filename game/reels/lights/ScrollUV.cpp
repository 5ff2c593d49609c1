/*
 * Moves the part of a picture that a TextureView shows: each late frame adds the rate to an offset
 * and writes the offset, or its sine, to the view. The offset starts from the view's own, may be
 * set to the initial one on enabling, and with loop returns there by a delayed call that books the
 * next.
 */
#include <cmath>

#include "core/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/TextureView.h"

// Scrolls the picture of the TextureView beside it, or swings it to and fro, and may begin anew
// every few seconds.
class ScrollUV : public Component {
 public:
  static void Describe(ClassTable<ScrollUV>& t) {
    t.Field("uvAnimationRate", &ScrollUV::uvAnimationRate).Field("useSine", &ScrollUV::useSine);
    t.Field("resetOnEnable", &ScrollUV::resetOnEnable);
    t.Field("initialUVOffset", &ScrollUV::initialUVOffset).Field("loop", &ScrollUV::loop);
    t.Field("randomizeCooldown", &ScrollUV::randomizeCooldown);
    t.Field("cooldown", &ScrollUV::cooldown).Call("ResetUV", &ScrollUV::ResetUV);
  }

  void OnCreated() override {
    renderer = Get<TextureView>();
    if (!renderer) return SetEnabled(false);
    uvOffset = {renderer->part.x, renderer->part.y};
  }
  void OnEnabled() override {
    if (resetOnEnable) uvOffset = initialUVOffset;
    if (loop) RepeatInvocation();
  }
  void OnLateFrame() override {
    uvOffset = uvOffset + uvAnimationRate * Time::Delta();
    // With useSine the offset is an angle in radians, so a rate of 1 swings between -1 and 1 in
    // about 6.28 seconds.
    renderer->part.x = useSine ? std::sin(uvOffset.x) : uvOffset.x;
    renderer->part.y = useSine ? std::sin(uvOffset.y) : uvOffset.y;
  }

 private:
  void RepeatInvocation() {
    // Drops a call still pending, so that enabling again doesn't leave two chains of resets
    // running.
    CancelCalls();
    // With cooldown 5 the random extra makes it 5.5 to 8 seconds.
    CallLater("ResetUV", cooldown + (randomizeCooldown ? Random::Looks().Range(0.5f, 3) : 0));
  }
  void ResetUV() {
    if (!IsActive()) return;
    uvOffset = initialUVOffset;
    RepeatInvocation();
  }

  Vec2 uvAnimationRate{1, 1};  // pictures a second
  Vec2 uvOffset, initialUVOffset;
  bool useSine = false, resetOnEnable = false, loop = false, randomizeCooldown = false;
  float cooldown = 5;
  Ref<TextureView> renderer;
};
REGISTER_COMPONENT(ScrollUV, Component)

// Papyrus River Noon. A bonus symbol in a free spin sends a sparkle to the counter of the spins,
// which adds one.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/Random.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinStatusUI.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "machines/PapyrusRiverNoon/screens/EgyptNotices.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"

class EgyptBonusFlyEffect : public Component {
 public:
  static void Describe(ClassTable<EgyptBonusFlyEffect>& t) {
    t.Field("upParticle", &EgyptBonusFlyEffect::upParticle);
    t.Field("flyParticle", &EgyptBonusFlyEffect::flyParticle);
    t.Field("token", &EgyptBonusFlyEffect::token);
  }
  Ref<Particles> upParticle, flyParticle;
  Ref<Object> token;  // rides on the sparkle

  // The controller takes this as the sign that the effect is in use. SetUpPos starts the particles
  // before the flight, so a second symbol right after it finds the effect taken.
  bool IsPlaying() const { return flyParticle->IsPlaying(); }

  void SetUpPos(Vec3 pos, Object* remainingNumber) {
    Owner()->SetWorldPosition(pos);
    upParticle->Play();
    // Back to the effect's own place, as the last flight left the sparkle near the counter.
    flyParticle->Owner()->SetPosition(Vec2{});
    flyParticle->Play();
    token->SetActive(true);
    Start(Fly(remainingNumber));
  }

 private:
  static constexpr float kArrived = 5;

  // Ever more slowly, and in one or two bows to one side.
  Routine Fly(Ref<Object> counter) {
    co_await EndOfFrame();
    // The counter may go while the routine waits, so it is held as a Ref and tested again before
    // use.
    if (!counter) co_return;
    Object* sparkle = flyParticle->Owner();
    const Vec3 target = counter->WorldPosition();
    const Vec3 way = sparkle->WorldPosition() - target;
    // Never less than kArrived, which keeps the division below from meeting zero. A sparkle that
    // starts this close skips the loop and counts as arrived.
    const float total = std::max(way.Length(), kArrived);
    Random& dice = Random::Looks();
    const float bulge = dice.Range(54, 81) * (dice.Next(2) == 0 ? 1.0f : -1.0f);
    // The way turned by a right angle and brought to the length of bulge. For a way of (300, 400),
    // a total of 500 and a bulge of 60 it is (48, -36), which is 60 long.
    const Vec3 side = Vec3(way.y, -way.x, 0) * (bulge / total);
    const float speed = dice.Range(9, 11);
    // Half a sine wave or a whole one. Both are zero at the start and close to zero at the end, so
    // the curve leaves from the sparkle's place and runs in towards the counter.
    const float bows = std::numbers::pi_v<float> * static_cast<float>(1 + dice.Next(2));
    for (float left = 1; left * total > kArrived;) {
      // left is the share of the way still to go. At speed 10 and 0.02 s a frame it runs 1, 0.8,
      // 0.64 and so on. The cap at 1 makes a very long frame end on the target instead of beyond
      // it.
      left *= 1 - std::min(speed * Time::Delta(), 1.0f);
      sparkle->SetWorldPosition(target + way * left + side * std::sin(bows * left));
      co_await NextFrame();
    }
    flyParticle->Stop();
    token->SetActive(false);
    co_await Seconds(0.2f);
    // Posted only after the arrival, so the number goes up when the sparkle has reached it. It is
    // sent even if the counter is gone by now.
    NotificationCenter::PostNotification(nullptr, kAddRemainingNumber, 1);
    SlotsSoundManager::PlaySound(SlotsSoundManager::rewards().powerupChargeEarned, "UI");
    if (counter) Tween::PunchScale(counter, {0.6f, 0.6f, 0}, 0.5f, 4, 0.5f);
  }
};
REGISTER_COMPONENT(EgyptBonusFlyEffect, Component)

class EgyptBonusWinEffectsController : public Component {
 public:
  static void Describe(ClassTable<EgyptBonusWinEffectsController>& t) {
    using Self = EgyptBonusWinEffectsController;
    t.Field("flyEffect", &Self::flyEffect);
    t.Call(kGetEgyptBonusSymbol, &Self::OnGetEgyptBonusSymbol);
    t.Call(kSpinStarted, &Self::OnSpinStarted);
  }
  std::string flyEffect;  // its template

  void OnStart() override {
    NotificationCenter::AddObserver(this, kGetEgyptBonusSymbol);
    NotificationCenter::AddObserver(this, kSpinStarted);
  }

 private:
  void OnSpinStarted() { launched_ = 0; }

  // Sends off no more sparkles in a spin than it gained free spins. With 2 gained, a third notice
  // is dropped.
  void OnGetEgyptBonusSymbol(const Notification& notice) {
    // A symbol tells again whenever its box is shown anew.
    if (launched_ >= PlayedMachine().freespinsGained) return;
    Object* counter = TransformPositionManager::Instance()->GetPosition("SpinsRemaining");
    EgyptBonusFlyEffect* effect = counter ? IdleEffect() : nullptr;
    if (!effect) return;
    // Counted only once there is both a counter and an effect, so a notice that failed leaves room
    // for a later one.
    ++launched_;
    effect->SetUpPos(notice.Get(kGetEgyptBonusSymbol), counter);
  }

  // Takes a resting effect or makes a new one under the same owner, where the next search finds
  // it. The stock grows only when all are in flight, and the result is null if the template yields
  // nothing.
  EgyptBonusFlyEffect* IdleEffect() {
    for (EgyptBonusFlyEffect* effect : Owner()->GetAllBelow<EgyptBonusFlyEffect>()) {
      if (!effect->IsPlaying()) return effect;
    }
    Object* made = Template::Make(flyEffect, Owner());
    return made ? made->Get<EgyptBonusFlyEffect>() : nullptr;
  }

  int launched_ = 0;  // in this spin
};
REGISTER_COMPONENT(EgyptBonusWinEffectsController, Component)

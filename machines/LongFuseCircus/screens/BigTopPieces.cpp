// The small parts of Long Fuse Circus's screen.
#include <vector>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinStatusBar.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/LongFuseCircus/VidavezoSlotMachine.h"
#include "machines/LongFuseCircus/screens/FuseEffects.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// On the free spins' bar: how many wilds a spin may bring.
class DidedezoReruvFreeSpinsStatus : public FreeSpinMachineStatusBar {
 public:
  static void Describe(ClassTable<DidedezoReruvFreeSpinsStatus>& t) {
    t.Field("randomWildsLabel", &DidedezoReruvFreeSpinsStatus::randomWildsLabel);
    t.Call("ShowWilds", &DidedezoReruvFreeSpinsStatus::ShowWilds);
  }
  void Setup() override { CallEvery("ShowWilds", 3, 3); }
  void OnEnabled() override { ShowWilds(); }

 private:
  void ShowWilds() {
    const auto* machine = dynamic_cast<VidavezoSlotMachine*>(&PlayedMachine());
    if (machine) randomWildsLabel->SetText(Str("1-", machine->wildsToAdd));
  }

  Ref<Label> randomWildsLabel;
};
REGISTER_COMPONENT(DidedezoReruvFreeSpinsStatus, FreeSpinMachineStatusBar)

// Everything in the tent wears sequins: now here, now there one twinkles. A bang shakes the
// reels, and in free spins the title has the top bar to itself.
class BigTopEffects : public Component {
 public:
  static void Describe(ClassTable<BigTopEffects>& t) {
    t.Field("sequins", &BigTopEffects::sequins).Field("title", &BigTopEffects::title);
    t.Call(kFreeSpinsStart, &BigTopEffects::OnFreeSpinsStart);
    t.Call(kFreeSpinsEnd, &BigTopEffects::OnFreeSpinsEnd);
    t.Call(kReelsInitialized, &BigTopEffects::OnReelsInitialized);
    t.Call(kShakeUI, &BigTopEffects::OnShakeUI);
  }
  void OnCreated() override {
    NotificationCenter::AddObserver(this,
                                    {kReelsInitialized, kShakeUI, kFreeSpinsStart, kFreeSpinsEnd});
  }

 private:
  static constexpr float kBetweenTwinkles = 0.15f;

  void OnReelsInitialized() { Start(AddCustomVFX()); }
  void OnShakeUI() {
    Tween::ShakePosition(ReelsManager::Instance()->Owner(), {22, 22, 0}, 0.7f, 24);
  }

  void OnFreeSpinsStart() { EnlargeTitle(true); }
  void OnFreeSpinsEnd() { EnlargeTitle(false); }
  void EnlargeTitle(bool large) {
    for (Tweener* tween : title->GetAllBelow<Tweener>()) tween->Play(large);
  }

  Routine AddCustomVFX() {
    co_await NextFrame();
    std::vector<Ref<Sprite>> sprites;
    for (Sprite* sprite : Scenes::FindAll<Sprite>()) {
      // Coins have a shine of their own.
      if (!Contains(ToLower(sprite->Owner()->Name()), "goldchip")) sprites.emplace_back(sprite);
    }
    Random& dice = Random::Looks();
    while (!sprites.empty()) {
      const Sprite* sprite = sprites[dice.Next(static_cast<int>(sprites.size()))];
      if (sprite && sprite->IsActive()) {
        const Vec3 aside{dice.Range(-40, 40), dice.Range(-40, 40), 0};
        sequins->EmitAt(sprite->Owner()->WorldPosition() + aside);
      }
      co_await Seconds(kBetweenTwinkles);
    }
  }

  Ref<Particles> sequins;
  Ref<Object> title;
};
REGISTER_COMPONENT(BigTopEffects, Component)

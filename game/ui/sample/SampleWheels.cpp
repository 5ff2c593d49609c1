// What moves the wheels and the coins of the sample screen.
#include <array>

#include "core/Random.h"
#include "core/Text.h"
#include "game/ui/coins/CanvasGenericCoinsGainedAnim.h"
#include "game/ui/coins/CoinStackManager.h"
#include "game/ui/coins/CoinStacks3D.h"
#include "game/ui/coins/GeneralCoinStack.h"
#include "game/ui/text/DynamicCountdownLabel.h"
#include "game/ui/wheels/CircleLightEffects.h"
#include "game/ui/wheels/SpinWheel.h"
#include "game/ui/wheels/SpinnableWheel.h"
#include "game/ui/wheels/WheelWedgeData.h"
#include "runtime/scene/Describe.h"

// Fills three wheels at the start and then spins them again and again, while the ring of lights
// answers to the start and the end of the third one's spin.
class SampleWheels : public Component {
 public:
  static void Describe(ClassTable<SampleWheels>& t) {
    t.Field("bonus", &SampleWheels::bonus).Field("tapered", &SampleWheels::tapered);
    t.Field("wheel", &SampleWheels::wheel).Field("ring", &SampleWheels::ring);
    // CallEvery in OnStart asks for Spin by this name, so the two must stay alike.
    t.Call("Spin", &SampleWheels::Spin);
  }
  Ref<SpinWheel> bonus, tapered;
  Ref<SpinnableWheel> wheel;
  Ref<CircleLightEffects> ring;

  void OnStart() override {
    using enum CircleLightEffectsMode;
    // Before the first Spin is asked for, so that no wheel turns without its wedges.
    Fill();
    wheel->onSpinStart.Add(this, [this] { ring->AddActions(true, {{RoundThree, 1}}); });
    wheel->onSpinComplete.Add(this,
                              [this] { ring->AddActions(true, {{EvenSkip, 4}, {RoundCross, 1}}); });
    Owner()->GetBelow<DynamicCountdownLabel>()->SetTimeAndStartInvoking(11100);
    CallEvery("Spin", 1, 10);
  }

 private:
  void Spin() {
    // A call that comes while the component is disabled turns nothing.
    if (!IsEnabled()) return;
    // The bound is the number of wedges that Fill gives to bonus and tapered: the jackpot and
    // nineteen others.
    bonus->Spin(Random::Looks().Next(20));
    tapered->Spin(Random::Looks().Next(20));
    wheel->Spin(Random::Looks().Next(12), 12);
  }

  void Fill() {
    constexpr Colour kWhite, kInk{0.1f, 0.02f, 0.25f, 1}, kGold{1, 0.85f, 0.38f, 1};
    constexpr Colour kFaces[] = {
        {0.95f, 0.15f, 0.3f}, {0.15f, 0.55f, 1}, {0.62f, 0.25f, 1}, {0.1f, 0.75f, 0.3f}};
    TextStyle style = TextStyle::Find("bar");
    // The wedges point into this array, which lives only until Fill returns.
    std::array<WedgeGrade, 5> grades;
    for (int i = 0; i < 4; ++i)
      grades[i] = {.wedgeColor = kFaces[i], .frameColor = kGold, .textMaterial = style};
    grades[4] = {.uniqueName = "Jackpot", .frameColor = kGold, .textMaterial = style};
    std::vector<BonusWedge> wedges{{5000000, &grades[4]}};
    // As 7 and 19 share no factor, i * 7 % 19 takes each value from 0 to 18 once, so the prizes
    // run from 50,000 to 500,000 without a repeat. Wedge 1 gets (7 + 2) * 25,000 = 225,000 and
    // wedge 2 gets 400,000. Neighbours differ in grade, since i % 4 changes at each step.
    for (int i = 1; i < 20; ++i) wedges.push_back({(i * 7 % 19 + 2) * 25000, &grades[i % 4]});
    bonus->Fill(2, wedges);
    tapered->Fill(1, wedges);
    for (int i = 0; WheelWedgeData * wedge : wheel->Owner()->GetAllBelow<WheelWedgeData>()) {
      // The factors jump about but do not repeat within twelve wedges: x2, x7, x12, x5 and so on,
      // between x2 and x13.
      wedge->SetWedge({Str("x", i * 5 % 12 + 2), kWhite, kInk, kFaces[i % 4], kGold});
      ++i;
    }
  }
};
REGISTER_COMPONENT(SampleWheels, Component)

class SampleCoins : public Component {
 public:
  static void Describe(ClassTable<SampleCoins>& t) {
    t.Field("spawn", &SampleCoins::spawn).Field("purse", &SampleCoins::purse);
    t.Field("row", &SampleCoins::row)
        .Field("piles", &SampleCoins::piles)
        .Field("gained", &SampleCoins::gained);
  }
  Ref<Object> spawn, purse;
  Ref<GeneralCoinStackManager> row;
  std::vector<Ref<CoinStacks3D>> piles;
  Ref<CanvasGenericCoinsGainedAnim> gained;

  void OnEnabled() override { Start(Play()); }

 private:
  Routine Play() {
    // Waits one frame before the first round and two seconds before each later one. With the 3.6
    // and 0.9 seconds inside, a round comes every 6.5 seconds.
    for (co_await NextFrame();; co_await Seconds(2)) {
      gained->Play(1500000, 2750000, 1);
      Get<CoinStackManager>()->FallStack(0, spawn, purse);
      // The target is set before the stacks are built, and so well before CashOutStacks below.
      row->ChangeCashOutTarget(purse);
      row->BuildStacksPreset(5);
      for (CoinStacks3D* pile : piles) pile->Play();
      co_await Seconds(3.6f);
      Get<CoinStackManager>()->CashOutAllStacks();
      row->CashOutStacks();
      // This and the next line need at least two piles; the loop above takes however many there
      // are.
      piles[0]->CashOutFlying();
      piles[1]->CashOutAsParticles();
      co_await Seconds(0.9f);
      // The second pile's coins were let go as particles 0.9 seconds earlier and only now set off
      // for their destination.
      piles[1]->cashOutParticleSystem->FlyToDestination();
    }
  }
};
REGISTER_COMPONENT(SampleCoins, Component)

#pragma once
// Coins that spring from a place and fly to the player's balance, which moves when the first
// arrives.
//   CoinFlight::Instance()->Fly(winLabel->WorldPosition(), target, 24);
#include <vector>

#include "game/app/singletons/SceneSingleton.h"
#include "runtime/widgets/Widget.h"

class CoinFlight : public Widget {
 public:
  static void Describe(ClassTable<CoinFlight>& t);
  static CoinFlight* Instance();  // of the scene

  float size = 64;
  float flightTime = 0.75f;  // of one coin
  float spreadTime = 0.7f;   // between the first and the last

  void Fly(Vec3 from, Object* target, int coins);
  bool IsFlying() const { return !coins_.empty(); }

  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override;
  void Draw(Canvas& canvas) override;

 private:
  struct Coin {
    Vec2 from, burst;  // where it springs to before it turns towards the target
    Ref<Object> target;
    float time, size, spin;
    bool first;
  };
  void Arrive(const Coin& coin);
  Vec2 PlaceOf(const Coin& coin) const;
  std::vector<Coin> coins_;
  int arrived_ = 0;
};

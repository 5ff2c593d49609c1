/*
 * Throws a handful of coins from a place to a target and posts "UpdatePlayerStats" when the first
 * one lands. Fly queues the coins, OnFrame moves their clocks and takes out those that have
 * arrived, and Draw places each by its clock alone. A coin's time is measured in flights: below 0
 * it waits, at 1 it has arrived.
 */
#include "game/reels/celebrations/CoinFlight.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/Random.h"
#include "game/app/bus/NotificationCenter.h"
#include "runtime/draw/Canvas.h"
#include "runtime/motion/Ease.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"

REGISTER_COMPONENT(CoinFlight, Widget)

void CoinFlight::Describe(ClassTable<CoinFlight>& t) {
  t.Field("size", &CoinFlight::size).Field("flightTime", &CoinFlight::flightTime);
  t.Field("spreadTime", &CoinFlight::spreadTime);
}

namespace {
Ref<CoinFlight> instance;
constexpr float kBurstPart = 0.35f;  // of a flight; the rest leads to the target
constexpr int kClinkEvery = 3;
}  // namespace

CoinFlight* CoinFlight::Instance() { return instance; }
void CoinFlight::OnCreated() { instance = this; }

void CoinFlight::Fly(Vec3 from, Object* target, int coins) {
  // When nothing can fly, the notice goes out at once, so that the balance doesn't wait for coins.
  if (!target || !IsActive())
    return NotificationCenter::PostNotification(this, "UpdatePlayerStats");
  Random& random = Random::Looks();
  Vec2 start = Owner()->ToLocal(from).XY();
  arrived_ = 0;
  for (int i = 0; i < coins; ++i) {
    float angle = random.Range(0, 2 * std::numbers::pi_v<float>), reach = random.Range(60, 190);
    // With a spreadTime of 0.5 and 10 coins, coin 4 starts at -0.2. Coin 0 starts at 0, which is
    // why it carries the notice.
    float later = spreadTime * static_cast<float>(i) / static_cast<float>(coins);
    coins_.push_back({.from = start,
                      .burst = start + Vec2{std::cos(angle), std::sin(angle) + 0.5f} * reach,
                      .target = target,
                      .time = -later,
                      .size = size * random.Range(0.7f, 1.15f),
                      .spin = random.Range(1.2f, 3),
                      .first = i == 0});
  }
}

void CoinFlight::OnFrame() {
  for (Coin& coin : coins_) coin.time += Time::Delta() / flightTime;
  auto gone = std::ranges::partition(coins_, [](const Coin& coin) { return coin.time < 1; });
  // The arrived coins are copied and erased before Arrive posts anything, so an observer that
  // calls Fly can add to coins_ without upsetting this loop.
  std::vector<Coin> arrived(gone.begin(), gone.end());
  coins_.erase(gone.begin(), gone.end());
  for (const Coin& coin : arrived) Arrive(coin);
}

void CoinFlight::Arrive(const Coin& coin) {
  if (coin.first) NotificationCenter::PostNotification(this, "UpdatePlayerStats");
  // Coins 1, 4 and 7 clink, and as the counter has already moved on, their pitches are 1.02, 1.08
  // and 1.14.
  if (arrived_++ % kClinkEvery == 0) {
    Sound::Play(
        "coins/clink",
        {.volume = 0.6f, .pitch = 1 + 0.02f * static_cast<float>(arrived_), .group = "coins"});
  }
}

// Coins that will never arrive must not keep the balance waiting.
void CoinFlight::OnDisabled() {
  if (coins_.empty()) return;
  coins_.clear();
  NotificationCenter::PostNotification(this, "UpdatePlayerStats");
}

Vec2 CoinFlight::PlaceOf(const Coin& coin) const {
  if (coin.time < kBurstPart) {
    return Lerp(coin.from, coin.burst, Evaluate(Ease::QuadOut, coin.time / kBurstPart));
  }
  // The target's place is looked up at each call, so coins follow one that moves. If it is gone,
  // they end near their burst point.
  Vec2 to = coin.target ? Owner()->ToLocal(coin.target->WorldPosition()).XY() : coin.burst;
  float t = Evaluate(Ease::QuadIn, (coin.time - kBurstPart) / (1 - kBurstPart));
  Vec2 bend = Lerp(coin.burst, to, 0.35f) + Vec2{0, 160};
  // Two nested blends make a curve through the pull of bend, from burst to target. At time 0.675
  // the second part is half over, and QuadIn makes that a t of 0.25, so the coin starts slowly and
  // speeds up.
  return Lerp(Lerp(coin.burst, bend, t), Lerp(bend, to, t), t);
}

void CoinFlight::Draw(Canvas& canvas) {
  static const Picture picture = Picture::Find("ui/coin");
  for (const Coin& coin : coins_) {
    if (coin.time <= 0) continue;
    Vec2 at = PlaceOf(coin);
    float grown = std::min(1.f, coin.time * 6);
    float turned = std::abs(std::cos(coin.time * coin.spin * 2 * std::numbers::pi_v<float>));
    // The cosine narrows the coin as if it turned, spin times in a flight. At least 14 percent of
    // the width stays, so it doesn't vanish edge-on.
    Vec2 shown{coin.size * grown * std::max(turned, 0.14f), coin.size * grown};
    canvas.Draw(picture, Owner()->World(), Rect::Around(at, shown), {colour});
  }
}

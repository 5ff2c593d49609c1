// What flies out of the win boxes. A flight belongs to the object that flies, so that it goes on
// when the boxes are hidden.
#include <cmath>

#include "core/Random.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/FlyToTarget.h"
#include "game/reels/flights/Arrivals.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/scene/Template.h"

namespace {

Object* PlaceOr(Ref<Object>& own, std::string_view named) {
  if (!own) own = TransformPositionManager::Instance()->GetPosition(named);
  return own;
}

// It bursts and goes also when another is told of its arrival.
void Launch(FlyToTarget& flyer, std::vector<Vec3> path, Object* receiver) {
  if (auto* effect = receiver ? flyer.Get<DestinationReachedEffect>() : nullptr) {
    flyer.onReached.Add(effect, [effect] { effect->DestinationReached(); });
  }
  flyer.Fly(std::move(path), receiver);
}

Routine WaitAndFly(Ref<FlyToTarget> flyer, std::vector<Vec3> path, Ref<Object> receiver, Vec3 pop) {
  constexpr float kPopTime = 0.75f;
  Tween::PunchScale(flyer->Owner(), pop, kPopTime);
  co_await Seconds(kPopTime);
  Launch(*flyer, std::move(path), receiver);
}

void PlayStarSound() { SlotsSoundManager::PlaySound(SlotsSoundManager::rewards().getStar, "UI"); }

}  // namespace

Object* WinBoxes::FlyingStarParentObject() { return PlaceOr(flyingStarParent, "FlyingStarParent"); }
Object* WinBoxes::FlyingStarMidPoint() { return PlaceOr(flyingStarMidPoint, "FlyingStarMidPoint"); }

FlyToTarget* WinBoxes::MakeFlyer(const std::string& path, int reel, int row, bool tellsFreeSpins) {
  WinBoxHighlighter* box = GetWinBoxHighlighter(reel, row);
  Object* made = box ? Template::Make(path, FlyingStarParentObject()) : nullptr;
  if (!made) return nullptr;
  made->SetWorldPosition(box->Owner()->WorldPosition());
  auto* flyer = made->Get<FlyToTarget>();
  if (flyer && tellsFreeSpins) flyer->onReached.Add(this, [this] { UpdateFreeSpinsText(); });
  return flyer;
}

std::vector<Vec3> WinBoxes::PathOf(const FlyToTarget& flyer, const Flight& flight) {
  std::vector<Vec3> between;
  if (Object* middle = flight.useMidPoint ? FlyingStarMidPoint() : nullptr) {
    between.push_back(middle->WorldPosition());
  }
  return StartAndEndPath(flyer.Owner()->WorldPosition(), flight.target, std::move(between));
}

void WinBoxes::CreateFlyingStarEffect(const Flight& flight) {
  FlyToTarget* star = MakeFlyer(flyingStar, flight.reel, flight.row, true);
  if (!star) return;
  star->time = flight.flightTime;
  specialShowAmmount = flight.amountText;
  Launch(*star, PathOf(*star, flight), flight.receiver);
  PlayStarSound();
}

void WinBoxes::CreateFlyingGenericEffect(const std::string& path, const Flight& flight, Ease ease) {
  const bool bringsFreeSpins =
      PlayedMachine().spinType == SpinType::FREESPIN && !flight.amountText.empty();
  specialShowAmmount = flight.amountText;
  PlayStarSound();
  FlyToTarget* flyer = MakeFlyer(path, flight.reel, flight.row, bringsFreeSpins);
  if (!flyer) return;
  flyer->time = flight.flightTime;
  flyer->flyEaseType = ease;
  flyer->Start(WaitAndFly(flyer, PathOf(*flyer, flight), flight.receiver, Owner()->Scale() * 1.5f));
}

void WinBoxes::CreateFlyingPowerUpEffect(int reel, int row, Vec3 target, Object* receiver) {
  FlyPowerUps(reel, row, target, receiver, flyTime);
}

void WinBoxes::CreateFlyingHarrowgateEffect(int reel, int row, Vec3 target) {
  FlyPowerUps(reel, row, target, nullptr, 0.4f);
}

void WinBoxes::FlyPowerUps(int reel, int row, Vec3 target, Object* receiver, Range seconds) {
  for (int i = 0; i < powerUpEffectCount; ++i) {
    FlyToTarget* spark = MakeFlyer(flyingPowerUp, reel, row, true);
    if (!spark) return;
    spark->time = seconds.Draw(Random::Looks());
    spark->ignoreTimeScale = ignoreTimeScale;
    spark->flyDelay = flyDelay;
    spark->flyEaseType = easeType;
    Vec3 start = spark->Owner()->WorldPosition();
    Launch(*spark, CreateLightningPath(start, target, lightningPointsMin, lightningPointsMax),
           receiver);
  }
}

// Its bends are widest halfway.
std::vector<Vec3> WinBoxes::CreateLightningPath(Vec3 start, Vec3 end, int min, int max) {
  Random& random = Random::Looks();
  int count = random.Next(min, max + 1);
  float widest = 0.1f * (end - start).Length();
  std::vector<Vec3> bends;
  for (int i = 1; i <= count; ++i) {
    float t = static_cast<float>(i) / static_cast<float>(count + 1);
    Vec3 aside{random.Range(-1, 1), random.Range(-0.1f, 0.1f)};
    bends.push_back(Lerp(start, end, t) + aside * (widest * (1 - std::abs(2 * t - 1))));
  }
  return StartAndEndPath(start, end, std::move(bends));
}

std::vector<Vec3> WinBoxes::StartAndEndPath(Vec3 start, Vec3 end, std::vector<Vec3> path) {
  path.insert(path.begin(), start);
  path.push_back(end);
  return path;
}

// Not what they have won: a celebration may be about to count it.
void WinBoxes::UpdateFreeSpinsText() {
  FreeSpinSlots::UpdateFreeSpinsRemaining();
  if (!specialShowAmmount.empty()) FreeSpinSlots::ShowAdditionalSpins(specialShowAmmount);
}

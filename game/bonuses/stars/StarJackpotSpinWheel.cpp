#include "game/bonuses/stars/StarJackpotSpinWheel.h"

#include "core/Random.h"
#include "game/bonuses/levels/LevelRewardLooks.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/wheels/UIRadialGrid.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(StarJackpotWheelWedge, Component)
void StarJackpotWheelWedge::Describe(ClassTable<StarJackpotWheelWedge>& t) {
  using W = StarJackpotWheelWedge;
  t.Field("starSlice", &W::starSlice).Field("coinSlice", &W::coinSlice);
  t.Field("coinLabel", &W::coinLabel);
}

void StarJackpotWheelWedge::Setup(const PlayerLevelUpEconomy::WheelWedgeReward& wedge) {
  wedge.isStarReward ? SetStarWedge(wedge.starType) : SetCoinWedge(wedge.amount);
}

void StarJackpotWheelWedge::SetStarWedge(StarRewardType star) {
  starSlice->SetPicture(LevelRewardLooks::Slice(star));
  starSlice->SetActive(true);
  coinSlice->SetActive(false);
}

void StarJackpotWheelWedge::SetCoinWedge(const Decimal& amount) {
  coinLabel->SetText(LevelRewardLooks::Amount(amount));
  starSlice->SetActive(false);
  coinSlice->SetActive(true);
}

REGISTER_COMPONENT(StarJackpotSpinWheel, TurningWheel)
void StarJackpotSpinWheel::Describe(ClassTable<StarJackpotSpinWheel>& t) {
  using W = StarJackpotSpinWheel;
  t.Field("grid", &W::grid).Field("wedgeTemplate", &W::wedgeTemplate);
  t.Field("lightEffects", &W::lightEffects).Field("extraRotations", &W::extraRotations);
  t.Field("punchVibrato", &W::punchVibrato).Field("punchElasticity", &W::punchElasticity);
  t.Field("endDelay", &W::endDelay).Field("clockwiseRotation", &W::clockwiseRotation);
}

Object* StarJackpotSpinWheel::Disc() const { return grid->Owner(); }

void StarJackpotSpinWheel::Reset() {
  PlayerLevelUpController& stars = *PlayerLevelUpController::Instance();
  stars.UpdateWedgeData();  // what it shows now, it pays, though a boost may end meanwhile
  const auto& wedges = stars.LevelStarData().wedgeData;
  while (wheelWedges.size() < wedges.size()) {
    auto* wedge = Template::Make(wedgeTemplate, Disc())->Get<StarJackpotWheelWedge>();
    if (wheelWedges.size() % 2 == 1) wedge->coinSlice->SetPicture("levels/slice-coins-dark");
    wheelWedges.push_back(wedge);
  }
  grid->Reposition();
  for (std::size_t i = 0; i < wedges.size(); ++i) wheelWedges[i]->Setup(wedges[i]);
  Disc()->SetTurn(0);
  lightEffects->ChangeState(LightEffectsState::IDLE);
}

void StarJackpotSpinWheel::RestOn(int index) { Disc()->SetTurn(-GetAngle(index)); }

void StarJackpotSpinWheel::Spin(int targetIndex) {
  const int way = clockwiseRotation ? -1 : 1;
  lightEffects->ForceStopAllAnimations();
  TurnTo(Random::Looks().Range(-1, 1) - GetAngle(targetIndex), way * extraRotations, way);
}

void StarJackpotSpinWheel::OnWindupComplete() {
  lightEffects->ChangeState(LightEffectsState::ACTION);
}

Tween StarJackpotSpinWheel::Settle(float degrees) {
  return Tween::PunchTurn(Disc(), {0, 0, degrees}, stage3Duration, punchVibrato, punchElasticity);
}

Routine StarJackpotSpinWheel::Announce() {
  co_await Seconds(endDelay);
  lightEffects->ChangeState(LightEffectsState::IDLE);
  PlayerLevelUpController::Instance()->SetRewardReady();
}

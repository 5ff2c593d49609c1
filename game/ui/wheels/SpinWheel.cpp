/*
 * Builds the wedges of a prize wheel, turns the disc to a wedge the caller picked, and keeps the
 * lights and the win marker in time with it. Fill comes first: it makes the wedge objects and sets
 * their values, and Spin refuses an index that has no wedge. Spin hides the marker, aims it and
 * passes the wedge's angle to TurnTo; later steps switch the lights, show the marker and fire
 * onSpinComplete.
 */
#include "game/ui/wheels/SpinWheel.h"

#include "core/Random.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/wheels/UIRadialGrid.h"
#include "game/ui/wheels/WheelWedgeData.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(SpinWheel, TurningWheel)
void SpinWheel::Describe(ClassTable<SpinWheel>& t) {
  using W = SpinWheel;
  t.Field("count", &W::count).Field("grid", &W::grid);
  t.Field("wedge", &W::wedge, "template").Field("wedgeV2", &W::wedgeV2, "template");
  t.Field("rotations", &W::rotations).Field("reverseSpinDirection", &W::reverseSpinDirection);
  t.Field("spinStage3Type", &W::spinStage3Type).Field("onSpinComplete", &W::onSpinComplete);
  t.Field("winGroup", &W::winGroup).Field("highlightTween", &W::highlightTween);
  t.Field("lightEffects", &W::lightEffects).Call("PrepareWheel", &W::PrepareWheel);
}

SpinWheel::SpinWheel()
    : spinStage3Type({{0, 0}, {0.06f, 1}, {0.2f, -0.5f}, {0.36f, 0.22f}, {0.54f, -0.08f}, {1, 0}}) {
  spinStage1Type = Ease::QuadOut;
  startForce = -15;
  stage2Duration = 4;
  stopForce = stage3Duration = 3;
}

// --- the wedges

void SpinWheel::PopulateList() {
  // Version 1 uses wedge, versions 2, 3 and 5 use wedgeV2; another version leaves the wheel
  // without wedges.
  const bool isNewer = version_ == 2 || version_ == 3 || version_ == 5;
  const std::string wanted = version_ == 1 ? wedge : isNewer ? wedgeV2 : "";
  // The loop ends because DestroyNow takes each child off the disc at once, and wedgeObjs must be
  // cleared as it points to what is gone.
  if (wanted != usingWedge_) {
    while (!Disc()->Children().empty()) Disc()->Children().back()->DestroyNow();
    wedgeObjs.clear();
  }
  usingWedge_ = wanted;
  while (!wanted.empty() && std::ssize(wedgeObjs) < count) {
    Object* made = Template::Make(wanted, Disc());
    // Without the break, a template that cannot be made would keep this loop going forever.
    if (!made) break;
    wedgeObjs.push_back(made->Get<WheelWedgeData>());
  }
  // The wedges need their places before Fill reads the turn of each.
  grid->Reposition();
}

void SpinWheel::Fill(int version, const std::vector<BonusWedge>& wedges) {
  version_ = version;
  PopulateList();
  for (std::size_t i = 0; i < wedges.size() && i < wedgeObjs.size(); ++i) {
    WheelWedgeData& shown = *wedgeObjs[i];
    WedgeGrade& grade = *wedges[i].grade;
    const float turn = shown.Owner()->Turn().z;
    if (shown.SetWedge(wedges[i].value, grade, WheelWedgeData::AngleAtPointer(turn), turn,
                       "{0:#,##0}", version)) {
      // The grade is the keeper's own object, so the style stays there after this call.
      grade.textMaterial = shown.richLabel->CurrentStyle();
    }
  }
  RestOn(version == 1 ? Random::Looks().Next(-3, 4) : 0);
}

void SpinWheel::RestOn(int index) {
  const int all = static_cast<int>(wedgeObjs.size());
  // A negative index counts back from the first wedge: -3 of 8 gives (-3 + 8) % 8 = 5.
  if (all > 0 && !isSpinning()) Disc()->SetTurn(wedgeObjs[(index % all + all) % all]->angle);
}

// --- a spin

Object* SpinWheel::Disc() const { return grid->Owner(); }

bool SpinWheel::Spin(int indexResult) {
  if (isSpinning() || indexResult < 0 || indexResult >= std::ssize(wedgeObjs)) return false;
  const WheelWedgeData& target = *wedgeObjs[indexResult];
  if (winGroup) {
    winGroup->SetActive(false);
    winGroup->Children().at(0)->SetTurn(target.highlightAngle);
  }
  if (highlightTween) highlightTween->from = target.highlightColor;
  if (lightEffects) lightEffects->ForceStopAllAnimations();
  const int sign = reverseSpinDirection ? -1 : 1;
  TurnTo(target.angle, rotations * sign, sign);
  return true;
}

void SpinWheel::OnWindupComplete() {
  if (lightEffects) lightEffects->ChangeState(LightEffects::STATE::ACTION);
}

void SpinWheel::DetermineWin() {
  if (winGroup) winGroup->SetActive(true);
  onSpinComplete.Fire();
}

Tween SpinWheel::Settle(float degrees) {
  // The default curve ends at 0, so the disc swings about its stop and comes back to it: for 5
  // degrees it goes to 5, -2.5, 1.1, -0.4 and 0.
  return Tween::Turn(Disc(), degrees, stage3Duration).Relative().Ease(spinStage3Type);
}

void SpinWheel::OnSpinComplete() {
  if (lightEffects) lightEffects->ChangeState(LightEffects::STATE::IDLE);
}

void SpinWheel::OnLateFrame() {
  if (winGroup && winGroup->IsOn()) winGroup->SetTurn(Disc()->Turn());
}

// --- shown and hidden

void SpinWheel::OnEnabled() {
  if (winGroup) winGroup->SetActive(false);
  // Version 1 keeps the random rest that Fill gave it.
  if (version_ != 1) ResetWheelRotation();
  if (lightEffects && !isSpinning()) lightEffects->ChangeState(LightEffects::STATE::IDLE);
}

void SpinWheel::OnDisabled() {
  TurningWheel::OnDisabled();
  if (lightEffects) lightEffects->ForceStopAllAnimations();
}

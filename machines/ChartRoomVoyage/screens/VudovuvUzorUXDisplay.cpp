/*
 * Draws the track: one marker for each cell, the ship, and the symbols that fly from the reels to
 * a marker. CreateMarkers must run first, because the other calls find markers by cell number. At
 * the start of a spin MoveProgressPosition sends the ship off, and at its end AddBonus and
 * ActivateCurrBonus show what was placed and reached. Multiplier markers stay lit in
 * vudovuvUzorBonusesToDisable until OnShipReached finds the ship at the end of the side. Markers,
 * ship and flyers all take their places from GetPosition.
 */
#include "machines/ChartRoomVoyage/screens/VudovuvUzorUXDisplay.h"

#include <cmath>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// What lies on one cell of the track.
class VudovuvUzorBonus : public Component {
 public:
  static void Describe(ClassTable<VudovuvUzorBonus>& t) {
    using Self = VudovuvUzorBonus;
    t.Field("bonusGroup", &Self::bonusGroup).Field("chestBonus", &Self::chestBonus);
    t.Field("chestActivateBonus", &Self::chestActivateBonus);
    t.Field("freeSpinBonus", &Self::freeSpinBonus).Field("multiplierBonus", &Self::multiplierBonus);
    t.Field("multiplierBonusLabel", &Self::multiplierBonusLabel);
    t.Field("activationParticleEffect", &Self::activationParticleEffect);
  }

  void ResetBonus() {
    bonusGroup->SetActive(false);
    chestActivateBonus->SetActive(false);
  }

  void SetBonus(TrackBonus bonus, int multiplier) {
    // Also puts out the chest's activation that an earlier bonus may have left on this cell.
    ResetBonus();
    chestBonus->SetActive(bonus == TrackBonus::CHEST_BONUS);
    freeSpinBonus->SetActive(bonus == TrackBonus::FREESPIN_BONUS);
    multiplierBonus->SetActive(bonus == TrackBonus::MULT_BONUS);
    multiplierBonusLabel->SetText(Str(multiplier));
    bonusGroup->SetActive(bonus != TrackBonus::EMPTY);
    bonusGroup->SetScale(0);  // until its symbols have flown here
    Tween::Scale(bonusGroup, 1, 0.35f).Delay(DELAY_SCALE).Ease(Ease::BackOut);
  }

  bool ActivateBonus(bool disableBonusUI) {
    // Nothing lies here, and the caller learns it from the result.
    if (!bonusGroup->IsOn()) return false;
    activationParticleEffect->SetActive(true);
    activationParticleEffect->Play();
    // A chest or free spin symbol goes once it is used, while a multiplier stays to be seen.
    bonusGroup->SetActive(!disableBonusUI);
    chestActivateBonus->SetActive(chestBonus->IsOn());
    return true;
  }

 private:
  // Just short of the 0.5 + 0.85 = 1.35 s that a flyer needs, so the marker starts to grow as the
  // flyer lands.
  static constexpr float DELAY_SCALE = 1.33f;
  Ref<Object> bonusGroup, chestBonus, chestActivateBonus, freeSpinBonus, multiplierBonus;
  Ref<Label> multiplierBonusLabel;
  Ref<Particles> activationParticleEffect;
};
REGISTER_COMPONENT(VudovuvUzorBonus, Component)

// A symbol on its way from the reels to the track.
class VudovuvUzorAddBonus : public Component {
 public:
  static void Describe(ClassTable<VudovuvUzorAddBonus>& t) {
    using Self = VudovuvUzorAddBonus;
    t.Field("addBonusSprite", &Self::addBonusSprite);
    t.Field("flyingParticleEffect", &Self::flyingParticleEffect);
    t.Field("destinationReachedEffect", &Self::destinationReachedEffect);
  }

  void SetAddBonus(Vec3 startPos, Vec2 endPos, TrackBonus bonusType) {
    addBonusSprite->SetPicture(
        MachineLook::Picture(VudovuvUzorSlotMachine::SymbolOf(bonusType).ToText()));
    addBonusSprite->Owner()->SetScale(MachineLook::Current().symbolScale);
    // The flyer must stand at its symbol before the routine starts, since the flight sets out from
    // there. This position is in the world; endPos is measured like those of the markers.
    Owner()->SetWorldPosition(startPos);
    Start(MoveToPosition(endPos));
  }

 private:
  static constexpr float kLift = 0.5f, BONUS_MOVE_DURATION = 0.85f, BONUS_DISSIPATE_DURATION = 1;

  Routine MoveToPosition(Vec2 endPos) {
    // Not awaited: it shrinks the symbol through the lift and the flight, and ends together with
    // the move.
    Tween::Scale(addBonusSprite->Owner(), 0.35f, kLift + BONUS_MOVE_DURATION).Ease(Ease::BackIn);
    co_await Finished(
        Tween::Move(Owner(), endPos, BONUS_MOVE_DURATION).Delay(kLift).Ease(Ease::SineInOut));
    // Only the symbol vanishes here. The object lives one second longer, so that the effect of its
    // landing can play.
    addBonusSprite->SetAlpha(0);
    flyingParticleEffect->Stop();
    destinationReachedEffect->Play();
    Owner()->Destroy(BONUS_DISSIPATE_DURATION);
  }

  Ref<Sprite> addBonusSprite;
  Ref<Particles> flyingParticleEffect, destinationReachedEffect;
};
REGISTER_COMPONENT(VudovuvUzorAddBonus, Component)

REGISTER_COMPONENT(ReelFXTypeVudovuvUzor, ReelFXType)
void ReelFXTypeVudovuvUzor::Describe(ClassTable<ReelFXTypeVudovuvUzor>& t) {
  t.Field("vudovuvUzorUXDisplay", &ReelFXTypeVudovuvUzor::vudovuvUzorUXDisplay);
}

REGISTER_COMPONENT(VudovuvUzorUXDisplay, Component)
void VudovuvUzorUXDisplay::Describe(ClassTable<VudovuvUzorUXDisplay>& t) {
  using Self = VudovuvUzorUXDisplay;
  t.Field("trackSize", &Self::trackSize).Field("markerTemplate", &Self::markerTemplate);
  t.Field("addBonusTemplate", &Self::addBonusTemplate);
  t.Field("vudovuvUzorProgress", &Self::vudovuvUzorProgress);
  t.Field("vudovuvUzorProgressSprite", &Self::vudovuvUzorProgressSprite);
  t.Field("multiplierEffect", &Self::multiplierEffect);
  t.Field("multiplierEffectText", &Self::multiplierEffectText);
  t.Field("multiplierHighlight", &Self::multiplierHighlight);
}

Object* VudovuvUzorUXDisplay::MakePart(const std::string& name) {
  // Made under the display itself, so that what GetPosition returns fits markers and flyers alike.
  Object* part = Template::Make(name, Owner());
  part->SetLayer(Owner()->Layer(), true);
  return part;
}

void VudovuvUzorUXDisplay::CreateMarkers() {
  for (int cell = 0; cell < VudovuvUzorSlotMachine::kCells; ++cell) {
    Object* marker = MakePart(markerTemplate);
    marker->SetPosition(GetPosition(cell));
    // Added in the order of the cells, so that the index is the cell; a second call would append a
    // second set.
    vudovuvUzorBonuses.push_back(marker->Get<VudovuvUzorBonus>());
  }
}

// Clockwise from the top left. The second half is the first, turned about the middle.
Vec2 VudovuvUzorUXDisplay::GetPosition(int cell) const {
  // Half the ring is 15 + 9 = 24 cells. Cell 14 has 15 steps, so across is 1 and down 0: the top
  // right corner. Cell 38 has the same steps, but the sign turns it to the bottom left. The step
  // counts must agree with kCorners.
  constexpr int kHalf = HORIZONTAL_STEPS + VERTICAL_STEPS;
  const int steps = cell % kHalf + 1;
  const float across = static_cast<float>(std::min(steps, HORIZONTAL_STEPS)) / HORIZONTAL_STEPS;
  const float down = static_cast<float>(std::max(steps - HORIZONTAL_STEPS, 0)) / VERTICAL_STEPS;
  const Vec2 place{trackSize.x * (across - 0.5f), trackSize.y * (0.5f - down)};
  return place * (cell < kHalf ? 1.f : -1.f);
}

void VudovuvUzorUXDisplay::UpdateSpriteDirection(int cell) {
  constexpr auto& kCorners = VudovuvUzorSlotMachine::kCorners;
  const int corner = VudovuvUzorSlotMachine::CornerAhead(cell);
  // The side is known by the corner that ends it: down the right side the turn is 270, up the left
  // side 90. Along the bottom the ship is mirrored instead. A corner still belongs to the side it
  // ends, so the ship turns one cell later.
  vudovuvUzorProgress->SetTurn(corner == kCorners[1] ? 270.f : corner == kCorners[3] ? 90.f : 0.f);
  vudovuvUzorProgressSprite->SetScale(Vec3(corner == kCorners[2] ? -1.f : 1.f, 1, 1));
}

void VudovuvUzorUXDisplay::SetProgressPosition(int cell) {
  shipCurrentPos = cell;
  UpdateSpriteDirection(cell);
  vudovuvUzorProgress->SetPosition(GetPosition(cell));
}

void VudovuvUzorUXDisplay::MoveProgressPosition(int newPos) {
  // Ends an earlier voyage before shipCurrentPos changes, because OnShipReached reads it to tell
  // where that voyage led.
  sailing_.Complete();
  shipCurrentPos = newPos;
  UpdateSpriteDirection(newPos);
  sailing_ = Tween::Move(vudovuvUzorProgress, GetPosition(newPos), 0.8f)
                 .Ease(Ease::SineInOut)
                 .OnComplete(this, [this] { OnShipReached(); });
}

void VudovuvUzorUXDisplay::OnShipReached() {
  // Between corners the highlight and the lit multipliers stay. Cell 0, the first of a new side,
  // clears them as well.
  if (shipCurrentPos != 0 && shipCurrentPos != VudovuvUzorSlotMachine::CornerAhead(shipCurrentPos))
    return;
  multiplierHighlight->SetActive(false);
  for (int cell : vudovuvUzorBonusesToDisable) vudovuvUzorBonuses[cell]->ResetBonus();
  vudovuvUzorBonusesToDisable.clear();
}

void VudovuvUzorUXDisplay::AddBonus(int cell, const VudovuvUzorSlotMachine::Bonus& bonus) {
  // A cell that gets a new bonus must leave the list, or the next corner would wipe that bonus
  // away.
  std::erase(vudovuvUzorBonusesToDisable, cell);
  vudovuvUzorBonuses[cell]->SetBonus(bonus.kind, bonus.value);
}

void VudovuvUzorUXDisplay::ShowAddBonusesAnim(Vec3 startPos, int cell, TrackBonus bonusType) {
  auto* flyer = MakePart(addBonusTemplate)->Get<VudovuvUzorAddBonus>();
  flyer->SetAddBonus(startPos, GetPosition(cell), bonusType);
}

void VudovuvUzorUXDisplay::ActivateCurrBonus(TrackBonus bonusType, int multiplier) {
  // Arrival has to be dealt with before the activation, as it may clear the very list and
  // highlight that are filled below.
  sailing_.Complete();  // the reels may have been stopped early
  const bool multiplies = bonusType == TrackBonus::MULT_BONUS;
  // ActivateBonus stands first so that it runs for every kind; only a multiplier that was lit goes
  // on from here.
  if (!vudovuvUzorBonuses[shipCurrentPos]->ActivateBonus(!multiplies) || !multiplies) return;
  multiplierEffectText->SetText(Format(Localization::Get("all_wins_multiplier"), {multiplier}));
  // Switched off and on again so that the effect starts afresh when it is still showing.
  multiplierEffect->SetActive(false);
  multiplierEffect->SetActive(true);
  vudovuvUzorBonusesToDisable.push_back(shipCurrentPos);
  ShowHighlightBonusEffect(shipCurrentPos);
}

void VudovuvUzorUXDisplay::DeactivateCurrBonus() {
  vudovuvUzorBonuses[shipCurrentPos]->ResetBonus();
}

void VudovuvUzorUXDisplay::ShowHighlightBonusEffect(int startPos) {
  Object* bar = multiplierHighlight->Owner();
  // A second multiplier on the same side needs no new bar: the first already reaches to the same
  // corner.
  if (bar->IsOn()) return;
  constexpr float kWidth = 84;
  const Vec2 from = GetPosition(startPos);
  const Vec2 to = GetPosition(VudovuvUzorSlotMachine::CornerAhead(startPos));
  bar->SetPosition((from + to) / 2);
  // Along a side one of the differences is zero, which leaves a bar 84 thick. From cell 5 to
  // corner 14 it covers 9 of 15 steps, so it is 0.6 of the track's width plus 84 long.
  multiplierHighlight->size = {std::abs(to.x - from.x) + kWidth, std::abs(to.y - from.y) + kWidth};
  bar->SetActive(true);
}

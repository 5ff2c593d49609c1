#include "game/reels/growing/ExpandingHandlers.h"

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/symbolfx/SharedScene.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(ReelFXTypeExpandingSymbol, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeExpandingColumn, ReelFXType)
REGISTER_COMPONENT(ReelFXTypeExpandingRow, ReelFXType)
REGISTER_COMPONENT(ExpandingWildHandler, Component)
REGISTER_COMPONENT(MovingExpandingWildHandler, ExpandingWildHandler)
REGISTER_COMPONENT(ExpandingColumnHandler, Component)
REGISTER_COMPONENT(ExpandingRowHandler, Component)

void ReelFXTypeExpandingSymbol::Describe(ClassTable<ReelFXTypeExpandingSymbol>& t) {
  t.Field("fullSymbolGrowEffect", &ReelFXTypeExpandingSymbol::fullSymbolGrowEffect);
}
void ReelFXTypeExpandingColumn::Describe(ClassTable<ReelFXTypeExpandingColumn>& t) {
  t.Field("fullColumnGrowEffect", &ReelFXTypeExpandingColumn::fullColumnGrowEffect);
}
void ReelFXTypeExpandingRow::Describe(ClassTable<ReelFXTypeExpandingRow>& t) {
  t.Field("fullRowGrowEffect", &ReelFXTypeExpandingRow::fullRowGrowEffect);
}

namespace {

ReelFXRoot& Effects() { return *ReelsManager::Instance()->reelFX(); }

// That part of every reel's effect. The root names a missing one in the log.
template <class Effect, class Grow>
std::vector<Ref<Grow>> OfEveryReel(Ref<Grow> Effect::* part) {
  std::vector<Ref<Grow>> all(PlayedMachine().numberOfReels);
  for (int reel = 0; reel < std::ssize(all); ++reel) {
    if (Effect* effect = Effects().GetReelFX<Effect>(reel)) all[reel] = effect->*part;
  }
  return all;
}

template <class Grow>
Grow* OfReel(const std::vector<Ref<Grow>>& all, int reel) {
  return reel >= 0 && reel < std::ssize(all) ? all[reel].Get() : nullptr;
}

void PlayGrowingSound() {
  SlotsSoundManager::PlaySound(SlotsSoundManager::reels().expandingWild, "UI");
}

}  // namespace

// --- wilds

void ExpandingWildHandler::OnStart() {
  growEffect = OfEveryReel(&ReelFXTypeExpandingSymbol::fullSymbolGrowEffect);
  for (FullSymbolGrowEffect* grow : growEffect) {
    if (grow) grow->DetectAvailableSprite();
  }
}

void ExpandingWildHandler::ExpandSymbol(int reel, int pos) {
  FullSymbolGrowEffect* grow = OfReel(growEffect, reel);
  if (!grow) return;
  grow->desiredIndex = pos;
  Effects().Play<ReelFXTypeExpandingSymbol>(reel);
  PlaySound();
}

void ExpandingWildHandler::PlaySound() const { PlayGrowingSound(); }

void ExpandingWildHandler::Hide(int reel) { Effects().Stop<ReelFXTypeExpandingSymbol>(reel); }
void ExpandingWildHandler::HideAll() { Effects().StopAll<ReelFXTypeExpandingSymbol>(); }

bool ExpandingWildHandler::IsShowing(int reel) const {
  FullSymbolGrowEffect* grow = OfReel(growEffect, reel);
  return grow && grow->IsActive();
}

void ExpandingWildHandler::HideEnergyBG(int reel) {
  if (FullSymbolGrowEffect* grow = OfReel(growEffect, reel)) grow->SetActiveEnergyBG(false);
}

void ExpandingWildHandler::HideAllEnergyBG() {
  for (int reel = 0; reel < std::ssize(growEffect); ++reel) HideEnergyBG(reel);
}

void MovingExpandingWildHandler::MoveExpandingSymbol(int showUpreel, int reel) {
  if (FullSymbolGrowEffect* grow = OfReel(growEffect, showUpreel)) grow->MoveToReel(reel);
}

void MovingExpandingWildHandler::ResetPosition() {
  for (FullSymbolGrowEffect* grow : growEffect) {
    if (grow) grow->ResetPosition();
  }
}

void MovingExpandingWildHandler::PlaySound() const {
  SlotsSoundManager::PlaySound(SlotsSoundManager::reels().movingExpandingWild, "UI");
}

// --- columns

void ExpandingColumnHandler::OnStart() {
  columnGrowEffect = OfEveryReel(&ReelFXTypeExpandingColumn::fullColumnGrowEffect);
  for (const std::string& path : MachineLook::Current().machineSpecificFX) {
    Object* made = path.empty() ? nullptr : Template::Make(path);
    auto* scene = made ? made->GetBelow<SharedScene>() : nullptr;
    for (FullColumnGrowEffect* grow : columnGrowEffect) {
      if (scene && grow) grow->EnableRenderTexture(scene);
    }
  }
}

void ExpandingColumnHandler::Show(int reel, bool doFlip) {
  FullColumnGrowEffect* grow = OfReel(columnGrowEffect, reel);
  if (!grow) return;
  grow->SetUp(doFlip);
  Effects().Play<ReelFXTypeExpandingColumn>(reel);
  PlayGrowingSound();
}

void ExpandingColumnHandler::Hide(int reel) { Effects().Stop<ReelFXTypeExpandingColumn>(reel); }
void ExpandingColumnHandler::HideAll() { Effects().StopAll<ReelFXTypeExpandingColumn>(); }

bool ExpandingColumnHandler::IsShowing(int reel) const {
  return OfReel(columnGrowEffect, reel) &&
         Effects().GetReelFX<ReelFXTypeExpandingColumn>(reel)->Owner()->IsOn();
}

// --- rows

void ExpandingRowHandler::OnStart() {
  rowGrowEffects = OfEveryReel(&ReelFXTypeExpandingRow::fullRowGrowEffect);
}

void ExpandingRowHandler::ExpandBadSymbol(int column, std::span<const int> badSymbolReels) {
  FullRowGrowEffect* grow = OfReel(rowGrowEffects, column);
  for (int row = 0; grow && row < std::ssize(badSymbolReels); ++row) {
    if (badSymbolReels[row] != column) continue;
    Effects().Play<ReelFXTypeExpandingRow>(column);  // first: it moves to its reel
    grow->PrepBadEffects(column, row);
    grow->SetBadActive(row, true);
    WinBoxes::Instance()->HideAllOnRow(row, true);
  }
}

void ExpandingRowHandler::ExpandDashSymbol(std::span<const int> badSymbolReels) {
  FullRowGrowEffect* grow = OfReel(rowGrowEffects, 0);
  for (int row = 0; grow && row < std::ssize(badSymbolReels); ++row) {
    if (badSymbolReels[row] != -1) continue;
    Effects().Play<ReelFXTypeExpandingRow>(0);
    grow->PrepDashEffects(row);
    grow->SetDashActive(row, true);
  }
}

void ExpandingRowHandler::HideAll() {
  Effects().StopAll<ReelFXTypeExpandingRow>();
  for (FullRowGrowEffect* grow : rowGrowEffects) {
    if (grow) grow->SetAllActive(false);
  }
}

#include "machines/PenguinThaw/screens/MeltyReelEffects.h"

#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelMeasures.h"
#include "game/reels/layout/ReelAnchors.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/PenguinThaw/ReverAvuveSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(MeltedReelObjectPair, Component)
REGISTER_COMPONENT(ReverAvuvEymbolEffects, Component)
REGISTER_COMPONENT(ReverAvuvEymbolColumn, Component)
REGISTER_COMPONENT(ReelFXTypeMeltySymbols, ReelFXType)
REGISTER_COMPONENT(MeltyReelEffectHandler, Component)

void MeltedReelObjectPair::Describe(ClassTable<MeltedReelObjectPair>& t) {
  using Self = MeltedReelObjectPair;
  t.Field("particleEffect", &Self::particleEffect).Field("spriteObject", &Self::spriteObject);
  t.Field("effectSpriteName", &Self::effectSpriteName);
  t.Field("transparentObject", &Self::transparentObject);
}

void ReverAvuvEymbolEffects::Describe(ClassTable<ReverAvuvEymbolEffects>& t) {
  using Self = ReverAvuvEymbolEffects;
  t.Field("symbolAnchor", &Self::symbolAnchor).Field("effectStages", &Self::effectStages);
  t.Field("hasBlockTransparency", &Self::hasBlockTransparency);
}

void ReverAvuvEymbolColumn::Describe(ClassTable<ReverAvuvEymbolColumn>& t) {
  t.Call(kFullScreenToggle, &ReverAvuvEymbolColumn::OnFullScreenToggle);
}

void ReelFXTypeMeltySymbols::Describe(ClassTable<ReelFXTypeMeltySymbols>& t) {
  t.Field("meltySymbolColumns", &ReelFXTypeMeltySymbols::meltySymbolColumns);
}

void MeltyReelEffectHandler::Describe(ClassTable<MeltyReelEffectHandler>& t) {
  t.Call(kReelsInitialized, &MeltyReelEffectHandler::OnReelsInitialized);
}

namespace {

using IceStage = ReverAvuvEymbolEffects::EffectStage;
constexpr int kIceRows = 3;

const ReverAvuveSlotMachine* MeltyMachine() {
  return dynamic_cast<const ReverAvuveSlotMachine*>(&PlayedMachine());
}

CellSet CellsBut(const CellSet& others) {
  CellSet cells;
  for (int reel = 0; reel < kMaxReels; ++reel) cells.AddReel(reel, kIceRows);
  return cells -= others;
}

}  // namespace

// --- a stage

void MeltedReelObjectPair::SetSprite() {
  if (!spriteObject) return;
  containsSprite = ReelMeasures::HasOwnPicture(effectSpriteName);
  if (containsSprite)
    spriteObject->SetPicture(MachineLook::Picture(effectSpriteName));
  else
    spriteObject->SetActive(false);
}

void MeltedReelObjectPair::PlayEffect(bool isFullBlock) {
  if (particleEffect) particleEffect->Play();
  if (spriteObject) spriteObject->SetActive(containsSprite);
  if (transparentObject) transparentObject->SetActive(isFullBlock);
}

void MeltedReelObjectPair::EndEffect() {
  if (particleEffect) particleEffect->Stop();
  if (spriteObject) spriteObject->SetActive(false);
  if (transparentObject) transparentObject->SetActive(false);
}

// --- a cell

void ReverAvuvEymbolEffects::SetStage(EffectStage stage) {
  if (std::exchange(currentStage, stage) == stage) return;
  for (int i = 0; i < std::ssize(effectStages); ++i) {
    if (i == static_cast<int>(stage))
      effectStages[i]->PlayEffect(hasBlockTransparency);
    else
      effectStages[i]->EndEffect();
  }
}

void ReverAvuvEymbolEffects::RePlayCurrentEffect() {
  if (currentStage == EffectStage::NONE) return;
  effectStages.at(static_cast<int>(currentStage))->PlayEffect(false);
}

void ReverAvuvEymbolEffects::PrepAnchor(int column, int row) {
  symbolAnchor->reel = column;
  symbolAnchor->pointIndex = row + 1;
  symbolAnchor->AnchorDown();
}

void ReverAvuvEymbolEffects::DisableAnchor() { symbolAnchor->SetEnabled(false); }

void ReverAvuvEymbolEffects::SetSpritesInAtlas() {
  for (MeltedReelObjectPair* stage : effectStages) stage->SetSprite();
}

void ReverAvuvEymbolEffects::SetEmission(bool canEmit) {
  for (Particles* particles : Owner()->GetAllBelow<Particles>(Inactive::Include)) {
    particles->emits = canEmit;
  }
}

// --- a reel

void ReverAvuvEymbolColumn::OnCreated() {
  NotificationCenter::AddObserver(this, kFullScreenToggle);
}

void ReverAvuvEymbolColumn::CreateAndSetColumnAnchors(int reel) {
  for (int row = 0; row < kIceRows; ++row) {
    Object* made = Template::Make("machines/PenguinThaw/Ice", Owner());
    if (!made) return;
    ReverAvuvEymbolEffects* cell = symbolInColumn.emplace_back(made->Get<ReverAvuvEymbolEffects>());
    cell->PrepAnchor(reel, row);
    cell->SetSpritesInAtlas();
  }
}

void ReverAvuvEymbolColumn::OnFullScreenToggle(const Notification& notice) {
  const bool isCovered = notice.Get(kFullScreenToggle);
  for (ReverAvuvEymbolEffects* cell : symbolInColumn) cell->SetEmission(!isCovered);
}

// --- all of them

void MeltyReelEffectHandler::OnCreated() {
  NotificationCenter::AddObserver(this, kReelsInitialized);
}

void MeltyReelEffectHandler::OnReelsInitialized() {
  if (!meltySymbolColumns.empty()) return;
  meltySymbolColumns.resize(PlayedMachine().numberOfReels);
  for (int reel = 0; reel < std::ssize(meltySymbolColumns); ++reel) {
    auto* effect = ReelsManager::Instance()->reelFX()->GetReelFX<ReelFXTypeMeltySymbols>(reel);
    if (!effect) {
      Log::Error("Unable to get ReelFX ReelFXTypeMeltySymbol");
      continue;
    }
    effect->SetActive(true);
    meltySymbolColumns[reel] = effect->meltySymbolColumns;
    meltySymbolColumns[reel]->CreateAndSetColumnAnchors(reel);
  }
  SetFrozenSymbols();
}

void MeltyReelEffectHandler::SetStage(const CellSet& cells, IceStage stage) {
  for (int reel = 0; reel < std::ssize(meltySymbolColumns); ++reel) {
    const ReverAvuvEymbolColumn* column = meltySymbolColumns[reel];
    for (int row = 0; column && row < std::ssize(column->symbolInColumn); ++row) {
      if (cells.Has(reel, row)) column->symbolInColumn[row]->SetStage(stage);
    }
  }
}

void MeltyReelEffectHandler::SetFrozenSymbols() {
  const ReverAvuveSlotMachine* machine = MeltyMachine();
  if (!machine) return;
  SetStage(machine->frozenSymbols, IceStage::BLOCKED);
  SetStage(CellsBut(machine->frozenSymbols), IceStage::DEATH);
}

void MeltyReelEffectHandler::SetMeltedSymbols() {
  if (MeltyMachine()) SetStage(MeltyMachine()->meltedSymbols, IceStage::MELTED);
}

void MeltyReelEffectHandler::ForceFreeAllSymbols() {
  if (MeltyMachine()) SetStage(CellsBut({}), IceStage::DEATH);
}

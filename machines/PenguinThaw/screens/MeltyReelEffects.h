#pragma once
// The ice over Penguin Thaw's cells: a handler, an effect on each reel, and in it one for each row.
#include <string>
#include <vector>

#include "game/engine/machine/Grid.h"
#include "game/reels/effects/ReelFXType.h"

class AnchorToSymbolPosition2D;
class Particles;
class Sprite;
struct Notification;

// What a cell shows in one of its stages. Any part may be missing.
class MeltedReelObjectPair : public Component {
 public:
  static void Describe(ClassTable<MeltedReelObjectPair>& t);
  Ref<Particles> particleEffect;
  Ref<Sprite> spriteObject;
  std::string effectSpriteName = "fx1";  // in the machine's art
  Ref<Object> transparentObject;

  void SetSprite();
  void PlayEffect(bool isFullBlock);
  void EndEffect();

 private:
  bool containsSprite = false;
};

class ReverAvuvEymbolEffects : public Component {
 public:
  static void Describe(ClassTable<ReverAvuvEymbolEffects>& t);
  enum class EffectStage { NONE = -1, DEATH, MELTED, BLOCKED };  // DEATH: nothing is left of it

  Ref<AnchorToSymbolPosition2D> symbolAnchor;
  std::vector<Ref<MeltedReelObjectPair>> effectStages;
  bool hasBlockTransparency = false;

  EffectStage CurrentStage() const { return currentStage; }
  void SetStage(EffectStage stage);
  void RePlayCurrentEffect();
  void PrepAnchor(int column, int row);
  void DisableAnchor();
  void SetSpritesInAtlas();
  void SetEmission(bool canEmit);

 private:
  EffectStage currentStage = EffectStage::NONE;
};

class ReverAvuvEymbolColumn : public Component {
 public:
  static void Describe(ClassTable<ReverAvuvEymbolColumn>& t);
  std::vector<Ref<ReverAvuvEymbolEffects>> symbolInColumn;

  void CreateAndSetColumnAnchors(int reel);
  void OnCreated() override;

 private:
  void OnFullScreenToggle(const Notification& notice);
};

class ReelFXTypeMeltySymbols : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeMeltySymbols>& t);
  Ref<ReverAvuvEymbolColumn> meltySymbolColumns;
};

class MeltyReelEffectHandler : public Component {
 public:
  static void Describe(ClassTable<MeltyReelEffectHandler>& t);
  static constexpr const char* kEffect = "MeltySymbolEffects (ReelFX)";
  std::vector<Ref<ReverAvuvEymbolColumn>> meltySymbolColumns;

  void SetFrozenSymbols();  // as the machine has them; all others are free
  void SetMeltedSymbols();  // those of this spin
  void ForceFreeAllSymbols();

  void OnCreated() override;

 private:
  void OnReelsInitialized();
  void SetStage(const CellSet& cells, ReverAvuvEymbolEffects::EffectStage stage);
};

#pragma once
// What a machine's reel handler calls when its symbols grow (GrowEffects.h). It gets them from the
// ReelsEffectsManager:
//
//   wilds_->ExpandSymbol(reel, row);   when the reels stand
//   wilds_->HideAll();                 when they spin again
//
// Reels and rows count from 0. A reel without its effect is passed over.
#include <span>
#include <vector>

#include "game/reels/effects/ReelFXType.h"
#include "game/reels/growing/GrowEffects.h"

class ReelFXTypeExpandingSymbol : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeExpandingSymbol>& t);
  Ref<FullSymbolGrowEffect> fullSymbolGrowEffect;
};

class ReelFXTypeExpandingColumn : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeExpandingColumn>& t);
  Ref<FullColumnGrowEffect> fullColumnGrowEffect;
};

class ReelFXTypeExpandingRow : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeExpandingRow>& t);
  Ref<FullRowGrowEffect> fullRowGrowEffect;
};

class ExpandingWildHandler : public Component {
 public:
  static constexpr const char* kEffect = "ExpandingSymbolEffect (ReelFX)";
  void ExpandSymbol(int reel, int pos);  // from that row
  void Hide(int reel);
  void HideAll();
  bool IsShowing(int reel) const;
  void HideEnergyBG(int reel);
  void HideAllEnergyBG();

  void OnStart() override;

 protected:
  virtual void PlaySound() const;
  std::vector<Ref<FullSymbolGrowEffect>> growEffect;
};

// Its wilds also glide to other reels, and stay there, even when hidden, until they are put back.
// Each goes by the reel on which it grew.
class MovingExpandingWildHandler : public ExpandingWildHandler {
 public:
  void MoveExpandingSymbol(int showUpreel, int reel);
  void ResetPosition();

 private:
  void PlaySound() const override;
};

// A machine may bring its tall wild as a moving picture: a SharedScene among the templates of its
// `machineSpecificFX`.
class ExpandingColumnHandler : public Component {
 public:
  static constexpr const char* kEffect = "ExpandingColumnEffect (ReelFX)";
  void Show(int reel, bool doFlip);
  void Hide(int reel);
  void HideAll();
  bool IsShowing(int reel) const;

  void OnStart() override;

 private:
  std::vector<Ref<FullColumnGrowEffect>> columnGrowEffect;
};

// `badSymbolReels` is the machine's: for each row the reel with the symbol that spoils it, or -1.
class ExpandingRowHandler : public Component {
 public:
  static constexpr const char* kEffect = "ExpandingRowEffect (ReelFX)";
  void ExpandBadSymbol(int column, std::span<const int> badSymbolReels);  // as that reel stops
  void ExpandDashSymbol(std::span<const int> badSymbolReels);             // when all have
  void HideAll();

  void OnStart() override;

 private:
  std::vector<Ref<FullRowGrowEffect>> rowGrowEffects;
};

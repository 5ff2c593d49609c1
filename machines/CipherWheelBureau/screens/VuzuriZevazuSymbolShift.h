#pragma once
// Cipher Wheel Bureau. When respins begin, the first and the last reel slide until they show
// nothing but top symbols.
#include <vector>

#include "game/reels/effects/ReelFXType.h"

class Sprite;

// A column that slides in place of its reel: the reel's symbols between two stacks of top symbols.
class ReelFXTypeVuzuriZevazuSymbolShift : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeVuzuriZevazuSymbolShift>& t);

  Ref<Object> glowEffects, symbolParent;

  void Setup(int reel, int symbolsPerRow, int shiftSymbolsCount, bool downwards);
  void Play() override;
  void OnDisabled() override;

 private:
  Routine ShiftReel();

  std::vector<Ref<Sprite>> symbols;
  Ref<Reel> reel_;
  float target_ = 0, slideSeconds_ = 0;
};

class VuzuriZevazuSymbolShiftHandler : public Component {
 public:
  static constexpr const char* kEffect = "VuzuriZevazuSymbolShiftEffect (ReelFX)";
  void Show();
};

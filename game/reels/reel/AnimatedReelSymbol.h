#pragma once
// Turns one symbol into another before the player's eyes: the cell folds flat, changes, and springs
// open. One lies on every cell of a strip, and on the symbols that win boxes lay over them.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

class ReelSymbol;

NAMED_ENUM(AnimatedSwapStyle, AnimatedFlipX = 0, AnimatedFlipY = 1)

class AnimatedReelSymbol : public Component {
 public:
  static void Describe(ClassTable<AnimatedReelSymbol>& t);
  void OnCreated() override;

  void SetupReelPos(int posX, int posY, bool topSymbol);
  // At once after a slam stop, unless it must be seen (`skipAnimate` false only then).
  void Play(const std::string& newSymbol, AnimatedSwapStyle animatedStyle, bool skipAnimate);
  virtual void PlayExplosion(const std::string& toSymbol);
  virtual void PlayOpenDoor(const std::string& toSymbol);

  // The cell of the strip that lies below a win box's symbol.
  AnimatedReelSymbol* BackReelSymbol();

 protected:
  void Show(const std::string& symbol);
  Ref<ReelSymbol> symbol_;
  int reelPosX = 0, reelPosY = 0;
  bool isTopSymbol = false;

 private:
  Object* MakeEffect(Ref<Object>& effect, const std::string& path);  // on first use; none without
  void TurnOver(const std::string& symbol);
  void Swapped();
  Routine Explode(std::string toSymbol);
  Routine OpenDoor(std::string toSymbol);

  Ref<Object> explosion_, door_;
  Vec3 originalScale_;
  Ref<AnimatedReelSymbol> backReelSymbol_;
};

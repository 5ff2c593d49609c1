#pragma once
// The light around the reels of Rising Tide: a glow, a shine that tells the height of a free spin,
// and what is left behind as the reels rise. Beside risen reels a sign tells their lines.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class Particles;
class Sprite;

class VaveVirizBorder : public Component {
 public:
  static void Describe(ClassTable<VaveVirizBorder>& t);

  Ref<Sprite> outglow, border_shine, borderStayEffect;  // sized by their scale
  Ref<Particles> spreadPs;
  Ref<Object> sign;
  Ref<Label> lines;
  Colour outglowColor, outglowFreeSpinColor;
  std::vector<Colour> border_shine_colors;  // from the tallest down

  void Fit(Vec2 window);  // at each step of a change
  void DoChangeReelHeight(int height, bool rises, float seconds);
  void ShowLines(int count);
  void HideLines();

  void OnCreated() override;
  void OnCloseFreeSpinResults();

 private:
  Vec2 window_;
};

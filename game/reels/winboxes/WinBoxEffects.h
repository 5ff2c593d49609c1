#pragma once
// What a look (WinBoxFXDefinition.h) puts into every win box: comets on its frame, flames, frost.
// It shows with the frame, and begins anew whenever that takes another colour.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Widget;
class WinBoxHighlighter;

class WinBoxAnimatedEffect : public Component {
 public:
  static void Describe(ClassTable<WinBoxAnimatedEffect>& t);

  bool colorize = false;          // the widget on its object takes the box's colour,
  bool brightenColor = true;      // paler and brighter,
  bool adjustBrightness = false;  // or as a grey
  float brightnessMult = 1;
  bool playStaggered = false;  // its clip starts later from reel to reel
  // Drawn for a cell of 200 by 200, and made as much larger as the machine's are.
  std::vector<Ref<Widget>> fitted;

  void SetReel(WinBoxHighlighter* box, Vec2 cell);
  void SetColor(Colour colour);
  void Play();
  Colour GetColor() const;
  std::string GetSymbol() const;

 private:
  Ref<WinBoxHighlighter> winBoxHighlighter;
};

// A part of that which follows its box.
class WinBoxAnimatedEffectChild : public Component {
 public:
  virtual void OnReset(const WinBoxAnimatedEffect& parent) = 0;
};

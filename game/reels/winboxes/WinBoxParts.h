#pragma once
// What a win box may be given, besides its symbol and its frame.
#include <string>

#include "runtime/scene/Component.h"

class WinBoxHighlighter;

// On the template that a machine names for its locks. It shows while the box is locked.
class BoxLockEffect : public Component {
 public:
  // Once. The box knows its cell and its top symbol, and that its sprite and background.
  virtual void Init(WinBoxHighlighter& box) = 0;
};

// Anywhere below the box: it stands in for the top symbol where that has an animation.
class BoxSymbolFX : public Component {
 public:
  virtual bool HasSymbolFX(const std::string& symbol) const = 0;
  virtual void SetSymbol(const std::string& symbol) = 0;
};

#pragma once
// What a machine draws behind its symbols. Made and told as a SymbolDecoration is.
#include <string>

#include "runtime/scene/Component.h"

class ReelSymbol;

class SymbolBackground : public Component {
 public:
  void Init(ReelSymbol* symbol) {
    reelSymbol = symbol;
    Init();
  }

  virtual void Init() {}
  virtual void SetBackground(const std::string& spriteName, int depth) = 0;
  virtual void SetColor(const Colour& /*colour*/) {}
  virtual void SetAlpha(float /*alpha*/) {}
  virtual void OnReelColunmStop() {}
  // The name of the picture that spins along behind this symbol; none unless it is told.
  virtual std::string SpinningTile(const std::string& /*spriteName*/) const { return ""; }

 protected:
  Ref<ReelSymbol> reelSymbol;
};

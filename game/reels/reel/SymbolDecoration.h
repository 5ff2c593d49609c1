#pragma once
// What a machine draws over its symbols: values, stickers, frames. Made from the template that the
// machine's look names, one for each symbol, and told of every symbol that shows there.
#include <string>
#include <vector>

#include "runtime/scene/Component.h"

class MachineFront;
class ReelSymbol;
class Sprite;

class SymbolDecoration : public Component {
 public:
  void Init(ReelSymbol* symbol);
  MachineFront* machine() const;  // that is played

  virtual void Init() {}
  virtual void SetDecoration(const std::string& spriteName, int depth) = 0;
  virtual void SetAlpha(float /*alpha*/) {}
  virtual void OnReelColunmStop() {}
  virtual void HideAllElements() {}
  // Those of its sprites that spin along with this symbol, at this place of the reel's drum.
  virtual std::vector<Sprite*> SpinningParts(const std::string& /*spriteName*/,
                                             int /*place*/) const {
    return {};
  }

 protected:
  Ref<ReelSymbol> reelSymbol;
};

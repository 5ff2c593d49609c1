#pragma once
// The frame around a machine's three most precious line symbols.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class ReelSymbolFrame : public Component {
 public:
  static void Describe(ClassTable<ReelSymbolFrame>& t);
  void SetFrame(int rank);  // 1 is the highest

 private:
  Ref<Object> rank1, rank2, rank3;
  Ref<Object> glowEffect;
};

#pragma once
// Makes its object as large as the machine's window, for a widget that is sized by its scale.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class ScaleWidthToMatchReelGridWidth : public Component {
 public:
  static void Describe(ClassTable<ScaleWidthToMatchReelGridWidth>& t);
  void OnCreated() override;
  void OnStart() override;  // it may have come after the reels
  void OnReelsBuilt();
};

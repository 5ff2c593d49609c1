#pragma once
// Glassblower Canal. Frames the jackpot symbols that have just started the respins, until the first
// of those.
#include <vector>

#include "game/presentation/screens/BaseMachineAnimationEffects.h"

class VideravEdorevSymbolHighlighter : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<VideravEdorevSymbolHighlighter>& t);

  Ref<Object> frame;  // of which each cell gets a copy

  void ShowHighLights();
  void OnSpinStarted(const Notification&) override;

 private:
  std::vector<Ref<Object>> highlighters_;
};

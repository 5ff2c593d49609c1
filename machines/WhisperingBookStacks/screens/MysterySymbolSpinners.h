#pragma once
// Whispering Book Stacks. A book above each reel opens, one after the other, on the symbol of that
// reel's stacks.
//
//   MysterySymbolSpinners::startSpinning.Emit([] { ... all are open ... });
#include <functional>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class Particles;
class Sprite;

class MysterySymbolSpinners : public Component {
 public:
  static void Describe(ClassTable<MysterySymbolSpinners>& t);
  static inline Signal<std::function<void()>> startSpinning;

  Ref<Object> effectRoot;
  std::vector<Ref<Sprite>> spinnerTargets;  // each is shown and hidden with its parent
  std::vector<Ref<Particles>> poofParticles;
  float spinTime = 0.02f, timeBetweenSymbols = 0.1f;
  float poofTime = 0.25f;  // for which all of them are seen

  void showEffect() { effectRoot->SetActive(true); }

  void OnCreated() override;

 private:
  void Hide();
  Routine Reveal(std::function<void()> finishedMysterySpinCallback);

  RoutineHandle revealing_;
};

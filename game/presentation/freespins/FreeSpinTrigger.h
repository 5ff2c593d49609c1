#pragma once
// The moment in which free spins are won: the machine goes dark, and the symbols that did it leap
// out of the reels, one after the other. Where none does, the machine shows in its own way what
// won them, and stays bright. More of them on the way get the same, and a ribbon that says how
// many. The reels view calls it in the order of a spin (ReelsSpinEnd.cpp).
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Panel;
class ReelSymbol;

class FreeSpinTrigger : public Component {
 public:
  static void Describe(ClassTable<FreeSpinTrigger>& t);

  Ref<Panel> darkness;
  float interval = 0.13f;         // from one leap to the next
  float retriggerSeconds = 2.2f;  // of the ribbon

  void Show();  // until the next window opens
  void Hide();  // at once, for the lines of the same spin
  Routine ShowRetrigger();

  void OnDisabled() override { Clear(); }

 private:
  void MakeLeapers();
  void MakeLeaper(const ReelSymbol& symbol, int number);
  Routine AwaitWindow();
  Routine FadeOut();
  void Clear();
  std::vector<Ref<Object>> leapers_;
  RoutineHandle showing_;
};

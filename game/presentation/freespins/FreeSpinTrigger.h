#pragma once
// The moment in which free spins are won: the machine goes dark, and the symbols that did it leap
// out of the reels, one after the other. More of them on the way get the same, in short. A machine
// with a show of its own says so in its handler.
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
  float retriggerSeconds = 2.2f;  // that the next free spin waits for

  void OnSlotsEngine_Postspin();
  void OnCreated() override;
  void OnDisabled() override { Clear(); }

 private:
  Routine Leap(bool isRetrigger);
  void MakeLeaper(const ReelSymbol& symbol, int number);
  void Clear();
  std::vector<Ref<Object>> leapers_;
  RoutineHandle leaping_;
};

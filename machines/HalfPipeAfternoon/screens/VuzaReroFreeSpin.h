#pragma once
// Half Pipe Afternoon. The wheels as a strip that spins sideways over the reels, and stops with a
// wedge before each. It only shows what the machine has drawn.
#include <vector>

#include "core/Decimal.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"

class Scroller;
class VuzaReroFreeSpinHighlighter;
class VuzaReroFreeSpinSymbol;
class VuzaReroSlotMachine;
struct VuzaReroFreeSpinItemData;

class VuzaReroFreeSpin : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<VuzaReroFreeSpin>& t);
  static inline Ref<VuzaReroFreeSpin> Instance;

  void Init() override;
  Routine StartHorizontalSpin();  // ends when the strip has left

 private:
  static const VuzaReroSlotMachine& Rules();
  VuzaReroFreeSpinItemData Wedge(int wheel, int offset) const;
  void prepareScrollingData(int wheel);
  float StripAway() const;
  Routine Spin();
  void Award(int wheel);

  Ref<Object> UiRoot;
  Ref<Scroller> horizontalSpinner;
  Ref<VuzaReroFreeSpinHighlighter> highlighter;
  std::vector<Ref<VuzaReroFreeSpinSymbol>> topSymbols;  // keep what was won in sight
  std::vector<Colour> wheel1Color, wheel2Color;         // by wedge
  Colour YellowText;
  float spinTime = 4;

  int totalScrollingIteamsCount = 15;
  Decimal winAmount;
};

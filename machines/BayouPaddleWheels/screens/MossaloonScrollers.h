#pragma once
// Bayou Paddle Wheels. Small reels of numbers over the bells that won free spins. They slow down
// and stop value by value, the smallest first, each on the number that its bell has drawn.
#include <array>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/engine/machine/Grid.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class Label;

// How one of them moves, frame by frame. Lengths are whole hundred-thousandths, so that it always
// comes to rest after the same four frames.
struct MossaloonNumberReel {
  static constexpr std::array<int, 6> kNumbers{1, 2, 3, 5, 7, 10};
  static constexpr int NUMBERSGAP = 60'000;

  int destination = 1;
  bool startslow = false, startStop = false;
  bool matched = false;  // the destination has crossed the middle since the stop was asked for
  bool ActuralStoped = false;
  int curNum = 3, height = 0;  // which of kNumbers is at or just above the middle, and how far
  int moveSpeed = 50, acceleration = 10;

  void Step();
};

class MossaloonScroller : public Component {
 public:
  static void Describe(ClassTable<MossaloonScroller>& t);

  std::vector<Ref<Object>> numberTrs;  // in the order of kNumbers
  float gap = 130;                     // between them
  Ref<Object> mask, flashIngFrame, numberGo;
  Ref<Label> popup;
  MossaloonNumberReel reel;

  void ResetNumberTrans(int destination);
  void Show();  // and spins
  void StartPopupAnimation();

  void OnFrame() override;
  void OnDisabled() override;

 private:
  void PlaceNumbers();
  bool showUp_ = false;
};

class MossaloonScrollerController : public Component {
 public:
  static void Describe(ClassTable<MossaloonScrollerController>& t);

  std::string scroller;  // its template
  Event onStopped;       // all show their numbers

  void OnEnabled() override;

 private:
  using Group = std::vector<Ref<MossaloonScroller>>;
  Routine ShowNumberPanel(std::vector<Group> groups);

  Grid<Ref<MossaloonScroller>> scrollerMatrix_;
};

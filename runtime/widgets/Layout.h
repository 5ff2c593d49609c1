#pragma once
// Puts the objects below its own in order. It does so when shown, when one of them comes, goes or
// is switched on or off, and when asked. See GridLayout and TableLayout.
#include <functional>
#include <vector>

#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class Layout : public Component {
 public:
  static void Describe(ClassTable<Layout>& t);

  bool sorted = false;            // by name; else in the order of the tree
  bool leavesGaps = false;        // also places what is switched off
  bool useGrandchildren = false;  // one whose first child is off counts as off
  bool watches = true;            // arranges by itself; false: only when asked
  float seconds = 0;              // above 0 they glide to their places
  std::function<bool(const Object* a, const Object* b)> before;  // an order of your own
  Event onArranged;

  void Arrange();                      // now
  void ArrangeSoon() { due_ = true; }  // once, late in this frame

  void OnEnabled() override;
  void OnLateFrame() override;

 protected:
  virtual void Place(const std::vector<Object*>& objects) = 0;
  void Put(Object* object, Vec2 at);

 private:
  bool TakesRoom(const Object* child) const;
  std::vector<Object*> Objects() const;
  bool due_ = false, atOnce_ = false;
  std::size_t seen_ = 0;  // a sum over what was there last time
};

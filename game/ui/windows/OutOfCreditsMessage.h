#pragma once
// Says that the balance doesn't pay for the next spin, and shows the way on: the free credits that
// the house gives, now or in a stated time.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Slot.h"
#include "runtime/scene/Component.h"

class OutOfCreditsMessage : public Component {
 public:
  static void Describe(ClassTable<OutOfCreditsMessage>& t);
  float timeToDisableSelf = 4.3f;  // unless there is something to collect
  // What to say when the message itself has nothing to give: that the store has, or when it will.
  static inline constinit Slot<std::string()> StoreGiftNews;

  void Setup(const std::string& messageKey);  // for the next time only
  void OnEnabled() override;
  void OnDisabled() override;
  void DisableSelf() { SetActive(false); }

 private:
  std::string messageKey_;
};

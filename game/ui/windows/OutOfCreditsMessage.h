#pragma once
// Says that the balance doesn't pay for the next spin, and goes by itself.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class OutOfCreditsMessage : public Component {
 public:
  static void Describe(ClassTable<OutOfCreditsMessage>& t);
  float timeToDisableSelf = 4.3f;

  void Setup(const std::string& messageKey);  // for the next time only
  void OnEnabled() override;
  void OnDisabled() override;
  void DisableSelf() { SetActive(false); }

 private:
  std::string messageKey_ = "out_of_credits";
};

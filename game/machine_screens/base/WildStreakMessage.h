#pragma once
// Stands where the bet controls were for as long as a streak of spins lasts.
#include "runtime/scene/Component.h"

class WildStreakMessage : public Component {
 public:
  virtual void Show();
  virtual void Hide();
};

#pragma once
// Says how a locked feature is opened.
#include <string>

#include "runtime/scene/Component.h"

class FeatureLockedPopup : public Component {
 public:
  void SetupText(const std::string& text);
};

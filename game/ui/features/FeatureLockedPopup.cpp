#include "game/ui/features/FeatureLockedPopup.h"

#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(FeatureLockedPopup, Component)

void FeatureLockedPopup::SetupText(const std::string& text) { Get<WindowFrame>()->SetText(text); }

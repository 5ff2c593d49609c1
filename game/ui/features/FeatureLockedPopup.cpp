#include "game/ui/features/FeatureLockedPopup.h"

#include "game/app/data/Localization.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(FeatureLockedPopup, Component)

void FeatureLockedPopup::SetupText(const std::string& text) {
  Get<WindowFrame>()->SetPicture("ui/lock");
  Get<WindowFrame>()->Show(Localization::Localize("locked", "LOCKED"), text,
                           {{Localization::Localize("ok", "OK")}});
}

#include "game/ui/features/FeatureLockedPopup.h"

#include "game/app/data/Localization.h"
#include "game/ui/windows/GenericPopup.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(FeatureLockedPopup, Component)

void FeatureLockedPopup::SetupText(const std::string& text) {
  Get<GenericPopup>()->Show(Localization::Localize("locked", "LOCKED"), text,
                            {{Localization::Localize("ok", "OK")}});
}

#include "game/reels/effects/ReelsEffectsManager.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(ReelsEffectsManager, Component)

namespace {

constexpr struct {
  std::string_view handler;
  const char* effect;
} kHandledEffects[] = {
    {"ExpandingWildHandler", "ExpandingSymbolEffect (ReelFX)"},
    {"ExpandingColumnHandler", "ExpandingColumnEffect (ReelFX)"},
    {"ExpandingRowHandler", "ExpandingRowEffect (ReelFX)"},
    {"MovingExpandingWildHandler", "ExpandingSymbolEffect (ReelFX)"},
    {"MeltyReelEffectHandler", "MeltySymbolEffects (ReelFX)"},
    {"BlackholeEffectHandler", "BlackholeEffect (ReelFX)"},
    {"ZuvivivaReelEffectHandler", "ZuvivivaReelEffect (ReelFX)"},
    {"VudovuvUzorUXDisplayHandler", "VudovuvUzorUXDisplay (ReelFX)"},
    {"RacetrackUXDisplayHandler", "RacetrackUXDisplay (ReelFX)"},
    {"MergingSameSymbolHandler", "MergingSameSymbolEffect (ReelFX)"},
    {"MultiplierUpSymbolHandler", "MultiplierUpSymbolEffect (ReelFX)"},
    {"TwoThreeColumnExpansionEffectHandler", "TwoThreeColumnExpansionEffect (ReelFX)"},
    {"VuzuriZevazuSymbolShiftHandler", "VuzuriZevazuSymbolShiftEffect (ReelFX)"},
};

}  // namespace

Component* ReelsEffectsManager::Setup(const std::string& handlerClass) {
  for (const auto& [handler, effect] : kHandledEffects) {
    if (handler == handlerClass) return SetupEffects(handlerClass, effect);
  }
  Log::Error(Str(handlerClass, " is no handler of the reels' effects"));
  return nullptr;
}

Component* ReelsEffectsManager::SetupEffects(const std::string& handlerClass,
                                             const std::string& loadname) {
  ReelsManager::Instance()->reelFX()->LoadOnDemand(loadname);
  std::string path = "reelfx/handlers/" + handlerClass;
  if (!Template::Exists(path)) {
    return handlers_[handlerClass] = Object::Make(handlerClass, Owner())->Add(handlerClass);
  }
  Object* made = Template::Make(path, Owner());
  return handlers_[handlerClass] = made ? made->Get(ClassInfo::Find(handlerClass)) : nullptr;
}

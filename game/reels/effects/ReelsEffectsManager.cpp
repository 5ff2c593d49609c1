#include "game/reels/effects/ReelsEffectsManager.h"

#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(ReelsEffectsManager, Component)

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

// The social login, for the variants whose list of components names it.
#include "core/ClassTable.h"
#include "game/app/AppComponent.h"
#include "game/app/config/AppConfigs.h"
#include "game/phone/outside/FacebookPlugin.h"

namespace {

class FacebookComponent : public AppComponent {
 public:
  void initializeOnMainThread() override {
    FacebookPlugin::init("App", AppConfigs::Get().appConfig.gameName);
  }
};
REGISTER_CLASS(FacebookComponent, AppComponent)

}  // namespace

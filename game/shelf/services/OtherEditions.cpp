// What a web page, a phone with a social login and older screens have. This edition makes none of
// it.
#include <stdexcept>

#include "game/app/config/AppConfigs.h"
#include "game/phone/links/DeeplinkComponent.h"
#include "game/phone/links/DeeplinkPlugin.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "runtime/scene/Describe.h"

namespace {

// Inside a web page the address is read once.
class WebDeeplinkComponent : public DeeplinkComponent {
 public:
  void PerformAction() override { CheckForDeeplinkInURL(); }
  void onApplicationPause(bool paused) override {
    if (!paused && !deeplinkParsed) PerformAction();
  }
  void CheckForDeeplinkInURL() {
    deeplinkParsed = true;
    ParseDeeplink(DeeplinkPlugin::GetAction(), DeeplinkSource::Facebook);
  }

 private:
  bool deeplinkParsed = false;
};
REGISTER_CLASS(WebDeeplinkComponent, DeeplinkComponent)

// The social login. No list of components names it today.
class FacebookComponent : public AppComponent {
 public:
  void initializeOnMainThread() override {
    FacebookPlugin::init("App", AppConfigs::Get().appConfig.gameName);
  }
};
REGISTER_CLASS(FacebookComponent, AppComponent)

// The lobby's machines stood in a grid once; old templates may still name it.
class MenuGrid : public Component {
 public:
  static void Describe(ClassTable<MenuGrid>& t) {
    t.Call("NotifyMachineDownloaded", &MenuGrid::NotifyMachineDownloaded);
  }
  void NotifyMachineDownloaded(const std::string&) {
    throw std::logic_error("MenuGrid.NotifyMachineDownloaded is deprecated.");
  }
};
REGISTER_COMPONENT(MenuGrid, Component)

// Marks where a browser's edition would take its input.
class WebglInputManager : public Component {};
REGISTER_COMPONENT(WebglInputManager, Component)

// Stands in scenes for the set-up of an analytics service, which needs nothing here.
class AmplitudeConfig : public Component {};
REGISTER_COMPONENT(AmplitudeConfig, Component)

}  // namespace

// The promotion of the maker's other games.
#include "core/ClassTable.h"
#include "game/app/AppComponent.h"
#include "game/app/ServiceSlots.h"
#include "game/phone/outside/InstalledAppsPlugin.h"

namespace {

class ViralComponent : public AppComponent {
 public:
  void initializeOnMainThread() override {
    InstalledAppsPlugin::Init();
    ServiceSlots::MakeGameOfTheWeek();
  }
};
REGISTER_CLASS(ViralComponent, AppComponent)

}  // namespace

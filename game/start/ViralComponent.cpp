// The promotion of the maker's other games.
#include "core/ClassTable.h"
#include "game/app/AppComponent.h"
#include "game/app/ServiceSlots.h"

namespace {

class ViralComponent : public AppComponent {
 public:
  void initializeOnMainThread() override { ServiceSlots::InitInstalledApps(); }
};
REGISTER_CLASS(ViralComponent, AppComponent)

}  // namespace

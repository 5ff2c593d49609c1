// The promotion of this game, and of the maker's others.
#include "core/ClassTable.h"
#include "game/app/AppComponent.h"
#include "game/phone/outside/InstalledAppsPlugin.h"
#include "game/services/promotion/GameOfTheWeek.h"
#include "game/services/promotion/InstallRecapture.h"
#include "game/services/promotion/MoreGamesBonusManager.h"
#include "game/services/prompts/ReviewPromptManager.h"

namespace {

class ViralComponent : public AppComponent {
 public:
  void initializeOnMainThread() override {
    InstalledAppsPlugin::Init();
    GameOfTheWeek::Instance();
    MoreGamesBonusManager::Instance();
    InstallRecapture::Instance();
    ReviewPromptManager::Instance();
  }
};
REGISTER_CLASS(ViralComponent, AppComponent)

}  // namespace

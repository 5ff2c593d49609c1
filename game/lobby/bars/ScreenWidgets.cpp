// What templates use to dress a screen for the game and the machine, and to clear it for a window.

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/SlotsResources.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

// Marks the object that holds a scene's managers.
class Managers : public Component {};
REGISTER_COMPONENT(Managers, Component)

class GameBackgroundSwitcher : public Component {
 public:
  static void Describe(ClassTable<GameBackgroundSwitcher>& t) {
    t.Call("LoadBackground", &GameBackgroundSwitcher::LoadBackground);
  }
  void OnStart() override { LoadBackground(AppConfigs::Get().appConfig.gamePathName); }

  void LoadBackground(const std::string& gameName) {
    for (Object* child : Owner()->Children()) child->Destroy();
    if (Object* background = SlotsResources::MakeTemplate("Background_Game", Owner())) {
      background->SetLayer(Owner()->Layer());
    } else {
      Log::Warning(Str("No background found (game/", gameName, "/ui/Background_Game"));
    }
  }
};
REGISTER_COMPONENT(GameBackgroundSwitcher, Component)

// For pages of the sample screen that show a machine's own things.
#include "game/app/data/Localization.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "runtime/scene/Describe.h"

class SampleMachine : public Component {
 public:
  void OnCreated() override {
    Localization::SetCurrentLanguage("en");
    LevelManager::Instance()->SetCurrentLevel(LevelManager::CurrentLevel(), false);
  }
};
REGISTER_COMPONENT(SampleMachine, Component)

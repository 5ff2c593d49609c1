// For pages of the sample screen that show a machine's own things.
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"

class SampleMachine : public Component {
 public:
  static void Describe(ClassTable<SampleMachine>& t) {
    t.Field("machine", &SampleMachine::machine);
  }
  std::string machine;  // none: the one that was played last

  void OnCreated() override {
    Localization::SetCurrentLanguage("en");
    LevelDefinition* level =
        machine.empty() ? LevelManager::CurrentLevel() : LevelManager::getLevelDefinition(machine);
    LevelManager::Instance()->SetCurrentLevel(level, false);
    if (const MachineFront* rules = SlotsEngine::Instance()->machine()) MachineLook::Use(*rules);
  }
};
REGISTER_COMPONENT(SampleMachine, Component)

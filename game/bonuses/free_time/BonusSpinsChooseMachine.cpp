// Tells a player who gets bonus spins on entering a machine to choose one.
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Game.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

// Sets its text whenever it is enabled and again when the language changes, using the number of
// bonus spins at that moment.
class BonusSpinsChooseMachine : public SceneSingleton<BonusSpinsChooseMachine> {
 public:
  static void Describe(ClassTable<BonusSpinsChooseMachine>& t) {
    t.Field("chooseAMachine", &BonusSpinsChooseMachine::chooseAMachine);
    t.Call(kLocalize, &BonusSpinsChooseMachine::OnLocalize);
  }

  void OnEnabled() override {
    // With no spins to use, the message hides itself before it touches the lobby.
    if (Game::numberOfBonusSpins() == 0) return SetActive(false);
    // The instance may be null, and then just the text is set.
    if (auto* machines = MachineStateManager_03::Instance()) machines->AllowMachineLaunching(true);
    OnLocalize();
  }

 private:
  void OnLocalize() {
    // The count is passed to Format after the sentence is translated, so each translation can
    // place it.
    chooseAMachine->SetText(Format("[ffffff]" + Localization::Localize("choose_a_machine") + "[-]",
                                   {Game::numberOfBonusSpins()}));
  }

  Ref<Label> chooseAMachine;
};
REGISTER_COMPONENT(BonusSpinsChooseMachine, Component)

}  // namespace

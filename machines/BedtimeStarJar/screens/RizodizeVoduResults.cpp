// Bedtime Star Jar. For a player who doesn't wait for the stars to be counted: how many they were,
// and their pay.
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "machines/BedtimeStarJar/DudazazoSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Filled through the slot at the end of the file, then closed by its button. Continuing is what
// asks for the results of the free spins, since the skip that leads here doesn't.
class RizodizeVoduResults : public Component {
 public:
  static void Describe(ClassTable<RizodizeVoduResults>& t) {
    using Self = RizodizeVoduResults;
    t.Field("starTotalBonusValue", &Self::starTotalBonusValue_);
    t.Field("starTotalBonusCount", &Self::starTotalBonusCount_);
    t.Call("OnContinueClick", &Self::OnContinueClick);
  }

  // Both numbers come straight from the machine, whose PrepMachine clears the pay, so this must
  // run before the next spin is prepared.
  void Fill(const DudazazoSlotMachine& machine) {
    starTotalBonusCount_->SetText(Str(machine.totalFreespinBonusSymbols));
    starTotalBonusValue_->SetText(
        FormatNumber(machine.finalFreespinExtraBonus, Game::numberFormatInt));
  }

 private:
  void OnContinueClick() {
    FreeSpinUI::Instance()->SpinResults();
    SlotsEngine::Instance()->RemoveOverlay("FreeSpinUI.ShowDudazazoResults");
    SetActive(false);
  }

  Ref<Label> starTotalBonusValue_, starTotalBonusCount_;
};
REGISTER_COMPONENT(RizodizeVoduResults, Component)

FILL_SLOTS {
  FreeSpinResultSlots::FillDudazazoResults = [](Component& results) {
    // The first cast is unchecked: the component handed in must be a RizodizeVoduResults. The
    // machine's cast is checked and throws for another type.
    static_cast<RizodizeVoduResults&>(results).Fill(
        dynamic_cast<DudazazoSlotMachine&>(PlayedMachine()));
  };
}

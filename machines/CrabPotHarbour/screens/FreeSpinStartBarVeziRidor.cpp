// Crab Pot Harbour
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinStartBar.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "machines/CrabPotHarbour/VeziRidorSlotMachine.h"
#include "machines/CrabPotHarbour/screens/FreeSpinVeziRidorPickBonusGame.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/TableLayout.h"

// The start window of free spins, which offers the fishing trip beside them. Free spins that are
// played once more, or were left from an earlier visit, come without a choice.
class FreeSpinStartBarVeziRidor : public FreeSpinStartBar {
 public:
  static void Describe(ClassTable<FreeSpinStartBarVeziRidor>& t) {
    using Bar = FreeSpinStartBarVeziRidor;
    t.Field("pickerBonusBtn", &Bar::pickerBonusBtn).Field("freeSpinBtn", &Bar::freeSpinBtn);
    t.Field("cards", &Bar::cards).Field("heading", &Bar::heading).Field("spins", &Bar::spins);
  }
  Ref<Button> pickerBonusBtn, freeSpinBtn;
  Ref<TableLayout> cards;
  Ref<Label> heading, spins;

  void OnCreated() override {
    pickerBonusBtn->onClick.Add(this, [this] { OnClickBonusPickGame(); });
    freeSpinBtn->onClick.Add(this, [this] { OnClickFreeSpin(); });
  }
  void OnEnabled() override {
    FreeSpinStartBar::OnEnabled();
    pickerBonusBtn->SetActive(IsChoiceOpen());
    cards->Arrange();
    heading->SetText(IsChoiceOpen() ? Localization::Get("choose_your_bonus")
                                    : Localization::Get("harbour_sail_on"));
    const int count =
        IsChoiceOpen() ? machine().OfferedSpins() : machine().GetTokenCount(SpinType::FREESPIN);
    spins->SetText(Format(Localization::Get("harbour_free_spins"), {count}));
  }
  // The space bar starts free spins that are queued, past the buttons.
  void OnFrame() override {
    if (FreeSpinUI::Instance()->IsShowing()) ShutOff();
  }

 private:
  static VeziRidorSlotMachine& machine() {
    return dynamic_cast<VeziRidorSlotMachine&>(PlayedMachine());
  }
  static bool IsChoiceOpen() {
    return machine().bonusPhase == VeziRidorSlotMachine::BonusPhase::SelectBonus;
  }

  void OnClickBonusPickGame() {
    if (!IsChoiceOpen()) return;
    machine().SelectPrizePick();
    machine().tracking.ChooseBonusPickGame();
    FreeSpinVeziRidorPickBonusGame::Instance()->Open();
    ShutOff();
  }

  // It closes when the start has been accepted.
  void OnClickFreeSpin() {
    if (IsChoiceOpen()) {
      machine().SelectFreeGames();
      machine().tracking.ChooseFreeGame();
      SlotsEngine::Instance()->freespinsGained += machine().freespinsGained;
    }
    FreeSpinUI::Instance()->StartFreeSpin();
  }
};
REGISTER_COMPONENT(FreeSpinStartBarVeziRidor, FreeSpinStartBar)

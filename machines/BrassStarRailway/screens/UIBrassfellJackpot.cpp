// Brass Star Railway
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/jackpots/JackpotPanels.h"
#include "game/player/Game.h"
#include "machines/BrassStarRailway/screens/BrassfellSymbols.h"
#include "runtime/scene/Describe.h"

// Grand, Major, Minor and Mini in turn, above the reels.
class UIBrassfellJackpot : public UIJackpot {
 public:
  static void Describe(ClassTable<UIBrassfellJackpot>& t) {
    t.Field("backgrounds", &UIBrassfellJackpot::backgrounds);
    t.Field("ShowGap", &UIBrassfellJackpot::ShowGap);
    t.Call("UpdateJackpotType", &UIBrassfellJackpot::UpdateJackpotType);
  }
  std::vector<Ref<Object>> backgrounds;  // each with its title; it fades in when it is switched on
  float ShowGap = 5;

  // The first change comes after a full gap, so the type at index 0 has its turn first.
  void OnStart() override { CallEvery("UpdateJackpotType", ShowGap, ShowGap); }

 private:
  void UpdateJackpotType() {
    // Wraps to the start: with four backgrounds, 3 goes to 0.
    jackpotType_ = (jackpotType_ + 1) % std::ssize(backgrounds);
    for (int i = 0; i < std::ssize(backgrounds); ++i) backgrounds[i]->SetActive(i == jackpotType_);
    // Has to follow the change of jackpotType_, which GetTotalFromTier reads.
    UpdateLogic();
  }

  std::string GetTotalFromTier() const override {
    using enum PrizeDisplay;
    // In the order of the backgrounds, as one index picks both. More than four backgrounds would
    // lead past the end of this table.
    constexpr PrizeDisplay kTypes[] = {GRAND_JACKPOT_LABEL, MAJOR_JACKPOT_LABEL, MINOR_BONUS_LABEL,
                                       MINI_BONUS_LABEL};
    const BrassfellSlotMachine* machine = PlayedBrassfell();
    // Null when another machine is played; the panel then gets a plain zero.
    if (!machine) return "0";
    return FormatNumber(
        machine->BonusOrJackpot(kTypes[jackpotType_], SlotsEngine::betLevelSelection),
        Game::numberFormatInt);
  }

  int jackpotType_ = 0;
};
REGISTER_COMPONENT(UIBrassfellJackpot, UIJackpot)

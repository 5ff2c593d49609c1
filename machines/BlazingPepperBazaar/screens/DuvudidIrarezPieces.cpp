// Blazing Pepper Bazaar. The pages of the help that tell of the pools, and the fire on scatters
// that have won.
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/JackpotTable.h"
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/view/MachineLook.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// What each pool pays at least, and from which bet on.
class DuvudidIrarezPaytablePage1 : public Component {
 public:
  static void Describe(ClassTable<DuvudidIrarezPaytablePage1>& t) {
    t.Field("label3", &DuvudidIrarezPaytablePage1::label3);
  }
  Ref<Label> label3;

  // Fills the page each time it is enabled, so that it shows the minimum bet and base values of
  // that moment. The cast to a pointer gives null for a machine without local jackpots, and the
  // page then stays as it is.
  void OnEnabled() override {
    const auto* machine = dynamic_cast<LocalJackpotSlotMachine*>(&PlayedMachine());
    if (!machine) return;
    label3->SetText(Format(Localization::Get("paytable_jackpot_stacks_pg1_info_3"),
                           {MetricSystem::Abbreviate(machine->MinJackpotBet(), 3, true, false)}));
    const std::string pays = Localization::Get("pools_row_pays");
    // Rows that are switched off are filled too, so they are right if they are shown later.
    for (auto* row : Owner()->GetAllBelow<JackpotPayoutGroup>(Inactive::Include)) {
      const std::string name = row->GetMultiplier();
      // A row with no name of its own shows its pool number instead: pool 4 becomes "4".
      row->SetupUI(name.empty() ? Str(row->pool) : name,
                   Format(pays, {machine->jackpots.BaseValue(row->pool)}));
    }
  }
};
REGISTER_COMPONENT(DuvudidIrarezPaytablePage1, Component)

// The stacks, on reels like the machine's.
class DuvudidIrarezPaytablePage3 : public Component {
 public:
  static void Describe(ClassTable<DuvudidIrarezPaytablePage3>& t) {
    t.Field("columnBGs", &DuvudidIrarezPaytablePage3::columnBGs);
  }
  std::vector<Ref<Sprite>> columnBGs;

  void OnStart() override {
    const std::string& own = MachineLook::Current().reelColumnTexture;
    for (Sprite* column : columnBGs) {
      // The machine's own column texture wins if it has one; otherwise the picture named "column"
      // is used.
      column->SetPicture(own.empty() ? MachineLook::Picture("column") : own);
    }
  }
};
REGISTER_COMPONENT(DuvudidIrarezPaytablePage3, Component)

class DuvudidIrarezSymbolDecoration : public SymbolDecoration {
 public:
  static void Describe(ClassTable<DuvudidIrarezSymbolDecoration>& t) {
    t.Field("firePre", &DuvudidIrarezSymbolDecoration::firePre);
  }
  Ref<Object> firePre;

  void Init() override { firePre->SetActive(false); }
  void SetDecoration(const std::string& spriteName, int /*depth*/) override {
    // Decided anew at each call, so the fire goes out when the symbol changes to another sprite or
    // is no longer in a win box.
    firePre->SetActive(spriteName == "sc" && reelSymbol->Mode == ReelSymbolMode::INWINBOX);
  }
};
REGISTER_COMPONENT(DuvudidIrarezSymbolDecoration, Component)

// Penguin Thaw
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/controls/ButtonBackToMenu.h"
#include "game/reels/view/MachineLook.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "machines/PenguinThaw/ReverAvuveSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

const ReverAvuveSlotMachine* ThawingMachine() {
  SlotsEngine* engine = SlotsEngine::Instance();
  return engine ? dynamic_cast<const ReverAvuveSlotMachine*>(engine->machine()) : nullptr;
}

}  // namespace

// Shows a player who is about to leave how much of the ice would come back.
class ReverAvuveLossAversion : public Component {
 public:
  static void Describe(ClassTable<ReverAvuveLossAversion>& t) {
    t.Field("meltyLossCheck", &ReverAvuveLossAversion::meltyLossCheck);
  }

  void OnEnabled() override {
    const ReverAvuveSlotMachine* machine = ThawingMachine();
    if (!machine) return SetActive(false);
    for (int i = 0; i < std::ssize(meltyLossCheck); ++i) {
      const int rows = machine->numberOfRows;
      const bool frozen = machine->frozenSymbols.Has(i / rows, i % rows);
      MeltyMarkers(*meltyLossCheck[i]).Show(frozen);
    }
    auto leave = [this] { NotificationCenter::PostNotification(this, kLeaveGameScene); };
    Get<WindowFrame>()->Show(
        Localization::Localize("thaw_leave_title"),
        Format(Localization::Localize("thaw_leave_text"),
               {machine->meltedSymbolCount(), machine->meltedSymbolTargetCount}),
        {{Localization::Localize("thaw_stay")}, {Localization::Localize("thaw_leave"), leave}});
  }

 private:
  // The tick of a thawed cell and the cross of a frozen one; a cell may lack either.
  struct MeltyMarkers {
    explicit MeltyMarkers(const Object& cell)
        : check(cell.FindBelow("Check")), ex(cell.FindBelow("Ex")) {}
    void Show(bool frozen) const {
      if (check) check->SetActive(!frozen);
      if (ex) ex->SetActive(frozen);
    }
    Object *check, *ex;
  };

  std::vector<Ref<Object>> meltyLossCheck;  // a marker for each cell, reel by reel
};
REGISTER_COMPONENT(ReverAvuveLossAversion, Component)

FILL_SLOTS {
  LeaveOfferSlots::OpenMeltyReelLossAversion = [] {
    constexpr int kPriority = 128;
    const ReverAvuveSlotMachine* machine = ThawingMachine();
    return machine && machine->meltedSymbolCount() >= machine->meltedSymbolTargetCount / 2 &&
           ConnectionlessPopupManager::EnableWindow<ReverAvuveLossAversion>(kPriority, true);
  };
}

// Fills the page of the help that lists what free spins pay.
class ReverAvuveFreeSpinPays : public Component {
 public:
  static void Describe(ClassTable<ReverAvuveFreeSpinPays>&) {}

  void OnCreated() override {
    const ReverAvuveSlotMachine* machine = ThawingMachine();
    if (!machine) return;
    for (const std::string& symbol : machine->paytableOrder()) {
      std::string counts, prizes;
      for (int count = machine->numberOfReels; count > 1; --count) {
        const int pay = machine->payoutDataFreespins.Pay(Symbol::Parse(symbol), count);
        if (pay == 0) continue;
        const char* separator = counts.empty() ? "" : "\n";
        counts += Str(separator, count);
        prizes += Str(separator, pay);
      }
      Object* entry = Template::Make("machines/PenguinThaw/FreeSpinPay", Owner());
      entry->FindBelow("Symbol")->Get<Sprite>()->SetPicture(MachineLook::Picture(symbol));
      entry->FindBelow("Counts")->Get<Label>()->SetText(counts);
      entry->FindBelow("Prizes")->Get<Label>()->SetText(prizes);
    }
  }
};
REGISTER_COMPONENT(ReverAvuveFreeSpinPays, Component)

// Balloon Canyon Dawn. The bar of the four named jackpots, and what each jackpot symbol is worth.
#include "core/Text.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/JackpotTable.h"
#include "game/player/Game.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/view/MachineLook.h"
#include "machines/BalloonCanyonDawn/ZarArururoridSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// A jackpot that lands for the respins stays lit until the next paid spin.
class ZarArururoridTopUI : public JackpotTable {
  // A paid spin clears the highlights only after UpdateUI has run. During respins they are left
  // alone, so jackpots that landed earlier keep their light.
  void OnSpinStarted(const Notification&) override {
    UpdateUI();
    if (PlayedMachine().spinType != SpinType::RESPIN) HideHighlights();
  }

  // Lights the jackpot group of each cell on the reel that is stopping. Where GroupOf gives null,
  // the cell is passed over.
  void OnEngineReelStopping(const Notification& notice) override {
    // The cast is to a reference, so it throws std::bad_cast if another kind of machine is being
    // played.
    const auto& machine = dynamic_cast<ZarArururoridSlotMachine&>(PlayedMachine());
    // The first respin is queued only when all reels stand.
    const bool counts = machine.spinType == SpinType::RESPIN || machine.respinRefresh;
    if (!betIsEligible() || !counts) return;
    // The notice numbers reels from 1 and jackpotIndexes from 0, so a notice for reel 3 reads
    // column 2.
    const int reel = notice.Get(kEngineReelStopping, 1) - 1;
    for (int row = 0; row < machine.numberOfRows; ++row) {
      if (JackpotPayoutGroup* group = GroupOf(machine.jackpotIndexes[reel][row])) group->Win(true);
    }
  }
};
REGISTER_COMPONENT(ZarArururoridTopUI, JackpotTable)

class ZarArururoridSymbolDecoration : public SymbolDecoration {
 public:
  static void Describe(ClassTable<ZarArururoridSymbolDecoration>& t) {
    t.Field("jackpotNumber", &ZarArururoridSymbolDecoration::jackpotNumber);
    t.Field("jackpotSprite", &ZarArururoridSymbolDecoration::jackpotSprite);
    t.Field("mg_bg", &ZarArururoridSymbolDecoration::mg_bg);
  }
  Ref<Label> jackpotNumber;
  Ref<Sprite> jackpotSprite;
  Ref<Sprite> mg_bg;  // hides the reel that spins behind a locked symbol

  void Init() override { HideAllElements(); }
  void HideAllElements() override {
    jackpotNumber->SetActive(false);
    jackpotSprite->SetActive(false);
    mg_bg->SetActive(false);
  }

  void SetDecoration(const std::string& spriteName, int depth) override {
    using Rules = ZarArururoridSlotMachine;
    // Hiding comes before the early returns, so a symbol that gets no jackpot here shows nothing
    // left over from what it was before.
    HideAllElements();
    const auto* rules = dynamic_cast<Rules*>(machine());
    const int reel = reelSymbol->reelPosX, row = reelSymbol->reelPosY;
    if (!rules || spriteName != "mg" || reelSymbol->Mode == ReelSymbolMode::INPAYTABLE) return;
    // A position outside the window has no entry in jackpotIndexes, so it ends here with
    // everything hidden.
    if (reel < 0 || reel >= rules->numberOfReels || row < 0 || row >= rules->numberOfRows) return;
    const int pool = rules->jackpotIndexes[reel][row];
    if (pool == Rules::kNone) return;

    mg_bg->SetActive(reelSymbol->Mode == ReelSymbolMode::INWINBOX);
    // The backdrop goes two steps below the value. Number and picture can share a depth because at
    // most one of them is shown.
    mg_bg->depth = depth - 2;
    jackpotSprite->depth = jackpotNumber->depth = depth;
    if (pool >= Rules::kMinor) {
      constexpr const char* kNames[] = {"Minor", "Mega", "Grand", "Ultimate"};
      // The named pools must follow one another from kMinor in the order of kNames: kMinor + 2
      // gives index 2, Grand. A further pool after Ultimate needs a name here too, or the index
      // runs past the array.
      jackpotSprite->SetPicture(MachineLook::Picture(kNames[pool - Rules::kMinor]));
      return jackpotSprite->SetActive(true);
    }
    // A pool below kMinor has no picture and shows the prize of its own cell as a number.
    jackpotNumber->SetText(FormatNumber(rules->ShownPrize(reel, row), Game::numberFormatInt));
    jackpotNumber->SetActive(true);
  }
};
REGISTER_COMPONENT(ZarArururoridSymbolDecoration, Component)

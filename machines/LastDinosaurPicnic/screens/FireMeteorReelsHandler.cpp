// Last Dinosaur Picnic. A meteor strikes each "mg" and lays its mini reel open. They all turn; one
// after the other comes forward, stops, and shows what it pays. They stay in their cells until the
// next spin.
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/machine_screens/base/PrizeReelsHandler.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "machines/LastDinosaurPicnic/FireMeteorSlotMachine.h"
#include "machines/LastDinosaurPicnic/screens/MiniReels.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

class FireMeteorReelsHandler : public PrizeReelsHandler {
  static constexpr float kFall = 0.4f, kForward = 1.75f;
  struct Cell {
    Ref<Object> object;
    const FireMeteorBonus9Line* bonus;
  };

  Routine DoWindUpSpecialAnimations() override {
    for (const Cell& cell : cells_) cell.object->Destroy();
    cells_.clear();
    co_return;
  }

  Routine PostspinAnimsAfterTallySymbols() override {
    if (!machine.minigameFeatureTriggered) co_return;
    for (Reel* reel : reelsManager->reels()) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        const FireMeteorBonus9Line* bonus = rules_.bonusReels[reel->reelNumber][row];
        if (!bonus) continue;
        Object* made =
            Template::Make("machines/LastDinosaurPicnic/MiniReel", reelsManager->Owner());
        made->SetWorldPosition(reel->GetSymbolPosition(row));
        cells_.push_back({made, bonus});
        co_await Strike(cells_.back());
      }
    }
    co_await Seconds(0.5f);
    for (const Cell& cell : cells_) co_await Reveal(cell);
  }

  Routine Strike(Cell cell) {
    Object* meteor = cell.object->FindBelow("Meteor");
    Play("meteor");
    co_await Finished(Tween::Move(meteor, Vec2{}, kFall).Ease(Ease::QuadIn));
    meteor->SetActive(false);
    Tween::ShakePosition(reelsManager->Owner(), {8, 12, 0}, 0.3f, 20);
    cell.object->FindBelow("Impact")->SetActive(true);
    cell.object->FindBelow("Machine")->SetActive(true);
    cell.object->GetBelow<MiniReels>()->Spin(*cell.bonus);
    const int lines = cell.bonus->numberOfLines();
    cell.object->FindBelow("Lines")->Get<Label>()->SetText(
        lines == 1 ? Localization::Get("picnic_one_line")
                   : Format(Localization::Get("picnic_lines"), {lines}));
  }

  Routine Reveal(Cell cell) {
    const float pace = reelsManager->spinCancelled ? 0.6f : 1;
    const Decimal& win = cell.bonus->finalCreditPayout;
    Panel& panel = *cell.object->Get<Panel>();
    ++panel.depth;
    co_await Finished(Tween::Scale(cell.object, kForward, 0.25f).Ease(Ease::BackOut));
    co_await cell.object->GetBelow<MiniReels>()->Stop(0.28f * pace);
    if (win.Sign() > 0) {
      cell.object->FindBelow("Won")->SetActive(true);
      cell.object->GetBelow<CountUpLabel>()->SetText(win, 0);
      Play("miniWin");
    }
    co_await Seconds((win.Sign() > 0 ? 1.1f : 0.35f) * pace);
    co_await Finished(Tween::Scale(cell.object, 1, 0.18f));
    --panel.depth;
  }

  static void Play(std::string_view sound) {
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(sound));
  }

  const FireMeteorSlotMachine& rules_ = dynamic_cast<FireMeteorSlotMachine&>(machine);
  std::vector<Cell> cells_;
};
REGISTER_REELS_HANDLER(FireMeteor, FireMeteorReelsHandler)

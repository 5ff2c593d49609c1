// Stadium Encore Night
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/StadiumEncoreNight/WildPandemicSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Template.h"

// One wild after the other throws sparks at the symbols that it picked, and they flip to wilds.
class WildPandemicReelsHandler : public MachineReelsHandler {
  struct Cell {
    int reel, row;
  };
  static constexpr float kFlight = 0.45f, kFlip = 0.45f;

  Routine PostspinAnimsBeforTallySymbols() override {
    const auto& stage = dynamic_cast<WildPandemicSlotMachine&>(machine);
    const std::vector<Cell> wilds = Listed(stage.wildsLanded);
    for (std::size_t i = 0; i < stage.symbolsToWilds.size(); ++i) {
      const std::vector<Cell> picked = Listed(stage.symbolsToWilds[i].cells);
      SlotsSoundManager::PlaySound(SlotsSoundManager::GetMachineSound("feverSpreads"), "UI");
      for (Cell cell : picked) {
        Make("machines/StadiumEncoreNight/Spot", cell);
        Tween::MoveInWorld(Make("machines/StadiumEncoreNight/Spark", wilds[i]), PlaceOf(cell),
                           kFlight)
            .Ease(Ease::SineInOut);
      }
      co_await Seconds(kFlight);
      SlotsSoundManager::PlaySound(SlotsSoundManager::GetMachineSound("feverCatches"), "UI");
      for (Cell cell : picked) {
        reelsManager->SwapSymbol(cell.reel, cell.row, "wi", true, AnimatedSwapStyle::AnimatedFlipX,
                                 false);
      }
      co_await Seconds(kFlip);
    }
  }

  std::vector<Cell> Listed(CellSet cells) const {
    std::vector<Cell> list;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (cells.Has(reel, row)) list.push_back({reel, row});
      }
    }
    return list;
  }

  static Vec3 PlaceOf(Cell cell) {
    return SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, cell.reel,
                                                          cell.row + 1);
  }

  Object* Make(std::string_view name, Cell cell) const {
    Object* made = Template::Make(name, reelsManager->Owner());
    SymbolPositionManager::Instance()->RecursivelyChangeLayer(CameraSpace::GAME, made);
    made->SetWorldPosition(PlaceOf(cell));
    made->Destroy(kFlight + kFlip);
    return made;
  }
};
REGISTER_REELS_HANDLER(WildPandemic, WildPandemicReelsHandler)

#include "game/reels/view/MachineReelsHandler.h"

#include <array>

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/view/WinSlots.h"
#include "runtime/scene/Signal.h"

namespace {

std::array<ReelsHandlerFactory, kMachineTypes>& Factories() {
  static std::array<ReelsHandlerFactory, kMachineTypes> factories{};
  return factories;
}

Routine OneFrame() { co_await NextFrame(); }

}  // namespace

static constexpr const char* kWhere = "a machine's part of a spin";

Routine Survive(Routine hook) {
  try {
    co_await hook;
  } catch (...) {
    LogHandlerError(kWhere);
  }
}

void Survive(const std::function<void()>& hook) {
  try {
    hook();
  } catch (...) {
    LogHandlerError(kWhere);
  }
}

bool RegisterReelsHandler(MachineType type, ReelsHandlerFactory factory) {
  Factories()[static_cast<int>(type)] = factory;
  return true;
}

std::unique_ptr<MachineReelsHandler> MachineReelsHandler::Create(MachineType type) {
  ReelsHandlerFactory factory = Factories()[static_cast<int>(type)];
  return factory ? factory() : std::make_unique<MachineReelsHandler>();
}

MachineReelsHandler::MachineReelsHandler()
    : type(PlayedMachine().type), reelsManager(ReelsManager::Instance()) {}

Routine MachineReelsHandler::DoWindUpSpecialAnimations() { return OneFrame(); }
Routine MachineReelsHandler::OnSpinStart() { return OneFrame(); }
Routine MachineReelsHandler::PostspinAnimsBeforTallySymbols() { return OneFrame(); }
Routine MachineReelsHandler::PostspinAnimsAfterTallySymbols() { return OneFrame(); }
Routine MachineReelsHandler::OnSpinEndedBeforeBigWin() { return OneFrame(); }
Routine MachineReelsHandler::OnSpinEndedBeforeWinLine() { return OneFrame(); }
Routine MachineReelsHandler::OnSpinEndedAfterWinLine() { return OneFrame(); }

void MachineReelsHandler::WinPost() {
  auto* places = TransformPositionManager::Instance();
  bool goesOn =
      PlayedMachine().spinType != SpinType::NORMAL && PlayedMachine().NextToken() != SpinType::NONE;
  Object* target = goesOn ? FreeSpinSlots::CoinDestination() : nullptr;
  if (!target) target = places->GetPosition(TransformPositionManager::baseCoinDestination);
  CelebrationSlots::CashOutStacks(
      places->GetPositions(TransformPositionManager::baseCoinStackSpawns), target);
}

Colour MachineReelsHandler::SymbolTint(std::string_view symbol) const {
  // Its respins are about two symbols; the others stay in the dark.
  bool isDark = type == MachineType::Brassfell && PlayedMachine().spinType == SpinType::RESPIN &&
                symbol != "mg" && symbol != "sc";
  return isDark ? Colour{0.3f, 0.3f, 0.3f, 1} : Colour();
}

int MachineReelsHandler::GetNumberOfSymbolInReels(int reelNumber, Symbol symbol) const {
  int count = 0;
  for (int reel = 1; reel <= reelNumber; ++reel) {
    count += GetNumberOfSymbolInStoppedReel(reel, symbol, -1, -1);
  }
  return count;
}

int MachineReelsHandler::GetNumberOfSymbolInStoppedReel(int reelNumber, Symbol symbol, int startRow,
                                                        int endRow) const {
  SlotMachine& machine = PlayedMachine();
  int count = 0;
  if (endRow < 0) endRow = machine.VisibleRows(reelNumber - 1);
  for (int row = startRow < 0 ? 0 : startRow; row < endRow; ++row) {
    if (machine.GetSymbol(reelNumber - 1, row) == symbol) ++count;
  }
  return count;
}

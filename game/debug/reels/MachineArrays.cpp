/*
 * Builds the list of grids that can be shown for a given machine. A constant table gives each grid
 * a name, a test of whether a machine has it, and a function that sends it to a column.
 * GetMachineArrays keeps the rows whose test passes, and its caller then uses the row's show
 * function with the same machine and each column.
 */
#include "game/debug/reels/MachineArrays.h"

#include "game/debug/reels/ReelColumns.h"
#include "game/machines/classics/VidavezoSlotMachine.h"
#include "game/machines/jackpots/MossaloonSlotMachine.h"
#include "game/machines/jackpots/MustHitByJackpotSlotMachine.h"
#include "game/machines/jackpots/ZarArururoridSlotMachine.h"
#include "game/machines/locks/AdamEveSlotMachine.h"
#include "game/machines/locks/BeesSlotMachine.h"
#include "game/machines/locks/VuzuriZevazuSlotMachine.h"
#include "game/machines/locks/ZovuvaVivividaSlotMachine.h"
#include "game/machines/picks/RuruVodoSlotMachine.h"
#include "game/machines/progress/ConstantDrainSlotMachine.h"
#include "game/machines/progress/ReverAvuveSlotMachine.h"
#include "game/machines/progress/VolcanoSlotMachine.h"
#include "game/machines/scatters/DorerodaruSlotMachine.h"
#include "game/machines/scatters/VazedudAviveSlotMachine.h"
#include "game/machines/scatters/WildPandemicSlotMachine.h"
#include "game/machines/tracks/VudovuvUzorSlotMachine.h"
#include "game/machines/ways/VolatilitySliderSlotMachine.h"

namespace {

// Finds the class that a member pointer belongs to. A member inherited from a base yields the
// base, so the test then accepts all machines of that base.
template <class Member>
struct GridOwner;
template <class Cells, class Machine>
struct GridOwner<Cells Machine::*> {
  using Type = Machine;
};

// The grid is a template argument so that the two lambdas need no capture; only then do they
// convert to the plain function pointers in MachineArray.
template <auto grid>
constexpr MachineArray Listed(const char* name) {
  using Machine = GridOwner<decltype(grid)>::Type;
  return {name,
          [](const SlotMachine& machine) {
            // For the rows of SlotMachine the cast holds for every machine. For the others it asks
            // for the object's run-time class, so subclasses pass as well.
            const SlotMachine* any = &machine;
            return dynamic_cast<const Machine*>(any) != nullptr;
          },
          [](const SlotMachine& machine, DebugReelArrayDisplay& column) {
            // This cast checks nothing, so show may only be called with a machine that belongsTo
            // has accepted. The member's type picks the overload of SetTextArray.
            column.SetTextArray(static_cast<const Machine&>(machine).*grid);
          }};
}

// The order here is the order of the result, so the rows of SlotMachine have to stay ahead. A name
// may recur, as flippingSymbols does, since each row tests for its own class.
constexpr MachineArray kMachineArrays[] = {
    Listed<&SlotMachine::slotResults>("slotResults"),
    Listed<&SlotMachine::slotWinningSymbols>("slotWinningSymbols"),
    Listed<&SlotMachine::scatterWinningSymbols>("scatterWinningSymbols"),
    Listed<&SlotMachine::symbolsLocked>("symbolsLocked"),
    Listed<&SlotMachine::excitedSymbols>("excitedSymbols"),
    Listed<&AdamEveSlotMachine::adamsWalking>("adamsWalking"),
    Listed<&AdamEveSlotMachine::evesWalking>("evesWalking"),
    Listed<&BeesSlotMachine::beeWilds>("beeWilds"),
    Listed<&ConstantDrainSlotMachine::wildAppear>("wildAppear"),
    Listed<&DorerodaruSlotMachine::flippingSymbols>("flippingSymbols"),
    Listed<&MossaloonSlotMachine::fgSymbolValues>("fgSymbolValues"),
    Listed<&MossaloonSlotMachine::jpSlotResults>("jpSlotResults"),
    Listed<&MustHitByJackpotSlotMachine::wildScatter>("wildScatter"),
    Listed<&ReverAvuveSlotMachine::frozenSymbols>("frozenSymbols"),
    Listed<&ReverAvuveSlotMachine::meltedSymbols>("meltedSymbols"),
    Listed<&RuruVodoSlotMachine::reelStickers>("reelStickers"),
    Listed<&VazedudAviveSlotMachine::scatterValues>("scatterValues"),
    Listed<&VazedudAviveSlotMachine::oversizedBlocks>("oversizedBlocks"),
    Listed<&VazedudAviveSlotMachine::blockMultipliers>("blockMultipliers"),
    Listed<&VidavezoSlotMachine::wildsAdded>("wildsAdded"),
    Listed<&VolatilitySliderSlotMachine::flippingSymbols>("flippingSymbols"),
    Listed<&VolcanoSlotMachine::symbolStickers>("symbolStickers"),
    Listed<&VolcanoSlotMachine::wildSymbols>("wildSymbols"),
    Listed<&VudovuvUzorSlotMachine::newBonusSymbols>("newBonusSymbols"),
    Listed<&VuzuriZevazuSlotMachine::flippingSymbols>("flippingSymbols"),
    Listed<&WildPandemicSlotMachine::wildsLanded>("wildsLanded"),
    Listed<&ZarArururoridSlotMachine::jackpotIndexes>("jackpotIndexes"),
    Listed<&ZovuvaVivividaSlotMachine::featureThisSpin>("featureThisSpin"),
    Listed<&ZovuvaVivividaSlotMachine::locks>("locks"),
};

}  // namespace

std::vector<MachineArray> GetMachineArrays(const SlotMachine& machine) {
  std::vector<MachineArray> arrays;
  for (const MachineArray& array : kMachineArrays) {
    // A BeesSlotMachine, for example, passes the five common rows and beeWilds.
    if (array.belongsTo(machine)) arrays.push_back(array);
  }
  return arrays;
}

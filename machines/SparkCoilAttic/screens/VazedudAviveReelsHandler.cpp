// Spark Coil Attic. Blocks merge in free spins, and arcs tie the jars together in respins.
#include "game/app/bus/NotificationCenter.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/SparkCoilAttic/VazedudAviveSlotMachine.h"
#include "machines/SparkCoilAttic/screens/MergingSameSymbolHandler.h"
#include "machines/SparkCoilAttic/screens/ScatterLinkElectricity.h"
#include "machines/SparkCoilAttic/screens/VazedudAviveNotices.h"

class VazedudAviveReelsHandler : public MachineReelsHandler {
  using Electricity = ReelFXTypeScatterLinkElectricityConnection;

  void Init() override {
    mergingSameSymbolHandler = ReelsEffectsManager::Instance()->Setup<MergingSameSymbolHandler>();
    reelsManager->reelFX()->LoadOnDemand("ScatterLinkElectricityConnection (ReelFX)");
  }

  Routine OnSpinStart() override {
    co_await NextFrame();
    mergingSameSymbolHandler->HideAll();
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    if (machine.spinType == SpinType::FREESPIN) co_await Seconds(ShowFreeSpin());
    const bool isRespin = machine.spinType == SpinType::RESPIN;
    if (!isRespin && machine.NextToken() != SpinType::RESPIN) co_return;
    reelsManager->reelFX()->Play<Electricity>(1);
    co_await Seconds(isRespin ? 0.4f : 1.4f);
  }

  Routine OnSpinEndedAfterWinLine() override {
    co_await NextFrame();
    if (machine.spinType == SpinType::RESPIN && machine.NextToken() != SpinType::RESPIN) {
      reelsManager->reelFX()->Stop<Electricity>(1);
    }
  }

  bool ShowsFreeSpinTrigger(bool isRetrigger) const override { return !isRetrigger; }

  // Answers the seconds that it takes.
  float ShowFreeSpin() {
    float seconds = 0;
    if (machine.freespinsGained > 0) {
      NotificationCenter::PostNotification(nullptr, kFreeSpinScatterLinkRetrigger,
                                           machine.freespinsGained);
      seconds += 0.5f;
    }
    if (dynamic_cast<VazedudAviveSlotMachine&>(machine).ExistMergingSymbol()) {
      mergingSameSymbolHandler->Show();
      seconds += 1;
    }
    return seconds;
  }

  Ref<MergingSameSymbolHandler> mergingSameSymbolHandler;
};

REGISTER_REELS_HANDLER(VazedudAvive, VazedudAviveReelsHandler)

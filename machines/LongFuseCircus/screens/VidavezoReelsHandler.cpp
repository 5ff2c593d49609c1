// Long Fuse Circus. Sparks fly from the bonus symbols to the fuse; in free spins the added wilds
// explode into place.
#include "game/app/bus/NotificationCenter.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "machines/LongFuseCircus/VidavezoSlotMachine.h"
#include "machines/LongFuseCircus/screens/FuseEffects.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"

class VidavezoReelsHandler : public MachineReelsHandler {
  static constexpr float kHalfExplosion = 0.45f, kSparkFlight = 0.55f;

  void OnReelSettled(Reel& reel) override {
    for (int row : RowsShowing(reel, MachineFront::SYMBOL_FREESPIN)) {
      reelsManager->Start(SendSpark(reel.GetSymbolObject(row)->Owner()->WorldPosition()));
    }
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    const CellSet wilds = dynamic_cast<VidavezoSlotMachine&>(machine).wildsAdded;
    if (!wilds.Any()) co_return;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (wilds.Has(reel, row)) reelsManager->ExplodeSymbol(reel, row, "wi");
      }
    }
    co_await Seconds(kHalfExplosion);
    SlotsSoundManager::PlaySound(SlotsSoundManager::reels().explosionSound, "UI");
    co_await Seconds(kHalfExplosion);
  }

  Routine PostspinAnimsAfterTallySymbols() override {
    NotificationCenter::PostNotification(nullptr, kDidedezoReruvPostSpinAnimations);
    co_await NextFrame();
    if (!machine.freespinFeatureTriggered) co_return;
    co_await NextFrame();  // the lines' own win comes when the smoke has cleared
    co_await Until([] { return OtherWindowsManager::Instance()->GetActiveWindowsCount() == 0; });
  }

  Routine SendSpark(Vec3 from) {
    const auto meters = Scenes::FindAll<DidedezoReruvFuseEffect>();
    if (meters.empty()) co_return;
    const Vec3 to = meters.front()->thumb->WorldPosition();
    const Ref<Object> spark =
        Template::Make("machines/LongFuseCircus/Spark", reelsManager->Owner());
    spark->SetWorldPosition(from);
    Sound::Play("machines/LongFuseCircus/spark");
    co_await Finished(Tween::MoveInWorld(spark, to, kSparkFlight).Ease(Ease::QuadIn));
    co_await Finished(Tween::Scale(spark, 0, 0.3f));
    spark->Destroy();
  }
};
REGISTER_REELS_HANDLER(Vidavezo, VidavezoReelsHandler)

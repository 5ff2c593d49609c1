// Coconut Catapult. The covers follow the machine's stage. Coconuts that open a reel fly at its
// lock.
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/view/LinesManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/CoconutCatapult/ZuvivivaSlotMachine.h"
#include "machines/CoconutCatapult/screens/ZuvivivaReelEffect.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Template.h"

class ZuvivivaReelsHandler : public MachineReelsHandler {
  static constexpr float kFlight = 0.6f, kBetweenShots = 0.28f, kArc = 260;

  int Stage() const { return dynamic_cast<ZuvivivaSlotMachine&>(machine).cannonSets; }

  void Init() override {
    zuvivivaReelEffectHandler = ReelsEffectsManager::Instance()->Setup<ZuvivivaReelEffectHandler>();
  }

  Routine OnSpinStart() override {
    LinesManager::Instance()->ResetLinesPosition();  // of those that play at this stage
    reelsManager->isPreHighlighting = true;          // the view would wait for all five to turn
    for (ZuvivivaReelEffect* cover : zuvivivaReelEffectHandler->zuvivivaReels) {
      if (cover) cover->veil->SetActive(false);
    }
    co_return;
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    co_await NextFrame();
    // The last free spin's wins are shown before the reels are covered again.
    if (Stage() == 0 || Stage() == zuvivivaReelEffectHandler->State()) co_return;
    const Ref<ZuvivivaReelEffect> cover = zuvivivaReelEffectHandler->OpenedBy(Stage());
    if (cover) co_await ShootAt(cover->lockSprite);
    zuvivivaReelEffectHandler->SetState(Stage());
    if (!cover) co_return;
    cover->veil->SetActive(true);
    Sound::Play("machines/CoconutCatapult/open");
    co_await Until([cover] { return !cover || !cover->IsOpening(); });
  }
  void OnFreeSpinsEnd() override {
    ReelWinCycler::Instance()->HideWinnings();  // long lines would run on under the covers
    zuvivivaReelEffectHandler->SetState(Stage());
  }
  void ClearUIForRespin() override { zuvivivaReelEffectHandler->SetState(Stage()); }

  Routine ShootAt(Ref<Object> lock) {
    for (Reel* reel : reelsManager->reels()) {
      for (int row : RowsShowing(*reel, MachineFront::SYMBOL_FREESPIN)) {
        reelsManager->Start(Fly(reel->GetSymbolObject(row)->Owner()->WorldPosition(), lock));
        co_await Seconds(kBetweenShots);
      }
    }
    co_await Seconds(kFlight - kBetweenShots);
  }

  Routine Fly(Vec3 from, Ref<Object> lock) {
    const Ref<Object> coconut =
        Template::Make("machines/CoconutCatapult/Coconut", reelsManager->Owner());
    coconut->SetWorldPosition(from);
    const Vec3 to = lock->WorldPosition();
    const Vec3 way[] = {Lerp(from, to, 0.5f) + Vec3{0, kArc, 0}, to};
    Sound::Play("machines/CoconutCatapult/shot");
    co_await Finished(Tween::PathInWorld(coconut, way, kFlight).Ease(Ease::Linear));
    Tween::PunchTurn(lock, {0, 0, 24}, 0.3f);
    coconut->FindBelow("Nut")->SetActive(false);
    coconut->FindBelow("Splinters")->SetActive(true);
    co_await Seconds(1);
    coconut->Destroy();
  }

  Ref<ZuvivivaReelEffectHandler> zuvivivaReelEffectHandler;
};
REGISTER_REELS_HANDLER(Zuviviva, ZuvivivaReelsHandler)

/*
 * Once the reels have stopped, shows the credits won by the machine's minigame feature on a banner
 * of their own, and holds back the big win until that banner has faded.
 */
#include "game/machine_screens/base/PrizeReelsHandler.h"

#include "game/engine/machine/MachineFront.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Template.h"

Routine PrizeReelsHandler::OnSpinEndedBeforeBigWin() {
  constexpr float kSymbolsAlone = 0.6f, kShown = 2.4f, kShownInAHurry = 1.3f, kFade = 0.25f;
  // The multiplier applies to the sum of both: 200 and 50 credits at a multiplier of 3 make a
  // prize of 750.
  Decimal prize =
      (machine.minigameCreditValue + machine.minigameHitCreditValue) * machine.creditWinningsMult;
  if (!machine.minigameFeatureTriggered || prize.Sign() <= 0) co_return;
  if (!reelsManager->spinCancelled) co_await Seconds(kSymbolsAlone);

  Ref<Object> banner = Template::Make("celebrations/Prize", reelsManager->Owner());
  if (!banner) co_return;
  // A celebration counts the amount itself: then the prize is only announced.
  bool isCelebrated = WinEffects::Instance()->IsCelebrated();
  banner->FindBelow(isCelebrated ? "Announced" : "Counted")->SetActive(true);
  if (!isCelebrated) banner->GetBelow<CountUpLabel>()->SetText(prize, 0);
  SlotsSoundManager::PlaySound(SlotsSoundManager::wins().midWinSound, "UI");
  // The flag is read again here, so a spin cancelled during the first wait still cuts this one
  // from 2.4 to 1.3 seconds.
  co_await Seconds(reelsManager->spinCancelled || isCelebrated ? kShownInAHurry : kShown);
  co_await Finished(Tween::Alpha(banner, 0, kFade));
  banner->Destroy();
}

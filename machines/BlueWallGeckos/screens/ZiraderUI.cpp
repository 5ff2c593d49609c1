// Blue Wall Geckos
#include <vector>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/HeldSymbols.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/BlueWallGeckos/ZiraderSlotMachine.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

const ZiraderSlotMachine& Geckos() { return dynamic_cast<ZiraderSlotMachine&>(PlayedMachine()); }

// While scatters stick it holds the bet, and a banner says how many are missing. The top bar
// stays: these spins cost coins, and a player who can't pay the held bet needs the way out.
class ZiraderUI : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<ZiraderUI>& t) {
    t.Field("ziraderLockMessage", &ZiraderUI::ziraderLockMessage);
    t.Field("labelMessage", &ZiraderUI::labelMessage);
    t.Call(kFullScreenToggle, &ZiraderUI::OnFullScreenToggle);
  }
  Ref<TweenPosition> ziraderLockMessage;
  Ref<Label> labelMessage;

 private:
  static constexpr const char* ColorFormat = "[FF0500]{0} [fef699]";

  void Init() override { NotificationCenter::AddObserver(this, kFullScreenToggle); }

  void OnSlotsEngine_SpinEnded(const Notification&) override {
    HoldBet(Geckos().spinsTilUnlock > 0);
  }

  void OnSpinEnded(const Notification&) override {
    const int spins = Geckos().spinsTilUnlock;
    if (shown != (spins > 0)) ziraderLockMessage->Play(spins > 0);
    shown = spins > 0;
    if (!shown) return;
    ReelsManager::Instance()->LockSymbols(false);  // the view drops them when no spin is queued
    const int missing = Geckos().minigameSymbolsToTrigger - Geckos().symbolsLocked.Count();
    const std::string message = Localization::Get("zirader_machine_message", {}, spins == 1);
    labelMessage->SetText(
        Format(message, {Format(ColorFormat, {missing}), Format(ColorFormat, {spins})}));
  }

  void OnFullScreenToggle(const Notification& notice) {
    if (shown) ziraderLockMessage->Play(!notice.Get(kFullScreenToggle));
  }

  bool shown = false;
};

// What each number of scatters pays, in bets, with a light on the one that was won.
class ZiraderPrizes : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<ZiraderPrizes>& t) {
    t.Field("prizeLabels", &ZiraderPrizes::prizeLabels).Field("light", &ZiraderPrizes::light);
  }
  std::vector<Ref<Label>> prizeLabels;  // from the smallest
  Ref<Object> light;

 private:
  void Init() override {
    for (std::size_t i = 0; i < prizeLabels.size(); ++i) {
      prizeLabels[i]->SetText(Str("×", FormatNumber(Geckos().scatterPayouts.at(i), "#,##0")));
    }
  }

  void OnSpinStarted(const Notification&) override { light->SetActive(false); }

  void OnSlotsEngine_SpinEnded(const Notification&) override {
    if (Geckos().minigameHitCreditValue.IsZero()) return;
    const int won = Geckos().numMinigameSymbols - Geckos().minigameSymbolsToTrigger;
    if (won < 0) return;
    light->SetWorldPosition(prizeLabels.at(won)->Owner()->Parent()->WorldPosition());
    light->SetActive(true);
  }
};

}  // namespace

REGISTER_COMPONENT(ZiraderUI, BaseMachineAnimationEffects)
REGISTER_COMPONENT(ZiraderPrizes, BaseMachineAnimationEffects)

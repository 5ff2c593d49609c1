// Storm Grass Bison
#include <algorithm>
#include <vector>

#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/celebrations/LastWinLabel.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "machines/StormGrassBison/ZovevezIziruraSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Counts the losses of a run, on the win label and on a board, and announces their payback.
class ZovevezIziruraCashBackUI : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<ZovevezIziruraCashBackUI>& t) {
    using Self = ZovevezIziruraCashBackUI;
    t.Field("cashBackGroup", &Self::cashBackGroup).Field("marks", &Self::marks);
    t.Field("maxXDisplay", &Self::maxXDisplay);
  }
  Ref<Object> cashBackGroup;
  std::vector<Ref<Object>> marks;
  int maxXDisplay = ZovevezIziruraSlotMachine::kMissesForPayback;

 private:
  static constexpr const char* SPACES = "    ";
  static constexpr float kAnnounced = 2;

  static int Misses() {
    return dynamic_cast<ZovevezIziruraSlotMachine&>(PlayedMachine()).numMisses;
  }
  static LastWinLabel* WinLabel() {
    const WinValueDisplay* display = WinValueDisplay::Instance();
    return display ? display->GetAppropriateLabel(WinLabelType::PRIMARY) : nullptr;
  }

  void OnSlotsEngine_SpinEnded(const Notification&) override {
    for (int i = 0; Object * mark : marks) mark->SetActive(i++ < Misses());
  }

  void OnSpinEnded(const Notification&) override {
    if (LastWinLabel* label = WinLabel()) label->dontClearOnSpin = Misses() > 0;
    if (PlayedMachine().minigameHitCreditValue.Sign() <= 0) return SetWinText();
    Stop(announcing_);
    announcing_ = Start(Announce());
  }

  Routine Announce() {
    cashBackGroup->SetActive(false);  // so that it starts anew
    cashBackGroup->SetActive(true);
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("cashBack"));
    co_await Seconds(kAnnounced);
    AnimationEnd();
  }

  void AnimationEnd() {
    WinEffects::CashOutStacks();
    cashBackGroup->SetActive(false);
    SetWinText();
  }

  void SetWinText() const {
    LastWinLabel* label = WinLabel();
    if (!label || Misses() == 0) return;
    std::string text = "X";
    for (int i = 1; i < std::min(Misses(), maxXDisplay); ++i) (text += SPACES) += "X";
    label->UpdateLastWinText(text, Align::Centre, true);
  }

  RoutineHandle announcing_;
};
REGISTER_COMPONENT(ZovevezIziruraCashBackUI, BaseMachineAnimationEffects)

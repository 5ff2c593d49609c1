// Cipher Wheel Bureau. The respins that are left, in one form for paid spins and one for free
// spins.
#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/FreeSpinLockedSymbolsIndicator.h"
#include "game/machines/MachineValueSlots.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/widgets/Label.h"

// Chooses which counter to show by the token that comes next, and keeps its labels in step with
// the machine's respin count. OnSpinEnded switches the groups and posts the start and end notices;
// Refresh, called at both ends of a spin, writes the number.
class FreeSpinLockedSymbolsIndicatorVuzuriZevazu : public FreeSpinLockedSymbolsIndicator {
 public:
  static void Describe(ClassTable<FreeSpinLockedSymbolsIndicatorVuzuriZevazu>& t) {
    using Self = FreeSpinLockedSymbolsIndicatorVuzuriZevazu;
    t.Field("respinsRemainingLabels", &Self::respinsRemainingLabels);
    t.Field("respinsCounterGroup", &Self::respinsCounterGroup);
    t.Field("respinsCounterFreeSpinsGroup", &Self::respinsCounterFreeSpinsGroup);
  }
  std::vector<Ref<Label>> respinsRemainingLabels;
  Ref<Object> respinsCounterGroup, respinsCounterFreeSpinsGroup;

  void InitializeFreeGameDisplay() override { Show(nullptr); }
  void OnEnabled() override { Show(nullptr); }
  void OnSpinStarted(const Notification&) override { Refresh(); }

  void OnSpinEnded(const Notification&) override {
    constexpr float kAnnouncement = 1.4f;
    const MachineFront& machine = PlayedMachine();
    const SpinType next = machine.NextToken();
    // Only the change from another spin into respins counts as the start; from one respin to the
    // next the group stays as it is.
    if (next == SpinType::RESPIN && machine.spinType != SpinType::RESPIN) {
      Show(respinsCounterGroup);
      NotificationCenter::PostNotification(this, kRespinStarted);
    } else if (next == SpinType::FREESPIN) {
      // Free spins in which respins run have the free spin token too, so the respin count tells
      // them apart.
      Show(Respins() < 1 ? nullptr : respinsCounterFreeSpinsGroup.Get());
    } else if (next != SpinType::RESPIN) {
      Show(nullptr);
      if (next == SpinType::NONE) NotificationCenter::PostNotification(this, kRespinEnded);
    }
    if (machine.minigameFeatureTriggered) {
      ReelsManager::Instance()->AddExtraWaitTimeAfterResults(kAnnouncement);
    }
    Refresh();
    if (machine.finalCreditPayout.Sign() > 0) {
      WinValueDisplay::Show(WinLabelType::PRIMARY, machine.finalCreditPayout);
    }
  }

 private:
  static int Respins() {
    // The count is -1 outside the feature and would otherwise be written so.
    return std::max(MachineValueSlots::respinFeatureSpins(PlayedMachine()), 0);
  }

  void Show(const Object* shown) {
    for (Object* group : {respinsCounterGroup.Get(), respinsCounterFreeSpinsGroup.Get()}) {
      // A null argument matches neither group and so hides both.
      group->SetActive(group == shown);
    }
  }

  void Refresh() {
    // The old number is compared with the new one: from 1 to 3 the labels jump, from 3 to 2 they
    // only change.
    const bool refilled = std::exchange(shown_, Respins()) < Respins();
    for (Label* label : respinsRemainingLabels) {
      label->SetText(Str(shown_));
      if (refilled) Tween::PunchScale(label->Owner(), {0.7f, 0.7f, 0}, 0.6f, 4);
    }
  }

  int shown_ = 0;
};
REGISTER_COMPONENT(FreeSpinLockedSymbolsIndicatorVuzuriZevazu, FreeSpinLockedSymbolsIndicator)

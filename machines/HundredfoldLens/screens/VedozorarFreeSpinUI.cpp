// Hundredfold Lens. Two lenses beside the reels, 10x and 100x, each with the free spins that are
// left at its power.
#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "machines/HundredfoldLens/VedozorarSlotMachine.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// It keeps no count or state of its own; VedozorarFreeSpinUI works both out from the machine and
// hands them over on each update.
class VedozorarMultiplierGroup : public Component {
 public:
  static void Describe(ClassTable<VedozorarMultiplierGroup>& t) {
    using Group = VedozorarMultiplierGroup;
    t.Field("addEffect", &Group::addEffect_).Field("fade", &Group::fade_);
    t.Field("activeEffect", &Group::activeEffect_).Field("winEffects", &Group::winEffects_);
    t.Field("countLabel", &Group::countLabel_);
  }
  enum class STATE { INACTIVE, IDLE, RUNNING };  // idle: its spins were just won

  void SetState(STATE state) {
    for (Object* effect : activeEffect_) effect->SetActive(state == STATE::RUNNING);
    fade_->SetActive(state == STATE::INACTIVE);
    // Off between two stages, so that the next one plays it anew.
    if (state != STATE::RUNNING) addEffect_->SetActive(state == STATE::IDLE);
  }
  // The 10x lens is given a difference, and one below zero is shown as 0.
  void SetLabel(int spins) { countLabel_->SetText(Str(std::max(spins, 0))); }
  void PlayWinEffect() {
    for (Tweener* effect : winEffects_) effect->Restart(true);
  }

 private:
  Ref<Object> addEffect_, fade_;
  std::vector<Ref<Object>> activeEffect_;
  std::vector<Ref<Tweener>> winEffects_;
  Ref<Label> countLabel_;
};
REGISTER_COMPONENT(VedozorarMultiplierGroup, Component)

class VedozorarFreeSpinUI : public Component {
 public:
  static void Describe(ClassTable<VedozorarFreeSpinUI>& t) {
    using UI = VedozorarFreeSpinUI;
    t.Field("root", &UI::root_).Field("group10x", &UI::group10x_);
    t.Field("group100x", &UI::group100x_);
    t.Call(kStartFreeSpin, &UI::StartFreeSpin).Call(kFreeSpinsEnd, &UI::OnFreeSpinsEnd);
    t.Call(kSpinStarted, &UI::UpdateStates).Call(kSlotsEngineSpinEnded, &UI::OnSpinPaid);
  }

  void OnCreated() override {
    // The same four notices are tied to their methods in Describe; a new one belongs in both
    // places.
    NotificationCenter::AddObserver(
        this, {kStartFreeSpin, kSpinStarted, kSlotsEngineSpinEnded, kFreeSpinsEnd});
    root_->SetActive(false);
  }

 private:
  void StartFreeSpin() {
    root_->SetActive(true);
    UpdateStates();
  }
  void OnFreeSpinsEnd() { root_->SetActive(false); }

  // The lens that was in use flashes for its win, even if its last spin is over.
  void OnSpinPaid() {
    // Must come before UpdateStates, which may move running_ to the other lens. running_ is set by
    // the time the root is seen on here, as StartFreeSpin calls UpdateStates straight after
    // turning it on.
    if (root_->IsOn() && PlayedMachine().finalCreditPayout.Sign() > 0) running_->PlayWinEffect();
    UpdateStates();
  }

  void UpdateStates() {
    using enum VedozorarMultiplierGroup::STATE;
    if (!root_->IsOn()) return;
    const auto& machine = dynamic_cast<const VedozorarSlotMachine&>(PlayedMachine());
    const bool isSuper = machine.superSpinEngaged;
    // The count stays at 5 only until the first super spin starts, so the 100x lens is idle
    // between its win and that start.
    const bool justWon = machine.superSpinCount == VedozorarSlotMachine::kSuperSpins;
    running_ = isSuper ? group100x_ : group10x_;
    group10x_->SetState(isSuper ? INACTIVE : RUNNING);
    group100x_->SetState(!isSuper ? INACTIVE : justWon ? IDLE : RUNNING);
    // The tokens include the super spins: with 12 tokens and 5 super spins due, the lenses read 7
    // and 5.
    group10x_->SetLabel(machine.GetTokenCount(SpinType::FREESPIN) - machine.superSpinCount);
    group100x_->SetLabel(machine.superSpinCount);
  }

  Ref<Object> root_;
  Ref<VedozorarMultiplierGroup> group10x_, group100x_, running_;
};
REGISTER_COMPONENT(VedozorarFreeSpinUI, Component)

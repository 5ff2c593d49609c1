// Shows the message of a Winning Streak while that lasts, with a light for each of its wild reels.
#include <vector>

#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/WildStreakMessage.h"
#include "game/machines/locks/CasinoSlotMachine.h"
#include "game/player/ZuzEdara.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"

class WinningStreakDisplay : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<WinningStreakDisplay>& t) {
    using Self = WinningStreakDisplay;
    t.Field("message", &Self::message_).Field("lights", &Self::lights_);
    t.Field("announcement", &Self::announcement_).Field("respinDelay", &Self::respinDelay_);
    t.Field("usualPlace", &Self::usualPlace_).Field("freeSpinsPlace", &Self::freeSpinsPlace_);
  }

  void OnSpinStarted(const Notification&) override {
    announcement_->SetActive(false);
    ShowLights();
  }

  void OnSpinEnded(const Notification&) override {
    const bool isFree = PlayedMachine().spinType == SpinType::FREESPIN;
    if (Streak() == 1) {
      ShowLights();
      message_->Owner()->SetWorldPosition(
          (isFree ? freeSpinsPlace_ : usualPlace_)->WorldPosition());
      message_->Show();
      announcement_->SetActive(true);
      SlotsSoundManager::PlaySound(
          SlotsSoundManager::GetMachineSound(MachineSoundNormalType::respin), "UI");
      ReelsManager::Instance()->AddExtraWaitTimeAfterResults(respinDelay_);
    } else if (Streak() == 0 && message_->IsActive()) {
      // Even after the last free spin the bet controls stay away, until the result is taken.
      isFree ? message_->SetActive(false) : message_->Hide();
      WinValueDisplay::Show(WinLabelType::PRIMARY, Game::ZuzEdara::last_awarded_amount);
    }
  }

 private:
  static int Streak() { return dynamic_cast<CasinoSlotMachine&>(PlayedMachine()).winningStreak; }
  void ShowLights() {
    for (int i = 0; i < std::ssize(lights_); ++i) lights_[i]->SetActive(i < Streak());
  }

  Ref<WildStreakMessage> message_;
  std::vector<Ref<Object>> lights_;
  Ref<Object> announcement_;
  Ref<Object> usualPlace_, freeSpinsPlace_;  // the status bar of free spins takes the usual one
  float respinDelay_ = 1.5f;                 // seconds that the first respin waits for it
};
REGISTER_COMPONENT(WinningStreakDisplay, BaseMachineAnimationEffects)

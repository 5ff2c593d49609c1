// Pothole Golf Club
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "machines/PotholeGolfClub/DezaSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Stands from the streak's start until its result, with what it has won.
class HotStreakMessage : public Component {
 public:
  static void Describe(ClassTable<HotStreakMessage>& t) {
    using Self = HotStreakMessage;
    t.Field("winningsLabel", &Self::winningsLabel);
    t.Call("Show", &Self::Show).Call(kFreeSpinsEnd, &Self::Hide);
    t.Call("PlayIntialLockedParticle", &Self::PlayIntialLockedParticle);
    t.Call(kPlayerWin, &Self::OnPlayerWin).Call("UpdateTotal", &Self::UpdateTotal);
  }
  Ref<CountUpLabel> winningsLabel;

  void OnCreated() override {
    NotificationCenter::AddObserver(this, kPlayerWin);
    NotificationCenter::AddObserver(this, kFreeSpinsEnd);
  }

 private:
  void Show() {
    GameControlUI::Instance()->HideStatusBar(ControlsType::TopStatusBar);
    GameControlUI::Instance()->LockStatusBar(ControlsType::TopStatusBar, true);
    SetActive(true);
    winningsLabel->FinishAt(PlayedMachine().totalFreespinPayout);
  }
  void Hide() {
    GameControlUI::Instance()->LockStatusBar(ControlsType::TopStatusBar, false);
    GameControlUI::Instance()->ShowStatusBar(ControlsType::TopStatusBar);
    SetActive(false);
  }
  void PlayIntialLockedParticle() {
    ReelFXRoot& effects = *ReelsManager::Instance()->reelFX();
    effects.Play<ReelFXTypeStreakParticleBurst>(PlayedMachine().numberOfReels - 1);
  }
  void OnPlayerWin() {
    CancelCall("UpdateTotal");
    CallLater("UpdateTotal", 0.35f);
  }
  void UpdateTotal() {
    if (IsActive()) winningsLabel->SetText(PlayedMachine().totalFreespinPayout);
  }
};
REGISTER_COMPONENT(HotStreakMessage, Component)

// Beside each row that pays: its sum and its multiplier.
class DezaScorecard : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<DezaScorecard>& t) { t.Field("rows", &DezaScorecard::rows); }
  std::vector<Ref<Label>> rows;

  void Init() override {
    ReelsManager::Instance()->onPostspinAnims.Add(this, [this] { Fill(); });
  }
  void OnSlotsEngine_SpinStarted(const Notification&) override {
    for (Label* label : rows) label->SetActive(false);
  }

 private:
  static const DezaSlotMachine& machine() {
    return dynamic_cast<DezaSlotMachine&>(PlayedMachine());
  }

  void Fill() {
    for (int row = 0; row < std::ssize(rows); ++row) {
      const DezaSlotMachine::RowScore& score = machine().rowScores[row];
      if (score.Pay() == 0) continue;
      rows[row]->SetText(score.mult > 1 ? Str(score.sum, "×", score.mult) : Str(score.sum));
      rows[row]->SetActive(true);
    }
  }
};
REGISTER_COMPONENT(DezaScorecard, BaseMachineAnimationEffects)

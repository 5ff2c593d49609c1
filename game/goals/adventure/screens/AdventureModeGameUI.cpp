// The adventure inside a machine: the goal with its bar, and the way back to the map.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/time/FrameSkipper.h"
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "game/goals/adventure/screens/ChallengeTypeUI.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/reels/view/ReelsManager.h"
#include "game/sales/rebuy/RecoupYourLossesPopup.h"
#include "game/ui/buttons/PaytableButton.h"
#include "game/ui/layout/TemplatesFromSlots.h"
#include "game/vip/SmoothUISlider.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

// Makes its folder's templates in a machine that was entered from the map, and in no other.
class AdventureModeUILoader : public TemplatesFromSlots {
 public:
  void OnCreated() override {
    const AdventureModeManager* adventure = AdventureModeManager::Instance();
    loadAllOnAwake = adventure && adventure->EnabledForLevel(LevelManager::currentLevelName());
    TemplatesFromSlots::OnCreated();
  }
};

void OpenMap() {
  SlotsEngine::Instance()->CancelAutoAndPending();
  AdventureModeManager::Instance()->OpenMapScene(AdventureModeManager::kMachineScene);
}

class AdventureModeGameUI : public FrameSkipper {
 public:
  static void Describe(ClassTable<AdventureModeGameUI>& t) {
    using UI = AdventureModeGameUI;
    t.Field("slider", &UI::slider).Field("progressionLabel", &UI::progressionLabel);
    t.Field("goalUI", &UI::goalUI).Field("freeTimeUI", &UI::freeTimeUI);
    t.Field("completedUI", &UI::completedUI);
    t.Call(kSlotsEngineSpinEnded, &UI::OnSpinSettled).Call(kSpinEnded, &UI::ShowProgress);
    t.Call(kFreeTimeEnded, &UI::OnFreeTimeEnded);
  }

  Ref<SmoothUISlider> slider;
  Ref<Label> progressionLabel;
  Ref<ChallengeTypeUI> goalUI;
  Ref<Object> freeTimeUI, completedUI;

  void OnStart() override {
    if (!Challenge()) return;
    NotificationCenter::AddObserver(this, {kSlotsEngineSpinEnded, kSpinEnded, kFreeTimeEnded});
    goalUI->Show(Task());
    slider->SetSlider(ShowPercent());
    freeTimeTask = Task().goalType == AdventureGoal::FREE_TIME &&
                   Challenge()->subType == AdventureSubType::SOURCE;
    freeTimeUI->SetActive(freeTimeTask);
    if (freeTimeTask) InitFreeTime();
  }

  // Counts the seconds of free time that have gone.
  void UpdateLogic() override {
    FreeTimeBonusManager* freeTime = FreeTimeBonusManager::Instance();
    if (!freeTimeTask || freeTime->GetCurrentState() != FreeTimeState::READY_RUNNING) return;
    const Decimal elapsed = Task().goal - Task().progression - freeTime->GetFreeTimeLeft();
    if (elapsed > 0) Report(elapsed);
  }

 private:
  static AdventureChallenge* Challenge() {
    AdventureModeManager* adventure = AdventureModeManager::Instance();
    return AdventureModeManager::MachineRunning() ? adventure->currentChallenge() : nullptr;
  }
  static AdventureChallenge::AdventureMachine Task() {
    if (!Challenge()) return {};
    return Challenge()->GetMachine(LevelManager::currentLevelName());
  }

  void InitFreeTime() {
    const int seconds = Task().goal.ToInt() - Task().progression.ToInt();
    const Decimal bet = Player::Instance().GetMinimumBet() / Game::base199CreditPackSize();
    FreeTimeBonusManager::Instance()->SetFreeTimeReady(seconds, bet);
  }

  // Stored with its coins, and shown when the win has been.
  void OnSpinSettled() { Count(Task().GetTaskProgress(PlayedMachine())); }
  void OnFreeTimeEnded() {
    if (freeTimeTask) Report(Task().goal);
  }

  void Report(const Decimal& amount) {
    Count(amount);
    ShowProgress();
  }
  void Count(const Decimal& amount) {
    if (!Challenge()) return;
    AdventureModeManager::Instance()->UpdateChallengeProgession(Task().name, amount);
  }
  void ShowProgress() {
    if (completed || !Challenge()) return;
    completed = Challenge()->GetProgress(Task().name) >= 1;
    slider->SetSliderValue(ShowPercent());
    if (completed) Start(ShowCompletedChallenge());
  }

  // Answers how full the bar is to be: never quite empty.
  float ShowPercent() {
    const Decimal progress = Challenge()->GetProgress(Task().name);
    progressionLabel->SetText(Format("{0:0.##}%", {progress * 100}));
    return std::max(progress.ToFloat(), 0.001f);
  }

  // Back to the map, once what was won and the cheer have been seen. No further bet is taken.
  Routine ShowCompletedChallenge() {
    constexpr float kCheer = 1.5f;
    static constexpr const char* kOverlay = "AdventureModeGameUI";
    SlotsEngine& engine = *SlotsEngine::Instance();
    auto isFreeTimeCollected = [this] {
      return !freeTimeTask ||
             FreeTimeBonusManager::Instance()->GetCurrentState() != FreeTimeState::COLLECT;
    };
    auto hasBarArrived = [this] { return !Tween::IsMoving(slider); };
    co_await Until(isFreeTimeCollected);
    co_await ShowBetweenSpins([] { SlotsEngine::Instance()->AddOverlay(kOverlay); });
    Game::StopAutoSpin();
    co_await Until(hasBarArrived);
    slider->SetSlider(ShowPercent());  // free spins may have hidden it on its way
    completedUI->SetActive(true);
    Sound::Play("adventure/goal");
    co_await Seconds(kCheer);
    engine.RemoveOverlay(kOverlay);
    co_await ShowBetweenSpins(&OpenMap);
  }

  bool completed = false, freeTimeTask = false;
};

class AdventureModeBackButton : public Component {
 public:
  static void Describe(ClassTable<AdventureModeBackButton>& t) {
    t.Field("background", &AdventureModeBackButton::background);
    t.Call(kUpdateBackButtonColor, &AdventureModeBackButton::UpdateBackButtonColor);
    t.Call("Leave", &AdventureModeBackButton::Leave);
  }
  Ref<Sprite> background;

  void OnCreated() override { NotificationCenter::AddObserver(this, kUpdateBackButtonColor); }

 private:
  void UpdateBackButtonColor(const Notification& notice) {
    background->colour = notice.data.Get("color", background->colour);
  }
  void Leave() {
    if (!RecoupYourLossesPopup::Offer(&OpenMap)) OpenMap();
  }
};

}  // namespace

REGISTER_COMPONENT(AdventureModeUILoader, TemplatesFromSlots)
REGISTER_COMPONENT(AdventureModeGameUI, FrameSkipper)
REGISTER_COMPONENT(AdventureModeBackButton, Component)

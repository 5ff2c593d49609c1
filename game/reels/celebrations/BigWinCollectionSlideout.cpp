// The stars and diamonds that the best win on this machine has earned. They slide out above the bet
// for a moment whenever there is one more, as soon as nothing else wants the player's eye.
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/LobbySlots.h"
#include "game/reels/celebrations/CelebrationNeighbours.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

class BigWinCollectionSlideout : public Component {
 public:
  static void Describe(ClassTable<BigWinCollectionSlideout>& t) {
    using Self = BigWinCollectionSlideout;
    t.Field("panel", &Self::panel).Field("slideRoot", &Self::slideRoot);
    t.Field("bigWinCollectionDisplay", &Self::bigWinCollectionDisplay);
    t.Field("shownAt", &Self::shownAt).Field("hiddenAt", &Self::hiddenAt);
    t.Field("duration", &Self::duration);
    t.Call("Show", &Self::Show).Call("Hide", &Self::Hide).Call("OnSpinEnded", &Self::OnSpinEnded);
    t.Call("OnFullScreenToggle", &Self::OnFullScreenToggle);
  }

  Ref<Panel> panel;
  Ref<Object> slideRoot, bigWinCollectionDisplay;
  Vec3 shownAt, hiddenAt{0, -50, 0};
  float duration = 0.5f;

  void OnCreated() override {
    NotificationCenter::AddObserver(this, "OnSpinEnded");
    NotificationCenter::AddObserver(this, "OnFullScreenToggle");
  }

  void OnStart() override {
    if (LobbySlots::IsAdventureRunning()) return;
    betUIPanel_ = Owner()->GetAbove<Panel>();
    lastCollected_ = BigWinCollectionSlots::GetCollectionLevel();
    panel->SetActive(true);
    BigWinCollectionSlots::updateUI(bigWinCollectionDisplay);
    Hide();
  }

  void Show() {
    panel->SetActive(true);
    // The new star is added before the player's eyes.
    Slide(0, 1).OnComplete(this,
                           [this] { BigWinCollectionSlots::updateUI(bigWinCollectionDisplay); });
    CancelCalls();
    CallLater("Hide", kShownFor);
  }

  void Hide() {
    if (!IsActive() || !panel->IsActive()) return HideInstantly();
    Slide(1, 0).OnComplete(this, [this] { panel->SetActive(false); });
  }

  void HideInstantly() {
    Tween::Kill(this);
    Place(0);
    panel->SetActive(false);
  }

  bool OKToShow() const {
    const SlotMachine& machine = PlayedMachine();
    auto* windows = OtherWindowsManager::Instance();
    auto* reels = ReelsManager::Instance();
    SpinType next = machine.NextToken();
    bool goesOn = next == SpinType::FREESPIN || next == SpinType::RESPIN ||
                  machine.freespinFeatureTriggered ||
                  (machine.spinType == SpinType::RESPIN && reels && reels->GetReelsSpinning() > 0);
    bool isCovered = isFullScreen_ || (windows && windows->GetActiveWindowsCount() > 0) ||
                     (betUIPanel_ && betUIPanel_->Alpha() < 0.99f);
    return !goesOn && !isCovered;
  }

 private:
  static constexpr float kShownFor = 4.5f;

  void OnSpinEnded() {
    if (LobbySlots::IsAdventureRunning()) return;
    int collected = BigWinCollectionSlots::GetCollectionLevel();
    if (collected < lastCollected_) {
      return Log::Error(Str("Something's weird, last collection was ", lastCollected_,
                            " but new collection is ", collected));
    }
    if (std::exchange(lastCollected_, collected) < collected && !waiting_.IsRunning()) {
      waiting_ = Start(ShowWhenOK());
    }
  }

  Routine ShowWhenOK() {
    co_await NextFrame();
    co_await NextFrame();
    co_await Until([this] { return OKToShow(); });
    Show();
  }

  void OnFullScreenToggle(const Notification& notice) {
    isFullScreen_ = notice.data.Get<bool>("isFullScreen");
    if (isFullScreen_) HideInstantly();
  }

  Tween Slide(float from, float to) {
    Tween::Kill(this);
    Place(from);
    return Tween::Value(this, from, to, duration, [this](float shown) { Place(shown); })
        .Ease(Ease::Linear);
  }

  void Place(float shown) {
    panel->SetAlpha(shown);
    slideRoot->SetPosition(hiddenAt + (shownAt - hiddenAt) * shown);
  }

  Ref<Panel> betUIPanel_;
  int lastCollected_ = -1;
  bool isFullScreen_ = false;
  RoutineHandle waiting_;
};
REGISTER_COMPONENT(BigWinCollectionSlideout, Component)

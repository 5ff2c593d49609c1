// The two buttons that open the offer of coins for a video.
#include "game/ads/AdsSlots.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/FrameSkipper.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/PlayerNotices.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Sprite.h"

// Beside the reels. Its first child is what is seen.
class BonusVideoInGame : public Component {
 public:
  // The notices are bound here to the methods that answer them; OnCreated subscribes to the same
  // four. A new notice needs both entries, the Call here and the name in that list.
  static void Describe(ClassTable<BonusVideoInGame>& t) {
    using C = BonusVideoInGame;
    t.Field("ListeningObject", &C::ListeningObject).Field("icon", &C::icon);
    t.Call(kSpinStarted, &C::OnSpinStarted).Call(kSpinEnded, &C::OnSpinEnded);
    t.Call(kLevelUp, &C::Refresh).Call(kPurchaseCompleted, &C::Refresh);
  }
  Ref<Button> ListeningObject;
  Ref<Sprite> icon;

  void OnCreated() override {
    ListeningObject->onClick.Add(this, [this] { OnPress(); });
    NotificationCenter::AddObserver(this, {kLevelUp, kPurchaseCompleted, kSpinStarted, kSpinEnded});
  }
  // Starts from rest each time it is enabled. A flag or a dimmed icon left over from an earlier
  // spin would otherwise go on blocking presses or looking blocked.
  void OnEnabled() override {
    spinning = false;
    icon->colour = {};
    Refresh();
  }

 private:
  static bool shouldShow() { return AdsManager::GameSceneButtonVersion() == 1; }
  // Switches the first child and not the owner, so this component stays enabled and can still hear
  // the notices that may bring the button back. The controller is tested first because the other
  // conditions matter only once it exists.
  void Refresh() {
    Owner()->Children().front()->SetActive(BonusVideoController::Instance() &&
                                           BonusVideoController::CanDisplayWindow() &&
                                           shouldShow());
  }
  void OnSpinStarted() { SetSpinning(true); }
  void OnSpinEnded() { SetSpinning(false); }
  // Dims the icon to half its light while the reels turn and back to full after, over 0.2 seconds.
  // The flag changes at once, so OnPress refuses before the fade has finished.
  void SetSpinning(bool on) {
    spinning = on;
    float light = on ? 0.5f : 1;
    Tween::Colour(icon.Get(), {light, light, light, 1}, 0.2f);
  }
  // A press during a spin is dropped, not kept for later. The entry point tells a press in an
  // adventure machine from one in an ordinary game.
  void OnPress() {
    if (spinning) return;
    BonusVideoController::Instance()->OpenWatchVideoPopup(
        AdsSlots::IsAdventureMachineRunning() ? VideoAdEntryPoint::Rewarded_Ad_Adventure_Button
                                              : VideoAdEntryPoint::Rewarded_Ad_Gameplay_Button);
  }

  bool spinning = false;
};
REGISTER_COMPONENT(BonusVideoInGame, Component)

// Anywhere else; its badge says that a video is ready.
class OpenRewardedVideoButton : public FrameSkipper {
 public:
  static void Describe(ClassTable<OpenRewardedVideoButton>& t) {
    t.Field("videoAvailableImage", &OpenRewardedVideoButton::videoAvailableImage);
    t.Field("buttonToListenTo", &OpenRewardedVideoButton::buttonToListenTo);
  }
  Ref<Object> videoAvailableImage;
  Ref<Button> buttonToListenTo;

  // Both fields are optional: without a badge there is nothing to check, and without a button
  // nothing to listen to. With 666 frames between checks, about 11 seconds at 60 frames a second,
  // the badge can lag behind the real state.
  void OnStart() override {
    framesToSkip = 666;
    if (videoAvailableImage) updateLogic.Add(this, [this] { CheckForVideos(); });
    if (buttonToListenTo) buttonToListenTo->onClick.Add(this, OnClickThis);
  }

 private:
  // A ready video is not enough for the badge. The offer asks for the same connection before it
  // plays, and would show the no connection popup instead.
  void CheckForVideos() {
    videoAvailableImage->SetActive(BonusVideoController::VideoReady() &&
                                   JsonApiRequester::Instance().Reachable());
  }
  // The scene decides the entry point: the lobby first, then a game, and whatever is neither
  // counts as an adventure. The badge has no say here, so a press opens the offer even while no
  // video is ready.
  static void OnClickThis() {
    using enum VideoAdEntryPoint;
    VideoAdEntryPoint from = GameLevelLoadLogic::InLobby()  ? FREE_Button_Lobby_Video_Ad_Reward
                             : GameLevelLoadLogic::InGame() ? Rewarded_Ad_FREE_Gameplay_Button
                                                            : Rewarded_Ad_Adventure_Button;
    if (auto* videos = BonusVideoController::Instance()) videos->OpenWatchVideoPopup(from);
  }
};
REGISTER_COMPONENT(OpenRewardedVideoButton, FrameSkipper)

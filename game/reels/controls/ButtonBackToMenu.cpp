/*
 * Takes the player from the machine back to the menu. A click first gives the leave offers their
 * chance; if none opens, Leave schedules LoadLevel and plays the closing animation while that call
 * is pending. The timing hangs on delay: moves and scales last that long, fades end with it, and
 * the load follows shortly after. ScaleIn plays the opening counterpart with the same lists of
 * objects.
 */
#include "game/reels/controls/ButtonBackToMenu.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/reel/Reel2DSymbolsStrip.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/ui/behaviours/FullScreenSlots.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(ButtonBackToMenu, Component)

void ButtonBackToMenu::Describe(ClassTable<ButtonBackToMenu>& t) {
  t.Field("delay", &ButtonBackToMenu::delay).Field("fadeTime", &ButtonBackToMenu::fadeTime);
  t.Field("scaleAmount", &ButtonBackToMenu::scaleAmount);
  t.Field("scaleAmount2nd", &ButtonBackToMenu::scaleAmount2nd);
  t.Field("easeType", &ButtonBackToMenu::easeType);
  t.Field("tweenThese", &ButtonBackToMenu::TweenThese);
  t.Field("scaleIn", &ButtonBackToMenu::scaleIn).Field("scaleOut", &ButtonBackToMenu::scaleOut);
  t.Field("scaleOut2nd", &ButtonBackToMenu::scaleOut2nd);
  t.Field("fadePanels", &ButtonBackToMenu::fadePanels);
  t.Field("goFullScreen", &ButtonBackToMenu::goFullScreen);
  t.Field("backToMenuButton", &ButtonBackToMenu::backToMenuButton);
  t.Call(kLeaveGameScene, &ButtonBackToMenu::LeaveGameScene);
  // Leave passes "LoadLevel" both to CallLater and to IsCallPending, so all three strings must
  // agree.
  t.Call("LoadLevel", &ButtonBackToMenu::LoadLevel).Call("ScaleIn", &ButtonBackToMenu::ScaleIn);
  t.Call("ButtonClick", &ButtonBackToMenu::ButtonClick);
}

namespace {
constexpr float kGone = 0.01f;  // a scale at which nothing is seen
constexpr float kLoadAfterShow = 0.1f;

// Strips have no panel of their own; their alpha is that of their symbols.
void FadeStrips(const Living* owner, float from, float to, float seconds, float delay) {
  for (auto* strip : Scenes::FindAll<Reel2DSymbolsStrip>()) {
    // The strip may be gone before the tween ends, so each step tests the reference.
    Ref<Reel2DSymbolsStrip> faded = strip;
    Tween::Value(owner, from, to, seconds, [faded](float alpha) {
      if (faded) faded->SetAlpha(alpha);
    }).Delay(delay);
  }
}
}  // namespace

void ButtonBackToMenu::OnCreated() {
  NotificationCenter::AddObserver(this, kLeaveGameScene);
  // A button bound in the scene wins; otherwise the one on this object is used, if there is one.
  if (!backToMenuButton) backToMenuButton = Get<Button>();
  if (backToMenuButton) backToMenuButton->onClick.Add(this, [this] { ButtonClick(); });
}

void ButtonBackToMenu::OnStart() {
  std::string variant = AppConfigs::Get().appConfig.gamePathName;
  // A variant containing "harrowgate" in any case is cut to that one name, so "harrowgate2" gives
  // "Harrowgate_MainMenu". Any other keeps its spelling: "Abc" gives "Abc_MainMenu".
  level_ = (Contains(ToLower(variant), "harrowgate") ? "Harrowgate" : variant) + "_MainMenu";
}

void ButtonBackToMenu::ButtonClick() {
  // Each click starts the round of offers anew.
  recoupTried_ = othersTried_ = false;
  CheckPopupsToShowBeforeQuit();
}

void ButtonBackToMenu::CheckPopupsToShowBeforeQuit() {
  // The flag is set before the offer is tried, so a further call in the same round goes on to the
  // next step instead of opening it again.
  if (!std::exchange(recoupTried_, true) && LeaveOfferSlots::OpenRecoupYourLosses()) return;
  // These two share one flag, and the second is asked only if the first returns false.
  if (!std::exchange(othersTried_, true) && (LeaveOfferSlots::ConfirmLeavingTournament() ||
                                             LeaveOfferSlots::OpenMeltyReelLossAversion())) {
    return;
  }
  Start(Leave());
}

Routine ButtonBackToMenu::Leave() {
  // The pending call marks a departure under way, so a second click during the animation changes
  // nothing.
  if (IsCallPending("LoadLevel")) co_return;  // on the way already
  // A delay of 0.5 loads after 0.6 s, just past the end of the animation; with no delay the load
  // is due at once.
  const float untilLoad = delay > 0 ? delay + kLoadAfterShow : 0;
  NotificationCenter::PostNotification(this, kMenuLoadingSoon, untilLoad);
  if (GameLevelLoadLogic::InGame()) TMRWrapper::QuitLevel(GameLevelLoadLogic::LoadedLevel());
  // Scheduled before the first wait, so the test at the top already holds when Leave is started
  // again in the next frame.
  CallLater("LoadLevel", untilLoad);
  co_await NextFrame();

  SlotsEngine::Instance()->CancelAutoAndPending();
  Game::tournamentMode = false;
  if (auto* cycler = ReelWinCycler::Instance()) cycler->HideWinnings();
  co_await NextFrame();

  // This way skips the animation, but the load scheduled above stays pending.
  if (goFullScreen) {
    FullScreenSlots::GoFullScreen("ButtonBackToMenu", false, false);
    co_return;
  }
  // Has to come before the loops, since it may fill the scaleOut list they walk.
  AttemptPopulateScaleOutWithGameControlUI();
  for (Object* object : TweenThese) {
    // One visible width to the left takes an object from its place out of view.
    Tween::MoveX(object, object->Position().x - SceneView::Visible().width, delay).Ease(easeType);
  }
  for (Object* object : scaleIn) Tween::Scale(object, kGone, delay).Ease(easeType);
  for (Object* object : scaleOut) {
    Tween::Scale(object, object->Scale() * scaleAmount, delay).Ease(easeType);
  }
  for (Object* object : scaleOut2nd) {
    Tween::Scale(object, object->Scale() * scaleAmount2nd, delay).Ease(easeType);
  }
  for (Panel* panel : fadePanels) {
    // The fade is set to end together with the scaling: with delay 0.5 and fadeTime 0.2 it runs
    // from 0.3 to 0.5 s.
    Tween::Alpha(panel, 0, fadeTime).Delay(delay - fadeTime).Ease(easeType);
  }
  FadeStrips(this, 1, 0, fadeTime, delay - fadeTime);
}

void ButtonBackToMenu::AttemptPopulateScaleOutWithGameControlUI() {
  GameControlUI* controls = GameControlUI::Instance();
  // An empty list or a null first entry counts as not set up; the whole list is then replaced by
  // the control bar.
  if (controls && (scaleOut.empty() || !scaleOut.front())) scaleOut = {controls->Owner()};
}

void ButtonBackToMenu::LoadLevel() {
  // Noted before the load is requested, while the current level is still the machine being left.
  LevelManager::previousLevelPlayed = LevelManager::currentLevelName();
  TMRWrapper::LoadLevel(level_);
}

void ButtonBackToMenu::ScaleIn() {
  AttemptPopulateScaleOutWithGameControlUI();
  for (Panel* panel : fadePanels) {
    panel->SetAlpha(0);
    Tween::Alpha(panel, 1, fadeTime);
  }
  FadeStrips(this, 0, 1, fadeTime, 0);
  auto shrink = [](Object* object, Vec3 amount, float seconds) {
    // The scale found here is the one the tween returns to, so it is read before the object is
    // changed, and ScaleIn expects the objects at their normal size.
    Vec3 rest = object->Scale();
    object->SetScale(rest * amount);
    Tween::Scale(object, rest, seconds);
  };
  // The first group settles a twelfth earlier than the second: with delay 0.6, at 0.55 s against
  // 0.6 s.
  for (Object* object : scaleOut) shrink(object, scaleAmount, delay - delay / 12);
  for (Object* object : scaleOut2nd) shrink(object, scaleAmount2nd, delay);
}

/*
 * Switches the slots screen to full view and back on behalf of several requesters. GoFullScreen
 * keeps their names in FullScreenStack: the first one opens the view, and it closes when the last
 * has gone. A change moves the panels, hides or shows the controls, may fade the reels and posts a
 * toggle notice at once. Complete follows after transitionDuration, ends the tweens and posts the
 * second notice. Other code reaches the manager through the FullScreenSlots functions that are
 * filled here.
 */
#include "game/reels/screen/FullScreenManager.h"

#include <algorithm>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/logs/D.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/lobby/behaviours/UISavedLayoutTransformBasedOnReelSet.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/behaviours/FullScreenSlots.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

static constexpr Notice<> kFullScreenComplete{"OnFullScreenComplete"};

REGISTER_COMPONENT(FullScreenManager, Component)
void FullScreenManager::Describe(ClassTable<FullScreenManager>& t) {
  using Self = FullScreenManager;
  // Complete is registered under the same name by which GoFullScreen schedules and cancels it.
  t.Field("transitionDuration", &Self::transitionDuration)
      .Field("transitionEaseType", &Self::transitionEaseType)
      .Field("panelFG_ReelsBorder", &Self::panelFG_ReelsBorder)
      .Field("panelFG_ReelsBorder_scaleUp", &Self::panelFG_ReelsBorder_scaleUp)
      .Field("panelBG_ReelsBackground", &Self::panelBG_ReelsBackground)
      .Field("panelBG_ReelsBackground_scaleUp", &Self::panelBG_ReelsBackground_scaleUp)
      .Field("panelZovaZivu", &Self::panelZovaZivu)
      .Field("panelZovaZivu_moveDistance", &Self::panelZovaZivu_moveDistance)
      .Field("controlsFadeDuration", &Self::controlsFadeDuration)
      .Field("controlsMovementDuration", &Self::controlsMovementDuration)
      .Field("controlsInMovementMethod", &Self::controlsInMovementMethod)
      .Field("controlsOutMovementMethod", &Self::controlsOutMovementMethod)
      .Call("Complete", &Self::Complete);
}

// Of the scene's manager; bars in other scenes move as they would by the defaults.
template <auto setting>
static auto BarSetting() {
  // Made once, just to read the default values from where no manager exists.
  static const FullScreenManager defaults;
  const FullScreenManager* manager = FullScreenManager::IfThere();
  return (manager ? manager : &defaults)->*setting;
}

FILL_SLOTS {
  using Manager = FullScreenManager;
  FullScreenSlots::GoFullScreen = [](const char* requester, bool on, bool hideReels) {
    if (Manager* manager = Manager::IfThere()) manager->GoFullScreen(requester, on, hideReels);
  };
  FullScreenSlots::FireFullScreen = &Manager::FireFullScreen;
  FullScreenSlots::isHidingReels = [] {
    // Both flags are needed, since isHidingReels keeps the value of the last change even after the
    // view has closed.
    return Manager::isFullScreenView && Manager::isHidingReels;
  };
  FullScreenSlots::controlsFadeDuration = &BarSetting<&Manager::controlsFadeDuration>;
  FullScreenSlots::controlsMovementDuration = &BarSetting<&Manager::controlsMovementDuration>;
  FullScreenSlots::controlsInMovementMethod = &BarSetting<&Manager::controlsInMovementMethod>;
  FullScreenSlots::controlsOutMovementMethod = &BarSetting<&Manager::controlsOutMovementMethod>;
}

FullScreenManager* FullScreenManager::Instance() {
  // Serves callers that come before OnCreated has set the pointer; the result can still be null,
  // after a warning.
  if (!instance_) instance_ = Scenes::Find<FullScreenManager>();
  if (!instance_) {
    Log::Warning("FullScreenManager is null or not ready in " +
                 EnumName(GameLevelLoadLogic::GetCurrentLoadedScene()));
  }
  return instance_;
}

void FullScreenManager::OnCreated() {
  instance_ = this;
  // The flags are shared by the class and outlast a scene, so a new manager starts them afresh.
  isFullScreenView = isHidingReels = false;
  if (!panelZovaZivu) return;
  panelZovaZivu_originalPosition = panelZovaZivu->Position();
  panelZovaZivu_positionOut = panelZovaZivu->Position() + Vec3(0, panelZovaZivu_moveDistance, 0);
}

// Notes the scales to which the panels return later. Taken in the full view or halfway there, an
// enlarged scale would pass for the original one.
void FullScreenManager::TakeRestValues() {
  if (!panelFG_ReelsBorder) panelFG_ReelsBorder = Scenes::FindTag("ReelFG");
  if (isFullScreenView || isTransitioning) return;  // they aren't at rest
  if (panelFG_ReelsBorder) panelFG_ReelsBorder_originalScale = panelFG_ReelsBorder->Scale();
  if (panelBG_ReelsBackground) {
    panelBG_ReelsBackground_originalScale = panelBG_ReelsBackground->Scale();
  }
}

// If A and B both ask and A then leaves, the view stays full until B leaves as well. The hideReels
// of a call counts just when that call changes the view.
void FullScreenManager::GoFullScreen(const std::string& source, bool state, bool hideReels) {
  if (state) {
    TakeRestValues();
    FullScreenStackPush(source);
  } else {
    FullScreenStackPop(source);
  }
  // Nothing moves if the view is already as asked, or if others still hold it open.
  if (state == isFullScreenView || (!state && !FullScreenStack.empty())) return;
  isFullScreenView = state;
  isHidingReels = hideReels;

  MovePanels(state);
  if (GameControlUI* controls = GameControlUI::Instance())
    state ? controls->HideAllControls() : controls->ShowAllControls();
  else
    D::LogClientError("FullScreenManager Error :: failure getting GameControlUI.Instance!");
  // On the way back the reels are faded in whatever hideReels says, so they cannot stay hidden.
  if (hideReels || !state) {
    if (ReelsManager* reels = ReelsManager::Instance())
      reels->Fade(!state, transitionDuration);
    else
      D::LogClientError("FullScreenManager Error :: failure getting ReelsManager.Instance!");
  }

  isTransitioning = true;
  // On a quick turn back, the earlier call would otherwise come too soon and cut the new movement
  // short.
  CancelCall("Complete");
  CallLater("Complete", transitionDuration);
  UISavedLayoutTransformBasedOnReelSet::TweenAllToNormal(state, transitionDuration,
                                                         transitionEaseType);
  Announce();
}

void FullScreenManager::MovePanels(bool out) {
  // The old tweens must end first, or two would pull at the same panel.
  for (const Tween& tween : moving_) tween.Kill();
  moving_.clear();
  if (panelFG_ReelsBorder) {
    Vec3 scale = out ? panelFG_ReelsBorder_scaleUp : panelFG_ReelsBorder_originalScale;
    moving_.push_back(Tween::Scale(panelFG_ReelsBorder, scale, transitionDuration));
  }
  if (panelBG_ReelsBackground) {
    Vec3 scale = out ? panelBG_ReelsBackground_scaleUp : panelBG_ReelsBackground_originalScale;
    moving_.push_back(Tween::Scale(panelBG_ReelsBackground, scale, transitionDuration));
  }
  if (panelZovaZivu) {
    Vec3 place = out ? panelZovaZivu_positionOut : panelZovaZivu_originalPosition;
    moving_.push_back(Tween::Move(panelZovaZivu, place, transitionDuration));
  }
  for (const Tween& tween : moving_) tween.Ease(transitionEaseType);
}

void FullScreenManager::Complete() {
  // Brings the panels to their exact end, even if the tweens are not quite done when the call
  // comes.
  for (const Tween& tween : moving_) tween.Complete();
  isTransitioning = false;
  NotificationCenter::PostNotification(this, kFullScreenComplete);
}

void FullScreenManager::ToggleFullScreen(const std::string& source, bool /*showHelp*/,
                                         bool hideReels) {
  // Goes by whether this source is on the list, not by whether the view is full: while another
  // holds the view, a first toggle adds this source and a second removes it.
  GoFullScreen(source, std::ranges::count(FullScreenStack, source) == 0, hideReels);
}

// Marks the view as full and announces it, but moves no panel and lists no requester. With an
// empty list, the next request to leave closes the view.
void FullScreenManager::FireFullScreen() {
  isFullScreenView = true;
  Announce();
}

void FullScreenManager::Announce() {
  NotificationCenter::PostNotification(nullptr, kFullScreenToggle, isFullScreenView);
}

void FullScreenManager::FullScreenStackPush(const std::string& source) {
  // A source is listed once however often it asks, so a single pop releases it.
  if (std::ranges::count(FullScreenStack, source) == 0) FullScreenStack.push_back(source);
  ListRequesters();
}

void FullScreenManager::FullScreenStackPop(const std::string& source) {
  // Removes the source wherever it stands, so requesters may leave in a different order; an
  // unknown one changes nothing.
  std::erase(FullScreenStack, source);
  ListRequesters();
}

// Forgets the requesters but leaves the view and its panels as they are.
void FullScreenManager::ClearFullScreen() {
  FullScreenStack.clear();
  ListRequesters();
}

void FullScreenManager::ListRequesters() {
  // Built anew from the list after each change, one name to a line.
  _DebugFullScreenStack.clear();
  for (const std::string& source : FullScreenStack) _DebugFullScreenStack += source + "\n";
}

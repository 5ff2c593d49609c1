#include "game/ui/windows/OtherWindowsManager.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/ServiceSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/logs/D.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/ui/behaviours/FullScreenSlots.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/StrayTaps.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/input/Pointer.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(OtherWindowsManager, AbstractWindowsManager)

void OtherWindowsManager::Describe(ClassTable<OtherWindowsManager>& t) {
  t.Field("backgroundFull", &OtherWindowsManager::backgroundFull);
  t.Field("backgroundBanner", &OtherWindowsManager::backgroundBanner);
  t.Field("backgroundGame", &OtherWindowsManager::backgroundGame);
  t.Field("backgroundVignette", &OtherWindowsManager::backgroundVignette);
  t.Field("backgroundVignetteDark", &OtherWindowsManager::backgroundVignetteDark);
  t.Field("backgroundClickStop", &OtherWindowsManager::backgroundClickStop);
}

static constexpr const char* kTypeName = "OtherWindowsManager";
static constexpr int kLayersBelow = 10;
static constexpr float kFadeSeconds = 0.15f;
static constexpr long kAtOnce = 2;  // frames from a tap to its window

// A change of scene closes what is open, before the old scene goes.
FILL_SLOTS {
  SceneSlots::CloseWindows.Add([] {
    if (auto* manager = AbstractWindowsManager::Instance()) {
      manager->ClearQueueAndDisableCurrentWindow();
    }
  });
  AtRestSlots::IsPlayCovered.Add([] {
    auto* manager = dynamic_cast<OtherWindowsManager*>(AbstractWindowsManager::Instance());
    return manager && manager->HasJustClosedOne();
  });
}

static std::string NameOf(const Object* window) { return window ? window->Name() : "null"; }

std::string OtherWindowsManager::WindowAttributes::ToText() const {
  return Str("[WindowAttributes: ", NameOf(windowObject), ", ", priorityIndex, "]");
}

bool OtherWindowsManager::HasJustClosedOne() const { return Time::Frame() <= lastClosed_ + 1; }

OtherWindowsManager* OtherWindowsManager::Instance() {
  static Ref<OtherWindowsManager> instance;
  if (!instance) instance = Scenes::Find<OtherWindowsManager>();
  if (!instance) {
    D::LogClientError(Str("No OtherWindowsManager present in ", Scenes::ActiveName()));
  }
  return instance;
}

void OtherWindowsManager::OnCreated() {
  backgrounds = {{WindowDarkenType::Full, backgroundFull, 0.75f},
                 {WindowDarkenType::Banner, backgroundBanner, 0.75f},
                 {WindowDarkenType::Game, backgroundGame, 1},
                 {WindowDarkenType::Vignette, backgroundVignette, 0},
                 {WindowDarkenType::VignetteDark, backgroundVignetteDark, 0}};
  std::erase_if(backgrounds, [](const Layer& layer) { return !layer.object; });
}

void OtherWindowsManager::OnDestroyed() {
  if (auto* engine = SlotsEngine::IfMade()) engine->RemoveOverlay("");  // the oldest
}

// --- the queue

void OtherWindowsManager::ShowImmediate(Object* window) {
  AddLog(Str(": Show Immediate ", NameOf(window)));
  WindowStack::Open(window, WindowStack::Through::Nothing);
}

void OtherWindowsManager::AddToQueue(Object* window) {
  AddLog(Str(": Show (no priority) ", NameOf(window)));
  Enqueue(window, DefaultPriorityIndex);
}

void OtherWindowsManager::AddToQueue(Object* window, int priority) {
  AddLog(Str(": Show (", priority, " priority) ", NameOf(window)));
  Enqueue(window, priority);
}

void OtherWindowsManager::Enqueue(Object* window, int priority) {
  if (!window || window->IsOn()) return;
  for (WindowAttributes& queued : queuedWindows) {
    if (queued.windowObject.Get() != window) continue;
    if (std::exchange(queued.isHeld, false) && !blocked_) StartPass();
    return;
  }
  queuedWindows.push_back({.windowObject = window,
                           .priorityIndex = std::max(priority, 0),
                           .askedAt = Pointer::IsClicking() ? Time::Frame() : -1});
  if (!blocked_) StartPass();
}

bool OtherWindowsManager::IsComing(const Component* window) {
  const auto* manager = dynamic_cast<OtherWindowsManager*>(AbstractWindowsManager::Instance());
  const auto isIt = [&](const auto& queued) {
    return queued.windowObject.Get() == window->Owner();
  };
  return window &&
         (window->IsActive() || (manager && std::ranges::any_of(manager->queuedWindows, isIt)));
}

void OtherWindowsManager::RemoveFromQueue(Object* window) {
  auto found = std::find_if(queuedWindows.begin(), queuedWindows.end(), [&](const auto& queued) {
    return queued.windowObject.Get() == window;
  });
  if (found != queuedWindows.end()) queuedWindows.erase(found);
}

void OtherWindowsManager::ClearQueueAndDisableCurrentWindow() {
  if (Object* window = CurrentActiveWindow()) window->SetActive(false);
  queuedWindows.clear();  // also of what was to follow it, and would lie over the next scene
  for (Layer& layer : backgrounds) {
    Stop(layer.leaving);
    layer.object->SetActive(false);
  }
  SetClickStop(false);
}

void OtherWindowsManager::SetBlocked(bool blocked) {
  blocked_ = blocked;
  if (!blocked) StartPass();
}

void OtherWindowsManager::HoldWaiting(bool hold) {
  for (WindowAttributes& queued : queuedWindows) {
    const Object* window = queued.windowObject;
    const auto* settings = window ? window->Get<QueuedWindow>() : nullptr;
    const bool onlyKeepsAPlace =
        settings && settings->AllowClickThrough && !WindowStack::IsStrip(window);
    queued.isHeld = hold && !onlyKeepsAPlace;
  }
  if (!hold && !queuedWindows.empty() && !blocked_) StartPass();
}

// Several may wait at once; each goes by what it finds.
Routine OtherWindowsManager::QueuePass() {
  co_await EndOfFrame();
  // The loader would hide them, and after a payment its receipt comes first.
  co_await Until(
      [] { return !Scenes::Find<MainSceneLoaderWindow>() && !ServiceSlots::InPurchaseIntent(); });
  if (blocked_) co_return;
  std::erase_if(queuedWindows, [](const auto& queued) { return !queued.windowObject; });
  std::stable_sort(queuedWindows.begin(), queuedWindows.end(),
                   [](const auto& a, const auto& b) { return a.priorityIndex < b.priorityIndex; });
  AddLog(Str(": CurrentWindow = ", DebugGetCurrentWindowName()));
  // A strip goes by itself and holds no spin, so what waited for it would come amid the next one.
  const Object* current = CurrentActiveWindow();
  if (current && !WindowStack::IsStrip(current)) co_return;
  auto next = std::ranges::find_if(queuedWindows, [](const WindowAttributes& queued) {
    return !queued.isHeld && !WindowStack::IsStrip(queued.windowObject);
  });
  if (next == queuedWindows.end() && !current) {
    next = std::ranges::find(queuedWindows, false, &WindowAttributes::isHeld);
  }
  if (next != queuedWindows.end()) {
    if (current) std::exchange(CurrentActiveQueuedWindow, {})->SetCallbacks({}, {});
    // A later one comes in the place of another, which the player may still be tapping.
    const bool isAskedFor = next->askedAt >= 0 && Time::Frame() - next->askedAt <= kAtOnce;
    Show(next->windowObject, isAskedFor && !IsStrayTap());
    co_return;
  }
  if (current) co_return;
  ShowBackground(WindowDarkenType::None);
  SetClickStop(false);
  SetFullScreen(false, false);
  NotificationCenter::PostNotification(this, kCloseOtherWindowFocus, std::string(kTypeName));
}

void OtherWindowsManager::Show(Object* window, bool isAskedFor) {
  auto* queued = window->Get<QueuedWindow>();
  if (!queued) {
    AddLog(Str(": QUEUED WINDOW NOT FOUND ON ", window->Name(), " - WTF!"));
    queued = window->Add<QueuedWindow>();
    queued->DarkenBackgroundType = WindowDarkenType::None;
    queued->AllowClickThrough = true;
  }
  AddLog(Str(": activating window ", window->Name()));
  ShowBackground(queued->DarkenBackgroundType);
  SetClickStop(!queued->AllowClickThrough);
  SetFullScreen(queued->useFullScreen, queued->hideReelsInFullScreen);
  Ref<OtherWindowsManager> manager =
      this;  // which its scene may take along before the window closes
  auto tell = [manager](void (OtherWindowsManager::*what)(QueuedWindow*)) {
    return [manager, what](QueuedWindow* shown) {
      if (manager) (manager.Get()->*what)(shown);
    };
  };
  queued->SetCallbacks(tell(&OtherWindowsManager::OnWindowEnabled),
                       tell(&OtherWindowsManager::OnWindowDisabled));
  Ref<Object> living = window;
  WindowStack::OpenInTurn(window, isAskedFor);
  RemoveFromQueue(living);
  // Just below it, so that a window that was open beside the queue darkens too.
  if (auto* layers = Get<Panel>(); layers && living) {
    layers->depth += SceneView::DepthOf(living) - kLayersBelow - SceneView::DepthOf(Owner());
  }
  // One that closed itself while it opened may not have said so, and must not hold the screen.
  if (!CurrentActiveWindow()) {
    if (living) {
      living->SetActive(false);
      queued->SetCallbacks({}, {});
    }
    StartPass();
  }
}

void OtherWindowsManager::OnWindowEnabled(QueuedWindow* window) {
  AddLog(Str(": OnWindowEnabled, CurrentWindow = ", window->Name()));
  CurrentActiveQueuedWindow = window;
  if (window->sendTakeFocusNotification) {
    NotificationCenter::PostNotification(this, kShowOtherWindowFocus, std::string(kTypeName));
  }
}

void OtherWindowsManager::OnWindowDisabled(QueuedWindow* window) {
  AddLog(Str(": OnWindowDisabled: ", window->Name()));
  window->SetCallbacks({}, {});
  CurrentActiveQueuedWindow = nullptr;
  lastClosed_ = Time::Frame();
  if (IsActive() && !blocked_) StartPass();
}

Object* OtherWindowsManager::CurrentActiveWindow() const {
  return CurrentActiveQueuedWindow ? CurrentActiveQueuedWindow->Owner() : nullptr;
}

Object* OtherWindowsManager::GetNextQueuedWindow() const {
  return queuedWindows.empty() ? nullptr : queuedWindows.front().windowObject.Get();
}

std::string OtherWindowsManager::DebugGetCurrentWindowName() const {
  return CurrentActiveQueuedWindow ? CurrentActiveQueuedWindow->Name() : "";
}

std::string OtherWindowsManager::DebugGetQueuedWindowsList() const {
  std::string list;
  for (const WindowAttributes& queued : queuedWindows) {
    list += Str(NameOf(queued.windowObject), " (", queued.priorityIndex, ")\n");
  }
  return list;
}

// --- what lies behind

void OtherWindowsManager::ShowBackground(WindowDarkenType type) {
  auto wanted = std::find_if(backgrounds.begin(), backgrounds.end(),
                             [&](const Layer& layer) { return layer.type == type; });
  if (wanted != backgrounds.end()) {
    if (wanted->object->IsActive() && !wanted->leaving.IsRunning()) return;
    Stop(wanted->leaving);
    wanted->object->SetActive(false);  // the others fade
  }
  FadeAndDisableActiveBackgrounds();
  if (wanted == backgrounds.end()) return;
  wanted->object->SetActive(true);
  if (wanted->alpha > 0) {
    TweenAlpha::Begin(wanted->object, kFadeSeconds, wanted->alpha);
  } else if (auto* animator = wanted->object->Get<StateMachine>()) {
    animator->Trigger("PlayIn");
  }
}

void OtherWindowsManager::FadeAndDisableActiveBackgrounds() {
  for (Layer& layer : backgrounds) {
    if (!layer.object->IsActive() || layer.leaving.IsRunning()) continue;
    layer.leaving = Start(layer.alpha > 0 ? FadeOut(layer.object) : PlayOut(layer.object));
  }
}

Routine OtherWindowsManager::FadeOut(Ref<Object> layer) {
  TweenAlpha::Begin(layer, kFadeSeconds, 0);
  co_await Seconds(kFadeSeconds);
  if (layer) layer->SetActive(false);
}

Routine OtherWindowsManager::PlayOut(Ref<Object> vignette) {
  auto* animator = vignette->Get<StateMachine>();
  if (animator) animator->Trigger("PlayOut");
  co_await Until([vignette, animator] {
    return !vignette || !vignette->IsActive() || !animator || animator->IsIn("done");
  });
  if (vignette) vignette->SetActive(false);
}

void OtherWindowsManager::SetClickStop(bool on) {
  if (backgroundClickStop) backgroundClickStop->SetActive(on);
}

void OtherWindowsManager::SetFullScreen(bool fullScreen, bool hideReels) {
  if (!GameLevelLoadLogic::InGame()) return;
  if (!fullScreen) {
    // No flicker between two windows that both want it.
    Object* next = GetNextQueuedWindow();
    auto* queued = next ? next->Get<QueuedWindow>() : nullptr;
    if (queued && queued->useFullScreen) return;
    hideReels = false;
  }
  FullScreenSlots::GoFullScreen(kTypeName, fullScreen, hideReels);
}

Tweener* OtherWindowsManager::backgroundFullAlpha() const {
  return backgroundFull ? backgroundFull->Get<TweenAlpha>() : nullptr;
}

Tweener* OtherWindowsManager::backgroundBannerAlpha() const {
  return backgroundBanner ? backgroundBanner->Get<TweenAlpha>() : nullptr;
}

void OtherWindowsManager::AddLog(const std::string& step) {
  if (!CompanyDevices::CompanyDevice()) return;
  logList += Str("\n", FormatNumber(Decimal(Time::Frame()), "0000000"), step);
}

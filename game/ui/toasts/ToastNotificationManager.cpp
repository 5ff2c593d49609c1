/*
 * Holds toasts in a queue and puts them on screen one after another. AddNotificationToQueue
 * filters, stamps and sorts; OnLateFrame starts the front toast once toasts are allowed and no
 * display routine runs; ShowToast builds its view and BeginToast starts the routine that times it
 * and sends it away. Timer, currentToastObject and wasMultipleInQueue are shared between the
 * queue, the click and that routine.
 */
#include "game/ui/toasts/ToastNotificationManager.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/ui/layout/MountPoints.h"
#include "runtime/motion/TweenGroup.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"

REGISTER_COMPONENT(ToastNotificationManager, Component)

// None for a toast that has nothing to show.
static const char* ViewClassOf(const Notification& toast) {
  using Manager = ToastNotificationManager;
  if (toast.name == Manager::DAILY_GOAL) return "DailyGoalsBannerToast";
  if (toast.name == Manager::ACHIEVEMENT) return "AchievementLevelBanner";
  if (toast.name == Manager::CLUB_POINTS) return "ClubPointsToast";
  const std::any* text = toast.data.Find(Manager::SIMPLE_MESSAGE);
  bool hasText = toast.name == Manager::SIMPLE_MESSAGE && text && text->has_value();
  return hasText ? "SimpleMessageToast" : nullptr;
}

void ToastNotificationManager::ShowMessage(const std::string& text, int priority) {
  if (!Instance()) return;
  Instance()->AddNotificationToQueue({nullptr, SIMPLE_MESSAGE, {{SIMPLE_MESSAGE, text}}}, priority);
}

void ToastNotificationManager::SetCanShowToasts(bool can) {
  if (Instance()) Instance()->canShowToasts = can;
}

bool ToastNotificationManager::CheckIfToastAllowedByName(const Notification& n) {
  return n.name == SIMPLE_MESSAGE || (n.name == DAILY_GOAL && GameLevelLoadLogic::InGame());
}

void ToastNotificationManager::AddNotificationToQueue(Notification n, int priority) {
  if (!CheckIfToastAllowedByName(n)) return;
  n.sender = nullptr;  // it may be gone by the toast's turn
  n.data.Set("z", priority);
  toastsToShow.push_back(std::move(n));
  // A toast that arrives while another shows shortens that one too: if it has stood for 4 of its
  // 4.5 seconds, it is over at the next check, as the limit is now 3.5.
  if (toastsToShow.size() > 1 || currentToastObject) wasMultipleInQueue = true;
  SortQueue();
}

void ToastNotificationManager::SortQueue() {
  // Equal priorities keep their order of arrival: 50, 1, 50 becomes 1 and then the two 50s, older
  // first.
  std::ranges::stable_sort(toastsToShow, {},
                           [](const Notification& toast) { return toast.data.Get<int>("z"); });
}

void ToastNotificationManager::OnLateFrame() {
  if (canShowToasts && !toastsToShow.empty() && !showing_.IsRunning()) ShowToast();
}

Object* ToastNotificationManager::Seat() const {
  for (const char* id : {"PurseDrop/Toast", "Notice/Toast"}) {
    if (Object* seat = UIMountPoint::Find(id); seat && seat->IsActive()) return seat;
  }
  return Owner();
}

void ToastNotificationManager::ShowToast() {
  Notification toast = std::move(toastsToShow.front());
  toastsToShow.erase(toastsToShow.begin());
  const char* type = ViewClassOf(toast);
  Object* view = type ? Template::Make(Str("toasts/", type), Seat()) : nullptr;
  if (!view) return;
  // The pointer is to a local, so a view must copy what it keeps beyond this call.
  view->Call("Setup", &std::as_const(toast));
  BeginToast(view);
}

void ToastNotificationManager::BeginToast(Object* view) {
  currentToastObject = view;
  view->GetOrAdd<Button>()->onClick.Add(this, [this] { ToastNotificationClicked(); });
  Sound::Play("ui/toast", {.group = "UI"});
  // A click leaves Timer at the full display time; without this the next toast would leave at
  // once.
  Timer = 0;
  showing_ = Start(ShowingToast());
}

// A view may go early, with its scene.
Routine ToastNotificationManager::ShowingToast() {
  while (currentToastObject && Timer < DisplayTime()) {
    Timer += Time::Delta();
    co_await NextFrame();
  }
  if (Object* view = std::exchange(currentToastObject, nullptr)) {
    constexpr int kMakesWay = 1, kLeavesLast = 2;
    // A late click on the leaving view would otherwise cut short the next toast, which shares
    // Timer.
    view->Get<Button>()->onClick.Remove(this);
    auto* exit = view->Get<TweenGroup>();
    exit->group = toastsToShow.empty() ? kLeavesLast : kMakesWay;
    exit->PlayForward();
  }
  // The short display time holds until the queue runs dry, so the last toast of a batch has it as
  // well.
  if (!toastsToShow.empty()) co_return;
  wasMultipleInQueue = false;
  onNotifsComplete.Emit();
}

// The toasts "achievement": one for each task that is done, and after them a reminder of the next.
// Whether toasts of this kind are shown is for their queue to say.
#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/goals/achievements/AchievementLevelDisplay.h"
#include "game/goals/achievements/AchievementLevelingManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/toasts/ToastNotificationManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

// Gives null when the key is absent or holds another type. The pointer leads into the notice's own
// data and is good only as long as that lives.
const AchievementTask* TaskIn(const Notification& notice, const char* key) {
  return std::any_cast<AchievementTask>(notice.data.Find(key));
}

// Finds the first open task in level order, or null when there is none, as at the top. The pointer
// leads into the manager's vector, which Reach replaces, so use it at once and don't keep it.
const AchievementTask* NextAchievementTask() {
  const auto* ladder = AchievementLevelingManager::Instance();
  if (!ladder) return nullptr;
  const auto& tasks = ladder->LevelInProgress().tasks;
  auto next = std::ranges::find(tasks, false, &AchievementTask::completed);
  return next == tasks.end() ? nullptr : &*next;
}

// Queues a toast for a finished task and, once the queue reports that it has run out, one more for
// the next open task.
class AchievementBasedLevelingUIManager : public Component {
 public:
  static void Describe(ClassTable<AchievementBasedLevelingUIManager>& t) {
    t.Call(kTaskCompleted, &AchievementBasedLevelingUIManager::OnTaskCompleted);
  }
  void OnCreated() override { NotificationCenter::AddObserver(this, kTaskCompleted); }

 private:
  using Toasts = ToastNotificationManager;

  void OnTaskCompleted(const Notification& notice) {
    const AchievementTask* task = TaskIn(notice, "task");
    Toasts* toasts = Toasts::Instance();
    // A reset posts the notice without a task and stops here. The ids already announced keep a
    // task from getting a second toast while this component lives.
    if (!task || !toasts || std::ranges::count(announced_, task->taskId) > 0) return;
    announced_.push_back(task->taskId);
    // Removing before adding leaves a single callback, so three tasks finished in a row bring
    // three toasts but one reminder.
    toasts->onNotifsComplete.Remove(this);
    toasts->onNotifsComplete.Add(this, [this] { Remind(); });
    toasts->AddNotificationToQueue({this, Toasts::ACHIEVEMENT, notice.data}, 100);
  }

  void Remind() {
    Toasts* toasts = Toasts::Instance();
    // The reminder goes through the same queue. If the callback stayed, the end of the reminder
    // would call for another, and so on.
    toasts->onNotifsComplete.Remove(this);
    if (const AchievementTask* next = NextAchievementTask())
      toasts->AddNotificationToQueue({this, Toasts::ACHIEVEMENT, {{"incomplete", *next}}}, 110);
  }

  std::vector<int> announced_;
};
REGISTER_COMPONENT(AchievementBasedLevelingUIManager, Component)

class AchievementLevelBanner : public Component {
 public:
  static void Describe(ClassTable<AchievementLevelBanner>& t) {
    using B = AchievementLevelBanner;
    t.Field("descriptionLabel", &B::descriptionLabel).Field("indexLabel", &B::indexLabel);
    t.Field("levelDisplay", &B::levelDisplay).Field("checkMark", &B::checkMark);
    t.Call("Setup", &B::Setup);
  }

 private:
  void Setup(const Notification& notice) {
    // The key tells the two kinds of toast apart: "task" is a finished one and gets the check
    // mark, "incomplete" is the reminder.
    const bool isDone = notice.data.Has("task");
    const AchievementTask* task = TaskIn(notice, isDone ? "task" : "incomplete");
    const auto* ladder = AchievementLevelingManager::Instance();
    if (!task || !ladder) return;
    checkMark->SetActive(isDone);
    descriptionLabel->SetText(task->GetDescriptionForTask());
    // Indexes start at 0, so the first task is shown as "1."
    indexLabel->SetText(Str(task->index + 1, "."));
    // The level is looked up from the task, because the ladder may have moved on by the time the
    // toast for a level's last task appears.
    levelDisplay->UpdateProfile(ladder->LevelIndexOfTask(*task));
  }

  Ref<Label> descriptionLabel, indexLabel;
  Ref<AchievementLevelDisplay> levelDisplay;
  Ref<Object> checkMark;
};
REGISTER_COMPONENT(AchievementLevelBanner, Component)

// The reminder as a window, for a ConnectionlessPopupButton.
class AchievementToast : public Component {
 public:
  // The task is chosen anew each time the window is enabled; with none open, the window switches
  // itself off.
  void OnEnabled() override {
    const AchievementTask* next = NextAchievementTask();
    if (!next) return SetActive(false);
    // A task was found, so the manager exists and Instance() needs no check here.
    Get<WindowFrame>()->SetTitle(AchievementLevelingManager::Instance()->LevelInProgress().Name());
    Get<WindowFrame>()->SetText(Str(next->index + 1, ". ", next->GetDescriptionForTask()));
  }
};
REGISTER_COMPONENT(AchievementToast, Component)

}  // namespace

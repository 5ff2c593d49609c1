/*
 * Moves the bar in slides that are timed apart from the real progress. OnStart begins the load and
 * the first slide, and each late frame draws the current one. When a slide ends, FinishedSlide
 * aims at the known progress, creeps on, or closes the window once all is done and the bar has
 * caught up.
 */
#include "game/app/scenes/MainSceneLoaderWindow.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/StaticSceneLoadProgress.h"
#include "platform/plugins/LoadingDialog.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

REGISTER_COMPONENT(MainSceneLoaderWindow, Component)
void MainSceneLoaderWindow::Describe(ClassTable<MainSceneLoaderWindow>& t) {
  t.Field("bar", &MainSceneLoaderWindow::bar).Field("label", &MainSceneLoaderWindow::label);
  t.Field("expectedLoadTime", &MainSceneLoaderWindow::expectedLoadTime);
}

void MainSceneLoaderWindow::OnStart() {
  Art::ShowLate(true);  // on a first start all cores draw, and no frame waits for them
  Art::PrepareLater({"lobby/hall", "lobby/frame"});  // these take the longest
  if (LoadingDialog* dialog = LoadingDialog::Instance()) dialog->ShowOnlyLoadAnim();
  load_ = Scenes::LoadBeside(AppConfigs::Get().appConfig.EnabledScenes[1]);
  nextLook_ = Time::Now() + 0.3;
  SlideTo(0.25f);
}

float MainSceneLoaderWindow::TotalProgress() const {
  float loaded = load_->IsDone() ? 1 : std::min(load_->Progress(), 0.9f);
  // Components count only after the load, since an empty list reads as complete. The unfinished
  // load gives at most 0.45; once done, with 2 of 4 components complete, the total is 0.5 + 0.25 =
  // 0.75.
  return loaded * 0.5f + (load_->IsDone() ? StaticSceneLoadProgress::GetProgress() * 0.5f : 0);
}

void MainSceneLoaderWindow::SlideTo(float target) {
  // Starts from the old target, not from what is shown, so the bar would jump if this were called
  // in the middle of a slide.
  from_ = target_;
  target_ = std::min(target, 1.f);
  began_ = Time::Now();
  // With the default 3 seconds, the way from 0 to 0.25 takes 0.75 seconds. The last slide takes
  // half a second, however long it is.
  ends_ = began_ + (target_ < 1 ? (target_ - from_) * expectedLoadTime : 0.5f);
}

void MainSceneLoaderWindow::OnLateFrame() {
  if (!load_) return;
  if (Time::Now() >= nextLook_) {
    nextLook_ = Time::Now() + 0.3;
    progress_ = TotalProgress();
  }
  // A slide without duration counts as finished, which also avoids dividing by zero.
  double part = ends_ > began_ ? std::min((Time::Now() - began_) / (ends_ - began_), 1.0) : 1;
  float shown = from_ + (target_ - from_) * static_cast<float>(part);
  if (bar) bar->Jump(shown);
  if (label) label->SetText(FormatNumber(Decimal(shown * 100), "##0") + "%");
  if (part >= 1) FinishedSlide();
}

void MainSceneLoaderWindow::FinishedSlide() {
  if (target_ < progress_) {
    SlideTo(progress_);
  } else if (progress_ >= 1) {
    // Set before the notice goes out, so its receivers already read true.
    hasLoadedMainMenuOnce = true;
    StaticSceneLoadProgress::ClearInitComponents();
    NotificationCenter::PostNotification(this, kLobbyLoadingComplete);
    SetActive(false);
  } else {
    // Goes a third of the rest: from 0.25 to 0.5, then to about 0.67, in ever smaller steps.
    SlideTo(target_ + (1 - target_) / 3);  // a little further, so that it never stands still
  }
}

void MainSceneLoaderWindow::OnDisabled() {
  Art::ShowLate(false);
  NotificationCenter::PostNotification(nullptr, kShowAvailableInsurancePopup);
}

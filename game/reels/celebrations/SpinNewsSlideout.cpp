#include "game/reels/celebrations/SpinNewsSlideout.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(SpinNewsSlideout, Component)

void SpinNewsSlideout::Describe(ClassTable<SpinNewsSlideout>& t) {
  using S = SpinNewsSlideout;
  t.Field("panel", &S::panel).Field("slideRoot", &S::slideRoot);
  t.Field("shownAt", &S::shownAt).Field("hiddenAt", &S::hiddenAt);
  t.Field("duration", &S::duration).Field("showsFor", &S::showsFor);
  t.Call("Show", &S::Show).Call("Hide", &S::Hide);
  t.Call(kFullScreenToggle, &S::OnFullScreenToggle);
}

void SpinNewsSlideout::OnCreated() { NotificationCenter::AddObserver(this, kFullScreenToggle); }

void SpinNewsSlideout::OnStart() { betUIPanel_ = Owner()->GetAbove<Panel>(); }

void SpinNewsSlideout::Show() {
  CancelCalls();
  CallLater("Hide", showsFor);
  if (out_ == this) return;
  out_ = this;
  panel->SetActive(true);
  Slide(0, 1).OnComplete(this, [this] { OnShown(); });
}

void SpinNewsSlideout::Hide() {
  if (!IsActive() || !panel->IsActive()) return HideInstantly();
  if (out_ == this) out_ = nullptr;
  Slide(1, 0).OnComplete(this, [this] { HideInstantly(); });
}

void SpinNewsSlideout::HideInstantly() {
  Tween::Kill(this);
  Place(0);
  panel->SetActive(false);
  if (out_ == this) out_ = nullptr;
  OnHidden();
}

bool SpinNewsSlideout::OKToShow() const {
  const MachineFront& machine = PlayedMachine();
  auto* windows = OtherWindowsManager::Instance();
  bool goesOn = IsFeatureNext() || machine.freespinFeatureTriggered ||
                (machine.spinType == SpinType::RESPIN && !SlotsEngine::Instance()->IsIdle());
  bool isCovered = isFullScreen_ || (windows && windows->GetActiveWindowsCount() > 0) ||
                   (betUIPanel_ && betUIPanel_->Alpha() < 0.99f);
  return !goesOn && !isCovered && (!out_ || out_ == this);
}

void SpinNewsSlideout::ShowSoon() {
  if (!waiting_.IsRunning()) waiting_ = Start(ShowWhenOK());
}

Routine SpinNewsSlideout::ShowWhenOK() {
  co_await NextFrame();
  co_await NextFrame();
  co_await Until([this] { return OKToShow(); });
  Show();
}

void SpinNewsSlideout::OnFullScreenToggle(const Notification& notice) {
  isFullScreen_ = notice.Get(kFullScreenToggle);
  if (isFullScreen_) HideInstantly();
}

Tween SpinNewsSlideout::Slide(float from, float to) {
  Tween::Kill(this);
  Place(from);
  return Tween::Value(this, from, to, duration, [this](float shown) { Place(shown); });
}

void SpinNewsSlideout::Place(float shown) {
  panel->SetAlpha(shown);
  slideRoot->SetPosition(hiddenAt + (shownAt - hiddenAt) * shown);
}

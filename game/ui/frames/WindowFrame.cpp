#include "game/ui/frames/WindowFrame.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/ui/effects/CloseAfterCoins.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/Afterimage.h"
#include "game/ui/layout/GrowsInTallWindow.h"
#include "game/ui/text/CountUpLabel.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/CheckBox.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Layout.h"
#include "runtime/widgets/ListView.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Pin.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(WindowFrame, Component)

void WindowFrame::Describe(ClassTable<WindowFrame>& t) {
  t.Field("growsFrom", &WindowFrame::growsFrom).Field("besidePicture", &WindowFrame::besidePicture);
  t.Field("reach", &WindowFrame::reach).Field("shades", &WindowFrame::shades);
  t.Field("onDismissed", &WindowFrame::onDismissed).Field("onClosed", &WindowFrame::onClosed);
  t.Call("Close", &WindowFrame::Close).Call("Dismiss", &WindowFrame::Dismiss);
  t.Call("Choose", &WindowFrame::Choose).Call("ShowContent", &WindowFrame::ShowContent);
}

Object* WindowFrame::Part(std::string_view name) const { return Owner()->FindBelow(name); }

void WindowFrame::Switch(std::string_view part, bool on) {
  if (Object* object = Owner()->Child(part)) object->SetActive(on);
}

// --- coming and going

float WindowFrame::Growth() const {
  constexpr float kAside = 84;  // the close button may stand beside the box
  Widget* box = Get<Widget>();
  const float width = box ? box->Size().x : SceneView::Visible().width;
  return GrowsInTallWindow::By(reach > 0 ? reach : width + 2 * kAside);
}

// One that opens beside the middle, over what it tells about, moves in as it grows. One that is
// part of another has grown with that.
void WindowFrame::SetSize(float size) {
  size_ = size;
  seenIn_ = SceneView::Size();
  const Object* parent = Owner()->Parent();
  const auto* around = parent ? parent->GetAbove<WindowFrame>() : nullptr;
  Owner()->SetScale(size * Growth() / (around ? around->Growth() : 1));
  constexpr float kRim = 40;
  Widget* box = Get<Widget>();
  const float free = SceneView::Visible().width - (box ? box->Size().x * Growth() : 0);
  const float most = std::max(0.f, free / 2 - kRim);
  const Vec3 at = Owner()->Position();
  if (std::abs(at.x) > most) Owner()->SetPosition(Vec2{std::clamp(at.x, -most, most), at.y});
}

void WindowFrame::OnLateFrame() {
  if (seenIn_ != SceneView::Size()) SetSize(size_);
}

void WindowFrame::OnEnabled() {
  Switch("Shade", shades && WindowStack::IsBesideQueue(Owner()));
  PlacePicture();
  auto* panel = Owner()->GetOrAdd<Panel>();
  Tween::Kill(this);
  auto fade = [panel = Ref<Panel>(panel)](float alpha) { panel->SetAlpha(alpha); };
  SetSize(growsFrom);
  fade(0.2f);
  Tween::Value(this, growsFrom, 1, 0.3f, [this](float size) { SetSize(size); })
      .Ease(growsFrom < 1 ? Ease::BackOut : Ease::CubicOut)
      .RealTime();
  Tween::Value(this, 0.2f, 1, 0.14f, fade).RealTime();
}

void WindowFrame::OnDisabled() {
  // Not when it merely goes with its scene.
  if (Owner()->IsOn() || Frame::IsQuitting()) return;
  Switch("Shade", false);
  LeaveAfterimage(Owner(), (1 + growsFrom) / 2);
  ShowContent();
  onClosed.Fire();
}

void WindowFrame::Dismiss() {
  std::function<void()> dismissed = dismissed_;
  Ref<WindowFrame> self = this;
  Close();
  if (self) onDismissed.Fire();
  if (dismissed) dismissed();
}

void WindowFrame::Choose(int index) {
  if (IsWaiting()) return;
  Choice choice = index >= 0 && index < std::ssize(choices_) ? choices_[index] : Choice{};
  if (choice.closes) Close();
  if (choice.work) choice.work();
}

// --- what it says

void WindowFrame::Show(const std::string& title, const std::string& text,
                       std::vector<Choice> choices, std::function<void()> dismissed) {
  SetTitle(title);
  SetText(text);
  SetChoices(std::move(choices));
  dismissed_ = std::move(dismissed);
}

void WindowFrame::SetChoices(std::vector<Choice> choices) {
  choices_ = std::move(choices);
  Object* row = Owner()->Child("Buttons");
  if (!row) return;
  for (std::size_t i = 0; i < row->Children().size(); ++i) {
    Object* button = row->Children()[i];
    if (i < choices_.size()) {
      button->GetBelow<Label>(Inactive::Include)->SetKey("");
      button->Get<Button>()->SetText(choices_[i].text);
    }
    button->SetActive(i < choices_.size());
  }
}

void WindowFrame::Write(std::string_view part, const std::string& text) {
  Object* object = Part(part);
  Label* label = object ? object->GetBelow<Label>(Inactive::Include) : nullptr;
  if (!label) return;
  label->SetKey("");
  label->SetText(text);
  object->SetActive(!text.empty());
}

void WindowFrame::SetPicture(const std::string& picture) {
  if (Object* object = Owner()->Child("Picture")) object->Get<Sprite>()->SetPicture(picture);
  PlacePicture();
}

void WindowFrame::PlacePicture() {
  Object* picture = Owner()->Child("Picture");
  bool shows = picture && !picture->Get<Sprite>()->Picture().empty();
  Switch("Picture", shows);
  Object* text = Owner()->Child("Text");
  if (!text || std::exchange(madeRoom_, shows) == shows) return;
  float by = shows ? besidePicture : -besidePicture;
  text->SetPosition(text->Position().XY() + Vec2{by, 0});
  text->Get<Label>()->size.x -= 2 * by;
  if (Object* buttons = Owner()->Child("Buttons")) buttons->Get<Pin>()->offset.x += by;
}

void WindowFrame::SetAmount(const Decimal& amount) {
  Write("Amount", FormatNumber(amount, "#,##0"));
  Object* part = Part("Amount");
  auto* counter = part ? part->GetBelow<CountUpLabel>(Inactive::Include) : nullptr;
  if (!counter) return;
  counter->SetText(amount, 0);
  counter->targetValue = amount;
  counter->resetOnEnable = true;
  // A window is mostly filled before its parts wake; they count from there.
  if (!counter->IsActive()) counter->mStartValue = 0;
}

void WindowFrame::PayAndClose(const std::function<void()>& grant) {
  if (closing_.IsRunning()) return Close();
  FlyCoins();
  grant();
  closing_ = CloseAfterCoins(this);
}

void WindowFrame::FlyCoins() {
  Object* from = Part("Amount");
  if (!from) from = Owner();
  Object* bank = Part("Bank");
  CoinsEffectsManager::Instance()->PlayEffect(from, bank ? bank : from, true, 2.5f);
}

// --- lists

// Tabs wake after their window, and fit their texts only then.
static Routine ArrangeOnceAwake(Ref<Layout> tabs) {
  co_await EndOfFrame();
  if (tabs) tabs->Arrange();
}

void WindowFrame::SetTabs(const std::vector<std::string>& names, std::function<void(int)> chosen,
                          int first) {
  Object* row = Part("Tabs");
  if (!row) return;
  while (row->Children().size() < names.size()) Template::Make("frames/Tab", row);
  for (int i = 0; i < std::ssize(row->Children()); ++i) {
    auto* tab = row->Children()[i]->Get<CheckBox>();
    tab->onChange.Remove(this);
    tab->SetActive(i < std::ssize(names));
    if (i >= std::ssize(names)) continue;
    tab->Owner()->SetName(Str("Tab", i + 1));
    tab->SetText(names[i]);
  }
  Start(ArrangeOnceAwake(row->Get<Layout>()));
  for (int i = 0; i < std::ssize(names); ++i) {
    row->Children()[i]->Get<CheckBox>()->SetChecked(i == first);
  }
  if (!chosen) return;
  for (int i = 0; i < std::ssize(names); ++i) {
    auto* tab = row->Children()[i]->Get<CheckBox>();
    tab->onChange.Add(this, [tab, chosen, i] {
      if (tab->IsChecked()) chosen(i);
    });
  }
  if (!names.empty()) chosen(first);
}

void WindowFrame::ShowRows(int count, std::function<void(Object*, int)> fill,
                           const std::string& nothing) {
  if (auto* list = Owner()->GetBelow<ListView>(Inactive::Include)) {
    list->Get<ScrollView>()->Jump(0);
    list->Show(count, std::move(fill));
  }
  count > 0 ? ShowContent() : ShowNothing(nothing);
}

// --- states

void WindowFrame::Wait(const std::string& text) {
  Write("Waiting/Words", text);
  SetState("Waiting");
}

void WindowFrame::ShowNothing(const std::string& text) {
  Write("Nothing/Words", text.empty() ? Localization::Localize("nothing_here_yet") : text);
  SetState("Nothing");
}

void WindowFrame::ShowContent() { SetState(""); }

bool WindowFrame::IsWaiting() const {
  Object* waiting = Owner()->Child("Waiting");
  return waiting && waiting->IsOn();
}

void WindowFrame::SetState(std::string_view state) {
  Switch("Waiting", state == "Waiting");
  Switch("Nothing", state == "Nothing");
  // Unseen but awake, so that it can be filled meanwhile.
  if (Object* content = Owner()->Child("Content")) {
    content->GetOrAdd<Panel>()->SetAlpha(state == "Nothing" ? 0 : 1);
  }
}

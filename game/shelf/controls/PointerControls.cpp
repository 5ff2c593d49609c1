// What templates can do with the pointer besides a plain Button.
#include <algorithm>

#include "game/app/config/GameNames.h"
#include "game/ui/transforms/TextRecord.h"
#include "runtime/input/Pointer.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Slider.h"
#include "runtime/widgets/Sprite.h"

// While it can't be used, other widgets fade to colours of their own.
class UIButtonAdvanced : public Button {
 public:
  static void Describe(ClassTable<UIButtonAdvanced>& t) {
    t.Field("otherComponents", &UIButtonAdvanced::otherComponents);
    t.Field("disabledColors", &UIButtonAdvanced::disabledColors);
  }
  std::vector<Ref<Widget>> otherComponents;
  std::vector<Colour> disabledColors;  // one for each; grey for the rest

  void Init() {
    // The list is cut or filled to the number of widgets: with three widgets and one colour given,
    // the second and third turn grey.
    disabledColors.resize(otherComponents.size(), {0.5f, 0.5f, 0.5f, 1});
    // An empty entry still gets a colour, so that one index serves all three lists. What the
    // widgets show now is what they later return to.
    for (Widget* other : otherComponents)
      defaultColors_.push_back(other ? other->colour : Colour());
  }
  // Records the state first, so that OnFrame can tell when it changes again. The loop runs over
  // the colours that Init has taken, so otherComponents must keep its length and order from then
  // on.
  void UpdateColor(bool shouldBeEnabled, bool immediate) {
    shownEnabled_ = shouldBeEnabled;
    for (std::size_t i = 0; i < defaultColors_.size(); ++i) {
      if (!otherComponents[i]) continue;
      auto* fade = TweenColour::Begin(otherComponents[i]->Owner(), 0.15f,
                                      shouldBeEnabled ? defaultColors_[i] : disabledColors[i]);
      // On enabling, the widgets must have the right colour at once instead of fading to it for
      // 0.15 seconds.
      if (immediate) fade->Finish();
    }
  }

  void OnCreated() override { Init(); }
  void OnEnabled() override {
    Button::OnEnabled();
    UpdateColor(IsUsable(), true);
  }
  void OnFrame() override {
    Button::OnFrame();
    // Compares with the state last shown, so a change starts one fade and the following frames
    // don't begin it anew.
    if (shownEnabled_ != IsUsable()) UpdateColor(IsUsable(), false);
  }

 private:
  std::vector<Colour> defaultColors_;
  bool shownEnabled_ = true;
};
REGISTER_COMPONENT(UIButtonAdvanced, Button)

NAMED_ENUM(ButtonTrigger, OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, OnDoubleClick)

//   <TapArea/><UIButtonEvent trigger="OnMouseOver" events="#Hint.PlayForward"/>
class UIButtonEvent : public Component {
 public:
  static void Describe(ClassTable<UIButtonEvent>& t) {
    using Self = UIButtonEvent;
    t.Field("trigger", &Self::trigger).Field("events", &Self::events).Call("Send", &Self::Send);
    t.Call("OnHover", &Self::OnHover).Call("OnPress", &Self::OnPress);
    t.Call("OnClick", &Self::OnClick).Call("OnDoubleClick", &Self::OnDoubleClick);
  }
  ButtonTrigger trigger = ButtonTrigger::OnClick;
  Event events;

  // Fires whatever the trigger is, and even while disabled; the handlers below reach it through
  // Hear, which checks both.
  void Send() { events.Fire(); }
  void OnHover(bool over) {
    // While disabled the old value stays, so OnEnabled still knows that the pointer was over the
    // object before.
    if (IsEnabled()) mHighlighted = over;
    Hear(over ? ButtonTrigger::OnMouseOver : ButtonTrigger::OnMouseOut);
  }
  void OnPress(bool down) { Hear(down ? ButtonTrigger::OnPress : ButtonTrigger::OnRelease); }
  void OnClick() { Hear(ButtonTrigger::OnClick); }
  void OnDoubleClick() { Hear(ButtonTrigger::OnDoubleClick); }
  void OnEnabled() override {
    // The pointer may have left in the meantime. Asking anew sends OnMouseOver if it is still on
    // this very object and OnMouseOut if not, so whatever the hover started can be ended.
    if (mHighlighted) OnHover(Pointer::Hovered() && Pointer::Hovered()->Owner() == Owner());
  }

 private:
  void Hear(ButtonTrigger what) {
    if (IsEnabled() && what == trigger) Send();
  }
  bool mHighlighted = false;
};
REGISTER_COMPONENT(UIButtonEvent, Component)

// An object that goes where it is dragged.
class UIDragObjectSimple : public Component {
 public:
  static void Describe(ClassTable<UIDragObjectSimple>& t) {
    t.Field("m_transform", &UIDragObjectSimple::m_transform);
    t.Call("OnDrag", &UIDragObjectSimple::OnDrag);
  }
  Ref<Object> m_transform;  // none: its own object

  void OnDrag(Vec2 by) {
    // The step is added in world units as it comes, with no regard to the scale of a parent.
    Object* moved = m_transform ? m_transform.Get() : Owner();
    moved->SetWorldPosition(moved->WorldPosition() + by);
  }
};
REGISTER_COMPONENT(UIDragObjectSimple, Component)

struct SpecificGameSettings {  // "20 300 | Mirelane, Quillfen;"
  Vec2 limits{0, 1};
  std::vector<GlobalGameNames::GameNames> gameNames;
  auto Parts() { return std::tie(limits, gameNames); }
};

// A sprite whose scale follows the slider beside it, from one limit to the other.
class SliderSpriteLimits : public Component {
 public:
  static void Describe(ClassTable<SliderSpriteLimits>& t) {
    using Self = SliderSpriteLimits;
    t.Field("sprite", &Self::sprite).Field("limits", &Self::limits);
    t.Field("applyOnlyOnSpecificGames", &Self::applyOnlyOnSpecificGames);
    t.Field("specificSettings", &Self::specificSettings);
    t.Call("OnSliderValueChange", &Self::OnSliderValueChange);
  }
  Ref<Sprite> sprite;  // grows the way that it fills
  Vec2 limits{0, 1};
  bool applyOnlyOnSpecificGames = false;
  std::vector<SpecificGameSettings> specificSettings;  // the last that fits counts

  // With limits 20 and 300, a part of 0.5 gives a scale of 160.
  float SpriteLengthFromPercent(float part) const { return Lerp(limits.x, limits.y, part); }
  // The way back: 160 between 20 and 300 gives 0.5. The two limits must differ, as their distance
  // is the divisor.
  float SpriteLenghtFromValue(float length) const {
    return (length - limits.x) / (limits.y - limits.x);
  }
  void OnSliderValueChange(float part) {
    Vec3 scale = sprite->Owner()->Scale();
    // Only the axis along which the sprite fills is changed; the others keep their scale. The
    // sprite must be set.
    bool upright = sprite->fill == Fill::Up || sprite->fill == Fill::Down;
    (upright ? scale.y : scale.x) = SpriteLengthFromPercent(part);
    sprite->Owner()->SetScale(scale);
  }

  void OnCreated() override {
    // This comes before the first OnSliderValueChange below, which already needs the final limits.
    for (const SpecificGameSettings& settings : specificSettings) {
      bool fits = std::ranges::count(settings.gameNames, GlobalGameNames::currentGame) > 0;
      // If no entry fits the current game, the general limits stay in force; the flag doesn't
      // switch the component off.
      if (applyOnlyOnSpecificGames && fits) limits = settings.limits;
    }
    auto* slider = Get<Slider>();
    if (!slider) return;
    slider->onChange.Add(this, [this, slider] { OnSliderValueChange(slider->Part()); });
    // Brings the sprite in line with the slider's present position, without waiting for the first
    // change.
    OnSliderValueChange(slider->Part());
  }
};
REGISTER_COMPONENT(SliderSpriteLimits, Component)

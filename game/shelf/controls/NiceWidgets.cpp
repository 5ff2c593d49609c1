/*
 * Builds buttons, windows and troughs out of a few fields, adding the sprites, label and tap area
 * that an object lacks and dressing them in the current theme. InitNiceWidget settles size and
 * scale, then has OnSizeChange lay out the parts and UpdateColorTheme colour them; the kinds of
 * widget differ in how they fill in these steps. Background, overlay and label are looked up or
 * made when first needed and then kept. The other parts take their depth from the background,
 * which therefore has to exist before them.
 */
#include "game/shelf/controls/NiceWidgets.h"

#include "game/ui/colours/HSBColor.h"
#include "game/ui/themes/ApplyGameColorTheme.h"
#include "game/ui/themes/ButtonColours.h"
#include "game/ui/transforms/TransformExtensions.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Pin.h"
#include "runtime/widgets/Sprite.h"

namespace {

using ThemeSetting = GameColorThemeSettings;

const GameColorTheme& NiceTheme() {
  static const GameColorTheme plain;
  const GameColorTheme* theme = GameColorTheme::currentGameColorTheme();
  // The plain theme lives as long as the program, so callers get a valid reference even when no
  // theme is current.
  return theme ? *theme : plain;
}

ApplyGameColorTheme* Dress(const Widget* widget, ThemeSetting setting) {
  auto* applier = GetOrAddComponent<ApplyGameColorTheme>(widget);
  // The setting must be in place before the theme is applied, because the applier paints by it.
  applier->applyColor = setting;
  applier->ApplyColorTheme();
  return applier;
}

Object* ChildNamed(Object* parent, const char* name) {
  Object* child = parent->Child(name);
  // A child that exists is used again, so repeated updates don't pile up copies.
  if (child) return child;
  child = Object::Make(name, parent);
  child->SetLayer(parent->Layer());
  return child;
}

}  // namespace

// --- NiceWidget

REGISTER_COMPONENT(NiceWidget, Component)
void NiceWidget::Describe(ClassTable<NiceWidget>& t) {
  using Self = NiceWidget;
  t.Field("size", &Self::size).Field("scaleComp", &Self::scaleComp);
  t.Field("useBevelOverlay", &Self::useBevelOverlay);
  t.Field("useLabel", &Self::useLabel).Field("label", &Self::label);
  t.Field("_overlayParent", &Self::_overlayParent).Field("_labelParent", &Self::_labelParent);
  t.Call("OnSizeChange", &Self::OnSizeChange).Call("UpdateColorTheme", &Self::UpdateColorTheme);
  t.Call("ApplyColorTheme", &Self::ApplyColorTheme).Call("SetColor", &Self::SetColor);
  t.Call("ToggleLabel", &Self::ToggleLabel);
}

void NiceWidget::InitNiceWidget() {
  // A size of 1 by 1 stands for none given, and the background's own is taken.
  if (size == Vec2{1, 1}) size = background()->Size();
  // A scaleComp of 1 leaves the scale alone. Otherwise the object's scale moves into it: at 0.5
  // the object goes back to 1 and the borders are drawn at 0.5. A second run finds a scale of 1
  // and changes nothing.
  if (float scale = Owner()->Scale().x; scaleComp != 1 && std::abs(scale - 1) > 1e-4f) {
    scaleComp = scale;
    Owner()->SetScale(1);
  }
  OnSizeChange();
  UpdateColorTheme();
}

Sprite* NiceWidget::background() {
  if (!_background) _background = GetBackground();
  return _background;
}

Sprite* NiceWidget::MakeDefaultSprite(Object* on, int depth, Vec2 usual) {
  // A sprite that is already there keeps its picture, depth and size; the arguments count for a
  // new one.
  if (auto* own = on->Get<Sprite>()) return own;
  auto* made = on->Add<Sprite>();
  made->SetPicture("theme/" +
                   (on == Owner() ? NiceTheme().buttonSpriteName : NiceTheme().windowSpriteName));
  made->depth = depth;
  made->size = usual;
  return made;
}

Sprite* NiceWidget::ChildBackground(int depth, Vec2 usual) {
  return MakeDefaultSprite(ChildNamed(Owner(), "Background"), depth, usual);
}

void NiceWidget::OnSizeChange() {
  // The extra parents go first, so that their children hang where the steps below look for them.
  TryRemoveParent(_overlayParent);
  TryRemoveParent(_labelParent);
  Sprite* fill = background();
  // A background on a child is put back to the middle; one on the widget's own object must not
  // move, or the whole widget would.
  if (fill->Owner() != Owner()) fill->Owner()->SetPosition(Vec2());
  fill->border = scaleComp;
  fill->size = size;
  UpdateOverlay();
}

void NiceWidget::TryRemoveParent(Object* parent) {
  if (!parent) return;
  // Goes through a copy, since moving a child changes the list. The children must leave before the
  // parent is destroyed, or they would go with it.
  for (Object* child : std::vector(parent->Children())) child->SetParent(parent->Parent(), true);
  parent->DestroyNow();
}

void NiceWidget::UpdateCollider(int depth) {
  auto* collider = Owner()->GetOrAdd<TapArea>();
  // Reaches a little beyond what is seen: 180 by 80 takes taps on 184 by 84.
  collider->size = size + Vec2{4, 4};
  collider->depth = depth;
}

Sprite* NiceWidget::GetOverlay() {
  // An overlay that exists is returned even when it is switched off, so that UpdateOverlay can
  // hide it. A new one is made just when it is wanted.
  if (_overlay || !useBevelOverlay) return _overlay;
  _overlay = ChildNamed(Owner(), "Overlay")->GetOrAdd<Sprite>();
  _overlay->depth = background()->depth + 2;
  _overlay->centre = false;
  SetOverlayTheme(_overlay, ThemeSetting::ButtonBevelOverlay);
  return _overlay;
}

void NiceWidget::SetOverlayTheme(Sprite* overlay, ThemeSetting setting) {
  GetOrAddComponent<Pin>(overlay)->to = background()->Owner();
  // This must be set before Dress, which applies the theme right away.
  GetOrAddComponent<ApplyGameColorTheme>(overlay)->setSprite = true;
  Dress(overlay, setting);
}

void NiceWidget::UpdateOverlay() {
  Sprite* overlay = GetOverlay();
  if (!overlay) return;
  overlay->SetActive(useBevelOverlay);
  overlay->border = scaleComp;
  if (auto* applier = overlay->Get<ApplyGameColorTheme>()) applier->ApplyColorTheme();
}

void NiceWidget::ApplyColorTheme(ThemeSetting setting) {
  ApplyColorThemeBackground(setting);
  ApplyColorThemeLabel(setting);
}

void NiceWidget::ApplyColorThemeBackground(ThemeSetting setting) { Dress(background(), setting); }

void NiceWidget::ApplyColorThemeLabel(ThemeSetting setting) {
  if (!label) label = FindLabel();
  if (label) Dress(label, setting);
}

void NiceWidget::SetColor(Colour colour) {
  // The theme's settings are cleared before the colour is written, or the applier could paint over
  // it.
  Dress(background(), ThemeSetting::None)->gradientColor = ThemeSetting::None;
  background()->colour = colour;
  background()->bottom.a = 0;
}

Label* NiceWidget::FindLabel() const {
  // A child named Label wins over other labels below, and hidden ones are found too.
  Object* named = Owner()->Child("Label");
  if (named && named->Get<Label>()) return named->Get<Label>();
  return Owner()->GetBelow<Label>(Inactive::Include);
}

Label* NiceWidget::InstantiateLabel(const std::string& text) {
  label = FindLabel();
  if (!label) {
    label = ChildNamed(Owner(), "Label")->Add<Label>();
    label->SetStyle("button");
    label->SetFontSize(40);
    // One above the overlay: with a background at 10, the overlay lies at 12 and the label at 13.
    label->depth = background()->depth + 3;
  }
  // The name lets FindLabel come upon this label first the next time, whatever it was called
  // before.
  label->Owner()->SetName("Label");
  label->SetText(text);
  return label;
}

void NiceWidget::ToggleLabel(bool on) {
  useLabel = on;
  if (!label) label = FindLabel();
  // Switching off never makes a label. A new one is moved by -2 times scaleComp, while one that
  // was found stays in its place.
  if (!label && on) InstantiateLabel("Button")->Owner()->SetPosition(Vec2{0, -2 * scaleComp});
  if (label) label->SetActive(on);
  if (on) UpdateColorTheme();
}

// --- NiceButton

REGISTER_COMPONENT(NiceButton, NiceWidget)
void NiceButton::Describe(ClassTable<NiceButton>& t) {
  t.Field("buttonStyle", &NiceButton::buttonStyle);
  t.Call("SetColor_Multiply", &NiceButton::SetColor_Multiply);
}

void NiceButton::InitNiceWidget() {
  NiceWidget::InitNiceWidget();
  // Comes after the base has laid out and coloured the button. If the label is wanted, this
  // colours once more, now with the label there.
  ToggleLabel(useLabel);
}

Sprite* NiceButton::GetBackground() {
  // The background lies on the button's own object and not on a child; UpdateColorTheme relies on
  // that when it fetches the applier.
  Sprite* fill = MakeDefaultSprite(Owner(), 10, {180, 80});
  Owner()->GetOrAdd<Button>();
  return fill;
}

void NiceButton::OnSizeChange() {
  NiceWidget::OnSizeChange();
  UpdateCollider(background()->depth);
}

void NiceButton::UpdateOverlay() {
  // The theme decides here, so a value given to the field doesn't outlast the next update.
  useBevelOverlay = NiceTheme().useButtonBevelOverlay;
  NiceWidget::UpdateOverlay();
}

void NiceButton::UpdateColorTheme() {
  ApplyColorTheme(buttonStyle == ButtonStyle::Default     ? ThemeSetting::ButtonDefault
                  : buttonStyle == ButtonStyle::Secondary ? ThemeSetting::ButtonSecondary
                  : buttonStyle == ButtonStyle::Important ? ThemeSetting::ButtonImportant
                  : buttonStyle == ButtonStyle::Subtle    ? ThemeSetting::Window
                                                          : ThemeSetting::None);
  // Needs the applier that the call above has put on this same object.
  Get<ApplyGameColorTheme>()->ApplyToButtonComponent(*Get<Button>());
}

void NiceButton::SetColor(Colour colour) {
  // Without this, the next UpdateColorTheme would bring the style's colour back.
  buttonStyle = ButtonStyle::None;
  NiceWidget::SetColor(colour);
  ButtonColours& states = ButtonColours::Of(*Get<Button>());
  states.normal = colour;
  // The alpha shrinks as well, so a disabled button is both darker and fainter.
  states.disabled = colour * Colour{0.8f, 0.8f, 0.8f, 0.8f};
  states.pressed = states.hover = colour * Colour{1.2f, 1.2f, 1.2f, 1.2f};
}

// Starts from the present colour, so repeated calls build on each other.
void NiceButton::SetColor_Multiply(float by) { SetColor(Shade(background()->colour, by)); }

// --- NiceWindow

REGISTER_COMPONENT(NiceWindow, NiceWidget)

void NiceWindow::OnSizeChange() {
  NiceWidget::OnSizeChange();
  UpdateCollider(background()->depth - 1);  // behind whatever stands on it
}

void NiceWindow::UpdateOverlay() {
  // The base has given a new overlay the button's bevel; this puts the window's in its place
  // before the update goes on.
  if (Sprite* overlay = GetOverlay()) SetOverlayTheme(overlay, ThemeSetting::WindowBevelOverlay);
  NiceWidget::UpdateOverlay();
}

void NiceWindow::UpdateColorTheme() {
  // The lower colour is set first, as the next call applies both.
  GetOrAddComponent<ApplyGameColorTheme>(background())->gradientColor =
      ThemeSetting::WindowGradientBottom;
  ApplyColorThemeBackground(ThemeSetting::WindowGradientTop);
  ApplyColorThemeLabel(ThemeSetting::Window);
}

// --- NiceTrough

REGISTER_COMPONENT(NiceTrough, NiceWidget)

void NiceTrough::SetOverlayTheme(Sprite* overlay, ThemeSetting setting) {
  overlay->SetPicture("theme/" + NiceTheme().troughSpriteName);
  Dress(overlay, setting);
}

void NiceTrough::UpdateOverlay() {
  if (Sprite* overlay = GetOverlay()) {
    // The picture is set at each update, so it follows a change of theme.
    SetOverlayTheme(overlay, ThemeSetting::None);
    auto* stretch = GetOrAddComponent<Pin>(overlay);
    stretch->to = background()->Owner();
    // The overlay stretches with the background, inside a margin of 8, and its offset grows with
    // scaleComp.
    stretch->fit = Fit::Stretch;
    stretch->margin = {8, 8};
    stretch->offset = {0, 0.5f * scaleComp};
  }
  NiceWidget::UpdateOverlay();
}

// --- NiceWidgetGenerator

NiceButton* NiceWidgetGenerator::GenerateNiceButton(Object* parent, const std::string& text) {
  auto* button = Object::Make("Button", parent)->Add<NiceButton>();
  button->Owner()->SetPosition(Vec2{0, -144});
  // Makes sure of a label, which the next line uses unchecked.
  button->ToggleLabel(true);
  button->label->SetText(text);
  return button;
}

NiceWindow* NiceWidgetGenerator::GenerateNiceWindow(Object* parent) {
  return Object::Make("Window Background", parent)->Add<NiceWindow>();
}

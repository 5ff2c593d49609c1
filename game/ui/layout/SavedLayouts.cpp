/*
 * Tells landscape from portrait by the window's size and lets layouts follow. The manager holds
 * the current type and emits its signals when the size changes or a type is set by hand; a
 * UISavedLayout listens from its enabling on and applies the type at once. UISavedLayoutUIRoot
 * answers by setting the height of the UIRoot beside it, either a fixed one for each type or one
 * fitted to the window's aspect.
 */
#include "game/ui/layout/SavedLayouts.h"

#include <algorithm>

#include "game/ui/layout/UIRoot.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/SceneView.h"

// --- UISavedLayoutsManager

REGISTER_COMPONENT(UISavedLayoutsManager, Component)
void UISavedLayoutsManager::Describe(ClassTable<UISavedLayoutsManager>& t) {
  t.Call("ToggleLayouts", &UISavedLayoutsManager::ToggleLayouts);
  t.Call("SetLayout", &UISavedLayoutsManager::SetLayout);
}

void UISavedLayoutsManager::InitSceneSingleton() {
  Owner()->KeepAcrossLoads();
  Owner()->SetName(Name() + " Instance");
}

void UISavedLayoutsManager::OnDestroyed() {
  // Another manager than the current one may go without touching the type that the current one
  // keeps.
  if (!Instance() || Instance() == this) currentLayoutType = UISavedLayoutType::Landscape;
}

void UISavedLayoutsManager::CheckAspect() {
  // An unchanged size returns early, so a type chosen through SetLayout or ToggleLayouts lasts
  // until the window changes.
  if (SceneView::Size() == lastScreenSize_) return;
  ApplyAspect();
  RaiseOnLayoutChanged();
}

void UISavedLayoutsManager::ApplyAspect() {
  lastScreenSize_ = SceneView::Size();
  // A square window counts as landscape.
  bool upright = lastScreenSize_.x < lastScreenSize_.y;
  currentLayoutType = upright ? UISavedLayoutType::Portrait : UISavedLayoutType::Landscape;
}

void UISavedLayoutsManager::RaiseOnLayoutChanged() {
  OnLayoutChanged.Emit();
  OnLayoutChangedAction.Emit();
}

void UISavedLayoutsManager::ToggleLayouts() {
  using enum UISavedLayoutType;
  SetLayout(currentLayoutType == Landscape ? Portrait : Landscape);
}

void UISavedLayoutsManager::SetLayout(UISavedLayoutType type) {
  // Set before the signals, whose listeners may read it.
  currentLayoutType = type;
  RaiseOnLayoutChanged();
}

// --- UISavedLayout

REGISTER_COMPONENT(UISavedLayout, Component)
void UISavedLayout::Describe(ClassTable<UISavedLayout>& t) {
  t.Call("Reposition", &UISavedLayout::Reposition);
}

// At every showing: popups are kept, and the window may have changed meanwhile.
void UISavedLayout::OnEnabled() {
  UISavedLayoutsManager::OnLayoutChanged.Add(this, [this] { OnLayoutChanged(); });
  // Named with its class, so the call runs this very version even if a derived class overrides
  // OnStart.
  UISavedLayout::OnStart();
}

void UISavedLayout::OnStart() {
  // Without a manager the layout stays as it was built.
  if (UISavedLayoutsManager::Instance()) OnLayoutChanged();
}

// --- UISavedLayoutUIRoot

REGISTER_COMPONENT(UISavedLayoutUIRoot, UISavedLayout)
void UISavedLayoutUIRoot::Describe(ClassTable<UISavedLayoutUIRoot>& t) {
  using Self = UISavedLayoutUIRoot;
  t.Field("baseAspectRatio", &Self::baseAspectRatio);
  t.Field("scaleToFitAspect", &Self::scaleToFitAspect);
  t.Field("landscapeBaseHeight", &Self::landscapeBaseHeight);
  t.Field("portraitBaseHeight", &Self::portraitBaseHeight).Call("AdjustSize", &Self::AdjustSize);
}

void UISavedLayoutUIRoot::OnEnabled() {
  // Fits the height even when there is no manager; the base class does nothing more than listen in
  // that case.
  adjustAspect();
  UISavedLayout::OnEnabled();
}

void UISavedLayoutUIRoot::AdjustSize(float percentage) {
  // The first call keeps the original height, and later ones count from it, so percentages don't
  // pile up: from 800, 0.25 gives 1000 and 0.5 afterwards gives 1200.
  if (landscapeInitialHeight == 0) landscapeInitialHeight = landscapeBaseHeight;
  auto initial = static_cast<float>(landscapeInitialHeight);
  landscapeBaseHeight = landscapeInitialHeight + static_cast<int>(initial * percentage);
  adjustAspect();
}

void UISavedLayoutUIRoot::Reposition(UISavedLayoutType type) {
  // A disabled root ignores the change; OnEnabled adjusts it when it returns.
  if (!IsEnabled()) return;
  if (scaleToFitAspect) return adjustAspect();
  SetHeight(static_cast<float>(type == UISavedLayoutType::Portrait ? portraitBaseHeight
                                                                   : landscapeBaseHeight));
}

void UISavedLayoutUIRoot::adjustAspect() {
  Vec2 window = SceneView::Size();
  // The fit is for landscape only; an upright window leaves the height alone.
  if (window.x < window.y) return;
  // A window squarer than the base aspect gets more units of height, a wider one the plain base.
  // With a base of 16:9 and a height of 750, a window of 1024 by 768 gives a factor of 4/3, so
  // 1000.
  float squarer = window.y / window.x * baseAspectRatio.x / baseAspectRatio.y;
  SetHeight(std::max(squarer, 1.f) * static_cast<float>(landscapeBaseHeight));
}

// Of the whole window. The root counts those of the reference screen, which may fill less of it.
void UISavedLayoutUIRoot::SetHeight(float units) {
  auto* root = Get<UIRoot>();
  // Converts from the whole visible height to the reference part: if the reference is three
  // quarters of what is visible, 1000 units become 750.
  float part = View::kReference.y / SceneView::Visible().height;
  if (root) root->manualHeight = static_cast<int>(std::lround(units * part));
}

/*
 * Clones the scene's balance display into a popup and keeps the clone hidden until it is asked
 * for. Init makes the copy, and makes a matched one anew when its original has gone with the
 * scene. Switching it on lines it up and can freeze the number, which a delayed call lets go.
 * OnFrame follows the original if it moves, and news of the player or server refreshes the copy
 * while it is hidden.
 */
#include "game/ui/slide_ins/StatViewReplicator.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/GameNames.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/layout/WorldToScreenSpaceAnchor.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(StatViewReplicator, Component)

void StatViewReplicator::Describe(ClassTable<StatViewReplicator>& t) {
  using Self = StatViewReplicator;
  t.Field("StatViewDuplicateParent", &Self::StatViewDuplicateParent);
  t.Field("matchStatScreenPosition", &Self::matchStatScreenPosition);
  t.Field("holdDisplayValue", &Self::holdDisplayValue);
  t.Field("fullyDestroyStoreButtons", &Self::fullyDestroyStoreButtons);
  t.Field("disableStoreButtons", &Self::disableStoreButtons);
  t.Call(kUpdatePlayerStats, &Self::QuickUpdateStatView);
  t.Call(kServerDataReceived, &Self::QuickUpdateStatView);
  t.Call("ReleaseHold", &Self::ReleaseHold);
}

Object* StatViewReplicator::CurrentSceneStatView() {
  if (!_currencyStatView) _currencyStatView = Scenes::FindTag("PlayerCreditsStatView");
  return _currencyStatView;
}

void StatViewReplicator::Init() {
  // A copy that isn't matched to the screen outlives its original and is kept. A matched one needs
  // the original for its place, so it is rebuilt once copied_ is empty.
  if (StatViewDuplicateObject && (!matchStatScreenPosition || copied_)) return;
  Object* display = CurrentSceneStatView();
  if (!display) return;
  if (StatViewDuplicateObject) StatViewDuplicateObject->Destroy();
  MakeCopy(display);
  if (matchStatScreenPosition) PlaceOver(display);
  if (fullyDestroyStoreButtons || disableStoreButtons) DisarmStoreButtons();
  StatViewDuplicateObject->SetActive(false);
  NotificationCenter::AddObserver(this, kUpdatePlayerStats);
  NotificationCenter::AddObserver(this, kServerDataReceived);
}

void StatViewReplicator::MakeCopy(Object* display) {
  Object* parent = StatViewDuplicateParent ? StatViewDuplicateParent.Get() : Owner();
  Object* copy = Template::Clone(display, parent);
  if (GlobalGameNames::currentGame == GlobalGameNames::GameNames::Sandmire) {
    parent->Children().front()->SetActive(false);
  }
  copy->SetLayer(parent->Layer(), true);
  copy->SetTag(parent->Tag());
  // The clone brings the original's place and scale, which don't fit under the new parent.
  copy->SetPosition(Vec3());
  copy->SetScale(1);
  copy->GetOrAdd<Panel>();
  copied_ = display;
  // The old anchor belonged to the copy before; PlaceOver gives the new one its own.
  StatsViewAnchor = nullptr;
  StatViewDuplicateObject = copy;
  StatViewDuplicate = copy->Get<CurrencyStatView>();
  StatViewDuplicate->SetHoldDisplayValue(holdDisplayValue);
}

void StatViewReplicator::PlaceOver(Object* display) {
  Object* copy = StatViewDuplicateObject;
  StatsViewAnchor = copy->GetOrAdd<WorldToScreenSpaceAnchor>();
  StatsViewAnchor->anchorTo = display;
  StatsViewAnchor->ignoreZ = true;
  StatsViewAnchor->Anchor();
  copy->SetScale(display->WorldScale());
  lastMatchedPosition = display->WorldPosition();
}

void StatViewReplicator::DisarmStoreButtons() {
  const ClassInfo* opensStore = ClassInfo::Find("OpenStore");
  for (Button* button : StatViewDuplicateObject->GetAllBelow<Button>(Inactive::Include)) {
    // Picks the balance's own more button and those that carry OpenStore. One without a sprite can
    // go entirely; one with a picture is only disabled, so that the display keeps its look.
    if (button != StatViewDuplicate->moreButton && !button->Owner()->Get(opensStore)) continue;
    if (fullyDestroyStoreButtons && !button->Get<Sprite>()) {
      button->Owner()->Destroy();
    } else {
      button->SetEnabled(false);
    }
  }
}

void StatViewReplicator::OnFrame() {
  if (!matchStatScreenPosition || !copied_ || !StatViewDuplicateObject) return;
  // PlaceOver stores the new position, so one move leads to one placing; shifts below 0.00001 are
  // passed over.
  if ((copied_->WorldPosition() - lastMatchedPosition).Length() >= 1e-5f) PlaceOver(copied_);
}

void StatViewReplicator::SetStatViewActive(bool active, bool holdValueBeforeEnable) {
  constexpr float kHold = 0.15f;
  Init();
  if (!StatViewDuplicate) return;
  if (StatsViewAnchor) StatsViewAnchor->SetEnabled(copied_ != nullptr);
  if (StatsViewAnchor && copied_) PlaceOver(copied_);
  if (holdValueBeforeEnable) {
    // A closed popup has heard no news: the number to hold is the one that the player sees.
    if (copied_) {
      StatViewDuplicate->ForceValue(copied_->Get<CurrencyStatView>()->tickLabel->CurrentValue());
    }
    // The value is forced and held before the copy is switched on, so it appears with the old
    // number and is let go 0.15 seconds later.
    StatViewDuplicate->SetHoldDisplayValue(true);
    CallLater("ReleaseHold", kHold);
  }
  StatViewDuplicateObject->SetActive(active);
}

void StatViewReplicator::ReleaseHold() {
  if (StatViewDuplicate) StatViewDuplicate->SetHoldDisplayValue(false);
}

void StatViewReplicator::QuickUpdateStatView() {
  if (StatViewDuplicate && !StatViewDuplicate->IsActive()) StatViewDuplicate->ForceUpdate();
}

void StatViewReplicator::OnDisabled() {
  // A release still due is cancelled and done at once, so the next opening inherits neither the
  // hold nor a late call.
  CancelCall("ReleaseHold");
  ReleaseHold();
  if (StatViewDuplicateObject) StatViewDuplicateObject->SetActive(false);
}

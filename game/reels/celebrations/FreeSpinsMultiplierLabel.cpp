#include "game/reels/celebrations/FreeSpinsMultiplierLabel.h"

#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(FreeSpinsMultiplierLabel, Component)

void FreeSpinsMultiplierLabel::Describe(ClassTable<FreeSpinsMultiplierLabel>& t) {
  t.Field("label", &FreeSpinsMultiplierLabel::label);
  t.Field("badge", &FreeSpinsMultiplierLabel::badge);
  t.Field("refreshOnSpinStart", &FreeSpinsMultiplierLabel::refreshOnSpinStart);
  t.Call(kSpinStarted, &FreeSpinsMultiplierLabel::OnSpinStarted);
  t.Call(kRefreshMultiplier, &FreeSpinsMultiplierLabel::RefreshMultiplier);
}

void FreeSpinsMultiplierLabel::OnCreated() {
  if (!label) label = Get<Label>();
  NotificationCenter::AddObserver(this, kSpinStarted);
  NotificationCenter::AddObserver(this, kRefreshMultiplier);
}

void FreeSpinsMultiplierLabel::RefreshLabel() {
  ReelsManager* reels = ReelsManager::Instance();
  auto* handler = reels ? reels->currentmachineReelsHandler() : nullptr;
  if (handler) Show(handler->ShownMultiplier());
}

void FreeSpinsMultiplierLabel::OnSpinStarted() {
  ReelsManager* reels = ReelsManager::Instance();
  auto* handler = reels ? reels->currentmachineReelsHandler() : nullptr;
  if (refreshOnSpinStart && handler && !handler->BringsMultiplier())
    Show(handler->ShownMultiplier());
}

void FreeSpinsMultiplierLabel::RefreshMultiplier(const Notification& notice) {
  Decimal sent = notice.Get(kRefreshMultiplier, Decimal(-1));
  sent.Sign() >= 0 ? Show(sent) : RefreshLabel();
}

void FreeSpinsMultiplierLabel::Show(const Decimal& multiplier) {
  bool rises = multiplier > std::exchange(shown_, multiplier);
  label->SetText(Str("x", multiplier.ToText()));
  if (!badge) return;
  badge->SetActive(multiplier > 1);
  if (!rises) return;
  Tween::Complete(badge);
  badge->SetScale(0.3f);
  Tween::Scale(badge, 1, 0.5f).Ease(Ease::BackOut);
  SlotsSoundManager::PlaySound(SlotsSoundManager::rewards().multiplierChange, "UI");
}

#include "game/presentation/freespins/FreeSpinMultiplier.h"

#include "core/Text.h"
#include "game/app/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(FreeSpinMultiplier, Component)

void FreeSpinMultiplier::Describe(ClassTable<FreeSpinMultiplier>& t) {
  t.Field("badge", &FreeSpinMultiplier::badge).Field("label", &FreeSpinMultiplier::label);
  t.Call("OnSpinStarted", &FreeSpinMultiplier::OnSpinStarted);
}

void FreeSpinMultiplier::OnCreated() { NotificationCenter::AddObserver(this, "OnSpinStarted"); }

void FreeSpinMultiplier::OnSpinStarted() {
  const SlotMachine& machine = *SlotsEngine::Instance()->machine();
  if (machine.spinType == SpinType::FREESPIN) Show(machine.creditWinningsMult);
}

void FreeSpinMultiplier::Show(const Decimal& multiplier) {
  bool rises = multiplier > shown_;
  shown_ = multiplier;
  if (!badge || !label) return;
  badge->SetActive(multiplier > 1);
  label->SetText(Str("x", multiplier.ToText()));
  if (!rises) return;
  Tween::Complete(badge);
  badge->SetScale(0.3f);
  Tween::Scale(badge, 1, 0.5f).Ease(Ease::BackOut);
  SlotsSoundManager::PlaySound(SlotsSoundManager::rewards().multiplierChange, "UI");
}

#include "game/reels/layout/ReelColumnsBG.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ReelColumnsBG, Component)

void ReelColumnsBG::Describe(ClassTable<ReelColumnsBG>& t) {
  t.Call("OnReelsBuilt", &ReelColumnsBG::OnReelsBuilt);
  t.Call("OnFreeSpinsStart", &ReelColumnsBG::OnFreeSpinsStart);
  t.Call("OnFreeSpinsEnd", &ReelColumnsBG::OnFreeSpinsEnd);
}

void ReelColumnsBG::OnCreated() {
  for (const char* notice : {"OnReelsBuilt", "OnFreeSpinsStart", "OnFreeSpinsEnd"}) {
    NotificationCenter::AddObserver(this, notice);
  }
}

void ReelColumnsBG::OnReelsBuilt() {
  const MachineLook& look = MachineLook::Current();
  const SlotMachine& machine = *SlotsEngine::Instance()->machine();
  for (Reel* reel : ReelsManager::Instance()->reels()) {
    Object* column = Object::Make(Str("Column ", reel->reelNumber), Owner());
    column->SetPosition(reel->Owner()->Position());
    auto* ground = column->Add<Sprite>();
    ground->SetPicture("machine/column");
    ground->size = {look.gridColumnWidth,
                    look.symbolSpacing * static_cast<float>(machine.ReelHeight(reel->reelNumber))};
    ground->colour = look.reelColumn;
    columns_.emplace_back(ground);
  }
}

void ReelColumnsBG::OnFreeSpinsStart() {
  constexpr float kTint = 0.4f;  // symbols in the machine's colour must stand out
  for (Sprite* column : columns_) {
    const MachineLook& look = MachineLook::Current();
    Tween::Colour(column, Lerp(look.reelColumn, look.machineLevelColor, kTint), 1.2f)
        .Ease(Ease::SineInOut)
        .PingPong();
  }
}

void ReelColumnsBG::OnFreeSpinsEnd() {
  for (Sprite* column : columns_) {
    Tween::Kill(column);
    column->colour = MachineLook::Current().reelColumn;
  }
}

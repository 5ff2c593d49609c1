/*
 * Lays one column behind each reel when the reels are built: grounds that can glow, and shades
 * that only darken. Both go through FitColumn for name, place and size. The grounds also record
 * their widgets with their resting colours, and Glow and onStopBgEffect work from that list, so a
 * glow before the reels are built does nothing. The two static signals reach each ReelColumnsBG
 * that has been created.
 */
#include "game/reels/layout/ReelColumnsBG.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

// Names it after its reel and lays it behind that. False for one that sizes and dresses itself.
static bool FitColumn(Object* column, const std::string& name, const Reel& reel, float width) {
  column->SetName(Str(name, reel.reelNumber));
  column->SetPosition(reel.Owner()->Position());
  // Found by name, because that class is declared only in its own source file.
  const ClassInfo* crispEdge = ClassInfo::Find("ReelColumCrispEdge");
  if (crispEdge && column->Get(crispEdge)) {
    // Its grounds are scaled by the component itself, and a scale here would multiply with theirs.
    column->SetScale(1);
    return false;
  }
  const MachineFront& machine = PlayedMachine();
  // A reel of 3 rows in a machine of 4 gets 0.75 of the full height. Without the casts,
  // whole-number division would make that 0.
  float part = static_cast<float>(machine.ReelHeight(reel.reelNumber)) /
               static_cast<float>(machine.numberOfRows);
  column->SetScale({width, MachineLook::Current().reelColumnBGHeight * part, 1});
  return true;
}

// --- ReelColumnsBG

REGISTER_COMPONENT(ReelColumnsBG, Component)
void ReelColumnsBG::Describe(ClassTable<ReelColumnsBG>& t) {
  t.Field("glowSeconds", &ReelColumnsBG::glowSeconds);
  t.Field("freeSpinsTint", &ReelColumnsBG::freeSpinsTint);
  t.Call(kReelsBuilt, &ReelColumnsBG::OnReelsBuilt);
  t.Call(kFreeSpinsStart, &ReelColumnsBG::OnFreeSpinsStart);
  t.Call(kFreeSpinsEnd, &ReelColumnsBG::onStopBgEffect);
}

void ReelColumnsBG::OnCreated() {
  NotificationCenter::AddObserver(this, {kReelsBuilt, kFreeSpinsStart, kFreeSpinsEnd});
  startBgEffect.Add(this, [this](Colour colour) { onStartBgEffect(colour); });
  stopBgEffect.Add(this, [this] { onStopBgEffect(); });
}

void ReelColumnsBG::OnReelsBuilt() {
  const MachineLook& look = MachineLook::Current();
  if (look.reelColumnBGTemplate.empty()) return SetEnabled(false);
  for (const Reel* reel : ReelsManager::Instance()->reels()) {
    Object* column = Template::Make(look.reelColumnBGTemplate, Owner());
    // Every reel asks for the same template, so one failure ends the loop.
    if (!column) return;
    auto* ground = column->Get<Sprite>();
    // FitColumn stands first so that it runs even for a column without a sprite of its own.
    if (FitColumn(column, column->Name(), *reel, look.reelColumnBGWidth) && ground) {
      if (!look.reelColumnTexture.empty()) ground->SetPicture(look.reelColumnTexture);
      ground->colour = look.reelColumn;
    }
    // Comes after the ground is coloured, so a glow returns to the machine's colour and not to the
    // template's. Inactive widgets are recorded too, in case they are shown later.
    for (Widget* widget : column->GetAllBelow<Widget>(Inactive::Include)) {
      colorTarget_.push_back({widget, widget->colour});
    }
  }
}

void ReelColumnsBG::OnFreeSpinsStart() {
  Glow(MachineLook::Current().machineLevelColor, freeSpinsTint);
}

void ReelColumnsBG::Glow(Colour colour, float strength) {
  for (const auto& [widget, originalColor] : colorTarget_) {
    // The widget may have been destroyed since it was recorded.
    if (!widget) continue;
    Tween::Kill(widget.Get());
    widget->colour = originalColor;
    Tween::Colour(widget.Get(), Lerp(originalColor, colour, strength), glowSeconds)
        .Ease(Ease::SineInOut)
        .PingPong();
  }
}

// Unlike Glow, it starts from the colour of the moment, so the light dies down without a jump.
void ReelColumnsBG::onStopBgEffect() {
  constexpr float kBack = 0.4f;
  for (const auto& [widget, originalColor] : colorTarget_) {
    if (!widget) continue;
    Tween::Kill(widget.Get());
    Tween::Colour(widget.Get(), originalColor, kBack).Ease(Ease::SineInOut);
  }
}

// --- ReelColumnsDarkener

REGISTER_COMPONENT(ReelColumnsDarkener, Component)
void ReelColumnsDarkener::Describe(ClassTable<ReelColumnsDarkener>& t) {
  t.Field("columnSprite", &ReelColumnsDarkener::columnSprite);
  t.Call(kReelsBuilt, &ReelColumnsDarkener::OnReelsBuilt);
}

void ReelColumnsDarkener::OnCreated() { NotificationCenter::AddObserver(this, kReelsBuilt); }

void ReelColumnsDarkener::OnReelsBuilt() {
  if (!columnSprite) return SetEnabled(false);
  constexpr float kBeyondSymbols = 1.05f;
  const MachineLook& look = MachineLook::Current();
  // With a cell width of 100, a shade for the symbols alone is 105 wide, a little more than they
  // are.
  float width = MachineTypeDefinition::Current().shadesWholeColumns
                    ? look.reelColumnBGWidth
                    : look.CellWidth() * kBeyondSymbols;
  for (const Reel* reel : ReelsManager::Instance()->reels()) {
    Object* column = Template::Clone(columnSprite, Owner());
    // The result is ignored: a shade keeps the picture and colour of columnSprite, whichever way
    // it is sized.
    FitColumn(column, columnSprite->Name(), *reel, width);
    // The sprite that is copied is switched off, and so are its clones until here.
    column->SetActive(true);
  }
}

/*
 * Shows a draw that the machine has already made: both wheels turn to the indexes that TurnWheels
 * stored, and nothing is drawn here. OnEnabled resets the popup and builds the wedges once, from
 * the machine's own lists. A click, a key or autospin leads to OnSpinClicked, which starts both
 * wheels and fills in the result texts while their groups are still hidden. The inner wheel's
 * onPunchComplete then starts ShowResult, which shows the groups and closes the popup.
 */
#include "machines/CipherWheelBureau/screens/VuzuriZevazuBonusWheelPopup.h"

#include <utility>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/wheels/SpinnableWheel.h"
#include "machines/CipherWheelBureau/VuzuriZevazuSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(VuzuriZevazuWheelWedge, Component)
REGISTER_COMPONENT(VuzuriZevazuBonusWheelPopup, Component)

namespace {
// None on another machine.
const VuzuriZevazuSlotMachine* Bureau() {
  return dynamic_cast<VuzuriZevazuSlotMachine*>(&PlayedMachine());
}
}  // namespace

void VuzuriZevazuWheelWedge::Describe(ClassTable<VuzuriZevazuWheelWedge>& t) {
  t.Field("amountLabel", &VuzuriZevazuWheelWedge::amountLabel);
  t.Field("wedgeSprite", &VuzuriZevazuWheelWedge::wedgeSprite);
}

void VuzuriZevazuWheelWedge::Setup(const std::string& text, Colour colour) {
  amountLabel->SetText(text);
  wedgeSprite->colour = colour;
}

void VuzuriZevazuBonusWheelPopup::Describe(ClassTable<VuzuriZevazuBonusWheelPopup>& t) {
  using Self = VuzuriZevazuBonusWheelPopup;
  t.Field("spinButton", &Self::spinButton).Call("OnSpinClicked", &Self::OnSpinClicked);
  t.Field("spinButtonText1", &Self::spinButtonText1)
      .Field("spinButtonText2", &Self::spinButtonText2);
  t.Field("innerWheel", &Self::innerWheel).Field("innerWedge", &Self::innerWedge, "template");
  t.Field("outerWheel", &Self::outerWheel).Field("outerWedge", &Self::outerWedge, "template");
  t.Field("innerWedgeWinGroup", &Self::innerWedgeWinGroup).Field("spinsWon", &Self::spinsWon);
  t.Field("outerWedgeWinGroup", &Self::outerWedgeWinGroup)
      .Field("multiplierWon", &Self::multiplierWon);
  t.Field("lightEffects", &Self::lightEffects).Field("wedgeColors", &Self::wedgeColors);
}

void VuzuriZevazuBonusWheelPopup::OnCreated() {
  innerWheel->onPunchComplete.Add(this, [this] {
    // A punch before any spin, or after the popup was closed, must not show a result.
    if (isTurned_ && IsActive()) Start(ShowResult());
  });
}

void VuzuriZevazuBonusWheelPopup::OnEnabled() {
  constexpr std::size_t kInnerColoursFrom = 12;
  isTurned_ = false;
  EnableButton(true);
  innerWedgeWinGroup->SetActive(false);
  outerWedgeWinGroup->SetActive(false);
  // hasWedges_ is set only when the machine is there, since the test for it comes first; later
  // openings keep the same wedges.
  if (Bureau() && !std::exchange(hasWedges_, true)) {
    MakeWedges(*outerWheel, outerWedge, Bureau()->freeGameSpinsWheel, "", 0);
    MakeWedges(*innerWheel, innerWedge, Bureau()->freeGameMultWheel, "X", kInnerColoursFrom);
  }
  Start(WaitForTap());
}

void VuzuriZevazuBonusWheelPopup::MakeWedges(const SpinnableWheel& wheel, const std::string& wedge,
                                             const std::vector<int>& amounts, const char* suffix,
                                             std::size_t firstColour) {
  const int count = static_cast<int>(amounts.size());
  for (int i = 0; i < count; ++i) {
    Object* made = Template::Make(wedge, wheel.Owner());
    // Wedge i stands at its own index's angle, and OnSpinClicked passes the same index and count
    // to Spin, so lists and wedges must keep one order.
    made->SetTurn(-SpinnableWheel::GetAngle(i, count));
    // Colours start over at the end of the list, which must not be empty: with 16 of them, inner
    // wedge 5 takes number (12 + 5) % 16 = 1.
    made->Get<VuzuriZevazuWheelWedge>()->Setup(Str(amounts[i], suffix),
                                               wedgeColors[(firstColour + i) % wedgeColors.size()]);
  }
}

void VuzuriZevazuBonusWheelPopup::EnableButton(bool enabled) {
  spinButton->SetUsable(enabled);
  spinButtonText1->colour = spinButtonText2->colour =
      enabled ? Colour() : Colour{0.8f, 0.8f, 0.8f, 0.8f};
}

Routine VuzuriZevazuBonusWheelPopup::WaitForTap() {
  lightEffects->ChangeState(LightEffectsState::IDLE);
  co_await PressedByKeyOrAutospin();
  OnSpinClicked();
}

void VuzuriZevazuBonusWheelPopup::OnSpinClicked() {
  const VuzuriZevazuSlotMachine* machine = Bureau();
  // The button and WaitForTap can both call this in one showing; the first call sets isTurned_ and
  // later ones return. Without the machine the flag stays unset.
  if (!machine || std::exchange(isTurned_, true)) return;
  EnableButton(false);
  lightEffects->ForceStopAllAnimations();
  lightEffects->ChangeState(LightEffectsState::ACTION);
  const int inner = machine->freeGameMultWheelIndex, outer = machine->freeGameSpinsWheelIndex;
  innerWheel->Spin(inner, static_cast<int>(machine->freeGameMultWheel.size()));
  outerWheel->Spin(outer, static_cast<int>(machine->freeGameSpinsWheel.size()));
  spinsWon->SetText(Str(machine->freeGameSpinsWheel[outer]));
  multiplierWon->SetText(Str(machine->freeGameMultWheel[inner], "X"));
}

Routine VuzuriZevazuBonusWheelPopup::ShowResult() {
  lightEffects->SetLightAnimation();
  innerWedgeWinGroup->SetActive(true);
  outerWedgeWinGroup->SetActive(true);
  co_await Seconds(3);
  // OnEnabled clears isTurned_ again, so the popup can be used for the next draw.
  SetActive(false);
}

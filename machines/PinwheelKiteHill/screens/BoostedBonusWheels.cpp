/*
 * Dresses the shared tap-to-spin wheel for the two wheels of this machine. The base class here
 * handles the button, the prize sign and the closing; the two subclasses supply amounts, captions,
 * the winning wedge and the prize text from the machine. The results were rolled during the spin's
 * tally, so the windows read them and draw nothing themselves.
 */
#include "machines/PinwheelKiteHill/screens/BoostedBonusWheels.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "machines/PinwheelKiteHill/BoostedBonusSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(BoostedBonusPinwheel, TapToSpinWheel)
REGISTER_COMPONENT(BoostedBonusWheel, BoostedBonusPinwheel)
REGISTER_COMPONENT(BoostedJackpotWheel, BoostedBonusPinwheel)

namespace {

using WedgeKind = BoostedBonusSlotMachine::Wedge::Kind;

// None where a window is opened without its machine.
BoostedBonusSlotMachine* KiteMachine() {
  return dynamic_cast<BoostedBonusSlotMachine*>(&PlayedMachine());
}

std::string JackpotName(BoostedBonusSlotMachine::Jackpot jackpot) {
  // In the order of the Jackpot enum, whose value is the index.
  constexpr const char* kNames[] = {"MINI", "MAJOR", "MEGA", "ULTIMATE"};
  const int index = static_cast<int>(jackpot);
  return Localization::Get(Str("BoostedBonus_jackpot_", index), kNames[index]);
}

}  // namespace

void BoostedBonusPinwheel::Describe(ClassTable<BoostedBonusPinwheel>& t) {
  using W = BoostedBonusPinwheel;
  t.Field("spinButton", &W::spinButton).Field("prizeSign", &W::prizeSign);
  t.Field("prizeLabel", &W::prizeLabel);
}

void BoostedBonusPinwheel::OnDisabled() {
  TapToSpinWheel::OnDisabled();
  spinButton->SetActive(false);
  prizeSign->SetActive(false);
  // The reels handler waits for this flag. Clearing it here lets the spin go on however the window
  // came to be closed.
  isAwaited = false;
}

Routine BoostedBonusPinwheel::OfferButton() {
  // Shrunk before it is shown, so the button doesn't flash at full size ahead of its tween.
  spinButton->SetScale(Vec3{0, 0, 1});
  spinButton->SetActive(true);
  co_await Finished(Tween::Scale(spinButton, 1, 0.35f).Ease(Ease::BackOut));
  PlayButtonLoop();
}

Routine BoostedBonusPinwheel::AnswerButton() {
  Tween::Kill(spinButton.Get());  // it may still be coming
  co_await Finished(Tween::Scale(spinButton, 0, 0.25f).Ease(Ease::BackIn));
  // Hidden after it has shrunk; OfferButton shows it again for the next turn.
  spinButton->SetActive(false);
}

Routine BoostedBonusPinwheel::CloseWheel() {
  co_await Seconds(0.8f);
  // The text is set before the sign appears, so an earlier prize doesn't show for a moment.
  prizeLabel->SetText(PrizeText());
  prizeSign->SetActive(true);
  CoinsGroup->SetActive(PaysCoins());
  // A prize in coins stays a second longer than one that leads on to free spins or the other
  // wheel.
  co_await Seconds(PaysCoins() ? 2.5f : 1.5f);
  prizeSign->SetActive(false);
  co_await PlayTween(wheelTweenPosition, false, 0.5f);
}

// --- the bonus wheel

std::vector<Decimal> BoostedBonusWheel::Amounts() const {
  std::vector<Decimal> amounts;
  if (const BoostedBonusSlotMachine* machine = KiteMachine()) {
    // Keeps one entry for each wedge, with 0 for those that pay no credits, so an index here is
    // also an index into bonusWheelWedges.
    for (const auto& one : machine->bonusWheelWedges) amounts.push_back(machine->WedgeCredits(one));
  }
  return amounts;
}

// The amount has a use for credit wedges alone; the others are named by their kind or their number
// of spins.
std::string BoostedBonusWheel::Caption(int index, const Decimal& amount) const {
  const auto [kind, value] = KiteMachine()->bonusWheelWedges[index];
  if (kind == WedgeKind::Credits) return TapToSpinWheel::Caption(index, amount);
  if (kind == WedgeKind::JackpotWheel) return Localization::Get("jackpot");
  return Format(Localization::Get("wedge_x_spins"), {value});
}

int BoostedBonusWheel::WinningWedge() const { return KiteMachine()->bonusWheelRolledIndex; }

bool BoostedBonusWheel::PaysCoins() const {
  return PlayedMachine().freespinHitCreditValue.Sign() > 0;
}

std::string BoostedBonusWheel::PrizeText() const {
  const MachineFront& machine = PlayedMachine();
  if (PaysCoins()) return FormatNumber(machine.freespinHitCreditValue, Game::numberFormatInt);
  // With neither coins nor free spins, what is left is the wedge that opens the jackpot wheel.
  if (machine.freespinsGained == 0) return Localization::Get("jackpot_wheel_upper");
  return Format(Localization::Get("wheel_x_free_spins"), {machine.freespinsGained});
}

// --- the jackpot wheel

std::vector<Decimal> BoostedJackpotWheel::Amounts() const {
  std::vector<Decimal> amounts;
  if (BoostedBonusSlotMachine* machine = KiteMachine()) {
    for (auto one : machine->jackpotWheelWedges)
      amounts.push_back(machine->GetJackpotWinnings(one));
  }
  return amounts;
}

// Shows the jackpot's name and leaves the amount to the prize sign.
std::string BoostedJackpotWheel::Caption(int index, const Decimal& /*amount*/) const {
  return JackpotName(KiteMachine()->jackpotWheelWedges[index]);
}

int BoostedJackpotWheel::WinningWedge() const { return KiteMachine()->jackpotWheelRolledIndex; }

std::string BoostedJackpotWheel::PrizeText() const {
  // Taken from the spin's result and not from the bet's record, because the record loses the won
  // amount when the jackpot is reset.
  return FormatNumber(PlayedMachine().minigameHitCreditValue, Game::numberFormatInt);
}

/*
 * Turns one value of the machine into text and writes it into the label on the same object. Start,
 * enabling, both ends of a spin and a posted notice all lead to UpdateLabel, which asks TextOf for
 * the words and writes only when they differ from what the label shows.
 */
#include "game/reels/states/SpinValues.h"

#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/machines/MachineValueSlots.h"
#include "game/player/Game.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(SetLabelToMachineVariable, SpinListener)
void SetLabelToMachineVariable::Describe(ClassTable<SetLabelToMachineVariable>& t) {
  using Self = SetLabelToMachineVariable;
  t.Field("machineVariable", &Self::machineVariable);
  t.Field("refreshOnSpinStarted", &Self::refreshOnSpinStarted);
  t.Field("refreshOnSpinEnded", &Self::refreshOnSpinEnded);
  t.Field("refreshOnEnable", &Self::refreshOnEnable);
  t.Field("updateCountSound", &Self::updateCountSound, "sound");
  t.Call("UpdateLabel", &Self::UpdateLabel);
  t.Call(kUpdateLabelToMachineVariable, &Self::UpdateLabelToMachineVariable);
}

std::optional<std::string> SetLabelToMachineVariable::TextOf(const MachineFront& machine) const {
  using enum MachineVariables;
  switch (machineVariable) {
    case LastWin:
      return FormatNumber(machine.lastWin, Game::numberFormatInt);
    case FreeSpinsRemaining:
      return Str(machine.GetTokenCount(SpinType::FREESPIN));
    case FreeSpinsTotalCredits:
      return FormatNumber(machine.totalFreespinPayout, Game::numberFormatInt);
    case CreditWinningsMult:
      // A multiplier of 3 reads X3 here, and plain 3 in the case without the X.
      return Str("X", OwnAnswers::Of(machine).ShownMultiplier(machine).ToInt());
    case DudazazoTotalFreespinBonusSymbols:
      return Str(MachineValueSlots::totalFreespinBonusSymbols(machine));
    case DudazazoTotalFreespinPayout:
      // Reads the same total as FreeSpinsTotalCredits, but without the player's number format.
      return Str(machine.totalFreespinPayout);
    case FreeSpinsGained:
      return Str("+", machine.freespinsGained);
    case CreditWinningMultNoX:
      return Str(OwnAnswers::Of(machine).ShownMultiplier(machine).ToInt());
    case LinesPlayed:
      return Str(OwnAnswers::Of(machine).ShownLines(machine));
    case RespinsRemaining:
      return Str(machine.GetTokenCount(SpinType::RESPIN));
  }
  // Each named variable returns above, so only a value outside the enum gets here; the label then
  // keeps its text.
  return std::nullopt;
}

void SetLabelToMachineVariable::UpdateLabel() {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  auto* label = Get<Label>();
  std::optional<std::string> text = machine && label ? TextOf(*machine) : std::nullopt;
  // Stopping on equal text also keeps the sound below to real changes, however often a refresh is
  // asked for.
  if (!text || *text == label->Text()) return;
  // The comparison is with the label's text, so the first count can sound too if the scene gave
  // the label other words.
  if (machineVariable == MachineVariables::DudazazoTotalFreespinBonusSymbols &&
      !updateCountSound.empty()) {
    Sound::Play(updateCountSound, {.group = "UI"});
  }
  label->SetText(*text);
}

void SetLabelToMachineVariable::OnCreated() {
  // The base subscribes to the spins; without it only the posted notice would arrive.
  SpinListener::OnCreated();
  NotificationCenter::AddObserver(this, kUpdateLabelToMachineVariable);
}

void SetLabelToMachineVariable::OnEnabled() {
  // The first enabling is left to OnStart, which fills the label whatever refreshOnEnable says.
  // The exchange stands first so that the flag is cleared even when refreshOnEnable is off.
  if (!std::exchange(firstEnable, false) && refreshOnEnable) UpdateLabel();
}

void SetLabelToMachineVariable::OnSpinStarted() {
  if (refreshOnSpinStarted) UpdateLabel();
}

void SetLabelToMachineVariable::OnSpinEnded() {
  if (refreshOnSpinEnded) UpdateLabel();
}

void SetLabelToMachineVariable::UpdateLabelToMachineVariable(const Notification& notice) {
  // All these labels hear the same notice, so one that shows LastWin ignores a change of
  // LinesPlayed.
  if (notice.Get(kUpdateLabelToMachineVariable) == machineVariable) UpdateLabel();
}

#pragma once
// The dice of a paid spin, which are stored until it is settled. If the game is killed before that,
// the next visit draws the same spin again, even if the odds have changed since. So nobody loses
// what reels and wheels have shown.
#include <string>

class SlotMachine;

// `spin` begins the names of what is stored: "Knight_spin".
namespace SpinLuck {

void DrawReels(const std::string& spin, SlotMachine& machine);
void DrawResults(const std::string& spin, SlotMachine& machine);  // when the reels have stopped
bool IsKept(const std::string& spin);                             // as it isn't settled yet
void Forget(const std::string& spin);
// The player leaves the machine by himself, so this spin isn't what ends the game. One that has
// ended it four times in a row gets new dice, or its machine could never be played again.
void Outlive(const std::string& spin);
// When a machine opens with a spin that was cut off: gives it what earlier spins had left to that
// one (CarriesOver.h).
void BringBackItsPast(const std::string& spin, SlotMachine& machine);

}  // namespace SpinLuck

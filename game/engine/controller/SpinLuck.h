#pragma once
// Draws the two steps of a paid spin, and keeps its luck until it is settled. When the game ends in
// the midst of it, the next visit draws it again as it was, so that nobody loses what reels and
// wheels have shown, though the odds may have changed.
#include <string>

class SlotMachine;

namespace SpinLuck {

// `spin` names it.
void DrawReels(const std::string& spin, SlotMachine& machine);
void DrawResults(const std::string& spin, SlotMachine& machine);  // as the reels have stopped
void Forget(const std::string& spin);
// As the player leaves by himself. A spin that ends the game must not do so for ever: it is drawn
// anew after a few times in which nobody came to say this.
void Outlive(const std::string& spin);
// As a machine is entered where it waits: what the spins before had left to it.
void BringBackItsPast(const std::string& spin, SlotMachine& machine);

}  // namespace SpinLuck

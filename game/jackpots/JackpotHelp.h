#pragma once
// How jackpots are won.
#include <optional>
#include <vector>

#include "game/engine/machine/MachineTypeFwd.h"
#include "game/lobby/help/HelpDisplayBook.h"

// A book whose pages are in its own template.
class JackpotDisplayBook : public HelpDisplayBook {
 public:
  static void Describe(ClassTable<JackpotDisplayBook>& t);
  static void Open();

  std::vector<Ref<Object>> prePageObjects, lineSymbols;  // as many as the machine asks for
  void LoadPages() override;
  void OnEnabled() override;
};

// How many jackpot symbols this machine asks for, ahead of the one that names the jackpot.
class ProgressiveJackpotTooltip : public Component {
 public:
  static void Describe(ClassTable<ProgressiveJackpotTooltip>& t);

  Ref<Object> Grid, JackpotSymbol, Background;
  void OnEnabled() override;

 private:
  std::vector<Ref<Object>> symbolsList_;
  std::optional<MachineType> machineType_;
};

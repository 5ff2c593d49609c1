#pragma once
// The grids of a machine that the staff can lay over its reels. A machine names its own beside its
// rules:
//
//   FILL_SLOTS { StaffGrid::Add("beeWilds", &BeesSlotMachine::beeWilds); }
#include <functional>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "core/Slot.h"
#include "game/engine/machine/MachineFront.h"

struct StaffGrid {
  using Cells = std::variant<SymbolGrid, Grid<int>, CellSet>;

  std::string name;
  std::function<std::optional<Cells>(const MachineFront&)> read;  // none for other machines

  template <class Machine, class Member>
  static void Add(const char* name, Member Machine::* grid) {
    Added().push_back(Make(name, grid));
  }
  // Those of every machine, "slotResults" first, then those of its own class.
  static std::vector<StaffGrid> Of(const MachineFront& machine);

 private:
  template <class Machine, class Member>
  static StaffGrid Make(const char* name, Member Machine::* grid) {
    return {name, [grid](const MachineFront& machine) -> std::optional<Cells> {
              const MachineFront* any = &machine;
              const auto* own = dynamic_cast<const Machine*>(any);
              return own ? std::optional<Cells>(own->*grid) : std::nullopt;
            }};
  }
  static std::vector<StaffGrid>& Added();
};

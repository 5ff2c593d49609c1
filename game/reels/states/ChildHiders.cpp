// Groups that make way while the machine is in a special state. The component stands on the group,
// and switches what lies directly below it.
#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/lobby/LobbySlots.h"
#include "game/machines/MachineValueSlots.h"
#include "game/reels/states/SpinListener.h"
#include "runtime/scene/Describe.h"

class ChildHider : public SpinListener {
 public:
  static void Describe(ClassTable<ChildHider>& t) {
    t.Field("ignoreChildren", &ChildHider::ignoreChildren);
    t.Field("reverseLogic", &ChildHider::reverseLogic).Call("Refresh", &ChildHider::Refresh);
  }
  std::vector<Ref<Object>> ignoreChildren;
  bool reverseLogic = false;

  void OnEnabled() override { Refresh(); }
  void OnSpinEnded() override { Refresh(); }
  void Refresh() {
    const SlotMachine* machine = SlotsEngine::Instance()->machine();
    std::optional<bool> shown = machine ? Shows(*machine) : std::nullopt;
    if (!shown) return;
    for (Object* child : std::vector(Owner()->Children())) {
      auto isChild = [&](const Ref<Object>& ignored) { return ignored.Get() == child; };
      if (std::ranges::none_of(ignoreChildren, isChild)) child->SetActive(*shown != reverseLogic);
    }
  }

 private:
  virtual std::optional<bool> Shows(const SlotMachine& machine) const = 0;  // none: as they are
};
REGISTER_COMPONENT(ChildHider, SpinListener)

class HideChildrenDuringBetLock : public ChildHider {
 public:
  static void Describe(ClassTable<HideChildrenDuringBetLock>& t) {
    using Self = HideChildrenDuringBetLock;
    t.Field("invert", &Self::reverseLogic).Field("reelSetsIgnore", &Self::reelSetsIgnore);
    t.Field("checkForLarkholmChallengeLock", &Self::checkForLarkholmChallengeLock);
    t.Call("BetLockRefresh", &Self::Refresh);
  }
  bool checkForLarkholmChallengeLock = false;
  std::vector<MachineType> reelSetsIgnore;

  void OnCreated() override {
    ChildHider::OnCreated();
    NotificationCenter::AddObserver(this, "BetLockRefresh");
  }
  void OnStart() override { Refresh(); }
  void OnEnabled() override {
    if (!std::exchange(firstEnable, false)) Refresh();
  }

 private:
  std::optional<bool> Shows(const SlotMachine& machine) const override {
    if (std::ranges::count(reelSetsIgnore, machine.type)) return std::nullopt;
    if (checkForLarkholmChallengeLock && LobbySlots::IsLarkholmBetLocked()) return false;
    return !SlotsEngine::Instance()->betSelectionLocked;
  }
  bool firstEnable = true;
};
REGISTER_COMPONENT(HideChildrenDuringBetLock, ChildHider)

class HideChildrenDuringFreeSpins : public ChildHider {
  std::optional<bool> Shows(const SlotMachine& machine) const override {
    return machine.NextToken() != SpinType::FREESPIN;
  }
};
REGISTER_COMPONENT(HideChildrenDuringFreeSpins, ChildHider)

class HideChildrenDuringRespinVuzuriZevazu : public ChildHider {
 public:
  static void Describe(ClassTable<HideChildrenDuringRespinVuzuriZevazu>& t) {
    using Self = HideChildrenDuringRespinVuzuriZevazu;
    t.Field("freeGame", &Self::freeGame).Field("mainGame", &Self::mainGame);
    t.Field("machineType", &Self::machineType);
  }
  bool freeGame = true, mainGame = true;
  MachineType machineType = MachineType::VuzuriZevazu;

 private:
  std::optional<bool> Shows(const SlotMachine& machine) const override {
    bool acts = machine.NextToken() == SpinType::FREESPIN ? freeGame : mainGame;
    if (machine.type != machineType || !acts) return std::nullopt;
    return MachineValueSlots::respinFeatureSpins(machine) < 1;
  }
};
REGISTER_COMPONENT(HideChildrenDuringRespinVuzuriZevazu, ChildHider)

class HideChildrenDuringStackStreak : public ChildHider {
 public:
  static void Describe(ClassTable<HideChildrenDuringStackStreak>& t) {
    t.Field("machines", &HideChildrenDuringStackStreak::machines);
  }
  std::vector<MachineType> machines{MachineType::Brellwake, MachineType::Vazid,
                                    MachineType::VuzuriZevazu};
  void OnEnabled() override {}

 private:
  // Only where a streak begins or ends.
  std::optional<bool> Shows(const SlotMachine& machine) const override {
    bool was = machine.spinType == SpinType::RESPIN, will = machine.NextToken() == SpinType::RESPIN;
    if (was == will || !std::ranges::count(machines, machine.type)) return std::nullopt;
    return was;
  }
};
REGISTER_COMPONENT(HideChildrenDuringStackStreak, ChildHider)

// A machine and what it doesn't use, by paths from the group: "Knight Lamp Bar/Star".
struct MahcineChildren {
  MachineType machine = MachineType::None;
  std::vector<std::string> hidingChildren;
};

template <>
struct TextForm<MahcineChildren> {
  static std::optional<MahcineChildren> Read(std::string_view text) {
    std::vector<std::string_view> words = Split(text, ' ');
    auto machine = words.empty() ? std::nullopt : To<MachineType>(std::string(words[0]));
    if (!machine) return std::nullopt;
    return MahcineChildren{*machine, {words.begin() + 1, words.end()}};
  }
  static std::string Write(const MahcineChildren& entry) {
    return Str(EnumName(entry.machine), " ", Join(entry.hidingChildren, " "));
  }
};

class HideChildrenDuringMachines : public Component {
 public:
  static void Describe(ClassTable<HideChildrenDuringMachines>& t) {
    t.Field("machines", &HideChildrenDuringMachines::machines);
  }
  std::vector<MahcineChildren> machines;

  void OnCreated() override {
    const SlotMachine* played = SlotsEngine::Instance()->machine();
    for (const auto& [machine, hidingChildren] : machines) {
      if (!played || played->type != machine) continue;
      for (const std::string& path : hidingChildren) {
        if (Object* child = Owner()->FindBelow(path)) child->SetActive(false);
      }
    }
  }
};
REGISTER_COMPONENT(HideChildrenDuringMachines, Component)

// One screen serves all machines: these decide, as it is built, whether their object belongs.
#include <algorithm>

#include "core/Text.h"
#include "game/app/config/GameNames.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TableLayout.h"

// What they share: the moment, and the machine they ask.
class HideByMachine : public Component {
 public:
  // Runs once, before the first frame. With no current level the object stays, so a subclass can
  // count on getting a real one.
  void OnStart() override {
    const LevelDefinition* level = LevelManager::CurrentLevel();
    if (level && Hides(*level)) SetActive(false);
  }

 private:
  // Answers for this moment only; a subclass says whether to hide and leaves the switching to
  // OnStart.
  virtual bool Hides(const LevelDefinition& level) const = 0;
};
REGISTER_COMPONENT(HideByMachine, Component)

// By the families of machines.
class HideBasedOnGameMode : public HideByMachine {
 public:
  static void Describe(ClassTable<HideBasedOnGameMode>& t) {
    // The same table names the fields and decides in Hides, so a new flag takes a member and a
    // row, and the two uses can't drift apart.
    for (const Flag& flag : Flags()) t.Field(flag.name, flag.isSet);
  }
  bool hideIfRerudUve = false, hideIfStacked = false, hideIfNotStacked = false,
       hideIfBlazingReels = false, hideIfNotBlazingReels = false, hideIfZovaZivu = false,
       hideIfNotZovaZivu = false, hideIfKnight = false, hideIfNotKnight = false,
       hideIfPyramid = false, hideIfNotPyramid = false, hideIfLumeray = false,
       hideIfNotLumeray = false;

 private:
  struct Flag {
    const char* name;
    bool HideBasedOnGameMode::* isSet;
    MachineType type;
    // True: hide if the machine is of this type. False: hide if it is of another.
    bool whenPlayed;
  };
  static std::vector<Flag> Flags() {
    using Self = HideBasedOnGameMode;
    using enum MachineType;
    // The template names needn't match the type: the two BlazingReels flags test for Sorrelwick.
    return {{"hideIfRerudUve", &Self::hideIfRerudUve, RerudUve, true},
            {"hideIfStacked", &Self::hideIfStacked, Stacked, true},
            {"hideIfNotStacked", &Self::hideIfNotStacked, Stacked, false},
            {"hideIfBlazingReels", &Self::hideIfBlazingReels, Sorrelwick, true},
            {"hideIfNotBlazingReels", &Self::hideIfNotBlazingReels, Sorrelwick, false},
            {"hideIfZovaZivu", &Self::hideIfZovaZivu, ZovaZivu, true},
            {"hideIfNotZovaZivu", &Self::hideIfNotZovaZivu, ZovaZivu, false},
            {"hideIfKnight", &Self::hideIfKnight, Knight, true},
            {"hideIfNotKnight", &Self::hideIfNotKnight, Knight, false},
            {"hideIfPyramid", &Self::hideIfPyramid, Pyramid, true},
            {"hideIfNotPyramid", &Self::hideIfNotPyramid, Pyramid, false},
            {"hideIfLumeray", &Self::hideIfLumeray, Lumeray, true},
            {"hideIfNotLumeray", &Self::hideIfNotLumeray, Lumeray, false}};
  }
  bool Hides(const LevelDefinition& level) const override {
    return std::ranges::any_of(Flags(), [&](const Flag& flag) {
      // On a Pyramid machine, hideIfNotKnight compares false with false and hides; on a Knight
      // machine it compares true with false and doesn't. One set flag that applies is enough, so
      // hideIfNotKnight together with hideIfNotPyramid hides the object on all machines.
      return this->*flag.isSet && (level.machineType == flag.type) == flag.whenPlayed;
    });
  }
};
REGISTER_COMPONENT(HideBasedOnGameMode, HideByMachine)

// By whether the reels are mechanical.
class HideBasedOnIsClassicStyle : public HideByMachine {
 public:
  static void Describe(ClassTable<HideBasedOnIsClassicStyle>& t) {
    t.Field("invertNormalLogic", &HideBasedOnIsClassicStyle::invertNormalLogic);
  }
  bool invertNormalLogic = false;

 private:
  bool Hides(const LevelDefinition&) const override {
    // Asks the look of the current machine, not the level it is handed, but still runs only if
    // there is a level.
    return MachineLook::Current().usesMechanicalReels != invertNormalLogic;
  }
};
REGISTER_COMPONENT(HideBasedOnIsClassicStyle, HideByMachine)

// By the machines' level names.
class HideBasedOnLevelName : public HideByMachine {
 public:
  static void Describe(ClassTable<HideBasedOnLevelName>& t) {
    t.Field("levelNames", &HideBasedOnLevelName::levelNames);
    t.Field("invertNormalLogic", &HideBasedOnLevelName::invertNormalLogic);
  }
  std::vector<std::string> levelNames;
  bool invertNormalLogic = false;

 private:
  bool Hides(const LevelDefinition& level) const override {
    // The whole name has to match, including its case. With the logic inverted the list says where
    // the object stays, and an empty list then hides it everywhere.
    return (std::ranges::count(levelNames, level.levelName) > 0) != invertNormalLogic;
  }
};
REGISTER_COMPONENT(HideBasedOnLevelName, HideByMachine)

// By one type of machine.
class HideBasedOnReelSet : public HideByMachine {
 public:
  static void Describe(ClassTable<HideBasedOnReelSet>& t) {
    t.Field("reelSet", &HideBasedOnReelSet::reelSet).Field("invert", &HideBasedOnReelSet::invert);
  }
  MachineType reelSet = MachineType::None;
  bool invert = false;

 private:
  bool Hides(const LevelDefinition& level) const override {
    // Without invert the object goes on machines of this type; with it, on all the others.
    return (level.machineType == reelSet) != invert;
  }
};
REGISTER_COMPONENT(HideBasedOnReelSet, HideByMachine)

NAMED_ENUM(SelectWhen, Created, Started, Enabled)

// The only one that also switches on.
class HideBasedOnReelSets : public Component {
 public:
  static void Describe(ClassTable<HideBasedOnReelSets>& t) {
    using Self = HideBasedOnReelSets;
    t.Field("target", &Self::target).Field("reelSets", &Self::reelSets);
    t.Field("factoryModes", &Self::factoryModes).Field("doWhen", &Self::doWhen);
    t.Field("invertNormalLogic", &Self::invertNormalLogic);
    t.Field("sendRepositionUpwards", &Self::sendRepositionUpwards);
  }
  // If none is named, the component's own object is switched.
  Ref<Object> target;
  std::vector<MachineType> reelSets{MachineType::RerudUve};
  std::vector<FactoryMode> factoryModes;  // none: all
  bool invertNormalLogic = false, sendRepositionUpwards = false;
  SelectWhen doWhen = SelectWhen::Started;

  // All three moments come by, and Select lets through the one chosen in doWhen. Created and
  // Started act once, Enabled at each showing.
  void OnCreated() override { Select(SelectWhen::Created); }
  void OnStart() override { Select(SelectWhen::Started); }
  void OnEnabled() override { Select(SelectWhen::Enabled); }

 private:
  bool Lists(const LevelDefinition& level) const {
    // The factory mode matters for one type only. Any other type in reelSets is matched by the
    // type alone, whatever factoryModes holds.
    return std::ranges::count(reelSets, level.machineType) &&
           (level.machineType != MachineType::ZovozidAruzide || factoryModes.empty() ||
            std::ranges::count(factoryModes, level.factoryMode));
  }
  void Select(SelectWhen now) {
    const LevelDefinition* level = now == doWhen ? LevelManager::CurrentLevel() : nullptr;
    if (!level) return;
    Object* object = target ? target.Get() : Owner();
    // With the default list and no inversion, a RerudUve machine gives true == false and switches
    // the object off; a Knight machine gives false == false and switches it on.
    object->SetActive(Lists(*level) == invertNormalLogic);
    Object* above = object->Parent();
    // A new layout is asked for only when the object has ended up off, with the flag set and
    // something above it.
    if (object->IsOn() || !sendRepositionUpwards || !above) return;
    // The search starts from the parent, so a layout on the switched object itself isn't what is
    // meant. A table and a grid may both be found, and then both are told.
    if (auto* table = above->GetAbove<TableLayout>()) table->ArrangeSoon();
    if (auto* grid = above->GetAbove<GridLayout>()) grid->ArrangeSoon();
  }
};
REGISTER_COMPONENT(HideBasedOnReelSets, Component)

// When the atlas lacks the picture beside it.
class HideIfSpriteDoesNotExist : public Component {
 public:
  void OnStart() override {
    auto* sprite = Get<Sprite>();
    // Only the sprite is switched off; the object stays on, and so do its other components and its
    // children.
    if (sprite && !LevelAtlasLoader::HasPicture(sprite->Picture())) sprite->SetEnabled(false);
  }
};
REGISTER_COMPONENT(HideIfSpriteDoesNotExist, Component)

// Only for the machines of the adventure.
class DestroyIfNotInAdventure : public Component {
 public:
  void OnEnabled() override {
    // Destroyed rather than switched off: if an adventure starts later, this object doesn't come
    // back.
    if (!LobbySlots::IsAdventureRunning()) Owner()->Destroy();
  }
};
REGISTER_COMPONENT(DestroyIfNotInAdventure, Component)

// Ornaments for reels of glass or of metal.
class VideoClassicStyleSwitcher : public Component {
 public:
  static void Describe(ClassTable<VideoClassicStyleSwitcher>& t) {
    using Self = VideoClassicStyleSwitcher;
    t.Field("videoStyleObjects", &Self::videoStyleObjects);
    t.Field("videoGridDetail", &Self::videoGridDetail);
    t.Field("classicStyleObjects", &Self::classicStyleObjects);
    t.Field("classicGoldDetail", &Self::classicGoldDetail);
    t.Field("classicSilverDetail", &Self::classicSilverDetail);
    t.Call("SwitchToClasic", &Self::SwitchToClasic).Call("SetVideoGrid", &Self::SetVideoGrid);
    t.Call("SetVideoStyle", &Self::SetVideoStyle).Call("SetClassicStyle", &Self::SetClassicStyle);
    t.Call("SetClassicGold", &Self::SetClassicGold);
    t.Call("SetClassicSilver", &Self::SetClassicSilver);
  }
  // An object may stand in several lists; the last call that touches it then decides.
  std::vector<Ref<Object>> videoStyleObjects, videoGridDetail, classicStyleObjects,
      classicGoldDetail, classicSilverDetail;

  void SetVideoStyle(bool on) { Switch(videoStyleObjects, on); }
  void SetVideoGrid(bool on) { Switch(videoGridDetail, on); }
  void SetClassicStyle(bool on) { Switch(classicStyleObjects, on); }
  void SetClassicGold(bool on) { Switch(classicGoldDetail, on); }
  void SetClassicSilver(bool on) { Switch(classicSilverDetail, on); }
  // Changes the two main sets as opposites and leaves the gold, silver and grid details to their
  // own calls.
  void SwitchToClasic(bool classic) {
    SetVideoStyle(!classic);
    SetClassicStyle(classic);
  }

  void OnStart() override {
    // Decided by the variant of the game, not by the machine being played.
    bool classic = GlobalGameNames::currentGame == GlobalGameNames::GameNames::Oakhavel;
    const bool combos = MachineLook::Current().hasComboWins;
    SwitchToClasic(classic);
    SetClassicSilver(classic);
    // Silver goes with the classic variant. Elsewhere the machine decides between the other two:
    // with combo wins the gold detail is on and the video grid off, without them it is the other
    // way round. So exactly one of the three details is asked for.
    SetClassicGold(!classic && combos);
    SetVideoGrid(!classic && !combos);
  }

 private:
  static void Switch(const std::vector<Ref<Object>>& objects, bool on) {
    for (const Ref<Object>& object : objects) {
      // Places left empty in a template are skipped.
      if (object) object->SetActive(on);
    }
  }
};
REGISTER_COMPONENT(VideoClassicStyleSwitcher, Component)

// A machine and what it doesn't use, by paths from the group: "Knight Lamp Bar/Star".
struct MahcineChildren {
  MachineType machine{};
  std::vector<std::string> hidingChildren;
};

// Lets the list of machines be written as text in a template; Read and Write have to agree on the
// form.
template <>
struct TextForm<MahcineChildren> {
  static std::optional<MahcineChildren> Read(std::string_view text) {
    // The space separates the entries, so a path can't contain an object whose name has a space.
    // The example above gives the machine Knight and the two paths "Lamp" and "Bar/Star".
    std::vector<std::string_view> words = Split(text, ' ');
    auto machine = words.empty() ? std::nullopt : To<MachineType>(std::string(words[0]));
    // An empty text or an unknown machine makes the whole entry unreadable, rather than one that
    // applies to no machine.
    if (!machine) return std::nullopt;
    // The words merely point into the text, so the paths are copied into strings of their own. A
    // machine without paths is valid and hides nothing.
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
    const MachineFront* played = SlotsEngine::Instance()->machine();
    for (const auto& [machine, hidingChildren] : machines) {
      // With no machine in play nothing is hidden. The loop goes on after a match, so several
      // entries for the same machine add up.
      if (!played || played->type != machine) continue;
      for (const std::string& path : hidingChildren) {
        // A path that leads nowhere is skipped. Children are only switched off here; one that is
        // off in the template stays off on every machine.
        if (Object* child = Owner()->FindBelow(path)) child->SetActive(false);
      }
    }
  }
};
REGISTER_COMPONENT(HideChildrenDuringMachines, Component)

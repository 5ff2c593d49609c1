#pragma once
// Introduces a machine by up to three of its special symbols, each with a line that explains it.
// A machine's own texts come before the "hints" of its type (MachineTypeDefinition.h):
//
//   NAME_hint_bo = 3 start 10 Free Spins         any symbol of its strips, or "topSymbol"
//   NAME_hint_additionalInfo = Wins lock in place
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "runtime/scene/Component.h"

class Label;
class MachineFront;
class Sprite;

struct SymbolTransitionInfo {
  static constexpr const char* kBullet = "additionalInfo";  // a line without a symbol; comes last
  struct SymbolInfoPair {
    std::string symbolName, localizationText;
  };
  using Pairs = std::vector<SymbolInfoPair>;
  static Pairs GetSymbolInfoPairs(const LevelDefinition& level, const MachineFront& machine);

  // Each is empty where there is nothing to say.
  static std::string GetInfoBasedOnString(const std::string& name, const LevelDefinition& level);
  static std::string GetBonusInfo(MachineType type);
  static std::string GetWildInfo(MachineType type);
  static std::string GetJackpotInfo(MachineType type);
  static std::string GetScatterInfo();
  static std::string GetMinigameInfo(MachineType type, MiniGameKind miniGame);
  static std::string GetMiniGameFromGame(MiniGameKind miniGame);
  static std::string GetAdditionalInfo(MachineType type);
  static std::string GetTopSymbolInfo(MachineType type);
  static std::string GetBadSymbolInfo(MachineType type);
  static std::string GetMultiplierInfo(MachineType type);
  // Of those that have a fixed list.
  static Pairs GetZovozidAruzideInfo(FactoryMode mode);
  static Pairs GetSlotMachineInfo(MachineType type);
};

// Shows those of the machine on the curtain, or else of the one that is played. Its lists run
// side by side.
class SymbolTransitionUI : public Component {
 public:
  static void Describe(ClassTable<SymbolTransitionUI>& t);
  std::vector<Ref<Sprite>> symbols;
  std::vector<Ref<Label>> infoLabels;  // beside a symbol
  std::vector<Ref<Label>> bullets;     // for words that have none
  std::vector<Ref<Object>> symbolGroup, labelGroup;

  void OnEnabled() override { shown_ = nullptr; }
  void OnLateFrame() override;

 private:
  const LevelDefinition* shown_ = nullptr;
};

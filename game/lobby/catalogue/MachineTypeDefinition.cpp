#include "game/lobby/catalogue/MachineTypeDefinition.h"

#include <algorithm>
#include <map>
#include <utility>

#include "core/ClassTable.h"
#include "core/Text.h"
#include "game/app/data/JsonRecord.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/ui/features/FeatureLockerConfig.h"
#include "runtime/Resources.h"

template <>
struct TextForm<SymbolNote> {
  static std::optional<SymbolNote> Read(std::string_view text) {
    const std::vector<std::string_view> words = Split(Trim(text), ' ');
    if (words.size() < 2) return std::nullopt;
    return SymbolNote{Str(words[0]), Str(words[1]), {words.begin() + 2, words.end()}};
  }
  static std::string Write(const SymbolNote& note) {
    std::string text = Str(note.symbol, " ", note.text);
    for (const std::string& word : note.more) text += " " + word;
    return text;
  }
};

REGISTER_CLASS(MachineTypeDefinition)
void MachineTypeDefinition::Describe(ClassTable<MachineTypeDefinition>& t) {
  t.Field("freeSpinUITemplates", &MachineTypeDefinition::freeSpinUITemplates)
      .Field("additionalUITemplates", &MachineTypeDefinition::additionalUITemplates)
      .Field("freeSpinStatusUI", &MachineTypeDefinition::freeSpinStatusUI)
      .Field("reelFX", &MachineTypeDefinition::reelFX)
      .Field("winBoxFXDefinition", &MachineTypeDefinition::winBoxFXDefinition)
      .Field("hasAssetBundle", &MachineTypeDefinition::hasAssetBundle);
  using Self = MachineTypeDefinition;
  t.Field("hints", &Self::hints).Field("onlyHints", &Self::onlyHints);
  t.Field("paytableAbove", &Self::paytableAbove).Field("partPays", &Self::partPays);
  t.Field("isVideoJackpot", &Self::isVideoJackpot);
  t.Field("withoutFeatures", &Self::withoutFeatures);
  t.Field("reelsPerLine", &Self::reelsPerLine);
  t.Field("shadesWholeColumns", &Self::shadesWholeColumns);
  t.Field("upperSymbolsAbove", &Self::upperSymbolsAbove).Field("wideSymbols", &Self::wideSymbols);
  t.Field("symbolHeights", &Self::symbolHeights).Field("effectsOnScreen", &Self::effectsOnScreen);
  t.Field("drawsLines", &Self::drawsLines).Field("darkensReels", &Self::darkensReels);
  t.Field("darkensRespins", &Self::darkensRespins).Field("keepsFrames", &Self::keepsFrames);
  t.Field("hidesSymbolsAtOnce", &Self::hidesSymbolsAtOnce);
  t.Field("winLabelDelay", &Self::winLabelDelay).Field("freeSpinsText", &Self::freeSpinsText);
  t.Field("repeatsFreeSpins", &Self::repeatsFreeSpins);
}

bool MachineTypeDefinition::Lacks(FeatureNames feature) const {
  return std::ranges::find(withoutFeatures, feature) != withoutFeatures.end();
}

float MachineTypeDefinition::HeightOf(std::string_view symbol) const {
  for (const SymbolNote& note : symbolHeights) {
    if (note.symbol == "any" || Contains(symbol, note.symbol)) return *ParseFloat(note.text);
  }
  return 1;
}

const MachineTypeDefinition& MachineTypeDefinition::OfRules(const std::string& rulesName) {
  static std::map<std::string, MachineTypeDefinition> definitions;
  auto [entry, isNew] = definitions.try_emplace(rulesName);
  if (isNew && !rulesName.empty()) {
    JsonRecord::Read(entry->second,
                     Resources::ReadJson(MachineFolder(rulesName) + "/rules.json")["lobby"]);
  }
  return entry->second;
}

// Asked for each symbol that shows.
const MachineTypeDefinition& MachineTypeDefinition::Get(MachineType type, FactoryMode mode) {
  static std::map<std::pair<MachineType, FactoryMode>, const MachineTypeDefinition*> known;
  const MachineTypeDefinition*& definition = known[{type, mode}];
  if (!definition) definition = &OfRules(type == MachineType{} ? "" : RulesName(type, mode));
  return *definition;
}

const MachineTypeDefinition& MachineTypeDefinition::Current() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  const MachineFront* machine = engine ? engine->machine() : nullptr;
  return machine ? Get(machine->type, engine->factoryMode()) : Get({});
}

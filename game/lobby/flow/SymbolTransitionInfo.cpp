/*
 * Chooses the symbols and words that introduce a machine, and shows them in rows. For each
 * candidate the machine's own text is tried first, then the hint of its type, then for some
 * symbols a general text; an empty result means that the candidate is left out. Types with a fixed
 * list skip this choice. SymbolTransitionUI asks for the pairs once per machine shown and spreads
 * them over its parallel lists of widgets.
 */
#include "game/lobby/flow/SymbolTransitionInfo.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/MachineFront.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/lobby/flow/MachineStatsCluster.h"
#include "game/lobby/flow/MachineToRead.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

// A key without a text says nothing.
std::string Hint(std::string_view key) {
  // Localize hands back the key itself when it has no text, hence the comparison.
  std::string text = Localization::Localize(key);
  return text == key ? "" : text;
}

// For a level named NAME and the symbol "bo" the key is "NAME_hint_bo".
std::string OwnHint(const LevelDefinition& level, std::string_view name) {
  return Hint(Str(level.levelName, "_hint_", name));
}

// The text is always given two values: with "more" holding just "3", the first is "3" and the
// second is blank.
std::string TextOf(const SymbolNote& hint) {
  auto number = [&](std::size_t i) { return i < hint.more.size() ? hint.more[i] : ""; };
  return Format(Hint(hint.text), {number(0), number(1)});
}

// The first entry for a symbol wins. The pointer leads into the type's own list, so the caller
// doesn't own it.
const SymbolNote* HintFor(MachineType type, std::string_view symbol) {
  const std::vector<SymbolNote>& hints = MachineTypeDefinition::Get(type).hints;
  const auto found = std::ranges::find(hints, symbol, &SymbolNote::symbol);
  return found == hints.end() ? nullptr : &*found;
}

// The fallback key counts only if the type has no entry for the symbol; an entry whose text is
// missing gives an empty result.
std::string InfoFor(MachineType type, std::string_view symbol, std::string_view otherwise = "") {
  const SymbolNote* hint = HintFor(type, symbol);
  return hint ? TextOf(*hint) : Hint(otherwise);
}

// Empty stays empty, or a lone dot would pass for something to say.
std::string AsBullet(const std::string& text) { return text.empty() ? "" : "• " + text; }

}  // namespace

// Keeps the order and every entry of a fixed list, even one whose text is empty.
static SymbolTransitionInfo::Pairs PairsOf(const std::vector<SymbolNote>& hints) {
  SymbolTransitionInfo::Pairs pairs;
  for (const SymbolNote& hint : hints) {
    const bool isBullet = hint.symbol == SymbolTransitionInfo::kBullet;
    pairs.push_back({hint.symbol, isBullet ? AsBullet(TextOf(hint)) : TextOf(hint)});
  }
  return pairs;
}

std::string SymbolTransitionInfo::GetBonusInfo(MachineType type) { return InfoFor(type, "bo"); }
std::string SymbolTransitionInfo::GetWildInfo(MachineType type) {
  return InfoFor(type, "wi", "all_wilds_info");
}
std::string SymbolTransitionInfo::GetScatterInfo() { return Hint("reel_symbol_sc_info"); }
std::string SymbolTransitionInfo::GetAdditionalInfo(MachineType type) {
  return AsBullet(InfoFor(type, kBullet));
}
std::string SymbolTransitionInfo::GetTopSymbolInfo(MachineType type) {
  return InfoFor(type, "topSymbol", "reel_topsymbol");
}
std::string SymbolTransitionInfo::GetBadSymbolInfo(MachineType type) {
  return InfoFor(type, "bad");
}
std::string SymbolTransitionInfo::GetMultiplierInfo(MachineType type) {
  return InfoFor(type, "multiplier");
}

// Without a hint of its own, the type gets the general text with the number of reels that its
// rules name for a jackpot, or 5 if there are no rules to ask.
std::string SymbolTransitionInfo::GetJackpotInfo(MachineType type) {
  if (const SymbolNote* hint = HintFor(type, "js")) return TextOf(*hint);
  const auto machine = MachineFront::Create(type);
  return Format(Hint("reel_jackpot_hint"),
                {machine ? OwnAnswers::Of(*machine).JackpotReels(*machine) : 5});
}

std::string SymbolTransitionInfo::GetMinigameInfo(MachineType type, MiniGameKind miniGame) {
  const SymbolNote* hint = HintFor(type, "mg");
  return hint ? TextOf(*hint) : GetMiniGameFromGame(miniGame);
}

// Only the wheel has a general text; other kinds need a hint under "mg".
std::string SymbolTransitionInfo::GetMiniGameFromGame(MiniGameKind miniGame) {
  return miniGame == MiniGameKind::Wheel ? Hint("get3_minigame_wheel_info") : "";
}

SymbolTransitionInfo::Pairs SymbolTransitionInfo::GetZovozidAruzideInfo(FactoryMode mode) {
  return PairsOf(MachineTypeDefinition::OfRules(EnumName(mode)).onlyHints);
}

SymbolTransitionInfo::Pairs SymbolTransitionInfo::GetSlotMachineInfo(MachineType type) {
  return PairsOf(MachineTypeDefinition::Get(type).onlyHints);
}

// A text of the level's own beats everything that the type says. A name outside this list can get
// words only that way, and otherwise comes back empty.
std::string SymbolTransitionInfo::GetInfoBasedOnString(const std::string& name,
                                                       const LevelDefinition& level) {
  if (std::string own = OwnHint(level, name); !own.empty()) {
    return name == kBullet ? AsBullet(own) : own;
  }
  MachineType type = level.machineType;
  if (name == "multiplier") return GetMultiplierInfo(type);
  if (name == "bo") return GetBonusInfo(type);
  if (name == "mg") return GetMinigameInfo(type, level.miniGame);
  if (name == "sc") return GetScatterInfo();
  if (name == "bad") return GetBadSymbolInfo(type);
  if (name == kBullet) return GetAdditionalInfo(type);
  if (name == "wi") return GetWildInfo(type);
  if (name == "js") return GetJackpotInfo(type);
  return name == "topSymbol" ? GetTopSymbolInfo(type) : "";
}

SymbolTransitionInfo::Pairs SymbolTransitionInfo::GetSymbolInfoPairs(const LevelDefinition& level,
                                                                     const MachineFront& machine) {
  constexpr std::size_t kMost = 3;
  MachineType type = level.machineType;
  Pairs pairs =
      HasModes(type) ? GetZovozidAruzideInfo(level.factoryMode) : GetSlotMachineInfo(type);
  // A fixed list is returned as it stands, neither cut to three nor reordered.
  if (!pairs.empty()) return pairs;

  // An empty code marks a symbol that this machine lacks, and the loop below passes over it.
  auto ifThere = [&](Symbol symbol) {
    return machine.IsSymbolAvailable(symbol) ? symbol.ToText() : "";
  };
  bool jackpot = machine.supportsJackpot() && !level.IsGameEvent();
  // The candidates in their order, each with what stands for it on this machine.
  using Candidate = std::pair<std::string, std::string>;
  // The first half finds the words, the second names the picture. They differ for "multiplier",
  // which is shown as "13", and for "topSymbol", which becomes the last of the line symbols. This
  // order is also the priority when more than three have something to say.
  std::vector<Candidate> symbolNames = {
      {"multiplier", "13"},
      {"bo", ifThere("bo")},
      {"mg", ifThere("mg")},
      {"sc", ifThere("sc")},
      {"bad", "00"},
      {kBullet, kBullet},
      {"wi", ifThere("wi")},
      {"js", jackpot ? ifThere("js") : ""},
      {"topSymbol", machine.lineSymbols.empty() ? "" : machine.lineSymbols.back().ToText()}};
  // Any other symbol that the machine has words for is what it is about, and leads.
  for (Symbol symbol : machine.allSymbols | std::views::reverse) {
    std::string code = symbol.ToText();
    if (!std::ranges::count(symbolNames, code, &Candidate::first) && !OwnHint(level, code).empty())
      symbolNames.insert(symbolNames.begin(), {code, code});
  }
  for (const auto& [name, symbol] : symbolNames) {
    std::string text = GetInfoBasedOnString(name, level);
    // Only kept pairs count towards the limit, so candidates without words cost no place.
    if (pairs.size() < kMost && !symbol.empty() && !text.empty()) pairs.push_back({symbol, text});
  }
  // Done after the cut, so a bullet keeps the place it won: bo, additionalInfo, wi becomes bo, wi,
  // additionalInfo. Being stable, it leaves the symbols in their order of priority.
  std::ranges::stable_partition(
      pairs, [](const SymbolInfoPair& pair) { return pair.symbolName != kBullet; });
  return pairs;
}

REGISTER_COMPONENT(SymbolTransitionUI, Component)
void SymbolTransitionUI::Describe(ClassTable<SymbolTransitionUI>& t) {
  using Self = SymbolTransitionUI;
  t.Field("symbols", &Self::symbols).Field("infoLabels", &Self::infoLabels);
  t.Field("bullets", &Self::bullets);
  t.Field("symbolGroup", &Self::symbolGroup).Field("labelGroup", &Self::labelGroup);
}

// Checked each frame, but the rows are filled only when the machine differs from the last one
// shown. Enabling clears that memory, so a reopened page is filled again.
void SymbolTransitionUI::OnLateFrame() {
  const auto* curtain = Owner()->GetAbove<MachineStatsCluster>();
  const LevelDefinition* level = curtain ? curtain->machine() : LevelManager::CurrentLevel();
  if (!level || level == std::exchange(shown_, level)) return;
  const auto machine = MachineToRead(*level);
  SymbolTransitionInfo::Pairs pairs;
  if (machine) pairs = SymbolTransitionInfo::GetSymbolInfoPairs(*level, *machine);
  // The number of symbol widgets sets the number of rows: surplus pairs are dropped and surplus
  // rows hidden. The other four lists must be at least as long, since they share the index.
  for (std::size_t i = 0; i < symbols.size(); ++i) {
    bool used = i < pairs.size();
    labelGroup[i]->SetActive(used);
    if (!used) continue;
    bool hasSymbol = pairs[i].symbolName != SymbolTransitionInfo::kBullet;
    symbolGroup[i]->SetActive(hasSymbol);
    infoLabels[i]->SetActive(hasSymbol);
    bullets[i]->SetActive(!hasSymbol);
    (hasSymbol ? infoLabels : bullets)[i]->SetText(pairs[i].localizationText);
    if (!hasSymbol) continue;
    // The machine's own picture comes first, then the common one, such as "machine/bo".
    std::string own = level->Picture(pairs[i].symbolName);
    symbols[i]->SetPicture(LevelAtlasLoader::HasPicture(own) ? own
                                                             : "machine/" + pairs[i].symbolName);
  }
}

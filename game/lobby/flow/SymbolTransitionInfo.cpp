#include "game/lobby/flow/SymbolTransitionInfo.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/MachineStatsCluster.h"
#include "game/lobby/flow/MachineToRead.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

// Those of the types are in SymbolHints.txt. A key without a text says nothing.
std::string Hint(std::string_view key) {
  std::string text = Localization::Localize(key);
  return text == key ? "" : text;
}

std::string OwnHint(const LevelDefinition& level, std::string_view name) {
  return Hint(Str(level.levelName, "_hint_", name));
}

struct HintOfTypes {
  const char* key;
  std::vector<MachineType> types;
};

std::string HintFor(MachineType type, const std::vector<HintOfTypes>& hints,
                    const char* otherwise = "") {
  for (const auto& [key, types] : hints) {
    if (std::ranges::count(types, type)) return Hint(key);
  }
  return Hint(otherwise);
}

std::string AsBullet(const std::string& text) { return text.empty() ? "" : "• " + text; }

}  // namespace

std::string SymbolTransitionInfo::GetBonusInfo(MachineType type) {
  using enum MachineType;
  return HintFor(type, {{"reel1_bo_info", {RerudUve}},
                        {"reel_5star_bo_info", {ZovaZivu}},
                        {"reel_knight_bo_info", {Knight}},
                        {"reel_pyramid_bo_info", {Pyramid}},
                        {"reel_dudazazo_bo_info", {RizodizeVodu}},
                        {"reel_birthday_bo_info", {ZuzovozaDuduz}},
                        {"reel_vazid_bo_info", {Vazid}},
                        {"reel_werewolf_bo_info", {Duzozuda, Zurevizi2}},
                        {"reel_casino_bo_info", {Casino, CasinoDeluxe}},
                        {"reel_chicken_bo_info", {Chicken}},
                        {"reel_waysone_bo_info", {WaysOne}},
                        {"reel_mystery_stacks_bo_info", {DerazudIdudaz, DerazudIdudaz2}},
                        {"reel_zadideror_bo_info", {ZadideRor}},
                        {"reel_dragon_bo_info", {RaduvuVadizi}},
                        {"reel_phoenix_bo_info", {ZozuvuvUvazuzo, RuzudarUveroz}},
                        {"reel_buffalo_bo_info", {ZovevezIzirura}},
                        {"reel_dazirAdoved_bo_info_e24", {RurirOvizu, DazirAdoved}},
                        {"reel_deza_bo_info", {Deza}},
                        {"reel_melty_bo_info", {ReverAvuve}},
                        {"reel_rivAdidi_bo_info", {RivAdidi}},
                        {"reel_zuviviva_bo_info", {Zuviviva}},
                        {"reel_bees_bo_info", {Bees}},
                        {"reel_brellwake_bo_info", {Brellwake}},
                        {"vidavezo_pt_bonus_1", {Vidavezo}}});
}

std::string SymbolTransitionInfo::GetWildInfo(MachineType type) {
  using enum MachineType;
  return HintFor(type,
                 {{"reel_stacked_info", {Stacked}},
                  {"reel_2x_wild_info", {Sorrelwick, Qarrowin}},
                  {"reel_lumeray_info", {Lumeray}},
                  {"reel_casino_respin_wi_info", {Casino, CasinoDeluxe}},
                  {"reel_rurirOvizu_wi_info_e24", {RurirOvizu}},
                  {"reel_dazirAdoved_wi_info_e24", {DazirAdoved}},
                  {"reel_melty_wi_info", {ReverAvuve}},
                  {"reel_zuviviva_wi_info", {Zuviviva, Brellwake}},
                  {"vidavezo_pt_wild_1", {Vidavezo}}},
                 "all_wilds_info");
}

std::string SymbolTransitionInfo::GetJackpotInfo(MachineType type) {
  using enum MachineType;
  if (type == Brellwake) return {};
  bool three = type == Racetrack || type == Age3 || type == Sorrelwick || type == RovuzuduvIvoza ||
               type == Qarrowin || type == RovuzuduvIvoza2;
  return Format(Hint("reel_symbol_jp_info_v2"), {three ? 3 : 5});
}

std::string SymbolTransitionInfo::GetScatterInfo() { return Hint("reel_symbol_sc_info"); }

std::string SymbolTransitionInfo::GetMinigameInfo(MachineType type, MiniGameKind miniGame) {
  using enum MachineType;
  if (type == RerudUve || type == Stacked) return GetMiniGameFromGame(miniGame);
  return type == RovuzuduvIvoza ? Hint("reel_rovuzuduvIvoza_mg_info") : "";
}

std::string SymbolTransitionInfo::GetMiniGameFromGame(MiniGameKind miniGame) {
  return miniGame == MiniGameKind::Wheel ? Hint("get3_minigame_wheel_info") : "";
}

std::string SymbolTransitionInfo::GetAdditionalInfo(MachineType type) {
  using enum MachineType;
  return AsBullet(HintFor(type, {{"reel_sorrelwick_addinfo", {Sorrelwick}},
                                 {"reel_lumeray_addInfo", {Lumeray}},
                                 {"reel_vazid_addinfo", {Vazid}},
                                 {"reel_ways_addinfo", {WaysOne, ZadideRor}},
                                 {"reel_mystery_stacks_info", {DerazudIdudaz, DerazudIdudaz2}},
                                 {"reel_dragon_addinfo", {RaduvuVadizi}},
                                 {"reel_phoenix_addinfo", {ZozuvuvUvazuzo, RuzudarUveroz}},
                                 {"reel_buffalo_addInfo", {ZovevezIzirura}},
                                 {"reel_diamond_addinfo", {Qarrowin}},
                                 {"reel_melty_addinfo", {ReverAvuve}},
                                 {"reel_rivAdidi_addInfo", {RivAdidi}},
                                 {"reel_zuviviva_addinfo", {Zuviviva}},
                                 {"reel_bees_addinfo", {Bees}},
                                 {"reel_zireVovIzozar_02_info", {ZireVovIzozar}}}));
}

std::string SymbolTransitionInfo::GetTopSymbolInfo(MachineType type) {
  using enum MachineType;
  return HintFor(type,
                 {{"reel_rivAdidi_topsymbol", {RivAdidi}},
                  {"reel_casinoDeluxe_topsymbol", {CasinoDeluxe}},
                  {"reel_brellwake_topsymbol", {Brellwake}}},
                 "reel_topsymbol");
}

std::string SymbolTransitionInfo::GetBadSymbolInfo(MachineType type) {
  return type == MachineType::Deza ? Hint("reel_deza_bad_info") : "";
}

std::string SymbolTransitionInfo::GetMultiplierInfo(MachineType type) {
  return type == MachineType::Deza ? Hint("reel_deza_5x_info") : "";
}

SymbolTransitionInfo::Pairs SymbolTransitionInfo::GetZovozidAruzideInfo(FactoryMode mode) {
  switch (mode) {
    case FactoryMode::RivOrereres:
      return {{"8x", Hint("reel_rivOrereres_8x_info")}, {"fe", Hint("reel_rivOrereres_fe_info")}};
    case FactoryMode::ZezevidarIzivuz:
      return {{"4x", Hint("reel_zezevidarIzivuz_4x_info")},
              {kBullet, AsBullet(Hint("reel_zezevidarIzivuz_addinfo"))}};
    case FactoryMode::Tarvossen:
      return {{"fe", Hint("reel_tarvossen_fe_info")}, {"2x", Hint("reel_tarvossen_2x_info")}};
    case FactoryMode::WildDozeveGold:
      return {{"bl", Hint("reel_wildDozeveGold_bl_info")},
              {"5x", Hint("reel_wildDozeveGold_5x_info")},
              {"wi", Hint("reel_wildDozeveGold_wi_info")}};
    case FactoryMode::DariZazidOduzi:
      return {{"fe", Hint("reel_dariZazidOduzi_fe_info")},
              {"r7", Hint("reel_dariZazidOduzi_topsymbl_info")},
              {kBullet, AsBullet(Hint("reel_dariZazidOduzi_addinfo"))}};
    case FactoryMode::RaruzivEzizi:
      return {{"wi", Hint("reel_raruzivEzizi_wi_info")},
              {"fe", Hint("reel_raruzivEzizi_fe_info")},
              {"wi", Hint("reel_raruzivEzizi_wi2_info")}};
  }
  return {};
}

SymbolTransitionInfo::Pairs SymbolTransitionInfo::GetSlotMachineInfo(MachineType type) {
  switch (type) {
    case MachineType::Vedozorar:
      return {{"wi", Hint("reel_vedozorar_wi_info")},
              {"bo", Hint("reel_vedozorar_bo_info1")},
              {"bo", Hint("reel_vedozorar_bo_info2")}};
    case MachineType::Dorerodaru:
      return {{"mg", Hint("reel_dorerodaru_sc_info1")},
              {"bo", Format(Hint("reel_dorerodaru_sc_info2"), {3, 7})},
              {"js", GetJackpotInfo(type)}};
    case MachineType::ZireVovIzozar:
      return {{"01", Hint("reel_zireVovIzozar_01_info")}, {kBullet, GetAdditionalInfo(type)}};
    default:
      return {};
  }
}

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
                                                                     const SlotMachine& machine) {
  using enum MachineType;
  constexpr std::size_t kMost = 3;
  MachineType type = level.machineType;
  Pairs pairs =
      type == ZovozidAruzide ? GetZovozidAruzideInfo(level.factoryMode) : GetSlotMachineInfo(type);
  if (!pairs.empty()) return pairs;

  auto ifThere = [&](Symbol symbol) {
    return machine.IsSymbolAvailable(symbol) ? symbol.ToText() : "";
  };
  bool jackpot = machine.supportsJackpot() && !level.IsGameEvent() && type != RivAdidi &&
                 type != CasinoDeluxe && type != Bees;
  // The candidates in their order, each with what stands for it on this machine.
  using Candidate = std::pair<std::string, std::string>;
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
    if (pairs.size() < kMost && !symbol.empty() && !text.empty()) pairs.push_back({symbol, text});
  }
  std::ranges::stable_partition(
      pairs, [](const SymbolInfoPair& pair) { return pair.symbolName != kBullet; });
  return pairs;
}

REGISTER_COMPONENT(SymbolTransitionUI, Component)
void SymbolTransitionUI::Describe(ClassTable<SymbolTransitionUI>& t) {
  using Self = SymbolTransitionUI;
  t.Field("symbols", &Self::symbols).Field("infoLabels", &Self::infoLabels);
  t.Field("symbolGroup", &Self::symbolGroup).Field("labelGroup", &Self::labelGroup);
}

void SymbolTransitionUI::OnLateFrame() {
  const auto* curtain = Owner()->GetAbove<MachineStatsCluster>();
  const LevelDefinition* level = curtain ? curtain->machine() : LevelManager::CurrentLevel();
  if (!level || level == std::exchange(shown_, level)) return;
  const auto machine = MachineToRead(*level);
  SymbolTransitionInfo::Pairs pairs;
  if (machine) pairs = SymbolTransitionInfo::GetSymbolInfoPairs(*level, *machine);
  for (std::size_t i = 0; i < symbols.size(); ++i) {
    bool used = i < pairs.size();
    labelGroup[i]->SetActive(used);
    symbolGroup[i]->SetActive(used && pairs[i].symbolName != SymbolTransitionInfo::kBullet);
    if (used) infoLabels[i]->SetText(pairs[i].localizationText);
    if (!symbolGroup[i]->IsOn()) continue;
    std::string own = level->Picture(pairs[i].symbolName);
    symbols[i]->SetPicture(LevelAtlasLoader::HasPicture(own) ? own
                                                             : "machine/" + pairs[i].symbolName);
  }
}

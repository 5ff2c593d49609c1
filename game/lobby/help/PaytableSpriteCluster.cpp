/*
 * Turns the text of a paytable entry into pictures and two columns of text. Init parses the text
 * against the open machine, gives the reel sprites their symbols, then has the parsed entry look
 * up its pays and fills whichever labels are set. Parsing must come first, because PaysOf relies
 * on the key and the index that it finds.
 */
#include "game/lobby/help/PaytableSpriteCluster.h"

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(PaytableSpriteCluster, Component)
void PaytableSpriteCluster::Describe(ClassTable<PaytableSpriteCluster>& t) {
  t.Field("reelSymbols", &PaytableSpriteCluster::reelSymbols)
      .Field("count", &PaytableSpriteCluster::count)
      .Field("prize", &PaytableSpriteCluster::prize)
      .Field("anyText", &PaytableSpriteCluster::anyText);
}

PaytableEntry PaytableEntry::Parse(const std::string& text, const SlotMachine& machine) {
  PaytableEntry entry;
  for (std::string_view part : Split(text, ':')) entry.symbols.emplace_back(Trim(part));
  // "10:09:a7:ANY2" gives index 2, key "a7" and the symbols 10 and 09; a plain ANY leaves the
  // index at -1, which lets all pays through.
  if (entry.symbols.back().starts_with("ANY")) {
    entry.any = true;
    entry.paytableIndex = ParseInt(entry.symbols.back().substr(3)).value_or(-1);
    entry.symbols.pop_back();
  }
  entry.key = entry.symbols.back();
  if (entry.symbols.size() > 1) entry.symbols.pop_back();
  if (EqualsIgnoreCase(entry.key, "highest") && !machine.lineSymbols.empty()) {
    entry.key = machine.lineSymbols.back().ToText();
    if (entry.symbols.size() == 1) entry.symbols = {entry.key};
  }
  return entry;
}

PaytableEntry::Pays PaytableEntry::PaysOf(const SlotMachine& machine, int multiplier) const {
  const PayTable::Entry* row = machine.payoutData.Find(key);
  if (!row) return {};
  const char* colour = multiplier > 1 ? "[fffc00]" : "[2BE915]";
  Pays texts;
  // Runs from the last pay down, so with pays {0, 5, 20} and an offset of 2 the counts read 4, 3
  // and the prizes 20, 5. A single chosen pay gets no count.
  for (int i = static_cast<int>(row->pays.size()) - 1; i >= 0; --i) {
    int pay = row->pays[static_cast<std::size_t>(i)];
    if (pay <= 0 || (paytableIndex >= 0 && i != paytableIndex)) continue;
    const char* separator = texts.prizes.empty() ? "" : "\n";
    if (paytableIndex < 0) texts.counts += Str(separator, i + machine.payoutIndexOffset());
    texts.prizes += Str(separator, colour, pay * multiplier, "[-]");
  }
  return texts;
}

void PaytableSpriteCluster::Init(const std::string& text, int multiplier) {
  const SlotMachine* machine = SlotsEngine::Instance()->machine();
  if (text.empty() || !machine) return;
  PaytableEntry entry = PaytableEntry::Parse(text, *machine);
  for (std::size_t i = 0; i < reelSymbols.size(); ++i) {
    // Sprites beyond the named symbols repeat the first one: three sprites with "10:09:a7" show
    // 10, 09, 10.
    const std::string& symbol = entry.symbols[i < entry.symbols.size() ? i : 0];
    reelSymbols[i]->SetActive(symbol != "-1");
    if (symbol != "-1") reelSymbols[i]->SetPicture("machine/" + symbol);
  }
  PaytableEntry::Pays pays = entry.PaysOf(*machine, multiplier);
  if (count) count->SetText(pays.counts);
  if (prize) prize->SetText(pays.prizes);
  if (anyText) anyText->SetActive(entry.any);
}

/*
 * Fills one paytable entry from its text. Init splits the text, settles the flags and the key,
 * sets the pictures, and then builds countString and prizeString through a virtual step,
 * SetSymbolData or SetSymbolDataJP. The cluster classes extend that step by copying the two
 * strings into labels, and the feature variant takes its numbers from another table. Since the
 * steps talk to each other through the fields symbolName, isMixed and paytableIndex, Init has to
 * set these before it asks for the pays.
 */
#include "game/lobby/help/PaytableSprites.h"

#include <algorithm>
#include <ranges>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/machines/MachineValueSlots.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// Null both when no machine is open and when its table lacks the key, so callers need just one
// check.
static const PayTable::Entry* PayRow(const std::string& key) {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  return machine ? machine->payoutData.Find(key) : nullptr;
}

static std::string PrizeText(const Decimal& pay, const Decimal& multiplier) {
  return Str(multiplier > 1 ? "[fffc00]" : "[2BE915]", FormatNumber(pay * multiplier, "#,##0.####"),
             "[-]");
}

// --- PaytableSprite

REGISTER_COMPONENT(PaytableSprite, Component)
void PaytableSprite::Describe(ClassTable<PaytableSprite>& t) {
  using Self = PaytableSprite;
  t.Field("payoutOrder", &Self::payoutOrder).Field("reelSymbols", &Self::reelSymbols);
  t.Field("findChildSymbolSprites", &Self::findChildSymbolSprites);
  t.Field("prizeJackpot", &Self::prizeJackpot).Field("setSymbols", &Self::setSymbols);
  t.Field("initalizeOnStart", &Self::initalizeOnStart);
  t.Field("reInitializeOnEnable", &Self::reInitializeOnEnable);
  t.Field("symbolName", &Self::symbolName).Field("paytableIndex", &Self::paytableIndex);
}

void PaytableSprite::OnCreated() {
  if (prizeJackpot) prizeJackpot->SetEnabled(false);
  if (!findChildSymbolSprites) return;
  reelSymbols.clear();
  // Inactive sprites are included so that one hidden at the start still gets its symbol. A sprite
  // on this very object is left out, as it isn't below it.
  for (Sprite* sprite : Owner()->GetAllBelow<Sprite>(Inactive::Include)) {
    if (sprite->Owner() != Owner()) reelSymbols.emplace_back(sprite);
  }
}

void PaytableSprite::OnStart() {
  if (initalizeOnStart) Init(symbolName, 1);
}

void PaytableSprite::OnEnabled() {
  if (reInitializeOnEnable) Init(symbolName, 1);
}

std::vector<std::string> PaytableSprite::SymbolPayoutParsed(const std::string& entry) {
  std::vector<std::string> parts;
  for (std::string_view part : Split(entry, ':')) parts.emplace_back(Trim(part));
  return parts;
}

// Turns "highest", in any case, into the last of the machine's lineSymbols; other names, or a
// machine without such symbols, pass unchanged. It needs an open machine, which Init checks
// beforehand.
std::string PaytableSprite::GetSpriteNameFromRank(const std::string& part) const {
  const std::vector<Symbol>& ranks = PlayedMachine().lineSymbols;
  return EqualsIgnoreCase(part, "highest") && !ranks.empty() ? ranks.back().ToText() : part;
}

void PaytableSprite::Init(std::string entry, const Decimal& multiplier) {
  if (entry.empty() || !SlotsEngine::Instance()->machine()) return;
  std::vector<std::string> parts = SymbolPayoutParsed(entry);
  bool any = parts.size() > 1 && Contains(parts.back(), "ANY");
  // A trailing ANY part and the key don't count as further symbols: "05:ANY" isn't mixed,
  // "10:09:a7" is.
  isMixed = parts.size() > (any ? 2 : 1);
  // A plain ANY has no number to parse, and then paytableIndex keeps the value it had.
  if (any) paytableIndex = ParseInt(Replace(parts.back(), "ANY", "")).value_or(paytableIndex);
  OnAnyFlagSet(any);
  // The key is the last part, or the one before ANY: "a7" in "10:09:a7:ANY2". This overwrites the
  // entry's text, which is why the text arrives by value and not by reference.
  symbolName = GetSpriteNameFromRank(parts[parts.size() - (any ? 2 : 1)]);
  SetUpSprites(parts);
  SetPayoutData(multiplier);
}

void PaytableSprite::SetUpSprites(const std::vector<std::string>& parts) {
  for (std::size_t i = 0; setSymbols && i < reelSymbols.size(); ++i) {
    // The last part is not taken by its position, since it is the key: with "10:09:a7" three
    // sprites show 10, 09 and again 10. A single part serves every sprite.
    const std::string& part = parts[i + 1 < parts.size() ? i : 0];
    reelSymbols[i]->SetActive(part != "-1");
    if (part != "-1") reelSymbols[i]->SetPicture("machine/" + GetSpriteNameFromRank(part));
  }
}

void PaytableSprite::SetPayoutData(const Decimal& multiplier) {
  // "jp" has no numbers to look up, so its columns are emptied instead.
  symbolName == "jp" ? SetSymbolDataJP() : SetSymbolData(multiplier);
}

std::vector<PaytableSprite::Pay> PaytableSprite::ListPays(const std::vector<int>& pays,
                                                          const Decimal& multiplier,
                                                          int offset) const {
  std::vector<Pay> shown;
  for (int pay : pays) {
    // The offset also moves on past pays of 0, which keeps the counts right: {0, 5, 20} from 2
    // gives 3 for 5 and 4 for 20, and descending order then puts 4 first.
    if (pay > 0) shown.push_back({Str(offset), PrizeText(pay, multiplier)});
    ++offset;
  }
  if (payoutOrder == E_PAYOUT_ORDER::DESCENDING) std::ranges::reverse(shown);
  return shown;
}

void PaytableSprite::SetColumns(const std::vector<Pay>& pays) {
  countString = prizeString = "";
  for (const Pay& pay : pays) {
    // Tests the prizes and not the counts, because a count may be blank while a prize has at least
    // its colour marks. Both columns so get the same number of lines.
    const char* separator = prizeString.empty() ? "" : "\n";
    countString += separator + pay.count;
    prizeString += separator + pay.prize;
  }
}

void PaytableSprite::SetSymbolData(const Decimal& multiplier) {
  const MachineFront& machine = PlayedMachine();
  const PayTable::Entry* row = PayRow(symbolName);
  if (!row) {
    // An entry of several symbols may end in words instead of a key, and these are then shown as
    // the prize. A single symbol without a row leaves both columns as they were.
    if (isMixed) prizeString = symbolName;  // in place of a key
    return;
  }
  std::vector<Pay> pays;
  // One chosen pay stands without a count, and is shown even if it is 0. An index past the end of
  // the row adds nothing.
  if (paytableIndex < 0)
    pays = ListPays(row->pays, multiplier, machine.payoutIndexOffset());
  else if (paytableIndex < std::ssize(row->pays))
    pays = {{"", PrizeText(row->pays[paytableIndex], multiplier)}};
  // Pays for parts of a symbol are added after the ordering, so they come last in either order. A
  // pay that isn't a number counts as 0.
  for (const auto& [symbol, number, pay] : MachineTypeDefinition::Current().partPays) {
    if (symbol == symbolName) {
      pays.push_back({number, PrizeText(Decimal::ParseOr(pay.at(0), 0), multiplier)});
    }
  }
  SetColumns(pays);
}

// --- clusters

REGISTER_COMPONENT(PaytableSpriteCluster, PaytableSprite)
void PaytableSpriteCluster::Describe(ClassTable<PaytableSpriteCluster>& t) {
  t.Field("count", &PaytableSpriteCluster::count).Field("prize", &PaytableSpriteCluster::prize);
  t.Field("anyText", &PaytableSpriteCluster::anyText);
}

void PaytableSpriteCluster::OnAnyFlagSet(bool any) {
  if (anyText) anyText->SetActive(any);
}

void PaytableSpriteCluster::SetSymbolData(const Decimal& multiplier) {
  // The base class must build the strings before they are copied into the labels.
  PaytableSprite::SetSymbolData(multiplier);
  WriteColumns();
}

void PaytableSpriteCluster::SetSymbolDataJP() {
  PaytableSprite::SetSymbolDataJP();
  WriteColumns();
}

void PaytableSpriteCluster::WriteColumns() {
  if (count) count->SetText(countString);
  if (prize) prize->SetText(prizeString);
}

REGISTER_COMPONENT(PaytableSpriteClusterFeatureData, PaytableSpriteCluster)
void PaytableSpriteClusterFeatureData::SetSymbolData(const Decimal& multiplier) {
  const MachineFront& machine = PlayedMachine();
  const PayTable::Entry* row = PayRow(symbolName);
  const PayTable* feature = MachineValueSlots::featurePayoutData(machine);
  // The feature's table is asked only for symbols that the machine's own table knows too; without
  // a feature table the machine's row is used.
  if (row && feature) row = feature->Find(symbolName);
  if (!row) return;
  bool down = payoutOrder == E_PAYOUT_ORDER::DESCENDING;
  std::vector<Pay> pays = ListPays(row->pays, multiplier, down ? 1 : machine.payoutIndexOffset());
  // In descending order the front is the largest count, but it is the row's last place only if
  // that place pays. {0, 10, 50} gives "+3" and "2", while {0, 10, 0} gives a bare "2".
  if (down && !pays.empty() && row->pays.back() > 0) pays.front().count.insert(0, "+");
  SetColumns(pays);
  WriteColumns();
}

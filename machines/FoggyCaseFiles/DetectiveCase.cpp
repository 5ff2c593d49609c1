#include "machines/FoggyCaseFiles/DetectiveCase.h"

#include <algorithm>
#include <functional>

#include "core/Text.h"
#include "game/engine/machine/RandomSet.h"

namespace {

constexpr std::string_view guiltyResultsArray[] = {"item", "1x", "1x", "2x", "2x", "3x"};
constexpr std::string_view innocentResultsArray[] = {"innocent", "innocent", "1x",
                                                     "1x",       "2x",       "3x"};
constexpr std::array<Symbol, 6> kEvidence = {"05", "06", "07", "08", "09", "10"};

std::string AnyTextOf(const Json& list) {
  return list[RandomSet::singleInRange(0, static_cast<int>(list.Size()) - 1)].AsText();
}

const char* StoredFlag(bool flag) { return flag ? "True" : "False"; }

bool ReadStoredFlag(const Json& stored, bool& flag) {
  const std::string text = ToLower(stored.AsText());
  flag = text == "true";
  return flag || text == "false";
}

}  // namespace

int DetectiveCase::Suspect::ResultMult(std::string_view result) {
  return result == "1x" ? 1 : result == "2x" ? 2 : result == "3x" ? 3 : 0;
}

void DetectiveCase::Suspect::init(std::string newName) {
  name = std::move(newName);
  evidence = kEvidence;
  evidenceGot = {};
  revealed = false;
  setGuilt(false);
}

void DetectiveCase::Suspect::setGuilt(bool isGuilty) {
  guilty = isGuilty;
  RandomSet order;
  order.addIntRange(0, kClues - 1);
  for (std::string& result : revealGameResults) {
    result = (guilty ? guiltyResultsArray : innocentResultsArray)[order.roll()];
  }
}

bool DetectiveCase::Suspect::hasAllEvidence() const {
  return std::ranges::all_of(evidenceGot, std::identity());
}

bool DetectiveCase::Suspect::needEvidence(Symbol symbol) const {
  const auto clue = std::ranges::find(evidence, symbol);
  return clue != evidence.end() && !evidenceGot[clue - evidence.begin()];
}

void DetectiveCase::Suspect::gotEvidence(Symbol symbol) {
  const auto clue = std::ranges::find(evidence, symbol);
  if (clue != evidence.end()) evidenceGot[clue - evidence.begin()] = true;
}

int DetectiveCase::Suspect::Reveal() {
  revealed = true;
  int sum = 0;
  for (const std::string& result : revealGameResults) {
    if (ResultMult(result) == 0) break;
    sum += ResultMult(result);
  }
  return sum;
}

std::string DetectiveCase::Suspect::toJson() const {
  Json stored = Json::MakeMap({{"n", name}, {"g", StoredFlag(guilty)}});
  for (int i = 0; i < kClues; ++i) stored.Set(Str("e", i + 1), evidence[i].ToText());
  for (int i = 0; i < kClues; ++i) stored.Set(Str("eg", i + 1), StoredFlag(evidenceGot[i]));
  stored.Set("r", StoredFlag(revealed));
  for (int i = 0; i < kClues; ++i) stored.Set(Str("rr", i + 1), revealGameResults[i]);
  return stored.Write();
}

bool DetectiveCase::Suspect::fromJson(std::string_view text) {
  const Json stored = Json::Parse(text);
  name = stored["n"].AsText();
  if (!ReadStoredFlag(stored["g"], guilty) || !ReadStoredFlag(stored["r"], revealed)) return false;
  for (int i = 0; i < kClues; ++i) {
    evidence[i] = Symbol::Parse(stored[Str("e", i + 1)].AsText());
    revealGameResults[i] = stored[Str("rr", i + 1)].AsText();
    if (!ReadStoredFlag(stored[Str("eg", i + 1)], evidenceGot[i])) return false;
  }
  return !name.empty() && std::ranges::is_permutation(evidence, kEvidence) &&
         std::ranges::is_permutation(revealGameResults,
                                     guilty ? guiltyResultsArray : innocentResultsArray);
}

DetectiveCase DetectiveCase::generateCase(const Json& lists) {
  DetectiveCase made;
  made.caseNumber = RandomSet::singleInRange(100, 999);
  made.missingItem = AnyTextOf(lists["items"]);
  made.missingLocation = AnyTextOf(lists["locations"]);
  const Json& names = lists["suspectNames"];
  RandomSet unused;
  unused.addIntRange(0, static_cast<int>(names.Size()) - 1);
  for (Suspect& suspect : made.suspectList) suspect.init(names[unused.roll()].AsText());
  made.suspectList[RandomSet::singleInRange(0, 3)].setGuilt(true);
  return made;
}

std::string DetectiveCase::getJson() const {
  Json stored =
      Json::MakeMap({{"case", caseNumber}, {"item", missingItem}, {"loc", missingLocation}});
  int number = 0;
  for (const Suspect& suspect : suspectList) stored.Set(Str("sus", ++number), suspect.toJson());
  stored.Set("mult", caseClosedMult.ToText());
  return stored.Write();
}

std::optional<DetectiveCase> DetectiveCase::loadJson(std::string_view text) {
  const Json stored = Json::Parse(text);
  DetectiveCase read;
  read.caseNumber = stored["case"].AsInt();
  read.missingItem = stored["item"].AsText();
  read.missingLocation = stored["loc"].AsText();
  read.caseClosedMult = Decimal::ParseOr(stored["mult"].AsText(), -1);
  int number = 0;
  for (Suspect& suspect : read.suspectList) {
    if (!suspect.fromJson(stored[Str("sus", ++number)].AsText())) return {};
  }
  const bool isWhole = read.caseNumber > 0 && !read.missingItem.empty() &&
                       !read.missingLocation.empty() && read.caseClosedMult.Sign() >= 0 &&
                       std::ranges::count(read.suspectList, true, &Suspect::guilty) == 1;
  return isWhole ? std::optional(read) : std::nullopt;
}

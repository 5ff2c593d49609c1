/*
 * Works out what a big win earns on a machine, reports newly reached levels to tracking, and
 * stores wins and thresholds as JSON in preferences. Both live in static maps, so the level
 * queries need no instance, while an instance loads, changes and saves them. reloadData fills the
 * maps, either from storage or by sizing thresholds anew and rescaling the old wins. After that
 * OnSaveBigWin compares each win with the thresholds, and a rebuilt level list adds thresholds for
 * new machines.
 */
#include "game/bonuses/big_wins/BigWinCollectionsManager.h"

#include <algorithm>
#include <array>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/GameNames.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/staff/StaffPage.h"
#include "game/store/StoreController.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(BigWinCollectionsManager, Component)

using BigWins = BigWinCollectionsManager;

FILL_SLOTS {
  BigWinCollectionSlots::getLastSavedBigWin = &BigWins::getLastSavedBigWin;
  BigWinCollectionSlots::saveWin = BigWins::IfThere<&BigWins::OnSaveBigWin>();
  PosterSlots::CollectionLevel = &BigWins::GetCollectionLevel;
  PosterSlots::ShowCollectionInfo = BigWins::IfThere<&BigWins::OnShowBigWinCollectionInfo>();
}

static const StaffOptions bigWinResets("DebugOptions_Resets", [](StaffPage& page) {
  page.Category("Resets");
  page.Button("Clear 3-Star", [] {
    // Only the wins are cleared, so the machines keep their thresholds. An empty text makes
    // LoadBigWins return at once, which leaves the map that reloadData has just cleared empty.
    Preferences::Set(BigWins::BWC_BigWins_KEY, "");
    Preferences::Save();
    if (BigWins* manager = BigWins::Instance()) manager->reloadData();
  });
});

void BigWins::InitSceneSingleton() {
  // Machines may join the list after the start; those that already have thresholds keep them.
  LevelManager::onRebuildLevelList.Add(this, [this] {
    CreateFreshData();
    SaveCurrentData();
  });
  reloadData();
}

void BigWins::OnDestroyed() {
  // The maps are static, so a duplicate that never loaded mustn't empty them under the instance in
  // use.
  if (!loaded) return;  // a second one
  nameToData.clear();
  machineNameToCollectedNumber.clear();
}

// --- levels

Decimal BigWins::getLastSavedBigWin(const std::string& machine) {
  auto best = machineNameToCollectedNumber.find(machine);
  return best == machineNameToCollectedNumber.end() ? Decimal() : best->second;
}

// Also -1 when there is a win but it lies below the first threshold.
int BigWins::GetCollectionLevel(const std::string& machine) {
  if (!machineNameToCollectedNumber.contains(machine)) return -1;
  return getClosestLevelFromAmount(machine, getLastSavedBigWin(machine));
}

int BigWins::getClosestLevelFromAmount(const std::string& machine, const Decimal& amount) {
  const Thresholds& levels = getValuesForMachine(machine);
  // Relies on thresholds in rising order. With the fallback below, 30,000 first misses 100,000 at
  // index 3 and so gives level 2; 500 misses at once and gives -1; an amount that misses none
  // gives 5.
  auto missed = std::ranges::find_if(levels, [&](const Decimal& level) { return level > amount; });
  return static_cast<int>(missed - levels.begin()) - 1;
}

const BigWins::Thresholds& BigWins::getValuesForMachine(const std::string& machine) {
  // Serves machines without thresholds of their own, so that callers always get six levels to
  // index.
  static const Thresholds fallback{1'000, 10'000, 30'000, 100'000, 1'000'000, 1'000'000'000};
  auto own = nameToData.find(machine);
  return own == nameToData.end() ? fallback : own->second;
}

std::string BigWins::getPrettyNameForMachine(const std::string& machine) {
  if (!nameToData.contains(machine)) return "NA";
  const LevelDefinition* level =
      LevelManager::FindLevelDefInArray(machine, LevelManager::cachedLevels);
  return level ? level->Title() : "Could not find Level Definition with name: " + machine;
}

void BigWins::OnSaveBigWin(const std::string& machine, const Decimal& win) {
  if (machine.empty()) return;
  const int reached = getClosestLevelFromAmount(machine, win);
  // Tracks each level passed for the first time, not just the highest. Going from level 1 to 3
  // sends a "Star" for level 2 and a "Diamond" for level 3. It must run before the best win is
  // replaced, because GetCollectionLevel reads that.
  for (int level = GetCollectionLevel(machine) + 1; level <= reached; ++level) {
    const char* type = level < kStars ? "Star" : "Diamond";
    TrackerManager::track(Events::BIG_WIN_STAR,
                          Json::MakeMap({{"Machine", machine}, {"Type", type}}));
  }
  Decimal& best = machineNameToCollectedNumber[machine];
  // A smaller win never lowers the best; a new entry starts at 0.
  best = std::max(best, win);
  SaveCurrentData();
}

void BigWins::OnShowBigWinCollectionInfo(const std::string& machine) {
  // Set before the window is enabled, which reads it in OnEnabled.
  lastMachineName = machine;
  ConnectionlessPopupManager::EnableWindow("BigWinCollectionInfoWindow", 128, true);
}

// --- thresholds

BigWins::Thresholds BigWins::CalculateValues(Decimal basePrize, std::size_t multiplierIndex) {
  // Each level is the one before times the next multiplier, going round the list from the
  // machine's own starting place. A base of 100 with index 1 gives 100, 300, 1,200, 6,000, 12,000
  // and 36,000.
  constexpr std::array baseMul{2, 3, 4, 5};
  Thresholds levels{basePrize};
  while (levels.size() < kLevels) {
    levels.push_back(levels.back() * baseMul[multiplierIndex++ % baseMul.size()]);
  }
  return levels;
}

void BigWins::CreateFreshData() {
  const std::vector<float> prices = StoreController::GetAvailablePricePoints(Consumable::credits);
  // Without prices, packages or base values nothing can be sized, so these machines stay on the
  // fallback until a later call succeeds.
  if (prices.empty()) return;
  const StoreController::Packages packs =
      StoreController::GetPackageList_NearestToPrice(Consumable::credits, prices.front(), 1, true);
  const Json& baseVal = Resources::ReadJson("cards/big_wins.json")["baseVal"];
  if (packs.empty() || baseVal.Size() == 0) return;

  const Decimal credits = packs.front()->Credits();
  const LevelManager::Levels& levels = LevelManager::cachedLevels;
  for (std::size_t i = 0; i < levels.size(); ++i) {
    // Keeps thresholds that exist, so a change in the store's packages doesn't move goals the
    // player already has.
    if (!levels[i] || nameToData.contains(levels[i]->levelName)) continue;
    // The place in the level list picks both the share, going round baseVal, and the first
    // multiplier.
    const Decimal share(baseVal[i % baseVal.Size()].AsFloat());
    nameToData[levels[i]->levelName] = CalculateValues(share * credits, i);
  }
}

// --- what is stored

// With every number as its text: a float would keep seven digits of an amount with a fraction.
static Json ParseKeepingDigits(std::string_view text) {
  std::string quoted;
  bool inText = false, escaped = false, inNumber = false;
  for (char c : text) {
    // A number begins with a digit or a minus; the other signs count only inside one, so the "e"
    // in true isn't taken for a number.
    const std::string_view ofNumber = inNumber ? "0123456789-+.eE" : "0123456789-";
    const bool isNumber = !inText && ofNumber.find(c) != std::string_view::npos;
    // A quote goes in wherever a number starts or ends: {"Knight":1234567.89} becomes
    // {"Knight":"1234567.89"}.
    if (std::exchange(inNumber, isNumber) != isNumber) quoted += '"';
    quoted += c;
    if (c == '"' && !escaped) inText = !inText;
    // A backslash that is itself escaped doesn't escape the next character, so a quote after two
    // backslashes still ends the text.
    escaped = c == '\\' && !escaped;
  }
  return Json::Parse(quoted);
}

// What brings the wins of older versions to today's scale.
static Decimal PickMultiplierForGame() {
  using enum CanopexGames::GameNames;
  // In these editions an old win of 2,000 becomes 10,000.
  for (auto edition : {Pellwick, Skarnholt}) {
    if (CanopexGames::IsPlaying(edition)) return 5;
  }
  for (auto edition : {Auremont, Lindqvast, Hollowmere, Ambercoft}) {
    if (CanopexGames::IsPlaying(edition)) return 10;
  }
  return 1;
}

void BigWins::reloadData() {
  machineNameToCollectedNumber.clear();
  // Stored thresholds without the conversion mark mean wins on the old scale: these are multiplied
  // once, and the thresholds are sized anew instead of read.
  const bool isStored = Preferences::Has(BWC_Thresholds_KEY);
  if (isStored && Preferences::Has(BWC_CONVERTED)) {
    LoadCurrentData();
  } else {
    CreateFreshData();
    if (isStored) LoadBigWins(PickMultiplierForGame());
    SaveCurrentData();
  }
  loaded = true;
}

void BigWins::LoadCurrentData() {
  const std::string text = Preferences::GetText(BWC_Thresholds_KEY);
  if (text.empty()) return;
  const Json stored = Json::Parse(text);
  for (const auto& [machine, encoded] : stored.Entries()) {
    // Each machine's thresholds are JSON text inside the outer JSON, so they need a second parse.
    const Json item = ParseKeepingDigits(encoded.AsText());
    Thresholds levels;
    for (const Json& level : item["levelThresholds"].Items()) {
      if (auto amount = Decimal::Parse(level.AsText())) levels.push_back(*amount);
    }
    // An incomplete list is dropped whole, since levels are told by position and a gap would shift
    // the ones after it.
    if (levels.size() == kLevels) nameToData[machine] = levels;
  }
  LoadBigWins(1);
}

void BigWins::LoadBigWins(const Decimal& multiplier) {
  const std::string text = Preferences::GetText(BWC_BigWins_KEY, "{}");
  if (text.empty()) return;
  const Json wins = ParseKeepingDigits(text);
  if (!wins.IsMap()) {
    return Log::Error("BigWinCollectionsManager Error: Malformed data could not be deserialized: " +
                      text);
  }
  for (const auto& [machine, value] : wins.Entries()) {
    if (machine.empty() || value.IsNone()) continue;
    const std::optional<Decimal> win = Decimal::Parse(value.AsText());
    // Compares with the maximum divided by the multiplier, because the product itself could
    // overflow.
    if (!win || win->Abs() > Decimal::Max() / multiplier) {
      return Log::Error(Str("BigWinCollectionsManager Error: LoadBigWins(", multiplier.ToText(),
                            ") somehow failed when loading from bigWinsInput ", text));
    }
    machineNameToCollectedNumber[machine] = *win * multiplier;
  }
}

void BigWins::SaveCurrentData() const {
  if (!loaded) return;
  Json wins = Json::MakeMap(), thresholds = Json::MakeMap();
  for (const auto& [machine, win] : machineNameToCollectedNumber) wins.Set(machine, win);
  for (const auto& [machine, levels] : nameToData) {
    const Json list = Json::List(levels.begin(), levels.end());
    thresholds.Set(machine, Json::MakeMap({{"levelThresholds", list}}).Write());
  }
  // Only the presence of this key is tested. It goes with wins on today's scale, so that the next
  // load doesn't multiply them again.
  Preferences::Set(BWC_CONVERTED, 2);
  Preferences::Set(BWC_BigWins_KEY, wins.Write());
  Preferences::Set(BWC_Thresholds_KEY, thresholds.Write());
  Preferences::Save();
}

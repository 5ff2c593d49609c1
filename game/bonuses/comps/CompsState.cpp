/*
 * Builds the comps numbers from the knobs and the stored progress, and writes that progress back.
 * The constructor works in a fixed order: the knobs come first because the wheel, the prize pools
 * and the wait are computed from them, and the drink times come before the wait they stretch.
 * Drinks are stored as bits, their times as marked ticks, and of the spins just the bought ones.
 */
#include "game/bonuses/comps/CompsState.h"

#include <algorithm>
#include <charconv>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/storage/KnobsModel.h"
#include "game/store/StoreController.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char* kDrinkTimesKey = "Comps_SpinsTimes";
constexpr const char* kDrinksKey = "Comps_DrinksRecieved";
constexpr const char* kBoughtSpinsKey = "Comps_BoughtSpins";
constexpr std::int64_t kUtcMark = std::int64_t{1} << 62;  // above the ticks of a stored date

// A list that is too short counts for nothing; an entry that can't be read keeps its value.
template <class T, std::size_t n>
void ReadKnobList(const Json& list, std::array<T, n>& values) {
  if (!list.IsList() || list.Size() < n) return;
  for (std::size_t i = 0; i < n; ++i) values[i] = T::Parse(list[i].AsText()).value_or(values[i]);
}

}  // namespace

CompsState::CompsState(bool resetState) {
  using enum CompsWheelWedge::CompsWedgeType;
  SetupCompsEconomyFromJSON(Knobs());
  for (int k = 0; k < kDrinks; ++k) {
    // Coins land on even wedges and drinks on odd ones: k = 2 fills wedge 4 with coins and wedge 5
    // with drink 2. Floor keeps the coins whole.
    Wheel.push_back({Credit, (WheelPrizeMultipliers[k] * Game::base199CreditPackSize()).Floor()});
    Wheel.push_back({Drink, 0, k});
  }
  PrizesLeft = Prizes;
  // A negative stored count is taken as none. Spins that weren't bought don't come back after a
  // restart.
  SpinsLeft = BoughtSpins = std::max(0, Preferences::GetInt(kBoughtSpinsKey));
  LoadDrinkTimes();
  ResetHiddenSpinCounter();
  const int drinks = resetState ? 0 : Preferences::GetInt(kDrinksKey);
  // Bit i stands for drink i, so a stored 5 restores drinks 0 and 2.
  for (int i = 0; i < kDrinks; ++i) DrinksRecieved[i] = drinks >> i & 1;
  UpdatePurchaseModel();
}

Json CompsState::Knobs() { return KnobsModel::getGameplayKnobs().getData()["comps"]; }

void CompsState::SetupCompsEconomyFromJSON(const Json& econ) {
  const std::pair<const char*, int*> numbers[] = {{"MiniPrizes", &Prizes[0]},
                                                  {"MinorPrizes", &Prizes[1]},
                                                  {"MajorPrizes", &Prizes[2]},
                                                  {"GrandPrizes", &Prizes[3]},
                                                  {"CountdownMin", &SpinCountDownMin},
                                                  {"CountdownMax", &SpinCountDownMax},
                                                  {"IdleTimeout", &drinkCountdownIdleTimer}};
  // A number that can't be parsed leaves the field as it was.
  for (auto [key, field] : numbers) *field = ParseInt(econ[key].AsText()).value_or(*field);
  ReadKnobList(econ["JackpotConfig"], JackpotConfig);
  ReadKnobList(econ["TimeBetweenSpins"], TimeBetweenSpins);
  ReadKnobList(econ["WheelPrizes"], WheelPrizeMultipliers);
  if (econ.Has("ResetTime")) {
    ResetTime = TimeSpan::Parse(econ["ResetTime"].AsText()).value_or(TimeSpan());
  }
}

void CompsState::LoadDrinkTimes() {
  const Json stored = Json::Parse(Preferences::GetText(kDrinkTimesKey));
  for (const Json& entry : stored.Items()) {
    const std::string text = entry.AsText();
    std::int64_t packed = 0;
    // Text that isn't a number leaves packed at 0, a date so old that the test below drops it.
    std::from_chars(text.data(), text.data() + text.size(), packed);
    const DateTime when = DateTime::FromTicks(packed & (kUtcMark - 1));
    // Dates in the future are dropped as well. With a ResetTime of 8 hours, a drink from 10:00
    // counts until just before 18:00.
    if (when <= GameClock::UtcNow() && GameClock::UtcNow() < when + ResetTime) {
      PreviousSpinTimes.push_back(when);
    }
  }
}

void CompsState::SaveState() const {
  Json times = Json::MakeList();
  // LoadDrinkTimes masks this bit off again, so both sides must agree on kUtcMark.
  for (DateTime when : PreviousSpinTimes) times.Add(when.Ticks() | kUtcMark);
  int drinks = 0;
  for (int i = 0; i < kDrinks; ++i) drinks |= DrinksRecieved[i] << i;
  Preferences::Set(kDrinkTimesKey, times.Write());
  Preferences::Set(kDrinksKey, drinks);
  Preferences::Set(kBoughtSpinsKey, BoughtSpins);
  Preferences::Save();
}

// When a drink comes decides no prize, and must not change a seeded spin.
void CompsState::ResetHiddenSpinCounter() {
  // A draw of 100 becomes 300 after three recent drinks. With no recent drink the factor is still
  // 1, or the wait would be zero.
  HiddenSpinCounter = Random::Looks().Next(SpinCountDownMin, SpinCountDownMax) *
                      std::max(1, static_cast<int>(PreviousSpinTimes.size()));
}

int CompsState::DrinkCount() const {
  return static_cast<int>(std::ranges::count(DrinksRecieved, true));
}

void CompsState::UpdatePurchaseModel() {
  const auto nearest = StoreController::GetPackageList_NearestToPrice(
      Consumable::credits, Player::Instance().lastPurchasePrice, 1, false);
  // With no pack on offer, the model from an earlier call stays.
  if (nearest.empty()) return;
  purchaseModel = nearest.front();
  purchaseModel->AddInstruction(PurchaseCommands::Do_Not_Add_VIP_Bonus);
  purchaseModel->AddInstruction(PurchaseCommands::Process_Comps);
}

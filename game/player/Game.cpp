/*
 * Follows the scenes as they load, asks for a flush of the server's data at an interval, and works
 * out the amounts by which prizes are scaled. InitSceneSingleton subscribes the component; after
 * that OnSceneLoaded runs for loaded scenes, and OnDataReady sets the interval that OnFrame goes
 * by. The static half needs no instance: the average bet is picked once and kept, while the
 * jackpot level is found anew from the credits, the VIP level and the store's first pack.
 */
#include "game/player/Game.h"

#include <algorithm>

#include "core/Json.h"
#include "core/Random.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/config/GameNames.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/phone/SpecialsManager.h"
#include "game/player/CreditPacks.h"
#include "game/player/CurrencyMode.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/player/UnpaidPrize.h"
#include "game/player/ZuzEdara.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"

namespace {

using enum GlobalGameNames::GameNames;

bool IsVariant(std::initializer_list<GlobalGameNames::GameNames> variants) {
  return std::ranges::find(variants, GlobalGameNames::currentGame) != variants.end();
}

constexpr const char* kHighestJackpotLevelKey = "highest_jackpot_level";

}  // namespace

REGISTER_COMPONENT(Game, Component)
void Game::Describe(ClassTable<Game>& t) { t.Call(kDataReady, &Game::OnDataReady); }

void Game::InitSceneSingleton() {
  // The subscriptions below hold `this`, so the object has to outlive the scene it starts in.
  Owner()->KeepAcrossLoads();
  if (IsVariant({Coldrake, Mirelane})) numberFormat = numberFormatInt;
  NotificationCenter::AddObserver(this, kDataReady);
  Scenes::OnLoaded().Add(this, [this](const std::string& scene) { OnSceneLoaded(scene); });
}

void Game::OnSceneLoaded(const std::string& scene) {
  ZuzEdara::last_awarded_amount = 0;  // a stake belongs to the machine that paid it
  GameLevelLoadLogic::InitFromGame(scene);
  NotificationCenter::PostNotification(this, kCurrentSceneDetected);
  NewSceneNotifFlag = true;
  // Of windows that went with the scene before. The first lobby pays behind its curtain.
  if (MainSceneLoaderWindow::hasLoadedMainMenuOnce) UnpaidPrize::PayAll();
}

void Game::OnDataReady() {
  Json gameplay = Json::Parse(Preferences::GetText("gameplay"));
  if (!gameplay.IsMap()) return;
  const Json& seconds = gameplay["server_flush_seconds"];
  // Without the key, flushing is turned off; otherwise the present interval is handed over as the
  // fallback.
  intervalServerFlushSeconds_ =
      seconds.IsNone() ? -1 : seconds.AsFloat(intervalServerFlushSeconds_);
}

void Game::OnFrame() {
  if (intervalServerFlushSeconds_ <= 0 || Time::RealNow() <= nextServerFlushSeconds_) return;
  // Counted from now and not from the moment that was due, so a long pause is followed by one
  // flush, not several.
  nextServerFlushSeconds_ = Time::RealNow() + intervalServerFlushSeconds_;
  ServerSlots::RequestDataFlush();
}

bool Game::useMetricDisplay() {
  return !IsVariant({Harrowgate, Mirelane, Quillfen, Velmora, Drosshal, Thornquay, Brisvane});
}

// --- spins

void Game::StartAutoSpin() {
  NotificationCenter::PostNotification(nullptr, kAutoSpinStart);
  EngineSlots::PlayerToggleAutospinButton(true);
}
void Game::StopAutoSpin() {
  NotificationCenter::PostNotification(nullptr, kAutoSpinEnd);
  EngineSlots::PlayerToggleAutospinButton(false);
}

int Game::numberOfBonusSpins() {
  if (IsVariant({Brisvane, Coldrake, Sandmire, Canopex})) return 0;
  return SpecialsManager::IsActive(SpecialsManager::extra_bonus_spins) ? 10 : 5;
}

void Game::InitBonusSpins() {
  if (numberOfBonusSpins() == 0) return;
  Decimal bet = Economy::getBet(0);
  if (!Economy::usingPercentageBets) bet /= EngineSlots::machinePrice();
  EngineSlots::ActivateBonusSpins(numberOfBonusSpins(), bet);
}

Decimal Game::GetAverageBet() {
  // Chosen when a call finds it unset; later calls keep it, so the random step below is not drawn
  // anew.
  if (averageBetLevel_ <= 0) CalcAverageBet();
  return EngineSlots::PlayPrice(averageBetLevel_);
}

// The player's usual bet, or on a long ladder one of the six steps from there on.
void Game::CalcAverageBet() {
  averageBetLevel_ = CurrencyMode::getCreditBetMode();
  int count = Economy::getBetCount();
  if (count < 10) return;
  // The climb ends at count - 6 at the latest, as up to 5 is added to the step afterwards: with 10
  // bets the step stays 4, and index 9, the last, is the highest that can come.
  int step = 4;
  while (step < count - 6 && Economy::getBet(step + 1) <= averageBetLevel_) ++step;
  averageBetLevel_ = Economy::getBet(step + Random::Rules().Next(6));
}

// --- credit packs

Decimal Game::base199CreditPackSize() {
  return CreditPacks().empty() ? 0 : CreditPacks().front().credits;
}

Decimal Game::PackSize(float price) {
  const std::vector<CreditPack>& packs = CreditPacks();
  if (packs.empty()) return 0;
  // Needs the packs sorted by price. With 1.99, 4.99 and 9.99, a price of 4.99 stops at 9.99 and
  // takes the pack before it. Starting at the second pack gives the first one even for a lower
  // price.
  auto dearer = std::find_if(packs.begin() + 1, packs.end(),
                             [&](const CreditPack& pack) { return pack.price > price; });
  return (dearer - 1)->credits;
}

// --- jackpot levels

const std::vector<Game::JackpotLevelInfo>& Game::jackpotLevels() {
  static const std::vector<JackpotLevelInfo> levels = [] {
    std::vector<JackpotLevelInfo> all;
    for (const Json& level : Resources::ReadJson("economy/jackpot_levels.json").Items()) {
      all.push_back({level["multiplier"].AsInt(), level["vipLevelReq"].AsInt(),
                     level["creditBalanceReqPackPercent"].AsInt()});
    }
    return all;
  }();
  return levels;
}

bool Game::isJackpotLevelIndexSatisfied(int index) {
  const JackpotLevelInfo& level = jackpotLevels().at(static_cast<std::size_t>(index));
  // With a first pack of 1000000 credits and 250 percent, 2500000 are needed. Without a catalogue
  // this is 0, and the VIP level decides.
  Decimal needed = base199CreditPackSize() * level.creditBalanceReqPackPercent / 100;
  return Player::Instance().credits() >= needed &&
         (level.vipLevelReq <= 0 || VipSlots::GetVIPLevel(-1, 3, false) >= level.vipLevelReq);
}

int Game::CurrentJackpotLevelIndex() {
  // Climbs one level at a time and stops at the first that is not satisfied, whatever comes after
  // it. Level 0 is not tested, and an empty table gives 0 too.
  int index = 0, last = static_cast<int>(jackpotLevels().size()) - 1;
  while (index < last && isJackpotLevelIndexSatisfied(index + 1)) ++index;
  // The record only rises here, while the current level can fall with the credits.
  if (index > HighestJackpotLevelIndex()) Preferences::Set(kHighestJackpotLevelKey, index);
  return index;
}

int Game::HighestJackpotLevelIndex() { return Preferences::GetInt(kHighestJackpotLevelKey); }

Decimal Game::getJackpotLevelMultiplier() {
  if (jackpotLevels().empty()) return 1;
  // A multiplier of 25 gives 1.25; dividing a Decimal keeps the fraction that integers would drop.
  return 1 + Decimal(jackpotLevels()[CurrentJackpotLevelIndex()].multiplier) / 100;
}

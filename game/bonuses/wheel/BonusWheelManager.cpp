#include "game/bonuses/wheel/BonusWheelManager.h"

#include <algorithm>
#include <limits>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/config/GameNames.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/app/time/FrameSkipper.h"
#include "game/app/time/GameClock.h"
#include "game/bonuses/wheel/BonusWheelWindowV2.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/machine/RandomSet.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/VipHandler.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/Events.h"
#include "game/ui/text/DynamicCountdownLabel.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"

static constexpr const char* kHeldWheelResultKey = "bw_held_result";
static constexpr const char* kWheelVersionParameter = "Bonus Collect Wheel Version";

REGISTER_COMPONENT(BonusWheelManager, Component)
void BonusWheelManager::Describe(ClassTable<BonusWheelManager>& t) {
  using M = BonusWheelManager;
  t.Call(kDataReady, &M::OnDataReady);
  t.Call(kPurchaseCompleted, &M::CutLongWait).Call(kPerkGranted, &M::CutLongWait);
}

// --- its life

void BonusWheelManager::InitSceneSingleton() {
  Owner()->KeepAcrossLoads();
  Owner()->GetOrAdd<FrameSkipper>()->updateLogic.Add(this, [this] { UpdateBonusWheel(); });
  firstLogin = !Preferences::Has(BW_FIRST_TIME);
  Preferences::Set(BW_FIRST_TIME, 1);
  Scenes::OnLoaded().Add(this, [this](const std::string& scene) { OnSceneLoaded(scene); });
}

void BonusWheelManager::OnEnabled() {
  LoadData();
  InitBonusWheelValues();
  if (BonusAvailable()) ResetBonus();
}

void BonusWheelManager::OnStart() {
  NotificationCenter::AddObserver(this, {kDataReady, kPurchaseCompleted, kPerkGranted});
}

void BonusWheelManager::OnDataReady() {
  LoadData();
  UpdateKnobs();
}

// Somebody new first gets to know a machine.
void BonusWheelManager::OnSceneLoaded(const std::string& scene) {
  const std::string name = ToLower(scene);
  if (Contains(name, "main")) {
    if (!firstLogin && (BonusAvailable() || HoldsResult()))
      Greet(OtherWindowsManager::DefaultPriorityIndex);
  } else if (!Contains(name, "bootstrap")) {
    firstLogin = false;
  }
}

void BonusWheelManager::ShowWindow(int priority) {
  if (BonusWheelWindowV2::Instance())
    ConnectionlessPopupManager::EnableWindow<BonusWheelWindowV2>(priority, true);
}

// The window switches the lobby off, which must first have been built.
Routine BonusWheelManager::ShowAfterTheCurtain(int priority) {
  Art::PrepareLater({"wheel", "wheels"});  // else its numbers would be there before it
  co_await NextFrame();
  co_await Until([] {
    return !Scenes::Find<MainSceneLoaderWindow>() && !TransitionUI::Instance()->IsActivated() &&
           !AtRestSlots::IsPlayerBuying();  // the receipt of a late payment comes first
  });
  if (GameLevelLoadLogic::InLobby()) ShowWindow(priority);
}

// --- what is stored

static Decimal VipShare(const Decimal& amount) {
  return Decimal(VipHandler::GetLoginBonusPercentByLevel()) * amount;
}

void BonusWheelManager::LoadData() {
  PlayerProperties& stored = Player::Instance().properties;
  Moment::Limit(stored.next_wheel_spin, TimeSpan::Seconds(Economy::getPeriodicIntervalSeconds()));
  oneFreeSpin = std::clamp(Preferences::GetInt(ONE_FREE_SPIN_KEY), 0, 1);
  lastResetTime = stored.last_wheel_spin;
  nextResetTime = stored.next_wheel_spin;
  numberOfSpins = std::max(stored.wheel_spins, 0);
  wheelVersion = Preferences::GetInt(SAVED_BONUS_WHEEL_VERSION, 1);

  const Json held = Json::Parse(Preferences::GetText(kHeldWheelResultKey));
  resultIndex_ = held["wedge"].AsInt(-1);
  resultAmount_ = std::max(Decimal::ParseOr(held["amount"].AsText(), 0), Decimal());
  resultIsFree_ = held["free"].AsBool();
  vipBonus_ = Decimal::ParseOr(held["vip"].AsText(), VipShare(resultAmount_));
}

void BonusWheelManager::SaveData() {
  Player& player = Player::Instance();
  Preferences::Set(ONE_FREE_SPIN_KEY, oneFreeSpin);
  player.properties.SaveWheelSpins(numberOfSpins, lastResetTime);
  player.properties.next_wheel_spin = nextResetTime;
  player.last_daily_credits = lastResetTime;
  player.SaveState(true);
  NotificationCenter::PostNotification(this, kBonusCollected);
}

void BonusWheelManager::HoldResult(int index, const Decimal& amount, bool isFree) {
  resultIndex_ = index;
  resultAmount_ = amount;
  resultIsFree_ = isFree;
  vipBonus_ = VipShare(amount);
  const Json held = Json::MakeMap({{"wedge", index},
                                   {"amount", amount.ToText()},
                                   {"vip", vipBonus_.ToText()},
                                   {"free", isFree}});
  Preferences::Set(kHeldWheelResultKey, held.Write());
}

// --- spins

int BonusWheelManager::NumberOfSpinsStatic() {
  return Player::Instance().properties.wheel_spins + Preferences::GetInt(ONE_FREE_SPIN_KEY);
}

void BonusWheelManager::AddSpins(int v) {
  numberOfSpins += v;
  SaveData();
  NotificationCenter::PostNotification(this, kBonusWheelUpdate);
}

void BonusWheelManager::AddSpinsToPlayerData(int number) {
  Player::Instance().properties.wheel_spins += number;
  Player::Instance().SaveState(true);
}

void BonusWheelManager::RemoveSpins(int v) {
  if (FreeSpinAvailable()) {
    oneFreeSpin = 0;
    ResetTimer();
  } else {
    numberOfSpins -= v;
  }
  SaveData();
}

// --- the wait

TimeSpan BonusWheelManager::GetTimeUntilNextBonusWheelSpin() {
  return std::max(Player::Instance().properties.next_wheel_spin - GameClock::UtcNow(), TimeSpan());
}

bool BonusWheelManager::BonusAvailable() const { return nextResetTime <= GameClock::UtcNow(); }

TimeSpan BonusWheelManager::PowerTimeRemaining() {
  return Player::Instance().last_purchase + TimeSpan::Seconds(POWER_UP_DURATION) -
         GameClock::UtcNow();
}

bool BonusWheelManager::Is2HourPowerLTOActive() {
  return TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale16_2hourPower);
}

int BonusWheelManager::periodicIntervalSeconds() {
  if (Is2HourPowerLTOActive()) return TWO_HOUR_PWR_UP_INTERVAL;
  return IsPowerUpActivated() ? POWER_UP_PERIODIC_INTERVAL : Economy::getPeriodicIntervalSeconds();
}

void BonusWheelManager::ResetTimer() {
  lastResetTime = GameClock::UtcNow();
  nextResetTime = lastResetTime + TimeSpan::Seconds(periodicIntervalSeconds());
  SaveData();
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  // A power that shortens the wait brings the reminder forward too.
  SchedulePushNotifications(
      std::max(0, Economy::getPeriodicIntervalSeconds() - periodicIntervalSeconds()));
}

void BonusWheelManager::ResetBonus() {
  oneFreeSpin = 1;
  SaveData();
  NotificationCenter::PostNotification(this, kBonusWheelUpdate);
}

void BonusWheelManager::UpdateBonusWheel() {
  if (!FreeSpinAvailable() && BonusAvailable()) ResetBonus();
}

void BonusWheelManager::CutLongWait() {
  if (GetTimeUntilNextBonusWheelSpin().TotalSeconds() > periodicIntervalSeconds()) ResetTimer();
}

void BonusWheelManager::SchedulePushNotifications(int forwardedSeconds) {
  LocalNotificationsPlugin::KillNotification(NotificationType::BONUS_CREDITS);
  const int interval = Economy::getPeriodicIntervalSeconds();
  const int first = std::max(interval - forwardedSeconds, 0) + 5;
  for (int seconds : {first, first + interval}) {
    LocalNotificationsPlugin::PostNotification(NotificationType::BONUS_CREDITS,
                                               GameClock::UtcNow() + TimeSpan::Seconds(seconds), {},
                                               Json::MakeMap({{"notification_type", "1"}}));
  }
}

// --- the wheel

bool BonusWheelManager::GameHasBonusWheel() {
  return CanopexGames::IsPlaying(CanopexGames::GameNames::Ambercoft);
}

int BonusWheelManager::WheelVersion() const {
  using enum CanopexGames::GameNames;
  if (std::ranges::any_of(std::array{Pellwick, Emberlis, Kellamount, Ambercoft},
                          CanopexGames::IsPlaying))
    return 2;
  if (std::ranges::any_of(std::array{Skarnholt, Twinvale, Auremont, Hollowmere, Larkholm},
                          CanopexGames::IsPlaying))
    return 5;
  return wheelVersion;
}

void BonusWheelManager::UpdateKnobs() {
  int wanted = KnobsModel::BonusCollectWheelVersion();
  if (wanted < 1 || wanted > 5) wanted = 1;
  if (wanted == wheelVersion && builtForPack_ == Game::base199CreditPackSize()) return;
  wheelVersion = wanted;
  InitBonusWheelValues();
  if (BonusWheelWindowV2::Exists()) BonusWheelWindowV2::Instance()->PrepareWheel();
  Preferences::Set(SAVED_BONUS_WHEEL_VERSION, wanted);
  Preferences::Save();
}

void BonusWheelManager::InitBonusWheelValues() {
  const int version = WheelVersion();
  const std::vector<Decimal> shares = Economy::GetBonusWheelDefaultValues(version);
  const bool isArranged = version == 2 || version == 5;  // else shuffled, and all equally likely
  RandomSet shuffled;
  shuffled.addIntRange(0, kWedges - 1);
  builtForPack_ = Game::base199CreditPackSize();
  bonusWheel.clear();
  for (int wedge = 0; wedge < kWedges; ++wedge) {
    const int share =
        isArranged ? Economy::GetBonusWheelDefaultArrangementV2().at(wedge) - 1 : shuffled.roll();
    bonusWheel.push_back(shares.at(share) * builtForPack_);
    weights_[wedge] = isArranged ? Economy::GetBonusWheelDefaultWeightsV2().at(share) : 1;
  }
  AssignGrades();
}

void BonusWheelManager::AssignGrades() {
  const int version = WheelVersion();
  const Json& looks = Resources::ReadJson(
      "bonuses/bonus-wheel.json")[version == 1 || version == 4 ? "wedgeGrades" : "wedgeGradesV2"];
  std::vector<Decimal> values = bonusWheel;
  std::ranges::sort(values, std::greater());
  values.erase(std::unique(values.begin(), values.end()), values.end());
  grades_.clear();
  for (const Decimal& value : values) {
    const Json& look = looks[grades_.size()];
    auto colour = [&](const char* key) {
      return TextForm<Colour>::Read(look[key].AsText()).value_or(Colour());
    };
    grades_.push_back({.value = value,
                       .uniqueName = look["uniqueName"].AsText(),
                       .textColor = colour("textColor"),
                       .wedgeColor = colour("wedgeColor"),
                       .frameColor = colour("frameColor"),
                       .textMaterial = TextStyle::Find(look["textStyle"].AsText("bar"))});
  }
}

WedgeGrade* BonusWheelManager::GetGradeIndexFromValue(const Decimal& value) {
  auto grade = std::ranges::find(grades_, value, &WedgeGrade::value);
  return grade == grades_.end() ? nullptr : &*grade;
}

int BonusWheelManager::Roll() const {
  RandomSet roller(true);
  for (int wedge = 0; wedge < kWedges; ++wedge) roller.add(wedge, weights_[wedge]);
  return roller.roll();
}

// --- a spin and its prize

int BonusWheelManager::spinBonusWheel() {
  if (NumberOfSpins() < 1 || HoldsResult()) return -1;
  const int wedge = Roll();
  HoldResult(wedge, bonusWheel[wedge], FreeSpinAvailable());
  RemoveSpins(1);
  return wedge;
}

int BonusWheelManager::bonusWheelResultIndex() const {
  if (!HoldsResult()) return -1;
  if (resultIndex_ >= 0 && resultIndex_ < kWedges && bonusWheel[resultIndex_] == resultAmount_)
    return resultIndex_;
  auto same = std::ranges::find(bonusWheel, resultAmount_);
  return same == bonusWheel.end() ? -1 : static_cast<int>(same - bonusWheel.begin());
}

void BonusWheelManager::CollectLoginBonus() {
  if (!HoldsResult()) return;
  const Decimal amount = resultAmount_, vipBonus = vipBonus_, total = amount + vipBonus;
  HoldResult(-1, 0, false);
  Player& player = Player::Instance();
  player.last_daily_credits = GameClock::UtcNow();
  player.last_daily_amount =
      std::min(total, Decimal(std::numeric_limits<int>::max())).Truncate().ToInt();
  player.AddCredits(total, Events::BONUSCOLLECT,
                    Json::MakeMap({{"Amount from VIP Bonus", vipBonus},
                                   {"Amount from Source", amount},
                                   {kWheelVersionParameter, Str("V", WheelVersion())}}));
  player.SaveState(true);
  ChallengeTracker::CollectedLoginBonus();
}

void BonusWheelManager::CollectSpinBonus() {
  if (!HoldsResult()) return;
  const Decimal amount = resultAmount_;
  HoldResult(-1, 0, false);
  Player::Instance().AddCredits(
      amount, Events::BONUSCOLLECT,
      Json::MakeMap({{kWheelVersionParameter, Str("V", WheelVersion())}}));
  Player::Instance().SaveState(true);
}

// --- for the staff

void BonusWheelManager::HardReset() {
  PlayerProperties& stored = Player::Instance().properties;
  stored.last_wheel_spin = DateTime(1970, 1, 1);
  stored.wheel_spins = stored.twoJackpotWedges = 0;
  Preferences::Set(ONE_FREE_SPIN_KEY, 1);
  if (Instance()) Instance()->ResetBonus();
}

void BonusWheelManager::HackResetTimeToShortTimeRemaining() {
  nextResetTime = GameClock::UtcNow() + TimeSpan::Seconds(15);
  Player::Instance().properties.next_wheel_spin = nextResetTime;
}

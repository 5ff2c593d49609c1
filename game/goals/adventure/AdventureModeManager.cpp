/*
 * Runs the adventure from start to reward: it holds the current challenge, saves it, launches its
 * machine and moves between map, machine and lobby. Nothing is usable until OnDataReady has read
 * the knobs and then the data, because rewards depend on the knobs. From there SetChallengeLevel
 * is the route by which the challenge changes, keeping the player's stored position, the current
 * challenge and the preferences in step. Scene loads decide when a run on an adventure machine
 * ends.
 */
#include "game/goals/adventure/AdventureModeManager.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/ResourceCleaner.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/data/SlotsResources.h"
#include "game/app/logs/TMRLogger.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/InGameLoadLevel.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/storage/KnobsModel.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(AdventureModeManager, Component)

void AdventureModeManager::Describe(ClassTable<AdventureModeManager>& t) {
  t.Call(kDataReady, &AdventureModeManager::OnDataReady);
  t.Call("LoadMapScene", &AdventureModeManager::LoadMapScene);
  t.Call("LoadLobby", &AdventureModeManager::LoadLobby);
}

namespace {

constexpr const char* kVersionKey = "AdventureModeVersion";
constexpr const char* kChallengeKey = "AdventureCurrentChallenge";
constexpr const char* kLastPlayedKey = "AdventureLastPlayed";
constexpr const char* kLastMachineKey = "AdventureLastPlayedMachineInfo";
constexpr const char* kOldLastMachineKey = "AdventureLastPlayedMachine";
constexpr const char* kFreeCreditsKey = "AdventureTotalFreeCredits";
constexpr const char* kCompletedKey = "AdventureCompleted";
constexpr const char* kCountKey = "AdventureTotalChallengeCount";
constexpr const char* kTraceKey = "AdventureMathTypeDebugString";
constexpr float kCurtainFalls = 0.5f;  // seconds

// A reference, so SetChallengeLevel can swap the player's value in place.
int& PlayersChallenge() { return Player::Instance().properties.adventureChallengeId; }

// "241" or "2.41"; empty for anything else.
std::vector<Decimal> VersionParts(std::string_view version) {
  std::vector<Decimal> parts;
  for (std::string_view part : Split(version, '.')) {
    // At most two parts, each of digits alone: "2.41" gives 2 and 41, while "2.4.1", "2." and "2a"
    // give an empty list.
    if (part.empty() || !std::ranges::all_of(part, IsDigit) || parts.size() == 2) return {};
    parts.push_back(Decimal::ParseOr(part, 0));
  }
  return parts;
}

}  // namespace

// --- for everybody

bool AdventureModeManager::IsUnlocked() {
  return FeatureLocker::IsFeatureUnlocked(FeatureNames::ADVENTURE_MODE);
}

AdventureModeManager* AdventureModeManager::IfUnlocked() {
  return Instance() && IsUnlocked() ? Instance() : nullptr;
}

bool AdventureModeManager::FeatureEnabled() { return Instance() && Instance()->IsAvailable(); }
// Stricter than IfUnlocked, which asks neither for finished loading nor for the knob that enables
// the feature.
bool AdventureModeManager::IsAvailable() const { return hasInit && featureEnabled && IsUnlocked(); }
// Players without access count as standing at the first challenge.
int AdventureModeManager::CurrentChallengeId() { return IfUnlocked() ? PlayersChallenge() : 1; }

bool AdventureModeManager::MachineRunning() {
  return Instance() && Instance()->adventureModeMachine && IsUnlocked();
}

Decimal AdventureModeManager::TotalAdventureFreeCredits() {
  return Decimal::ParseOr(Preferences::GetText(kFreeCreditsKey), 0);
}

// --- the start

void AdventureModeManager::InitSceneSingleton() {
  FD::RegisterManager(this)
      .Action(AdventureModeConsts::tryAddingSliderButton,
              &AdventureModeManager::TryAdventureButtonAddition)
      .Action(AdventureModeConsts::destroySliderButton,
              &AdventureModeManager::DestroyAdventureButton);
  Scenes::OnLoaded().Add(this, [this](const std::string&) { OnSceneLoaded(); });
  NotificationCenter::AddObserver(this, kDataReady);
}

// The persistent root may be older than the player and the knobs: nothing is read before this.
void AdventureModeManager::OnDataReady() {
  // The notice can come again; after the first time only the player's position is compared, and
  // knobs and saved data aren't read anew.
  if (hasInit) return FollowThePlayer();
  ReadKnobs();
  if (!featureEnabled || !FeatureLocker::FeatureCanBeShown(FeatureNames::ADVENTURE_MODE)) {
    return Owner()->Destroy();
  }
  LoadData();
  // Comes before the version check, so that the check judges the challenge at which the player
  // really stands.
  FollowThePlayer();
  if (ShouldDoVersionUpgrade()) {
    // The update may have changed the machine under a challenge that was begun.
    if (current_ && current_->HasStarted()) current_->SetComplete();
    Preferences::Set(kVersionKey, DeviceIdPlugin::GetClientVersion());
  }
  SaveData();
  // Set last, as IsAvailable and the scene handler take it to mean that the data is complete.
  hasInit = true;
}

void AdventureModeManager::ReadKnobs() {
  Json knobs = KnobsModel::getGameplayKnobs().getDictionary("ad_mo");
  if (knobs.IsNone()) knobs = Json::Parse(AdventureModeConsts::defaultKnobs);
  featureEnabled = EqualsIgnoreCase(knobs["en"].AsText(), "true");
  unlockLevel = knobs["unlk_lvl"].AsInt(unlockLevel);
  // A missing key keeps the value already in force. Rewards come from the first entry of the list.
  auto read = [&](const char* key, float& value) {
    value = knobs["rewards"][0][key].AsFloat(value);
  };
  read("in_rew_mul", AdventureModeEconomy::rewardMultiplier);
  read("in_b_rew_mul", AdventureModeEconomy::initialBossRewardMultiplier);
  read("b_rew_inc", AdventureModeEconomy::bossRewardIncrement);
  TMRLogger::Log("Adventure Knobs has been updated" + knobs.WritePretty());
}

void AdventureModeManager::LoadData() {
  myChallengeSet = AdventureChallengeSet::Load();
  // Goals and rewards depend on the set, and the saved challenge below needs the rewards, so this
  // order must stay.
  goals = AdventureModeEconomy::GetGoals(Challenges());
  rewards = AdventureModeEconomy::GetRewards(Challenges());
  lastPlayed = Preferences::GetInt(kLastPlayedKey) == 1;
  current_ = AdventureChallenge::FromJson(Json::Parse(Preferences::GetText(kChallengeKey, "{}")));
  // The set may have fewer challenges than when this one was saved; an id past its end would read
  // beyond the rewards below.
  if (current_ && current_->challengeId > Count()) current_.reset();
  // Recomputed rather than taken from the save, so current knobs apply to a challenge begun
  // earlier.
  if (current_) current_->SetReward(rewards[current_->challengeId - 1]);
}

void AdventureModeManager::SaveData() {
  if (current_)
    Preferences::Set(kChallengeKey, current_->ToJson().WritePretty());
  else
    Preferences::Remove(kChallengeKey);
  Preferences::Set(kLastPlayedKey, lastPlayed ? 1 : 0);
  Preferences::Save();
}

// The server may know of a journey that went further on another device.
void AdventureModeManager::FollowThePlayer() {
  // A challenge isn't swapped while its machine is running.
  if (adventureModeMachine) return;
  if (!current_) {
    // Count() + 1 marks the end of the journey, where having no challenge is right. At any other
    // position one has to be set up.
    if (PlayersChallenge() != Count() + 1) SetChallengeLevel(PlayersChallenge());
  } else if (current_->challengeId != PlayersChallenge()) {
    // The further position wins: 7 here and 5 in the player's data gives 7, which is written to
    // the player; 5 and 8 gives 8.
    SetChallengeLevel(std::max(current_->challengeId, PlayersChallenge()));
  }
}

// Gives 1 when the first is newer, 0 when equal and -1 when older. Versions that can't be compared
// also give 1, so in doubt an upgrade takes place.
int AdventureModeManager::CompareVersions(const std::string& a, const std::string& b) {
  if (a == b) return 0;
  const std::vector<Decimal> ofA = VersionParts(a), ofB = VersionParts(b);
  const std::string both =
      Str("AdventureMode: Version string \"", a, "\" and/or string \"", b, "\" does not have ");
  if (ofA.empty() || ofB.empty()) {
    Log::Error(both + "correct format. Force upgrading.");
    return 1;
  }
  if (ofA.size() != ofB.size()) {
    Log::Warning(both + "equal length. Force upgrading.");
    return 1;
  }
  // Parts are compared as numbers from the left, so "2.41" is newer than "2.5", because 41 exceeds
  // 5.
  return (ofA > ofB) - (ofA < ofB);
}

bool AdventureModeManager::ShouldDoVersionUpgrade() {
  const std::string stored = Preferences::GetText(kVersionKey);
  // With no stored version, as on a first start, the upgrade runs and stores one.
  return stored.empty() || CompareVersions(DeviceIdPlugin::GetClientVersion(), stored) > 0;
}

// --- the journey

const AdventureMathTable& AdventureModeManager::MathTypeDataTable() {
  // Read on first use and kept, since it is needed only when a challenge is set up.
  if (mathTypeDataTable.empty()) {
    mathTypeDataTable = AdventureMathTypeDataSet::Load().CreateMathTypeDataTable();
  }
  return mathTypeDataTable;
}

// Makes a fresh challenge of the given number, dropping the progress of the old one. With
// saveLater the caller has to call SaveData itself, or the change isn't kept in the preferences.
void AdventureModeManager::SetChallengeLevel(int level, bool saveLater) {
  // Must happen while the old challenge is still there, so its spending and winnings don't count
  // towards the next.
  if (current_) current_->ResetTotals();
  // One past the last is allowed and means the journey is over; current_ then stays empty. With 40
  // challenges, 99 becomes 41.
  const int id = std::clamp(level, 1, Count() + 1);
  // Stores the new number and saves the player only if it differs from the old one.
  if (std::exchange(PlayersChallenge(), id) != id) Player::Instance().SaveState(true);
  current_.reset();
  if (id <= Count()) {
    current_.emplace(Challenges()[id - 1]);
    ApplyCurrentChallengeEcon(id);
  }
  if (!saveLater) SaveData();
}

bool AdventureModeManager::ApplyCurrentChallengeEcon(int challengeId) {
  if (!current_ || goals.empty()) return false;
  // Goals are computed once in LoadData, so an id outside them is refused instead of read past the
  // end.
  if (challengeId < 1 || challengeId > std::ssize(goals)) {
    Log::Error("Unexpected challenge ID in current challenge");
    return false;
  }
  const std::string trace = current_->SetGoalWithEcon(goals[challengeId - 1], MathTypeDataTable());
  // Kept for GetMathTypeDebugString, which reads it under the same condition.
  if (CompanyDevices::CompanyDevice()) Preferences::Set(kTraceKey, trace);
  current_->SetReward(rewards[challengeId - 1]);
  return true;
}

void AdventureModeManager::CollectReward() {
  if (!current_ || !current_->IsCompleted()) return;
  // Read before SetChallengeLevel below, which replaces the challenge that holds the reward.
  const Decimal reward = current_->RewardAmountChallenge();
  Preferences::Set(kFreeCreditsKey, (TotalAdventureFreeCredits() + reward).ToText());
  Player::Instance().AddCredits(reward, "Fantasy Challenge Complete");
  SetChallengeLevel(PlayersChallenge() + 1);
}

bool AdventureModeManager::IsAdventureChallengeFinalLevel() const {
  return current_ && current_->challengeId == Count();
}

bool AdventureModeManager::AllChallengesCompleted() const {
  return Preferences::GetText(kCompletedKey) == "true";
}

// Has to be called while the last challenge is still current. CollectReward moves past it and
// leaves no challenge, after which this would store "false".
void AdventureModeManager::MarkAdventureChallengesCompleteStatus() {
  Preferences::Set(kCompletedKey, IsAdventureChallengeFinalLevel() ? "true" : "false");
}

// --- its machine

void AdventureModeManager::LoadChallengeMachine(const std::string& machine) {
  if (!current_ || !current_->HasMachine(machine)) return;
  // Set before the machine is loaded: the scene handler clears lastPlayed on entering a game
  // without it.
  adventureModeMachine = machine;
  lastPlayed = true;
  using enum GameFeature;
  for (GameFeature feature : {BYOC_TOURNEY, DONATIONS, HOUSE_PRIZE, RNG_EFFECTS,
                              PROGRESSIVE_JACKPOT, GAME_EVENT, LEAGUE_EVENTS}) {
    // These stay locked for the whole run, until UnloadChallengeMachine opens them again.
    FeatureLocker::GameFeatures()->LockFeature(feature);
  }
  InGameLoadLevel::LoadNewMachineFromMachine(machine);
}

void AdventureModeManager::UnloadChallengeMachine() {
  // Clears the machine and tells whether there was one, so repeated calls don't unlock features
  // that this run hadn't locked.
  if (std::exchange(adventureModeMachine, std::nullopt)) {
    FeatureLocker::GameFeatures()->UnlockAllFeatures();
  }
}

Decimal AdventureModeManager::GetProgression(std::string_view machine) const {
  return current_ ? current_->GetProgress(machine) : 0;
}

void AdventureModeManager::UpdateChallengeProgession(std::string_view machine,
                                                     const Decimal& amount) {
  if (!current_ || !EnabledForLevel(machine)) return;
  current_->UpdateProgress(machine, amount);
  // Saved at each step, so progress survives if the game is closed during a run.
  SaveData();
}

std::string AdventureModeManager::LastPlayedMachineInfo() const {
  return Preferences::GetText(kLastMachineKey);
}

void AdventureModeManager::SetLastPlayedMachine(const std::string& machine) {
  // The challenge number comes first, then a space and the machine's name.
  Preferences::Set(kLastMachineKey, Str(PlayersChallenge(), " ", machine));
  Preferences::Save();
}

// --- the lobby

bool AdventureModeManager::IsAdventureModeLocked() const {
  // Whoever has played the adventure keeps access even if the knob later raises the level; the
  // older key counts as well.
  const bool hasPlayed = Preferences::Has(kLastMachineKey) || Preferences::Has(kOldLastMachineKey);
  return !hasPlayed && Player::Instance().level() < unlockLevel;
}

// Maps each introduced machine, the first of its NEW_MACHINE challenge, to the challenge that
// opens it. Machines without the adventure lock get -1, below any id, so they are never held back.
// A name that comes twice keeps its first entry.
void AdventureModeManager::BuildMachineUnlockList() {
  for (const AdventureChallengeDefinition& challenge : Challenges()) {
    if (challenge.type != AdventureType::NEW_MACHINE || challenge.machines.empty()) continue;
    const std::string& name = challenge.machines.front().name;
    const LevelDefinition* level = LevelManager::getLevelDefinition(name);
    machineUnlockLevels.emplace(name, level && level->adventureLock ? challenge.challengeID : -1);
  }
}

bool AdventureModeManager::IsAdventureMachine(const std::string& machine) {
  if (!IsAvailable()) return false;
  // Built on the first question, after the check above has made sure that the challenge set is
  // loaded.
  if (machineUnlockLevels.empty()) BuildMachineUnlockList();
  return machineUnlockLevels.contains(machine);
}

bool AdventureModeManager::IsMachineLocked(const std::string& machine) {
  // The first test must stay first: it builds the list and proves that the name is in it, so the
  // lookup by brackets adds no entry. A machine introduced at challenge 9 is locked at 8 and open
  // at 9.
  return IsAdventureMachine(machine) && CurrentChallengeId() < machineUnlockLevels[machine];
}

bool AdventureModeManager::IsAdventueUpdatedNewLevels() const {
  // Stays true after the set changes size until UpdateTotalChallengeCount stores the new number.
  return Preferences::GetInt(kCountKey) != Count();
}

void AdventureModeManager::UpdateTotalChallengeCount() { Preferences::Set(kCountKey, Count()); }

void AdventureModeManager::TryAdventureButtonAddition(Ref<Object> row) {
  if (adventureMachineButtonInstance) return;
  Object* card = SlotsResources::MakeTemplate("NotAutoLoaded/AdventureModeMachineButton", row);
  // Making the card can fail; the instance then stays null and the next request tries again.
  if (card) card->SetName("1_" + card->Name());  // the row is sorted by names
  adventureMachineButtonInstance = card;
}

void AdventureModeManager::DestroyAdventureButton() {
  // Forgets the card before destroying it, so a new one can be added afterwards.
  if (Object* card = std::exchange(adventureMachineButtonInstance, nullptr)) {
    card->SetActive(false);
    card->Destroy();
  }
}

// --- scenes

void AdventureModeManager::OpenMapScene(const std::string& fromScene) {
  // Drops a scene change that is still waiting, so the latest request wins over an earlier
  // BackToLobby.
  CancelCalls();
  if (GameLevelLoadLogic::InAdventureMap()) return;
  if (fromScene == kMachineScene) TMRWrapper::QuitLevel(fromScene);
  NotificationCenter::PostNotification(this, kOtherLevelLoadingSoon);
  // The scene change waits for the curtain. The name must match the one registered in Describe.
  CallLater("LoadMapScene", kCurtainFalls);
}

void AdventureModeManager::LoadMapScene() {
  ResourceCleaner::Release();
  TMRWrapper::LoadLevel("AdventureMap_Scene");
}

void AdventureModeManager::BackToLobby() {
  CancelCalls();
  if (GameLevelLoadLogic::InAdventureMap()) return;
  NotificationCenter::PostNotification(this, kMenuLoadingSoon, std::nullopt);
  CallLater("LoadLobby", kCurtainFalls);
}

void AdventureModeManager::LoadLobby() {
  ResourceCleaner::Release();
  TMRWrapper::LoadLevel(AppConfigs::Get().appConfig.gamePathName + "_MainMenu");
}

void AdventureModeManager::OnSceneLoaded() {
  // The first lobby lays out its row before the notice comes.
  if (!hasInit && MachineStateManager_03::Instance()) OnDataReady();
  // Still unset if OnDataReady found the feature disabled and destroyed the owner.
  if (!hasInit) return;
  const GameScenes scene = GameLevelLoadLogic::GetCurrentLoadedScene();
  if (scene == GameScenes::game) {
    // An ordinary machine was opened, so the lobby needn't centre on the adventure next time.
    if (!adventureModeMachine) lastPlayed = false;
  } else if (scene != GameScenes::clubs) {
    // Any scene other than a game or the clubs ends the run; lastPlayed is kept for the lobby
    // below.
    UnloadChallengeMachine();
    SaveData();
  }
  auto* lobby = scene == GameScenes::mainMenu ? MachineStateManager_03::Instance() : nullptr;
  if (lobby && lastPlayed) lobby->OverrideCenterOnMachine("AdventureMode");
}

// --- for the staff

void AdventureModeManager::CompleteCurrentChallenge() {
  if (!current_) return;
  current_->SetComplete();
  SaveData();
  // Naming the machine scene makes OpenMapScene quit the level first.
  OpenMapScene(kMachineScene);
}

void AdventureModeManager::AddLevelToChallengeSet() {
  // The next free number keeps the ids without gaps, as lookups by id minus 1 require.
  myChallengeSet.challenges.push_back({.challengeID = Count() + 1});
  ++hackAddLevelCount;
}

void AdventureModeManager::ResetChallengeSet() {
  // Removes just the added challenges from the end and zeroes their count, so a second call
  // changes nothing.
  myChallengeSet.challenges.resize(Count() - std::exchange(hackAddLevelCount, 0));
}

std::string AdventureModeManager::GetMathTypeDebugString() const {
  if (!current_) return {};
  return Str("Reward Amount: ", current_->RewardAmountChallenge(), "\n",
             CompanyDevices::CompanyDevice() ? Preferences::GetText(kTraceKey) : "");
}

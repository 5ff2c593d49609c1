#include "game/lobby/catalogue/LevelManager.h"

#include <algorithm>
#include <memory>
#include <set>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/JsonRecord.h"
#include "game/app/data/SlotsResources.h"
#include "game/app/logs/D.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/engine/controller/SpinAwards.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/events/GameEventsManager.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/content/MachineLoader.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/net/LoadRemoteAsset.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(LevelManager, Component)
void LevelManager::Describe(ClassTable<LevelManager>& t) {
  t.Field("sceneToLoad", &LevelManager::sceneToLoad)
      .Field("newMachineDays", &LevelManager::newMachineDays)
      .Field("DLC_Version", &LevelManager::DLC_Version)
      .Call("LoadLevelDelayed", &LevelManager::LoadLevelDelayed)
      .Call("LoadLastLevelImmediately", &LevelManager::LoadLastLevelImmediately);
}

namespace {

constexpr const char* kLastLevelPlayed = "LastLevelPlayed";
constexpr const char* kLastLevelPlayedTime = "LastLevelPlayedTime";

// The machines of machines, in the order of their "place", then by name.
LevelManager::Levels ReadLevels() {
  static std::vector<std::unique_ptr<LevelDefinition>> all;  // they live as long as the process
  std::vector<std::pair<float, LevelDefinition*>> placed;
  for (const std::string& name : MachineLevels()) {
    const Json& file = Resources::ReadJson(MachineFolder(name) + "/lobby.json");
    auto level = std::make_unique<LevelDefinition>();
    JsonRecord::Read(*level, file);
    if (level->gameLogo.empty()) level->gameLogo = level->Picture("logo");
    placed.emplace_back(file["place"].AsFloat(1e6f), level.get());
    all.push_back(std::move(level));
  }
  std::stable_sort(placed.begin(), placed.end(),
                   [](const auto& a, const auto& b) { return a.first < b.first; });
  LevelManager::Levels levels;
  for (const auto& [place, level] : placed) levels.push_back(level);
  return levels;
}

Ref<LevelManager> instance;

}  // namespace

FILL_SLOTS {
  GameEventsManager::DLC_Version = [] {
    LevelManager* levels = LevelManager::Instance();
    return levels ? levels->DLC_Version : 0;
  };
  MachineSlots::isBorrowed = [] {
    const LevelDefinition* level = LevelManager::CurrentLevel();
    return level && LevelManager::IsVipLocked(*level, /*ignoreLTOs=*/true);
  };
}

LevelManager* LevelManager::Instance() {
  if (!instance) instance = Scenes::Find<LevelManager>();
  if (instance) return instance;
  Object* made = SlotsResources::MakeTemplate("LevelManager");
  if (!made) {
    D::LogClientError(
        Str("Error: Could not find LevelManager_", AppConfigs::Get().appConfig.gamePathName));
    return nullptr;
  }
  instance = made->GetBelow<LevelManager>(Inactive::Include);
  return instance;
}

void LevelManager::OnCreated() {
  if (instance && instance != this) {
    Owner()->Destroy();
    return;
  }
  instance = this;
  Owner()->KeepAcrossLoads();
  RebuildLevelsList();
  RemoteMachineTypes = GetRemoteSlotsMachineType(this);
  LoadRemoteAsset::UpdateCurrentVersion(DLC_Version);  // may throw away what is here
  for (const LevelDefinition* level : allMachines_) MachineLoader::MountArt(*level);
}

void LevelManager::OnStart() {
  TransitionUI::Instance();  // listens from here on
  newMachineDays = KnobsModel::getGameplayKnobs().getInt("n_mch_day", newMachineDays);
}

// --- the lists

void LevelManager::RebuildLevelsList() {
  if (cachedLevels.empty()) cachedLevels = ReadLevels();
  levels_.clear();
  ClearCachedLevels();  // what is no longer listed must go from all of them
  for (std::size_t i = 0; i < cachedLevels.size(); ++i) {
    LevelDefinition* level = cachedLevels[i];
    if (!level) {
      Log::Error(Str("LevelManager.Instance.levels[", i, "] is null"));
      continue;
    }
    level->SetupTimeDate();
    if (!std::count(allMachines_.begin(), allMachines_.end(), level)) {
      allMachines_.push_back(level);
    }
    bool listed = level->showInLobby && level->enabled && level->isVersionOK();
    if (level->downloadOnly && (listed || CompanyDevices::CompanyDevice())) {
      machinesToDownload_.emplace(level->levelName, level->bundleVersion);
    }
    if (!listed) continue;
    levels_.push_back(level);
    easyMachines_.emplace(level->levelName, level);
  }
  onRebuildLevelList.Emit();
}

void LevelManager::ClearCachedLevels() {
  machinesToDownload_.clear();
  easyMachines_.clear();
}

const LevelManager::Levels& LevelManager::VisibleLevels() {
  EasyMachines();
  return levels_;
}

const std::map<std::string, LevelDefinition*, std::less<>>& LevelManager::EasyMachines() {
  if (easyMachines_.empty()) RebuildLevelsList();
  return easyMachines_;
}

const std::map<std::string, int, std::less<>>& LevelManager::MachinesToDownload() {
  EasyMachines();
  return machinesToDownload_;
}

void LevelManager::AddLevelToArray(LevelDefinition* level) {
  if (!level || std::ranges::count(VisibleLevels(), level)) return;
  levels_.push_back(level);
  easyMachines_.emplace(level->levelName, level);
}

void LevelManager::SetLevelDefinition(LevelDefinition* level) {
  if (!level) return D::LogClientError("Null level definition set sent");
  LevelDefinition* listed = FindLevelDefInArray(level->levelName, VisibleLevels());
  if (!listed) return D::LogClientError(Str("Could not find level ", level->levelName));
  std::ranges::replace(levels_, listed, level);
  easyMachines_[level->levelName] = level;
}

void LevelManager::PrintOutAllLevels() {
  int index = 0;
  for (const LevelDefinition* level : VisibleLevels()) {
    D::LogClientError(Str("level[", index++, "].levelName is ", level->levelName));
  }
}

std::vector<MachineType> LevelManager::GetBuildinSlotsMachineType(const LevelManager* catalogue) {
  std::vector<MachineType> types;
  if (!catalogue) return types;
  for (const LevelDefinition* level : catalogue->levels_) {
    bool known = std::count(types.begin(), types.end(), level->machineType);
    if (!level->downloadOnly && !known) types.push_back(level->machineType);
  }
  return types;
}

std::vector<MachineType> LevelManager::GetRemoteSlotsMachineType(const LevelManager* catalogue) {
  std::vector<MachineType> types;
  if (!catalogue) return types;
  std::vector<MachineType> known = GetBuildinSlotsMachineType(catalogue);
  for (const LevelDefinition* level : catalogue->levels_) {
    if (std::count(known.begin(), known.end(), level->machineType)) continue;
    known.push_back(level->machineType);
    types.push_back(level->machineType);
  }
  return types;
}

// --- by name

LevelDefinition* LevelManager::GetLevelDefinition(std::string_view name) {
  const auto& machines = EasyMachines();
  auto found = machines.find(name);
  if (found != machines.end()) return found->second;
  Log::Warning(Str("Could not find level ", name));
  return levels_.empty() ? nullptr : levels_.front();
}

LevelDefinition* LevelManager::getLevelDefinition(std::string_view name, bool warn) {
  LevelManager* catalogue = Instance();
  if (name.empty() || !catalogue) return nullptr;
  const auto& machines = catalogue->EasyMachines();
  auto found = machines.find(name);
  if (found != machines.end()) return found->second;
  if (LevelDefinition* unlisted = FindLevelDefInArray(name, cachedLevels)) return unlisted;
  if (warn) Log::Warning(Str("LevelManager.getLevelDefinition(). Couldn't find level ", name));
  return nullptr;
}

int LevelManager::GetLevelIndex(std::string_view name) {
  const Levels& levels = VisibleLevels();
  for (std::size_t i = 0; i < levels.size(); ++i) {
    if (levels[i]->levelName == name) return static_cast<int>(i);
  }
  D::LogClientError(Str("Could not find level ", name));
  return 0;
}

LevelDefinition* LevelManager::FindLevelDefInArray(std::string_view name, const Levels& levels) {
  auto found = std::ranges::find_if(
      levels, [&](const LevelDefinition* level) { return level && level->levelName == name; });
  return found == levels.end() ? nullptr : *found;
}

bool LevelManager::ContainsLevel(std::string_view name) {
  return FindLevelDefInArray(name, cachedLevels);
}

int LevelManager::IndexOfMachineWithName(std::string_view name) const {
  for (std::size_t i = 0; i < allMachines_.size(); ++i) {
    if (allMachines_[i]->levelName == name) return static_cast<int>(i);
  }
  return -1;
}

// --- who may play what

bool LevelManager::IsMachineTrulyAvailable(const LevelDefinition* level) {
  return level && level->IsAvailableRightNow() && IsArtHere(*level);
}

bool LevelManager::IsArtHere(const LevelDefinition& level) {
  return !level.downloadOnly || MachineLoader::MachineLoaded(level.levelName, level.bundleVersion);
}

bool LevelManager::IsMachineTrulyAvailable(std::string_view name) {
  LevelManager* catalogue = Instance();
  if (!catalogue) return false;
  auto found = catalogue->EasyMachines().find(name);
  return found != catalogue->EasyMachines().end() && IsMachineTrulyAvailable(found->second);
}

LevelManager::Levels LevelManager::GetTruelyAvailableMachines() {
  Levels available;
  for (LevelDefinition* level : VisibleLevels()) {
    if (IsMachineTrulyAvailable(level)) available.push_back(level);
  }
  return available;
}

int LevelManager::CountUnlockedNonSpecialMachines() {
  const Levels& levels = VisibleLevels();
  auto count = std::count_if(levels.begin(), levels.end(),
                             [](const LevelDefinition* l) { return l->IsAvailableRightNow(); });
  if (Logger::Machines) Log::Info(Str("Available Normal Machines ", count));
  return static_cast<int>(count);
}

template <class Condition>
static LevelDefinition* FirstVisible(Condition condition) {
  LevelManager* catalogue = LevelManager::Instance();
  if (!catalogue) return nullptr;
  const LevelManager::Levels& levels = catalogue->VisibleLevels();
  auto found = std::find_if(levels.begin(), levels.end(), condition);
  return found == levels.end() ? nullptr : *found;
}

static std::string NameOf(const LevelDefinition* level) { return level ? level->levelName : ""; }

bool LevelManager::StillHaveLockedMachinesByLevel() {
  return FirstVisible(
      [](const LevelDefinition* l) { return l->unlockLevel > Player::Instance().level(); });
}

bool LevelManager::IsVipLocked(const LevelDefinition& level, bool ignoreLTOs) {
  const auto& unlocked = Player::Instance().properties.vip_unlocked_machines;
  return level.vipReqLevel > VipSlots::GetVIPLevel(-1, 3, ignoreLTOs) &&
         !std::count(unlocked.begin(), unlocked.end(), level.levelName);
}

bool LevelManager::StillHaveVipLockedMachines() {
  return FirstVisible([](const LevelDefinition* l) { return IsVipLocked(*l); });
}

std::string LevelManager::GetRandomVipLockedMachineName() {
  std::vector<std::string> names;
  FirstVisible([&](const LevelDefinition* level) {
    if (IsVipLocked(*level)) names.push_back(level->levelName);
    return false;
  });
  return names.empty() ? "" : names[Random::Looks().Next(static_cast<int>(names.size()))];
}

bool LevelManager::isMachineComingsoon(const LevelDefinition* level) {
  if (!level || !level->isTimedRelease) return false;
  TimeSpan left = level->releaseDateTime - GameClock::UtcNow();
  return left > TimeSpan() && left <= TimeSpan::Days(DaysBeforeReleaseIsShown);
}

bool LevelManager::isMachineNew(const LevelDefinition* level) {
  if (!level || !level->isTimedRelease) return false;
  TimeSpan age = GameClock::UtcNow() - level->releaseDateTime;
  return age >= TimeSpan() && age <= TimeSpan::Days(NewMachineDays());
}

bool LevelManager::isMachineExpired(const LevelDefinition* level) {
  return level && level->isLimitedTime && GameClock::UtcNow() >= level->expirationDateTime;
}

std::string LevelManager::getNewlyUnlockedMachine(int playerLevel) {
  return NameOf(FirstVisible([=](const LevelDefinition* l) {
    return l->unlockLevel == playerLevel && !l->IsGameEvent();
  }));
}

std::string LevelManager::getNextToBeUnlockedMachine(int playerLevel) {
  return NameOf(
      FirstVisible([=](const LevelDefinition* l) { return l->unlockLevel > playerLevel; }));
}

int LevelManager::NewMachineDays() { return instance ? instance->newMachineDays : 14; }

Colour LevelManager::getMachineColor(std::string_view name) {
  const LevelDefinition* level = Instance() ? instance->GetLevelDefinition(name) : nullptr;
  return level ? level->reelsBG : Colour();
}

Colour LevelManager::getMachineColor(int index) {
  const Levels* levels = Instance() ? &instance->VisibleLevels() : nullptr;
  bool exists = levels && index >= 0 && index < static_cast<int>(levels->size());
  return exists ? (*levels)[static_cast<std::size_t>(index)]->machineLevelColor : Colour();
}

DateTime LevelManager::lastLevelPlayedDate() {
  return DateTime::Parse(Preferences::GetText(kLastLevelPlayedTime)).value_or(DateTime());
}

// --- the machine that is played

LevelDefinition* LevelManager::CurrentLevel() {
  if (!currentLevel_ && Instance()) currentLevel_ = instance->LoadLastPlayedLevel();
  return currentLevel_;
}

std::string LevelManager::currentLevelName() { return NameOf(CurrentLevel()); }

std::string LevelManager::currentmachineTypeName() {
  const LevelDefinition* level = CurrentLevel();
  return level ? EnumName(level->machineType) : "";
}

std::string LevelManager::GetMachineOrZovozidAruzideModeName() {
  const LevelDefinition* level = CurrentLevel();
  return level && HasModes(level->machineType) ? EnumName(level->factoryMode)
                                               : currentmachineTypeName();
}

bool LevelManager::SetCurrentLevel(std::string_view name, bool setLastLevel) {
  return SetCurrentLevel(GetLevelDefinition(name), setLastLevel);
}

bool LevelManager::SetCurrentLevel(LevelDefinition* level, bool setLastLevel) {
  if (!level) {
    D::LogClientError("LevelManager - Can't SetCurrentLevel:: level is null");
    return false;
  }
  if (transitionStarted) return false;
  TMRWrapper::LeaveMachine();  // while it is still the current one
  if (setLastLevel) LastLevel = level;
  currentLevel_ = level;
  SaveLastPlayedLevel();
  SlotsEngine::Instance()->SetMachine(level->machineType, level->factoryMode,
                                      Decimal(level->price));
  SpinAwards::hasKeys = GlobalGameNames::currentGame == GlobalGameNames::GameNames::Mirelane;
  Game::levelName = level->levelName;

  // A machine that never paid this player begins with a lucky streak.
  constexpr int kNewMachineSpins = 15;
  const auto& totals = Player::Instance().properties.machineTotals;
  auto total = totals.find(level->levelName);
  wasNewMachineBonus = total == totals.end() || total->second <= 0;
  if (wasNewMachineBonus) {
    SlotsRNGGod::boostedSpins = std::max(SlotsRNGGod::boostedSpins, kNewMachineSpins);
  } else if (SlotsRNGGod::boostedSpins == kNewMachineSpins) {
    SlotsRNGGod::boostedSpins = 0;
  }
  MachineLoader::MountArt(*level);  // fetched anew since the start, perhaps
  LevelAtlasLoader::LoadAtlases();
  return true;
}

void LevelManager::SaveLastPlayedLevel() {
  if (!currentLevel_) return;
  Preferences::Set(kLastLevelPlayed, currentLevel_->levelName);
  Preferences::Set(kLastLevelPlayedTime, GameClock::UtcNow().ToText());
  Preferences::Save();
}

LevelDefinition* LevelManager::LoadLastPlayedLevel() {
  const auto& machines = EasyMachines();
  auto found = machines.find(Preferences::GetText(kLastLevelPlayed));
  if (found != machines.end()) return found->second;
  return levels_.empty() ? nullptr : levels_.front();
}

// --- the way in

void LevelManager::StartTransitionToLevel(float delay) {
  if (std::exchange(transitionStarted, true)) return;
  CallLater("LoadLevelDelayed", delay);
}

void LevelManager::LoadLevelDelayed() {
  TMRWrapper::LoadLevel(sceneToLoad);
  const Player& player = Player::Instance();
  if (player.level() == 1 && player.experience() < 1) {
    TrackerManager::superProperty(Events::PROPERTY_FIRST_MACHINE_PLAYED, Game::levelName);
  }
  transitionStarted = false;
}

void LevelManager::LoadLastLevelImmediately() {
  if (SetCurrentLevel(LoadLastPlayedLevel(), true)) TMRWrapper::LoadLevel(sceneToLoad);
}

#include "game/lobby/catalogue/LevelDefinition.h"

#include <cmath>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Player.h"
#include "platform/Device.h"

REGISTER_CLASS(LevelDefinition)
void LevelDefinition::Describe(ClassTable<LevelDefinition>& t) {
  t.Field("levelName", &LevelDefinition::levelName)
      .Field("displayName", &LevelDefinition::displayName)
      .Field("hint", &LevelDefinition::hint)
      .Field("gameLogo", &LevelDefinition::gameLogo)
      .Field("enabled", &LevelDefinition::enabled)
      .Field("showInLobby", &LevelDefinition::showInLobby)
      .Field("isPlaceHolder", &LevelDefinition::isPlaceHolder)
      .Field("machineType", &LevelDefinition::machineType)
      .Field("factoryMode", &LevelDefinition::factoryMode)
      .Field("price", &LevelDefinition::price)
      .Field("miniGame", &LevelDefinition::miniGame)
      .Field("progressiveJackPot", &LevelDefinition::progressiveJackPot)
      .Field("unlockLevel", &LevelDefinition::unlockLevel)
      .Field("vipReqLevel", &LevelDefinition::vipReqLevel)
      .Field("adventureLock", &LevelDefinition::adventureLock)
      .Field("releaseDate", &LevelDefinition::releaseDate)
      .Field("isLimitedTime", &LevelDefinition::isLimitedTime)
      .Field("expirationDate", &LevelDefinition::expirationDate)
      .Field("downloadOnly", &LevelDefinition::downloadOnly)
      .Field("bundleVersion", &LevelDefinition::bundleVersion)
      .Field("minimumClientVersion", &LevelDefinition::minimumClientVersion)
      .Field("reelsBG", &LevelDefinition::reelsBG)
      .Field("buttons", &LevelDefinition::buttons)
      .Field("machineLevelColor", &LevelDefinition::machineLevelColor)
      .Field("spinButtonColor", &LevelDefinition::spinButtonColor);
}

static TimeSpan ShownBefore() { return TimeSpan::Days(LevelManager::DaysBeforeReleaseIsShown); }

std::string LevelDefinition::Picture(std::string_view sprite) const {
  return Str(MachineFolder(levelName), "/", sprite);
}

bool LevelDefinition::isVersionOK() const {
  // Either a bare version code, or one after the point.
  std::string version = Device::ClientVersion();
  std::vector<std::string_view> parts = Split(version, '.');
  return ParseInt(parts.size() > 1 ? parts[1] : parts[0]).value_or(0) >= minimumClientVersion;
}

bool LevelDefinition::IsAvailableRightNow() const {
  DateTime now = GameClock::UtcNow();
  return enabled && Player::Instance().level() >= unlockLevel &&
         !(isTimedRelease && now < releaseDateTime - ShownBefore()) &&
         !(isLimitedTime && now > expirationDateTime) && isVersionOK() && !isPlaceHolder;
}

static std::optional<DateTime> ReadReleaseDay(std::string_view text) {
  std::string date = Replace(text, "-", "/");
  std::vector<std::string_view> parts = Split(date, '/');
  if (parts.size() < 3) return std::nullopt;
  int numbers[3];
  for (int i = 0; i < 3; ++i) {
    auto number = ParseFloat(Replace(Trim(parts[i]), ",", ""));  // "2,030" and "4.0" will do
    if (!number || *number != std::floor(*number) || std::abs(*number) > 9999) return std::nullopt;
    numbers[i] = static_cast<int>(*number);
  }
  auto [month, day, year] = numbers;
  if (year <= 1999) year += 2000;
  if (month < 1 || month > 12 || day < 1 || year < 1 || year > 9999) return std::nullopt;
  DateTime release(year, month, day);
  return release.Day() == day ? std::optional(release) : std::nullopt;
}

void LevelDefinition::SetupTimeDate() {
  isTimedRelease = false;
  if (!releaseDate.empty() && releaseDate != "0") {
    if (auto release = ReadReleaseDay(releaseDate)) {
      isTimedRelease = true;
      releaseDateTime = *release;
      enabled = GameClock::UtcNow() > releaseDateTime - ShownBefore();
    } else {
      Log::Error(Str("LevelDefinition.SetupTimeDate(). Unable to parse releae date for machine: ",
                     displayName));
      enabled = true;
    }
  }
  if (expirationDate.empty() || expirationDate == "0") {
    isLimitedTime = false;
  } else if (auto expiration = DateTime::Parse(expirationDate)) {
    isLimitedTime = true;
    expirationDateTime = *expiration;
  }
}

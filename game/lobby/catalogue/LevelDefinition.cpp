#include "game/lobby/catalogue/LevelDefinition.h"

#include <cmath>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Player.h"
#include "platform/Device.h"

template <>
struct TextForm<SpecialSymbolColor> {
  static std::optional<SpecialSymbolColor> Read(std::string_view text) {
    std::size_t blank = text.find(' ');
    if (blank == text.npos) return std::nullopt;
    auto color = TextForm<Colour>::Read(Trim(text.substr(blank)));
    if (!color) return std::nullopt;
    return SpecialSymbolColor{std::string(text.substr(0, blank)), *color};
  }
  static std::string Write(const SpecialSymbolColor& entry) {
    return entry.symbolName + " " + TextForm<Colour>::Write(entry.color);
  }
};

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
      .Field("spinStyle", &LevelDefinition::spinStyle)
      .Field("normalSpinsWinStyle", &LevelDefinition::normalSpinsWinStyle)
      .Field("freeSpinsWinStyle", &LevelDefinition::freeSpinsWinStyle)
      .Field("respinsWinStyle", &LevelDefinition::respinsWinStyle)
      .Field("IsAnimated", &LevelDefinition::IsAnimated)
      .Field("viewportTopLeft", &LevelDefinition::viewportTopLeft)
      .Field("viewportBottomRight", &LevelDefinition::viewportBottomRight)
      .Field("overrideLeftOffset", &LevelDefinition::overrideLeftOffset)
      .Field("overrideRightOffset", &LevelDefinition::overrideRightOffset)
      .Field("symbolScale", &LevelDefinition::symbolScale)
      .Field("symbolHeight", &LevelDefinition::symbolHeight)
      .Field("symbolWidth", &LevelDefinition::symbolWidth)
      .Field("symbolSpacing", &LevelDefinition::symbolSpacing)
      .Field("gridColumnWidth", &LevelDefinition::gridColumnWidth)
      .Field("lockedSymbolScale", &LevelDefinition::lockedSymbolScale)
      .Field("reelColumnTexture", &LevelDefinition::reelColumnTexture)
      .Field("reelColumnBGTemplate", &LevelDefinition::reelColumnBGTemplate)
      .Field("reelColumnBGWidth", &LevelDefinition::reelColumnBGWidth)
      .Field("reelColumnBGHeight", &LevelDefinition::reelColumnBGHeight)
      .Field("usesMechanicalReels", &LevelDefinition::usesMechanicalReels)
      .Field("hasComboWins", &LevelDefinition::hasComboWins)
      .Field("useMotionBlur", &LevelDefinition::useMotionBlur)
      .Field("motionBlurWidth", &LevelDefinition::motionBlurWidth)
      .Field("motionBlurHeight", &LevelDefinition::motionBlurHeight)
      .Field("motionBlurRadius", &LevelDefinition::motionBlurRadius)
      .Field("motionBlurSymbolsCount", &LevelDefinition::motionBlurSymbolsCount)
      .Field("backgroundTileTemplate", &LevelDefinition::backgroundTileTemplate)
      .Field("customBackgroundScale", &LevelDefinition::customBackgroundScale)
      .Field("customBackgroundPosition", &LevelDefinition::customBackgroundPosition)
      .Field("useSymbolRankFrames", &LevelDefinition::useSymbolRankFrames)
      .Field("specialSymbolFX", &LevelDefinition::specialSymbolFX)
      .Field("reelsBG", &LevelDefinition::reelsBG)
      .Field("reelColumn", &LevelDefinition::reelColumn)
      .Field("buttons", &LevelDefinition::buttons)
      .Field("machineLevelColor", &LevelDefinition::machineLevelColor)
      .Field("spinButtonColor", &LevelDefinition::spinButtonColor)
      .Field("useCustomWinLineColor", &LevelDefinition::useCustomWinLineColor)
      .Field("winLineColor", &LevelDefinition::winLineColor)
      .Field("specialSymbolColors", &LevelDefinition::specialSymbolColors)
      .Field("zirozezIroziColorScheme", &LevelDefinition::zirozezIroziColorScheme)
      .Field("DidizIzOravColorScheme", &LevelDefinition::DidizIzOravColorScheme)
      .Field("customizeColor", &LevelDefinition::customizeColor)
      .Field("winBoxFXDefinition", &LevelDefinition::winBoxFXDefinition)
      .Field("HideWinBoxHighlighterColor", &LevelDefinition::HideWinBoxHighlighterColor)
      .Field("HideWinBoxHighlighter", &LevelDefinition::HideWinBoxHighlighter)
      .Field("HideWinBoxShadow", &LevelDefinition::HideWinBoxShadow)
      .Field("HideWinBoxHighlighterForSymbol", &LevelDefinition::HideWinBoxHighlighterForSymbol)
      .Field("HideWinBoxShadowForSymbol", &LevelDefinition::HideWinBoxShadowForSymbol)
      .Field("UnhighlightedDarkenStrength", &LevelDefinition::UnhighlightedDarkenStrength)
      .Field("winBoxWidthScale", &LevelDefinition::winBoxWidthScale)
      .Field("winBoxHeightScale", &LevelDefinition::winBoxHeightScale)
      .Field("abbreviatedMetricColors", &LevelDefinition::abbreviatedMetricColors)
      .Field("textLocalPos", &LevelDefinition::textLocalPos)
      .Field("fillColorStyle", &LevelDefinition::fillColorStyle)
      .Field("textColor", &LevelDefinition::textColor)
      .Field("textColorBottom", &LevelDefinition::textColorBottom)
      .Field("textOutlineColor", &LevelDefinition::textOutlineColor)
      .Field("textOutlineColorSc", &LevelDefinition::textOutlineColorSc)
      .Field("textOutlineColorMg", &LevelDefinition::textOutlineColorMg)
      .Field("SymbolBackground", &LevelDefinition::SymbolBackground)
      .Field("SymbolDecoration", &LevelDefinition::SymbolDecoration)
      .Field("TopSymbolLockEffectTemplate", &LevelDefinition::TopSymbolLockEffectTemplate)
      .Field("MiniGameTemplate", &LevelDefinition::MiniGameTemplate)
      .Field("LastSymbolFX", &LevelDefinition::LastSymbolFX)
      .Field("VidavezoReelsEffect", &LevelDefinition::VidavezoReelsEffect)
      .Field("AnimatedReelSymbol", &LevelDefinition::AnimatedReelSymbol)
      .Field("reverAvuvEymbolEffect", &LevelDefinition::reverAvuvEymbolEffect)
      .Field("beesBlackHoleEffect", &LevelDefinition::beesBlackHoleEffect)
      .Field("beesMeteorEffect", &LevelDefinition::beesMeteorEffect)
      .Field("machineSpecificFX", &LevelDefinition::machineSpecificFX)
      .Field("AdditionalMachineUI", &LevelDefinition::AdditionalMachineUI)
      .Field("AdditionalMachineUI_Background", &LevelDefinition::AdditionalMachineUI_Background)
      .Field("useBackgroundEffects", &LevelDefinition::useBackgroundEffects)
      .Field("useBGffects", &LevelDefinition::useBGffects)
      .Field("isCustomZuviviva", &LevelDefinition::isCustomZuviviva)
      .Field("zuvivivaLeafTransform", &LevelDefinition::zuvivivaLeafTransform)
      .Field("zuvivivaPanelPosition", &LevelDefinition::zuvivivaPanelPosition)
      .Field("zuvivivaSymbolScale", &LevelDefinition::zuvivivaSymbolScale)
      .Field("isCustomZuvivivaRotate", &LevelDefinition::isCustomZuvivivaRotate)
      .Field("zuvivivaLeafRotationFrom", &LevelDefinition::zuvivivaLeafRotationFrom)
      .Field("zuvivivaLeafRotationTo", &LevelDefinition::zuvivivaLeafRotationTo)
      .Field("isCustomDazirAdoved", &LevelDefinition::isCustomDazirAdoved)
      .Field("dazirAdovedClipStartVal", &LevelDefinition::dazirAdovedClipStartVal)
      .Field("dazirAdovedTweenSpritePosition", &LevelDefinition::dazirAdovedTweenSpritePosition)
      .Field("dazirAdovedPosPosition", &LevelDefinition::dazirAdovedPosPosition)
      .Field("hasPowerSpins", &LevelDefinition::hasPowerSpins)
      .Field("jackpotSeed", &LevelDefinition::jackpotSeed)
      .Field("mustSendNotification", &LevelDefinition::mustSendNotification)
      .Field("highRollerEnabled", &LevelDefinition::highRollerEnabled)
      .Field("highlightBurstScale", &LevelDefinition::highlightBurstScale)
      .Field("spinLongerTime", &LevelDefinition::spinLongerTime)
      .Field("spinLongerIncrement", &LevelDefinition::spinLongerIncrement)
      .Field("overrideFontColors", &LevelDefinition::overrideFontColors)
      .Field("textFont", &LevelDefinition::textFont)
      .Field("loadScreen", &LevelDefinition::loadScreen);
}

static TimeSpan ShownBefore() { return TimeSpan::Days(LevelManager::DaysBeforeReleaseIsShown); }

std::string LevelDefinition::Picture(std::string_view sprite) const {
  return Str(MachineFolder(levelName), "/", sprite);
}

bool LevelDefinition::useSpecialSymbolFX() const { return specialSymbolFX; }

bool LevelDefinition::disableSpecialSymbolFXGlow() const {
  return EqualsIgnoreCase(levelName, "youngsage");
}

WINLINE_STYLE LevelDefinition::GetWinLineStyleFromSpinType(SpinType spinType) const {
  if (spinType == SpinType::FREESPIN) return freeSpinsWinStyle;
  if (spinType == SpinType::RESPIN) return respinsWinStyle;
  return normalSpinsWinStyle;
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

Colour LevelDefinition::GetSpecialSymbolColor(std::string_view symbol, Colour otherwise) const {
  for (const SpecialSymbolColor& entry : specialSymbolColors) {
    if (entry.symbolName == symbol) return entry.color;
  }
  return otherwise;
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

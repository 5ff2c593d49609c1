#pragma once
// One machine as the lobby lists it: its name, the rules that it plays by, who may play it and
// when, and how it looks. Written as machines/TITLE/lobby.json, with only what differs from
// the defaults here; two entries may play by the same rules in different art.
//
// Its art is the atlas "machines/TITLE", see LevelAtlasLoader.h.
#include <string>
#include <string_view>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "core/Enum.h"
#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineTypeFwd.h"
#include "game/ui/labels/FillColorStyle.h"
#include "runtime/math/Geometry.h"

enum class SpinType;

NAMED_ENUM(SpinStyle, Classic, Staggered)     // how the reels start
NAMED_ENUM(WINLINE_STYLE, MECHANICAL, VIDEO)  // how won lines are drawn
NAMED_ENUM(MiniGameKind, None, Stairway, Catch, Hunt, Match, Wheel, Scratch, Tap, Luck)

struct SpecialSymbolColor {
  std::string symbolName = "bo";
  Colour color{1, 0, 1, 1};
};

struct LevelDefinition {
  static void Describe(ClassTable<LevelDefinition>& t);

  // --- who it is
  std::string levelName;    // the key of everything: art, sounds, preferences, analytics
  std::string displayName;  // as players read it
  std::string hint;         // what is special about it, in a line
  std::string gameLogo;     // a picture; "logo" of its atlas unless told otherwise
  bool enabled = true;      // may be listed; a release date overrules it
  bool showInLobby = true;
  bool isPlaceHolder = false;

  // --- what it plays
  MachineType machineType{1};  // RerudUve
  FactoryMode factoryMode{};   // of MachineType::ZovozidAruzide alone
  float price = 1;             // times the machine's own
  MiniGameKind miniGame = MiniGameKind::None;
  bool progressiveJackPot = true;  // the way in shows the jackpots

  // --- who may play it
  int unlockLevel = 1;
  int vipReqLevel = 0;
  bool adventureLock = false;

  // --- when, and from which version on
  std::string releaseDate;  // month/day/year
  bool isTimedRelease = false;
  DateTime releaseDateTime = DateTime() + TimeSpan::Days(2);
  bool isLimitedTime = false;
  std::string expirationDate;
  DateTime expirationDateTime;
  bool downloadOnly = false;  // its art comes as the content bundle `levelName`
  int bundleVersion = 1;
  int minimumClientVersion = 0;

  // --- reels
  SpinStyle spinStyle = SpinStyle::Staggered;
  WINLINE_STYLE normalSpinsWinStyle = WINLINE_STYLE::VIDEO;
  WINLINE_STYLE freeSpinsWinStyle = WINLINE_STYLE::VIDEO;
  WINLINE_STYLE respinsWinStyle = WINLINE_STYLE::VIDEO;
  bool IsAnimated = false;                    // symbols have animated effects
  Vec3 viewportTopLeft, viewportBottomRight;  // of the reels, in the machine screen
  int overrideLeftOffset = 0, overrideRightOffset = 0;
  int symbolHeight = 200, symbolWidth = 200;  // as they are drawn in the atlas
  // What is left 0 here and below is filled in from the shape of the machine's window when it
  // becomes the one that is played (see MachineLook.h).
  float symbolScale = 0;
  float symbolSpacing = 0;    // from row to row
  float gridColumnWidth = 0;  // from reel to reel
  float lockedSymbolScale = 1;
  std::string reelColumnBGTemplate = "reels/Column";  // behind each reel; may be none
  std::string reelColumnTexture;                      // a picture for it, instead of its own
  float reelColumnBGWidth = 0, reelColumnBGHeight = 0;
  bool usesMechanicalReels = false;  // three by three, as in the old days
  bool hasComboWins = false;         // the paytable shows mixed wins
  bool useMotionBlur = true;
  float motionBlurWidth = 200, motionBlurHeight = 200, motionBlurRadius = 0;
  int motionBlurSymbolsCount = 0;
  std::string backgroundTileTemplate;
  Vec3 customBackgroundScale, customBackgroundPosition;
  bool useSymbolRankFrames = false;
  bool specialSymbolFX = true;

  // --- colours
  Colour reelsBG{0.5f, 0.5f, 0.5f, 0};  // its main colour
  Colour reelColumn, buttons;
  Colour machineLevelColor;  // of the columns in free spins
  Colour spinButtonColor{1, 0.04f, 0.04f, 1};
  bool useCustomWinLineColor = false;
  Colour winLineColor{0.8f, 0.2f, 0.5f, 1};
  std::vector<SpecialSymbolColor> specialSymbolColors;  // "bo #ff00ff"
  std::vector<Colour> zirozezIroziColorScheme = std::vector<Colour>(4, Colour{0, 0, 0, 0});
  std::vector<Colour> DidizIzOravColorScheme;
  std::vector<Colour> customizeColor;

  // --- wins and texts on symbols
  std::string winBoxFXDefinition;
  bool HideWinBoxHighlighterColor = false, HideWinBoxHighlighter = false, HideWinBoxShadow = false;
  std::string HideWinBoxHighlighterForSymbol, HideWinBoxShadowForSymbol;
  float UnhighlightedDarkenStrength = -1;
  float winBoxWidthScale = 1, winBoxHeightScale = 1;
  bool abbreviatedMetricColors = true;
  Vec3 textLocalPos;
  FILL_COLOR_STYLE fillColorStyle = FILL_COLOR_STYLE::single;
  Colour textColor, textColorBottom;
  Colour textOutlineColor{0, 0, 0, 1}, textOutlineColorSc{0, 0, 0, 1},
      textOutlineColorMg{0, 0, 0, 1};

  // --- templates of its own
  std::string SymbolBackground, SymbolDecoration, TopSymbolLockEffectTemplate, MiniGameTemplate,
      LastSymbolFX, VidavezoReelsEffect, AnimatedReelSymbol, reverAvuvEymbolEffect,
      beesBlackHoleEffect, beesMeteorEffect;
  std::vector<std::string> machineSpecificFX, AdditionalMachineUI, AdditionalMachineUI_Background;
  bool useBackgroundEffects = false, useBGffects = true;
  bool isCustomZuviviva = false;
  Vec3 zuvivivaLeafTransform{113, 226, 0}, zuvivivaPanelPosition;
  float zuvivivaSymbolScale = 1;
  bool isCustomZuvivivaRotate = false;
  Vec3 zuvivivaLeafRotationFrom{0, 0, 64}, zuvivivaLeafRotationTo;
  bool isCustomDazirAdoved = false;
  float dazirAdovedClipStartVal = 0, dazirAdovedTweenSpritePosition = -200,
        dazirAdovedPosPosition = 300;

  // --- for single machines and their tools
  bool hasPowerSpins = false;
  int jackpotSeed = 1234567;
  bool mustSendNotification = false;
  bool highRollerEnabled = true;
  float highlightBurstScale = 1.22f, spinLongerTime = 1.66f, spinLongerIncrement = 0.75f;
  bool overrideFontColors = false;
  std::string textFont, loadScreen;

  // --- answers
  const std::string& Title() const { return displayName.empty() ? levelName : displayName; }
  std::string Picture(std::string_view sprite) const;  // of its atlas: "hero", "background"
  std::string backgroundSetName() const { return levelName + "_BG"; }
  bool useSpecialSymbolFX() const;
  bool disableSpecialSymbolFXGlow() const;
  WINLINE_STYLE GetWinLineStyleFromSpinType(SpinType spinType) const;
  bool IsGameEvent() const { return false; }
  bool isVersionOK() const;
  bool IsAvailableRightNow() const;  // VIP locks and downloads are the lobby's to judge
  Colour GetSpecialSymbolColor(std::string_view symbol, Colour otherwise) const;

  void SetupTimeDate();  // reads the dates; the catalogue does so whenever it lists its machines
};

#pragma once
// One machine as the lobby lists it: its name, the rules that it plays by, who may play it and
// when. Written as machines/TITLE/lobby.json, with only what differs from the defaults here; two
// entries may play by the same rules in different art. How its reels look stands there, too, but
// only the code that shows them reads it: game/reels/view/MachineLook.h.
//
// Its art is the atlas "machines/TITLE", see LevelAtlasLoader.h.
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "core/Enum.h"
#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineTypeFwd.h"
#include "runtime/math/Geometry.h"

NAMED_ENUM(MiniGameKind, None, Stairway, Catch, Hunt, Match, Wheel, Scratch, Tap, Luck)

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

  // --- its colours
  Colour reelsBG{0.5f, 0.5f, 0.5f, 0};  // the main one
  Colour buttons;
  Colour machineLevelColor;  // of the columns in free spins
  Colour spinButtonColor{1, 0.04f, 0.04f, 1};

  // --- answers
  const std::string& Title() const { return displayName.empty() ? levelName : displayName; }
  std::string Picture(std::string_view sprite) const;  // of its atlas: "hero", "background"
  std::string backgroundSetName() const { return levelName + "_BG"; }
  bool IsGameEvent() const { return false; }
  bool isVersionOK() const;
  bool IsAvailableRightNow() const;  // VIP locks and downloads are the lobby's to judge

  void SetupTimeDate();  // reads the dates; the catalogue does so whenever it lists its machines
};

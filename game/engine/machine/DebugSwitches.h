#pragma once
#include <string>
#include <vector>

// What staff can force. The spin controller owns the switches that the game runs with.
struct DebugSwitches {
  bool debugForceFixed = false;
  std::vector<int> debugReelStops;  // with debugForceFixed; -1 leaves a reel free
  bool debugForceLoss = false;
  bool debugGetBigWins = false;
  bool debugForceJackpot = false;
  bool debugGuaranteeJackpotSymbols = false;
  std::string debugForceJackpotLevel = "RNG";  // or STD, MEGA, EPIC
  bool debugForceFreespin = false;
  bool debugForceMinigame = false;
  bool debugForceFeature3 = false;
  bool debugForceFeature4 = false;
  bool debugForceFeature5 = false;
  bool debugForceScatter = false;
  int debugForceWildCount = 0;
  bool debugForceRubies = false;
  bool debugForceTwinvale = false;
  bool debugShowAllSymbols = false;
  bool alwaysAnticipate = false;

  // The spin is staff's then: nothing else steers it.
  bool IsAnyForced() const {
    return debugForceFixed || debugForceLoss || debugGetBigWins || debugForceJackpot ||
           debugGuaranteeJackpotSymbols || debugForceFreespin || debugForceMinigame ||
           debugForceFeature3 || debugForceFeature4 || debugForceFeature5 || debugForceScatter ||
           debugForceRubies || debugForceTwinvale || debugShowAllSymbols;
  }
};

#pragma once
// The ways from scene to scene, which start and end in many places.
#include <string>

#include "game/app/bus/Notice.h"

// After the start, after each scene load and after each answer of the server.
inline constexpr Notice<> kDataReady{"OnDataReady"};
inline constexpr Notice<> kCurrentSceneDetected{"OnCurrentSceneDetected"};

// The curtain falls: before a machine, the lobby ("seconds" later), the clubs and all others.
inline constexpr Notice<std::string> kLevelLoadingSoon{"OnLevelLoadingSoon", "machine"};
inline constexpr Notice<float> kMenuLoadingSoon{"OnMenuLoadingSoon", "seconds"};
inline constexpr Notice<> kClubsLoading{"OnClubsLoading"};
inline constexpr Notice<> kOtherLevelLoadingSoon{"OnOtherLevelLoadingSoon"};
inline constexpr Notice<> kTransitionToggle{"OnTransitionToggle"};  // it has fallen or risen

// What it waits for; in a machine that is kReelsInitialized.
inline constexpr Notice<> kMachinesCreated{"OnMachinesCreated"};  // the lobby, step by step
inline constexpr Notice<> kMachinesRepositioned{"OnMachinesRepositioned"};
inline constexpr Notice<> kCarouselReady{"OnCarouselReady"};
inline constexpr Notice<> kAdventureMapOpen{"OnAdventureMapOpen"};
inline constexpr Notice<> kClubsOpen{"OnClubsOpen"};
inline constexpr Notice<> kGameSceneVisible{"OnGameSceneVisible"};  // it has risen before a machine

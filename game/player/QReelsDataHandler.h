#pragma once
// The shell's small data: the tournaments on offer, and locations, which are machines that some
// variants sell or unlock one by one. Finished tournaments are in TournamentHistory.
#include <string>
#include <vector>

#include "game/app/config/GameNames.h"

namespace QReelsDataHandler {
struct Tournament {
  std::string name, fee, icon;
  int order;  // from 1
  int exp;
};
std::vector<Tournament> tournaments();  // of assets/data/GAME/tournaments.json

std::string getPlayerVirtualCurrencies();  // for the analytics: "C=5000"
inline bool GameHasPowerups(GlobalGameNames::GameNames game) {
  return game == GlobalGameNames::GameNames::Mirelane;
}

// --- locations that the player hasn't seen yet
std::vector<std::string> newlyUnlockedLocations();
void AddNewlyUnlockedLocations(const std::string& location);
void RemoveNewlyUnlockedLocation(const std::string& location);
void ClearNewlyUnlockedLocations();

bool isLocationPurchased(const std::string& location);
bool PurchaseLocation(const std::string& location);  // whether the player owns it afterwards
bool IsLocationUnlocked(const std::string& location);
// Empty where there is none; the second also where the player owns it.
std::string GetLocationUnlockedByLevel(int playerLevel);
std::string IsNewMachineUnlocked(int playerLevel);
}  // namespace QReelsDataHandler

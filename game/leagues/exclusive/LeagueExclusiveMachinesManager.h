#pragma once
// Tells the lobby which machines only members of clubs may play, by the server's event. It forgets
// this when the scene closes.
#include <memory>
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/leagues/exclusive/LeagueExclusiveEvent.h"

class MachineButton;

class LeagueExclusiveMachinesManager : public SceneSingleton<LeagueExclusiveMachinesManager> {
 public:
  static void Describe(ClassTable<LeagueExclusiveMachinesManager>& t);
  static constexpr const char* EVENT_NAME = "LeagueExclusiveMachines";

  static bool IsAvailable();
  static bool IsMachineLeagueExclusive(const std::string& machine);
  static bool IsMachineHighlighted(const std::string& machine);

  bool ShowIcon() const { return ourEvent && ourEvent->IconEnabled; }
  bool IsEventDataLoaded() const { return ourEvent != nullptr; }
  bool EventFinished() const;
  bool EventRunningOrNotConcluded() const;
  static void RefreshMachineButtons();

  void InitSceneSingleton() override;

 private:
  void OnGameEventDataReceived();
  std::unique_ptr<LeagueExclusiveEvent> ourEvent;
};

// On the banner of a highlighted machine: like a tap on the machine itself.
class LeagueExclusiveBannerButton : public Component {
 public:
  static void Describe(ClassTable<LeagueExclusiveBannerButton>& t);
  Ref<MachineButton> targetMachineButton;  // none: the one above it
  void OnClick();
};

// Tells a player without a club why such a machine stays closed, and leads to the clubs.
class LeagueExclusiveInfoPopup : public Component {
 public:
  static void Describe(ClassTable<LeagueExclusiveInfoPopup>& t);
  Ref<class Sprite> scenery, hero, logo;  // of the machine

  void SetMachine(const std::string& machine);
  void GoToClubs();
};

#pragma once
// The way back from profile to profile, to the machine from which they were opened, or to the
// lobby. A profile adds itself when it opens; its back button posts "ExecuteBackAction".
#include <memory>
#include <string>
#include <vector>

#include "core/Enum.h"
#include "core/Slot.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"

NAMED_ENUM(ScreenType, LobbyScene = 0, Profile = 1, GameScene = 2, ClubScene = 3, AdventureMap = 4)
NAMED_ENUM(ProfileTab, Profile = 0, WallPost = 1, Donors = 2, Friends = 3, Followers = 4,
           Following = 5)

struct NavigationScreen {
  ScreenType stype = ScreenType::LobbyScene;
  std::string data;  // a member's id, or a machine's name
  ProfileTab tab = ProfileTab::Profile;

  bool operator==(const NavigationScreen& o) const { return stype == o.stype && data == o.data; }
  std::string ToText() const;
};

struct ProfileScreenSlots {
  static inline constinit Slot<void(const std::string& member, ProfileTab tab)> ShowPlayerProfile;
  static inline constinit Slot<void()> ClosePlayerProfile;
};

class NavigationTracker : public SceneSingleton<NavigationTracker> {
 public:
  static void Describe(ClassTable<NavigationTracker>& t);
  static constexpr Notice<> OnExecuteBackAction{"ExecuteBackAction"};
  static constexpr float LoadLobbyDelay = 0.65f;
  using Screen = std::shared_ptr<NavigationScreen>;

  // The entry, in which to note another tab; the top one when that is the same screen.
  Screen AddScreen(ScreenType screenType, const std::string& data,
                   ProfileTab profileTab = ProfileTab::Profile);
  void ExecuteBackAction();
  void BackToLobby();
  void LoadLobby();
  void ClosePlayerProfile() { ProfileScreenSlots::ClosePlayerProfile(); }
  void ClearProfileScreen();
  static bool IsScene(ScreenType screenType);

  void InitSceneSingleton() override;
  void OnClosePlayerProfile();

 private:
  void OnSceneLoaded();
  void AddMachine();
  Screen Pop();

  std::vector<Screen> screens;  // the one that shows is last
  bool isLoadingScene = false;
};

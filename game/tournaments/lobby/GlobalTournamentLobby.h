#pragma once
// The list of the tournaments that run, and its button in the lobby.
#include <string>
#include <vector>

#include "game/app/time/FrameSkipper.h"

class Label;

class GlobalTournamentLobby : public Component {
 public:
  static void Describe(ClassTable<GlobalTournamentLobby>& t);

  Ref<Object> grid;
  Ref<Label> claimAmount;  // its parent is the badge

  void OnCreated() override;
  void OnEnabled() override { Start(WaitForUpdateAndRefresh()); }

 private:
  Routine WaitForUpdateAndRefresh();
  void Refresh();
  void SetClaimLabel();
  void OpenClaims();
};

// Shows while there are tournaments.
class TournamentLobbyButton : public FrameSkipper {
 public:
  static void Describe(ClassTable<TournamentLobbyButton>& t);
  Ref<Object> button;
  void UpdateLogic() override;
  void Open();
};

// Makes or destroys objects below `grid` until there are so many, and returns them.
std::vector<Object*> FitTournamentPanels(Object* grid, const char* panelTemplate,
                                         std::size_t count);

// The picture of a tournament's own cup, or of the one for all that have none.
std::string TournamentCup(const std::string& name);

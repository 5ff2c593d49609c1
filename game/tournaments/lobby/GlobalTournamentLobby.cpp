#include "game/tournaments/lobby/GlobalTournamentLobby.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/tournaments/lobby/GlobalTournamentResults.h"
#include "game/tournaments/lobby/TournamentGamePanel.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

std::vector<Object*> FitTournamentPanels(Object* grid, const char* panelTemplate,
                                         std::size_t count) {
  std::vector<Object*> panels = grid->Children();
  std::erase_if(panels, [](const Object* panel) { return !panel->IsOn(); });
  while (panels.size() < count) panels.push_back(Template::Make(panelTemplate, grid));
  while (panels.size() > count) {
    panels.front()->SetActive(false);
    panels.front()->Destroy();
    panels.erase(panels.begin());
  }
  return panels;
}

std::string TournamentCup(const std::string& name) {
  const std::string own = "tournaments/" + name;
  return LevelAtlasLoader::HasPicture(own) ? own : "tournaments/cup";
}

REGISTER_COMPONENT(GlobalTournamentLobby, Component)
void GlobalTournamentLobby::Describe(ClassTable<GlobalTournamentLobby>& t) {
  using Self = GlobalTournamentLobby;
  t.Field("grid", &Self::grid).Field("claimAmount", &Self::claimAmount);
  t.Call(kTournamentExpired, &Self::Refresh).Call("OpenClaims", &Self::OpenClaims);
}

void GlobalTournamentLobby::OnCreated() {
  NotificationCenter::AddObserver(this, kTournamentExpired);
}

// The manager starts one tournament a second, so the list may still grow.
Routine GlobalTournamentLobby::WaitForUpdateAndRefresh() {
  while (BYOCTournamentManager::Instance()) {
    Refresh();
    SetClaimLabel();
    co_await Seconds(1);
  }
}

void GlobalTournamentLobby::Refresh() {
  const auto& running = BYOCTournamentManager::Instance()->getTournamentList();
  const auto panels = FitTournamentPanels(grid, "tournaments/GamePanel", running.size());
  for (std::size_t i = 0; i < panels.size(); ++i) {
    running[i]->CatchUp();  // nobody may have played there for a while
    panels[i]->Get<TournamentGamePanel>()->SetUpPanel(*running[i]);
  }
  Owner()->Child("Nothing")->SetActive(running.empty());
}

void GlobalTournamentLobby::SetClaimLabel() {
  const std::size_t count = BYOCTournamentManager::Instance()->getFinishedTourneys().size();
  claimAmount->Owner()->Parent()->SetActive(count > 0);
  claimAmount->SetText(Str(count));
}

void GlobalTournamentLobby::OpenClaims() {
  ConnectionlessPopupManager::EnableWindow<GlobalTournamentResults>(1, false);
}

REGISTER_COMPONENT(TournamentLobbyButton, FrameSkipper)
void TournamentLobbyButton::Describe(ClassTable<TournamentLobbyButton>& t) {
  t.Field("button", &TournamentLobbyButton::button).Call("Open", &TournamentLobbyButton::Open);
}

void TournamentLobbyButton::Open() {
  ConnectionlessPopupManager::EnableWindow<GlobalTournamentLobby>(1, true);
}

void TournamentLobbyButton::UpdateLogic() {
  const auto* manager = BYOCTournamentManager::Instance();
  button->SetActive(manager && !manager->getTournamentList().empty() &&
                    BYOCTournamentManager::IsSwitchedOn());
}

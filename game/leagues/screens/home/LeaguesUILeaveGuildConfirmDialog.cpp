/*
 * Puts a function into the ShowLeaveConfirmation slot that opens this dialog and has it ask its
 * question. The wording depends on the player's role and on whether another club awaits, and the
 * answer goes back to LeaguesManager as a confirmation or a cancellation.
 */
#include "game/leagues/screens/home/LeaguesUILeaveGuildConfirmDialog.h"

#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUILeaveGuildConfirmDialog, Component)

FILL_SLOTS {
  LeaguesScreenSlots::ShowLeaveConfirmation = [](bool joinsAnother, bool /*inviteRequired*/) {
    auto* windows = CanvasWindowManager::Instance();
    // If no dialog comes up, nothing is asked and neither of the manager's two answers is called.
    if (auto* dialog = windows->ShowCanvasMonolith<LeaguesUILeaveGuildConfirmDialog>(0)) {
      dialog->Show(joinsAnother);
    }
  };
}

void LeaguesUILeaveGuildConfirmDialog::Describe(ClassTable<LeaguesUILeaveGuildConfirmDialog>&) {}

// The role matters only for leaving outright: a leader who moves to another club gets the plain
// member's question. The leader is tested first, so that flag wins if both are set.
static std::string LeaveQuestion(bool isJoiningNewGuild) {
  const GuildMember& me = *LeaguesManager::DAO()->MyProfile();
  if (!isJoiningNewGuild && me.GuildMaster) {
    return Localization::Localize("master_leave_club");
  }
  if (!isJoiningNewGuild && me.Officer) {
    return Localization::Localize("officer_leave_club");
  }
  return Localization::Localize("member_leave_club");
}

void LeaguesUILeaveGuildConfirmDialog::Show(bool isJoiningNewGuild) {
  LeaguesManager* leagues = LeaguesManager::Instance();
  auto stay = [leagues] { leagues->OnLeaveGuildCancel(); };
  const WindowFrame::Choice go{isJoiningNewGuild ? Localization::Localize("join_club_upper")
                                                 : Localization::Localize("leave_club_upper"),
                               [leagues] { leagues->OnLeaveGuildConfirm(); }};
  const WindowFrame::Choice cancel{Localization::Localize("cancel_upper"), stay};
  using Choices = std::vector<WindowFrame::Choice>;
  // The order of the buttons depends on the case: joining puts the confirmation first, leaving
  // puts cancel first.
  Get<WindowFrame>()->Show(Localization::Localize("are_you_sure_upper"),
                           LeaveQuestion(isJoiningNewGuild),
                           isJoiningNewGuild ? Choices{go, cancel} : Choices{cancel, go}, stay);
}

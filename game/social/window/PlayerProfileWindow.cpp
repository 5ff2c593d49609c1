#include "game/social/window/PlayerProfileWindow.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(PlayerProfileWindow, Component)

void PlayerProfileWindow::Describe(ClassTable<PlayerProfileWindow>&) {}
bool PlayerProfileWindow::CanShowProfileWindow() { return false; }
void PlayerProfileWindow::Setup(const GuildMemberRef&) {}
void PlayerProfileWindow::SetupWithProfile(const ProfileRef&, bool) {}
void PlayerProfileWindow::RestoreProfileAndTab(const ProfileRef&, int) {}

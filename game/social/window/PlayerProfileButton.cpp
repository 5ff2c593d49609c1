/*
 * Shows the player's face in a button and opens the profile window when it is tapped. The face is
 * drawn at the start and again when data or the player's own profile arrives, while the activity
 * mark is reset whenever the button is enabled or a profile closes.
 */
#include "game/social/window/PlayerProfileButton.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SocialNotices.h"
#include "game/player/Player.h"
#include "game/social/faces/AvatarSlot.h"
#include "game/social/window/PlayerProfileWindow.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(PlayerProfileButton, Component)
void PlayerProfileButton::Describe(ClassTable<PlayerProfileButton>& t) {
  using B = PlayerProfileButton;
  t.Field("profileAvatar", &B::profileAvatar);
  t.Field("notificationObject", &B::notificationObject);
  t.Field("notificationLabel", &B::notificationLabel);
  t.Call(kDataReady, &B::ShowFace).Call(kMyProfileUpdateRecieved, &B::ShowFace);
  t.Call(kClosePlayerProfile, &B::UpdateActivityCounter);
  t.Call("ShowPlayerProfile", &B::ShowPlayerProfile);
}

void PlayerProfileButton::OnCreated() {
  NotificationCenter::AddObserver(this,
                                  {kClosePlayerProfile, kDataReady, kMyProfileUpdateRecieved});
  // The tap and the call by name both end in ShowPlayerProfile, so its conditions hold for either.
  Get<Button>()->onClick.Add(this, [this] { ShowPlayerProfile(); });
}

void PlayerProfileButton::OnEnabled() { UpdateActivityCounter(); }

void PlayerProfileButton::ShowFace() { profileAvatar->SetPlayerAvatarSprite(); }

// What is new is told by the inbox's own button; this one keeps still.
void PlayerProfileButton::UpdateActivityCounter() {
  notificationObject->SetActive(false);
  notificationLabel->SetText("0");
}

// Does nothing, and says nothing to the player, unless all three conditions are met: not a troll,
// the window may be shown and the feature is unlocked.
void PlayerProfileButton::ShowPlayerProfile() {
  if (Player::Instance().isTroll || !PlayerProfileWindow::CanShowProfileWindow() ||
      !FeatureLocker::IsFeatureUnlocked(FeatureNames::PLAYER_PROFILE)) {
    return;
  }
  CanvasWindowManager::Instance()->ShowCanvasMonolith<PlayerProfileWindow>(128);
}

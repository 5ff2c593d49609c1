/*
 * Lets the player change their name, town and face. Both the popup and its face picker write
 * straight into the profile from MyEditableProfile and then call SendMyProfile, leaving it alone
 * when nothing has changed. The notice of an updated profile comes back to the popup, which fills
 * its fields anew through Setup and briefly shows a message.
 */
#include "game/social/window/PlayerProfileEditPopup.h"

#include "core/Log.h"
#include "core/Text.h"
#include "core/Utf8.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SocialNotices.h"
#include "game/leagues/LeaguesManager.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/player/Player.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(PlayerProfileEditPopup, Component)
REGISTER_COMPONENT(ProfileAvatarSelect, Component)

void PlayerProfileEditPopup::Describe(ClassTable<PlayerProfileEditPopup>& t) {
  using P = PlayerProfileEditPopup;
  t.Field("nameInput", &P::nameInput).Field("locationInput", &P::locationInput);
  t.Field("messageGroup", &P::messageGroup).Field("avatarSlot", &P::avatarSlot);
  t.Field("avatarSelect", &P::avatarSelect);
  t.Call("OnPlayerNameInput_Edit", &P::OnPlayerNameInput_Edit);
  t.Call("OnPlayerLocInput_Edit", &P::OnPlayerLocInput_Edit);
  t.Call("OnProfileImageEditClick", &P::OnProfileImageEditClick);
  t.Call(kMyProfileUpdateRecieved, &P::OnMyProfileUpdateRecieved);
  t.Call(FacebookPlugin::OnFacebookPluginUpdate, &P::OnFacebookPluginUpdate);
}

// Null while the profiles aren't there yet, so each user tests it before reading or writing.
static ProfileRef MyEditableProfile() {
  auto* profiles = ProfilesManager::PROFILES();
  return profiles ? profiles->MyProfile() : nullptr;
}

void PlayerProfileEditPopup::OnCreated() {
  NotificationCenter::AddObserver(this, ProfileServerController::PROFILE_UPDATE_NOTIFICATION);
  NotificationCenter::AddObserver(this, FacebookPlugin::OnFacebookPluginUpdate);
}

void PlayerProfileEditPopup::OnEnabled() {
  // A message left half faded when the popup was closed must not show at the next opening.
  messageGroup->SetAlpha(0);
  Setup(LeaguesManager::DAO() ? LeaguesManager::DAO()->MyProfile() : nullptr);
}

// Otherwise the face picker would still be switched on when the popup is opened again.
void PlayerProfileEditPopup::OnDisabled() { avatarSelect->SetActive(false); }

void PlayerProfileEditPopup::Setup(const GuildMemberRef& member) {
  if (const ProfileRef me = MyEditableProfile()) {
    // An update may arrive while the player is typing, and must not overwrite the field they are
    // in.
    if (!nameInput->IsFocused()) nameInput->SetText(me->Name.Raw());
    if (!locationInput->IsFocused()) locationInput->SetText(me->Hometown.Raw());
    return avatarSlot->Setup(me->Look());
  }
  // The league's record is enough to draw the face, but the name and town stay as they were.
  if (member) avatarSlot->Setup({member->avatarId, member->FacebookId, member->UseFacebook});
  Log::Error("Don't know my profile!");
}

void PlayerProfileEditPopup::OnMyProfileUpdateRecieved() {
  Setup(LeaguesManager::DAO() ? LeaguesManager::DAO()->MyProfile() : nullptr);
  TweenMessageGroup();
}

void PlayerProfileEditPopup::TweenMessageGroup() {
  // A fade still running from the last update would pull the new message down early. Each update
  // starts the full time again: 2.5 of delay and 0.25 of fading, 2.75 in all.
  Tween::Kill(messageGroup);
  messageGroup->SetAlpha(1);
  Tween::Alpha(messageGroup.Get(), 0, 0.25f).Delay(2.5f);
}

// The player has just connected: the photograph is the face now.
void PlayerProfileEditPopup::OnFacebookPluginUpdate() {
  if (!FacebookPlugin::userFbid().empty()) avatarSelect->SetActive(false);
}

// --- the texts

// Symbols such as emoji and currency signs are dropped.
std::string PlayerProfileEditPopup::GetValidCharString(const std::string& text) {
  std::string valid;
  // Goes by whole characters and not bytes, so a letter of several bytes is kept or dropped as
  // one.
  for (char32_t letter : Decode(text)) {
    if (IsLetterOrDigit(letter) || IsWhiteSpace(letter) || IsPunctuation(letter)) {
      valid += Encode(letter);
    }
  }
  // Trimmed last, because a dropped symbol can leave a space at the end: "Ann €" becomes "Ann "
  // and then "Ann".
  return std::string(Trim(valid));
}

static void EditMyProfile(PlainText Profile::* field, const std::string& typed) {
  const ProfileRef me = MyEditableProfile();
  const PlainText text(PlayerProfileEditPopup::GetValidCharString(typed));
  // Text with nothing valid in it leaves the old value, so a name can't be emptied here. The test
  // of me comes first, as the last comparison reads through it.
  if (!me || text.empty() || text == (*me).*field) return;
  (*me).*field = text;
  ProfilesManager::PROFILES()->SendMyProfile();
}

void PlayerProfileEditPopup::OnPlayerNameInput_Edit() {
  EditMyProfile(&Profile::Name, nameInput->Text());
}

void PlayerProfileEditPopup::OnPlayerLocInput_Edit() {
  EditMyProfile(&Profile::Hometown, locationInput->Text());
}

void PlayerProfileEditPopup::OnProfileImageEditClick() {
  WindowStack::Open(avatarSelect->Owner(), WindowStack::Through::Nothing);
}

// --- the faces

void ProfileAvatarSelect::Describe(ClassTable<ProfileAvatarSelect>& t) {
  using S = ProfileAvatarSelect;
  t.Field("faces", &S::faces).Field("facebookSelect_object", &S::facebookSelect_object);
  t.Field("chosenMark", &S::chosenMark).Field("applyButton", &S::applyButton);
  t.Call("SetSprite", &S::SetSprite).Call("ApplyAvatarSelection", &S::ApplyAvatarSelection);
  t.Call("SelectFacebookAvatar", &S::SelectFacebookAvatar);
}

void ProfileAvatarSelect::OnCreated() {
  for (int id = 0; id < AvatarSlotCanvas::kAvatars; ++id) {
    Object* face = Template::Make("social/FaceButton", faces);
    // SetSprite finds the tapped face by this name, so both have to build it the same way.
    face->SetName(Str("Face", id));
    face->GetBelow<AvatarSlotCanvas>(Inactive::Include)->Setup({.AvatarId = id});
    face->Get<Button>()->onClick.Add(this, [this, id] { SetSprite(id); });
  }
}

void ProfileAvatarSelect::OnEnabled() {
  facebookSelect_object->SetActive(!Player::Instance().properties.offline_fb_id.empty());
  // 0 is also the id of a real face, so it can't stand for "none chosen". The unusable apply
  // button is what keeps it from being applied before a tap.
  chosenFace = 0;
  chosenMark->SetActive(false);
  applyButton->SetUsable(false);
}

void ProfileAvatarSelect::SetSprite(int face) {
  chosenFace = face;
  applyButton->SetUsable(true);
  chosenMark->SetActive(true);
  if (Object* tapped = faces->Child(Str("Face", face))) {
    // The position is taken in world terms, so the mark need not lie under the same parent as the
    // faces.
    chosenMark->SetWorldPosition(tapped->WorldPosition());
  }
}

void ProfileAvatarSelect::ApplyAvatarSelection() {
  const ProfileRef me = MyEditableProfile();
  // Choosing the old face again still counts as a change while the photograph is in use: with
  // AvatarId 5 and UseFacebook set, a tap on 5 is sent.
  if (me && (me->UseFacebook || me->AvatarId != chosenFace)) {
    me->UseFacebook = false;
    me->AvatarId = chosenFace;
    ProfilesManager::PROFILES()->SendMyProfile();
  }
  Get<WindowFrame>()->Close();
}

void ProfileAvatarSelect::SelectFacebookAvatar() {
  const ProfileRef me = MyEditableProfile();
  // AvatarId is left as it is, so the drawn face chosen before is not lost.
  if (me && !me->UseFacebook) {
    me->UseFacebook = true;
    ProfilesManager::PROFILES()->SendMyProfile();
  }
  Get<WindowFrame>()->Close();
}

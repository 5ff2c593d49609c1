#include "game/social/faces/AvatarSlot.h"

#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/ResourceCleaner.h"
#include "game/player/Player.h"
#include "game/social/graph/PlayerMember.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/ui/avatars/AvatarManager.h"
#include "game/ui/avatars/FacebookAvatarHelper.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(AvatarSlot, Component)
void AvatarSlot::Describe(ClassTable<AvatarSlot>& t) {
  t.Field("icon", &AvatarSlot::icon).Field("setOnVisible", &AvatarSlot::setOnVisible);
}

// The stored index, drawn now for a player who has none yet.
static int OwnAvatarIndex() {
  int& index = Player::Instance().properties.profile_avatar_id;
  const AvatarManager* avatars = AvatarManager::Instance();
  if (index == AvatarManager::kNotChosen && avatars) index = avatars->GetRandomIndexAvatar();
  return index;
}

FILL_SLOTS {
  AvatarSlots::MyProfile = []() -> AvatarLook {
    if (auto* profiles = ProfilesManager::PROFILES()) return profiles->MyProfile()->Look();
    const int index = OwnAvatarIndex();
    return {index, Player::Instance().properties.offline_fb_id,
            index == AvatarManager::kPhotograph};
  };
}

void AvatarSlot::OnCreated() {
  if (!icon) icon = Get<Sprite>();
}

void AvatarSlot::OnStart() {
  if (setOnVisible) panel = Owner()->GetAbove<Panel>();
}

void AvatarSlot::OnDisabled() {
  if (!isFacebook || !icon) return;
  FacebookAvatarHelperWidgets::RevertProfilePicToAvatar(icon, false);
  avatarLoaded = false;
}

void AvatarSlot::SetPlayerAvatarSprite() {
  const AvatarLook me = AvatarSlots::MyProfile();
  const AvatarManager* avatars = AvatarManager::Instance();
  if (!avatars || !ProfilesManager::PROFILES()) return SetAvatarSprite(me.AvatarId, me.FacebookId);
  SetAvatarSprite(me.UseFacebook, avatars->GetSpriteFromIndex(me.AvatarId), me.FacebookId,
                  makePixelPerfect);
}

void AvatarSlot::SetAvatarSprite(int index, const std::string& id) {
  const AvatarManager* avatars = AvatarManager::Instance();
  if (!avatars) return;
  AvatarIndex = index;
  SetAvatarSprite(avatars->GetSpriteFromIndex(index), id, false);
}

void AvatarSlot::SetAvatarSprite(const PlayerMember* member) {
  if (!AvatarManager::Instance()) return;
  if (!member) return Log::Error("AvatarSlot, SetAvatarSprite , PlayerMember is null !");
  SetAvatarSprite(member->Avatar(), member->fbid);
}

void AvatarSlot::SetAvatarSprite(const std::string& mName, const std::string& id,
                                 bool pixelPerfect) {
  if (Show(mName == AvatarManager::kPhotographSprite, mName, id, pixelPerfect)) {
    AvatarIndex = AvatarManager::kPhotograph;
  }
}

void AvatarSlot::SetAvatarSprite(bool useFacebook, const std::string& mName, const std::string& id,
                                 bool pixelPerfect) {
  Show(useFacebook, mName, id, pixelPerfect);
}

// True when a photograph was asked for.
bool AvatarSlot::Show(bool useFacebook, const std::string& mName, const std::string& id,
                      bool pixelPerfect) {
  if (isFacebook) ResourceCleaner::Release();
  const std::string previous = std::exchange(fbId, id);
  makePixelPerfect = pixelPerfect;
  if (setOnVisible && !(panel && icon && panel->IsVisible(icon->Owner()->WorldPosition()))) {
    return false;
  }
  avatarLoaded = true;
  if (!useFacebook) {
    isFacebook = false;
    FacebookAvatarHelperWidgets::RevertProfilePicToAvatar(icon, false);
    SetSprite(mName, pixelPerfect);
    return false;
  }
  if (!previous.empty() && previous != id) {
    FacebookAvatarHelperWidgets::ClearImageRequest(icon, previous);
  }
  if (id.empty()) return false;
  isFacebook = true;
  FacebookAvatarHelperWidgets::ReplaceAvatarWithProfilePic(icon, id);
  return true;
}

void AvatarSlot::SetSprite(const std::string& name, bool pixelPerfect) {
  if (name.empty() || !icon) return Log::Warning("AvatarSlot: the sprite or its name is missing");
  if (!Picture::Find(name)) {
    return Log::Warning(Str("AvatarSlot atlas is null or ", name, " doesn't exist in the Atlas"));
  }
  icon->Owner()->SetName(name.substr(name.rfind('/') + 1));
  icon->SetPicture(name);
  if (pixelPerfect) icon->FitPicture();
}

Routine AvatarSlot::ReplaceFBPic(Ref<Sprite> widget, std::string id) {
  for (int frame = 0; frame < 3; ++frame) co_await NextFrame();
  FacebookAvatarHelperWidgets::ReplaceAvatarWithProfilePic(widget, id);
}

/*
 * Shows an avatar at once and lays the photograph over it when that arrives. Setup hides the old
 * photograph, sets the avatar and asks FacebookAvatarHelper for the new one; the answer comes back
 * to OnResponseSuccess or OnResponseFail. wanted_ records whose photograph the slot waits for, and
 * answers for anybody else are dropped.
 */
#include "game/ui/avatars/AvatarSlotCanvas.h"

#include "core/Text.h"
#include "game/ui/avatars/FacebookAvatarHelper.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(AvatarSlotCanvas, Component)

void AvatarSlotCanvas::Describe(ClassTable<AvatarSlotCanvas>& t) {
  t.Field("avatarImage", &AvatarSlotCanvas::avatarImage);
  t.Field("facebookImage", &AvatarSlotCanvas::facebookImage);
  t.Field("alwaysMe", &AvatarSlotCanvas::alwaysMe);
  t.Field("alwaysFacebook", &AvatarSlotCanvas::alwaysFacebook);
}

std::string AvatarSlotCanvas::GetAvatarSpriteByID(int id) {
  // 24 gives "avatars/24"; 25 and negative ids, such as those for "not chosen", give "avatars/0".
  return Str("avatars/", id >= 0 && id < kAvatars ? id : 0);
}

void AvatarSlotCanvas::OnEnabled() {
  // Asks for the profile each time, so a face changed while the slot was off shows when it comes
  // back.
  if (alwaysMe) Setup(AvatarSlots::MyProfile());
}

void AvatarSlotCanvas::Setup(const AvatarLook& look) {
  // Otherwise the previous player's photograph would cover the new avatar while the next one
  // loads.
  OnResponseFail();
  avatarImage->SetPicture(GetAvatarSpriteByID(look.AvatarId));
  // Set before the request, which may answer inside the call. An empty id also makes the slot
  // ignore answers still on their way.
  wanted_ = look.UseFacebook || alwaysFacebook ? look.FacebookId : "";
  if (wanted_.empty()) return;
  // Checks that the slot still exists and still wants this id. Set to A and then to B, it ignores
  // A's picture when that arrives late.
  auto stillWanting = [self = Ref<AvatarSlotCanvas>(this), id = wanted_] {
    return self && self->wanted_ == id ? self.Get() : nullptr;
  };
  FacebookAvatarHelper::RequestProfilePic(
      wanted_,
      [stillWanting](const std::string& fileName, Picture picture) {
        if (auto* slot = stillWanting()) slot->OnResponseSuccess(fileName, picture);
      },
      [stillWanting] {
        if (auto* slot = stillWanting()) slot->OnResponseFail();
      });
}

void AvatarSlotCanvas::OnResponseSuccess(const std::string& fileName, Picture picture) {
  if (!facebookImage || !picture) return;
  // The bare prefix is the file name of an empty id, so it belongs to nobody.
  if (fileName.empty() || fileName == "fbavatar_") return OnResponseFail();
  facebookImage->Show(picture);
  facebookImage->SetActive(true);
}

void AvatarSlotCanvas::OnResponseFail() {
  if (facebookImage) facebookImage->SetActive(false);
}

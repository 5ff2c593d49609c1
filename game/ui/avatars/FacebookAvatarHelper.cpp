/*
 * Fetches each photograph once and hands it to everyone who asked. The first request for an id
 * starts a download, later ones wait with it, and Answer serves them all; once the picture is
 * here, requests are answered on the spot. The widgets class builds on this: it puts a sibling
 * sprite in the avatar's place, keeps its own list of sprites waiting for each id, and restores
 * the avatar on failure.
 */
#include "game/ui/avatars/FacebookAvatarHelper.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "core/Url.h"
#include "game/app/config/AppConfigs.h"
#include "game/net/ImageRequest.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "runtime/widgets/Sprite.h"

static std::string PhotographFile(const std::string& id) { return "fbavatar_" + id; }

void FacebookAvatarHelper::RequestProfilePic(const std::string& id, Success success,
                                             std::function<void()> failure) {
  Request& request = imageRequestsByFbid[id];
  // Calls back before returning, so callers must have their own state ready before they ask.
  if (request.picture) return success(PhotographFile(id), request.picture);
  request.waiting.emplace_back(std::move(success), std::move(failure));
  // A longer list means that a download is already running. Three slots asking for one id cause
  // one download and three answers.
  if (request.waiting.size() > 1) return;

  std::string from = AppConfigs::Get()
                         .appConfig.Key("socialPictureUrl")
                         .value_or(JsonApiRequester::Instance().ServerURL() + "/content/people/");
  ImageRequest::Start(Str(from, Url::Encode(id), "/picture?width=256&height=256"),
                      PhotographFile(id),
                      [id](const std::string&, Picture picture) { Answer(id, picture); },
                      {.onError = [id] { Answer(id, {}); },
                       .showErrors = false,
                       .save = id == Player::Instance().properties.offline_fb_id});
}

// After a failure the next one to ask tries again.
void FacebookAvatarHelper::Answer(const std::string& id, Picture picture) {
  Request& request = imageRequestsByFbid[id];
  // Stored before the callbacks run, so one that asks for the same id again gets the picture at
  // once.
  request.picture = picture;
  // The list is emptied first: a callback may ask again, which would otherwise change the list
  // during the loop, and after a failure that request starts a new download.
  for (const auto& [success, failure] : std::exchange(request.waiting, {})) {
    picture ? success(PhotographFile(id), picture) : failure();
  }
}

// --- FacebookAvatarHelperWidgets

static constexpr const char* kPhotographName = "fbprofilepic";

// The photograph is found by its name under the avatar's parent, so two avatars under one parent
// would share it.
static Sprite* PhotographBeside(const Sprite* avatar) {
  Object* parent = avatar ? avatar->Owner()->Parent() : nullptr;
  Object* sibling = parent ? parent->Child(kPhotographName) : nullptr;
  return sibling ? sibling->Get<Sprite>() : nullptr;
}

static Sprite* MakePhotographBeside(Sprite* avatar) {
  Object* object = Object::Make(kPhotographName, avatar->Owner()->Parent());
  object->SetLayer(avatar->Owner()->Layer());
  object->SetPosition(avatar->Owner()->Position());
  object->SetScale(avatar->Owner()->Scale());
  auto* photograph = object->Add<Sprite>();
  photograph->size = avatar->Size();
  // One above the avatar, so it is drawn over it.
  photograph->depth = avatar->depth + 1;
  return photograph;
}

void FacebookAvatarHelperWidgets::ReplaceAvatarWithProfilePic(Sprite* avatar,
                                                              const std::string& id) {
  if (!avatar) return;
  RevertProfilePicToAvatar(avatar, false);  // it waits for nobody else any more
  // After the revert, which switches the avatar on.
  avatar->SetEnabled(false);
  Sprite* photograph = PhotographBeside(avatar);
  if (!photograph) photograph = MakePhotographBeside(avatar);
  // A photograph left from an earlier use was only hidden by the revert.
  photograph->SetActive(true);
  // Must be on the list before the request, since a picture that is here already is shown inside
  // that call.
  avatarTexturesByFbid[id].emplace_back(photograph);

  FacebookAvatarHelper::RequestProfilePic(
      id,
      [id](const std::string&, Picture picture) {
        // The first answer for an id serves every sprite on the list and empties it. With two
        // avatars waiting, the second callback finds nothing left to do.
        for (Sprite* waiting : std::exchange(avatarTexturesByFbid[id], {})) {
          // The reference is empty if the sprite was destroyed in the meantime.
          if (waiting) waiting->Show(picture);
        }
      },
      [id, avatar = Ref<Sprite>(avatar)] {
        Sprite* photograph = PhotographBeside(avatar);
        // Reverts only if the photograph still waits for this id; by now the avatar may show
        // somebody else.
        if (photograph &&
            std::ranges::count(avatarTexturesByFbid[id], photograph, &Ref<Sprite>::Get)) {
          RevertProfilePicToAvatar(avatar, true);
        }
      });
}

void FacebookAvatarHelperWidgets::RevertProfilePicToAvatar(Sprite* avatar, bool destroyUITexture) {
  if (!avatar) return;
  avatar->SetEnabled(true);
  Sprite* photograph = PhotographBeside(avatar);
  if (!photograph) return;
  // Searches the lists of all ids, as the caller doesn't say whose photograph it was. A late
  // answer then can't bring it back.
  for (auto& [id, waiting] : avatarTexturesByFbid) std::erase(waiting, photograph);
  // Clears the old face so that it doesn't flash up when a hidden photograph is used again.
  photograph->Show({});
  destroyUITexture ? photograph->Owner()->DestroyNow() : photograph->SetActive(false);
}

void FacebookAvatarHelperWidgets::ClearImageRequest(Sprite* avatar, const std::string& id) {
  // find, unlike [], adds no empty list for an id that nobody asked for. The download goes on, and
  // the avatar stays switched off until it is reverted or replaced.
  auto waiting = avatarTexturesByFbid.find(id);
  if (waiting != avatarTexturesByFbid.end()) std::erase(waiting->second, PhotographBeside(avatar));
}

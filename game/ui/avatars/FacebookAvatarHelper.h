#pragma once
// Players' photographs from the social network, each fetched once a run. The player's own is also
// kept on this device. They come from the listing's "socialPictureUrl", else from the game server.
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "runtime/draw/Picture.h"
#include "runtime/scene/Ref.h"

class Sprite;

class FacebookAvatarHelper {
 public:
  using Success = std::function<void(const std::string& fileName, Picture picture)>;
  // One of the two is called, once; inside the call for a picture that is here already.
  static void RequestProfilePic(const std::string& id, Success success,
                                std::function<void()> failure);

 private:
  struct Request {
    Picture picture;  // none while it is on its way
    std::vector<std::pair<Success, std::function<void()>>> waiting;
  };
  static void Answer(const std::string& id, Picture picture);
  static inline std::map<std::string, Request> imageRequestsByFbid;
};

// Shows the photograph in the place of an avatar's sprite, on a sibling named "fbprofilepic".
class FacebookAvatarHelperWidgets {
 public:
  static void ReplaceAvatarWithProfilePic(Sprite* avatar, const std::string& id);
  static void RevertProfilePicToAvatar(Sprite* avatar, bool destroyUITexture);
  static void ClearImageRequest(Sprite* avatar, const std::string& id);  // before it shows another

 private:
  static inline std::map<std::string, std::vector<Ref<Sprite>>> avatarTexturesByFbid;
};

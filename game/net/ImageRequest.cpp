#include "game/net/ImageRequest.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/net/JsonApiRequester.h"
#include "game/net/NetworkThreadingHandler.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "runtime/draw/Pixels.h"

std::string ImageRequest::PathOf(const std::string& fileName) {
  return Str(Device::DataFolder(), "/scrapbooks/", LocalFile::SafeName(fileName));
}

bool ImageRequest::ImageInLocal(const std::string& fileName) {
  return LocalFile::Exists(PathOf(fileName));
}

Picture ImageRequest::LoadLocally(const std::string& fileName) {
  return Picture::FromFile(PathOf(fileName));
}

void ImageRequest::Start(const std::string& url, const std::string& fileName, Callback onComplete,
                         const Options& options) {
  std::string path = PathOf(fileName);
  if (LocalFile::Exists(path)) {
    Picture kept = LoadLocally(fileName);
    if (kept) {
      if (onComplete) onComplete(fileName, kept);
      return;
    }
    LocalFile::Remove(path);  // damaged: fetch it again
  }
  if (!JsonApiRequester::Instance().Reachable()) {
    if (options.onError) options.onError();
    return;
  }

  auto exchange = HttpExchange::Begin({.url = url, .timeout = 20, .largestAnswer = 16 << 20});
  NetworkThreadingHandler::Watch(
      exchange, options.destroy,
      [path, fileName, onComplete, options, owned = options.owner != nullptr,
       owner = Ref<const Living>(options.owner)](const HttpExchange::Answer& answer) {
        const std::string& type = answer.contentType;
        bool received =
            !answer.failed && (type == "image/jpg" || type == "image/jpeg" || type == "image/png");
        Picture picture;
        if (received && options.cached) picture = Picture::FromPixels(Pixels::Decode(answer.body));
        if (!answer.failed && (!received || (options.cached && !picture))) {
          Log::Warning("The server sent no picture for " + LocalFile::SafeName(fileName));
        }
        if (received && options.save && (picture || !options.cached)) {
          LocalFile::Write(path, answer.body);
        }
        if (owned && !owner) return;
        if (!received && options.showErrors) {
          PopupSlots::NoConnection("ImageRequest", Localization::Localize("no_internet"));
        }
        if (onComplete) onComplete(fileName, picture);
        if (!received && options.onError) options.onError();
      });
}

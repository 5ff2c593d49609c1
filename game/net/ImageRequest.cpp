#include "game/net/ImageRequest.h"

#include <filesystem>

#include "core/Text.h"
#include "game/app/Localization.h"
#include "game/net/JsonApiRequester.h"
#include "game/net/NetworkThreadingHandler.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"

std::string ImageRequest::PathOf(const std::string& fileName) {
  return Str(Device::DataFolder(), "/scrapbooks/", LocalFile::SafeName(fileName));
}

bool ImageRequest::ImageInLocal(const std::string& fileName) {
  return LocalFile::Exists(PathOf(fileName));
}

void ImageRequest::Start(const std::string& url, const std::string& fileName, Callback onComplete,
                         const Options& options) {
  std::string path = PathOf(fileName);
  if (LocalFile::Exists(path)) {
    Picture kept = Picture::FromFile(path);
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

  constexpr int kSeconds = 20;
  constexpr std::size_t kLargest = 16 << 20;
  auto exchange = HttpExchange::Begin({.url = url, .timeout = kSeconds, .largestAnswer = kLargest});
  NetworkThreadingHandler::Watch(
      exchange, options.destroy,
      [path, fileName, onComplete, options, owned = options.owner != nullptr,
       owner = Ref<const Living>(options.owner)](const HttpExchange::Answer& answer) {
        const std::string& type = answer.contentType;
        bool received = !answer.failed &&
                        (type == "image/jpg" || type == "image/jpeg" || type == "image/png");
        Picture picture;
        if (received) {
          // Decoded from its file, which goes again unless it is to stay. A full disk hides
          // nothing.
          std::string file = path;
          if (!LocalFile::Write(file, answer.body)) {
            file = std::filesystem::temp_directory_path() / LocalFile::SafeName(fileName);
            LocalFile::Write(file, answer.body);
          }
          if (options.cached) picture = Picture::FromFile(file);
          if (!options.save || file != path || (options.cached && !picture)) {
            LocalFile::Remove(file);
          }
        }
        if (owned && !owner) return;
        if (!received && options.showErrors) {
          PopupSlots::NoConnection("ImageRequest",
                                   Localization::Localize("no_internet", "No Internet Connection"));
        }
        if (onComplete) onComplete(fileName, picture);
        if (!received && options.onError) options.onError();
      });
}

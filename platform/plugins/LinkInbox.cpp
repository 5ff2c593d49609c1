/*
 * Holds links and notice reactions until the game asks for them. Put writes each link to a file of
 * its own, with an ending that tells web links from the others. Pending hands out the oldest
 * non-web link without removing it, and Consumed deletes it later; TakeDeferred reads and deletes
 * a web link in one go. Notices live only in memory, the tapped ones in a queue and the swiped one
 * as a single value that the next swipe replaces.
 */
#include "platform/plugins/LinkInbox.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <deque>
#include <filesystem>
#include <utility>
#include <vector>

#include "core/Text.h"
#include "core/Url.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"

namespace {

constexpr const char* kOwnLink = ".link";
constexpr const char* kDeferredLink = ".deferred";

// The name of the link handed out last isn't stored, so a link that wasn't consumed counts as new
// again after a restart.
std::string handedOutLink, linkReferral, swipedNotice;
std::deque<std::string> tappedNotices;

std::string LinksFolder() { return Device::DataFolder() + "/links/"; }

// The name of the oldest file of a kind; names begin with their time.
std::optional<std::string> OldestLink(std::string_view kind) {
  std::vector<std::string> names;
  std::error_code error;
  // With the error code a folder that doesn't exist yet simply yields no files instead of
  // throwing.
  for (const auto& file : std::filesystem::directory_iterator(LinksFolder(), error)) {
    if (file.path().extension() == kind) names.push_back(file.path().filename());
  }
  if (names.empty()) return std::nullopt;
  return std::ranges::min(names);
}

std::string ReadLink(const std::string& name) {
  return LocalFile::Read(LinksFolder() + name).value_or("");
}

}  // namespace

bool LinkInbox::Put(const std::string& url) {
  if (url.size() > kLongestLink || !Contains(url, "://")) return false;
  auto now = std::chrono::system_clock::now().time_since_epoch().count();
  const char* kind = Url::IsWeb(url) ? kDeferredLink : kOwnLink;
  // The process number keeps two programs that write at the same moment from sharing a name.
  return LocalFile::Write(Str(LinksFolder(), now, "-", getpid(), kind), url);
}

void LinkInbox::PutTappedNotice(std::string extraData) {
  tappedNotices.push_back(std::move(extraData));
}
void LinkInbox::PutSwipedNotice(std::string extraData) { swipedNotice = std::move(extraData); }

bool LinkInbox::HasNews() {
  std::optional<std::string> own = OldestLink(kOwnLink);
  return own ? own != handedOutLink : !tappedNotices.empty() || OldestLink(kDeferredLink);
}

std::optional<LinkInbox::Link> LinkInbox::Pending() {
  std::optional<std::string> name = OldestLink(kOwnLink);
  if (!name) return std::nullopt;
  handedOutLink = *name;

  Link link{.identifier = *name};
  std::string url = ReadLink(*name);
  std::size_t scheme = url.find("://");
  // A file without a scheme still gives a link with its identifier, so that the caller can report
  // it consumed and clear the way for the next.
  if (scheme == url.npos) return link;
  std::string_view rest = std::string_view(url).substr(scheme + 3);
  link.action = rest.substr(0, rest.find_first_of("/?"));
  if (std::size_t query = rest.find('?'); query != rest.npos) {
    for (std::string_view pair : Split(rest.substr(query + 1), '&')) {
      std::size_t equals = pair.find('=');
      if (equals == pair.npos) continue;
      // When a name comes twice the first value stays. Values are kept escaped; only the referral
      // is decoded.
      link.parameters.emplace(pair.substr(0, equals), pair.substr(equals + 1));
    }
  }
  auto referrer = link.parameters.find("referrer");
  linkReferral = referrer == link.parameters.end() ? "" : Url::Decode(referrer->second);
  return link;
}

void LinkInbox::Consumed(const std::string& identifier) {
  // An identifier may come from a link itself: only the inbox's own names lead to a file.
  if (!identifier.empty() && identifier == handedOutLink) {
    LocalFile::Remove(LinksFolder() + identifier);
  }
}

std::string LinkInbox::Referral() { return linkReferral; }

std::optional<std::string> LinkInbox::TakeDeferred() {
  std::optional<std::string> name = OldestLink(kDeferredLink);
  if (!name) return std::nullopt;
  std::string url = ReadLink(*name);
  if (!LocalFile::Remove(LinksFolder() + *name)) return std::nullopt;  // it would come for ever
  return url;
}

std::string LinkInbox::TakeTappedNotice() {
  if (tappedNotices.empty()) return "";
  std::string extraData = std::move(tappedNotices.front());
  tappedNotices.pop_front();
  return extraData;
}

std::string LinkInbox::TakeSwipedNotice() { return std::exchange(swipedNotice, {}); }

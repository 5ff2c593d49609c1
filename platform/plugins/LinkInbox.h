#pragma once
// What the outside asks of the game: links, and taps on its notices. A link waits as a file in the
// data folder until the game reports it consumed, so it doesn't matter whether the game runs
// already, starts with it, or is closed too early.
//
//   ./play --link 'skarnholt://PAYLOAD?referrer=networkbonusTwinvale'    the game's own scheme
//   ./play --link 'https://any.host/PAYLOAD'                             a web link: "deferred"
#include <cstddef>
#include <map>
#include <optional>
#include <string>

namespace LinkInbox {
inline constexpr std::size_t kLongestLink = 8192;

// --- from outside
bool Put(const std::string& url);  // false for what is no link, and when the disk refuses
void PutTappedNotice(std::string extraData);
void PutSwipedNotice(std::string extraData);

// --- for the game
bool HasNews();  // something waits that hasn't been handed out

struct Link {
  std::string identifier;
  std::string action;  // what stands behind "://", still escaped
  std::map<std::string, std::string> parameters;
};
std::optional<Link> Pending();  // the oldest of the game's own scheme
void Consumed(const std::string& identifier);
std::string Referral();  // the "referrer" of the last link that was handed out

// These are handed out once.
std::optional<std::string> TakeDeferred();
std::string TakeTappedNotice();
std::string TakeSwipedNotice();
}  // namespace LinkInbox

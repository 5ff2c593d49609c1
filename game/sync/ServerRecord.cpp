#include "game/sync/ServerRecord.h"

#include <algorithm>
#include <cctype>

#include "core/Log.h"
#include "core/Text.h"
#include "game/player/Player.h"

namespace {

// Beyond what anybody holds, with room to go on adding.
constexpr Decimal kMostAmount = 1'000'000'000'000'000'000'000'000_d;
constexpr std::size_t kLongestCode = 64, kMostDeliveries = 100;

bool IsWithin(const Json& value, Decimal low, Decimal high) {
  std::optional<Decimal> number = Decimal::Parse(value.AsText());
  return number && *number >= low && *number <= high;
}

bool IsLevel(const Json& value) { return IsWithin(value, 1, Player::kHighestLevel); }
bool IsCount(const Json& value) { return IsWithin(value, 0, 2'000'000'000); }

// The id becomes a part of addresses, and the others are shown.
bool IsCode(const Json& value) {
  std::string code = value.AsText();
  return !code.empty() && code.size() <= kLongestCode &&
         std::ranges::all_of(code, [](unsigned char c) { return std::isalnum(c) || c == '-'; });
}

bool IsShortList(const Json& value) { return value.IsList() && value.Size() <= kMostDeliveries; }

constexpr struct {
  const char* key;
  bool (*isSound)(const Json&);
  bool isProgress = false;
} kRecordChecks[] = {{"id", IsCode},
                     {"support", IsCode},
                     {"link_code", IsCode},
                     {"awards", IsShortList},
                     {"notices", IsShortList},
                     {"level", IsLevel, true},
                     {"credits", ServerRecord::IsAmount, true},
                     {"experience_bind", ServerRecord::IsAmount, true},
                     {"vip_points", IsCount, true},
                     {"total_purchase", IsCount, true}};

}  // namespace

bool ServerRecord::IsAmount(const Json& value) { return IsWithin(value, 0, kMostAmount); }

Json ServerRecord::Checked(Json user) {
  for (const auto& [key, isSound, isProgress] : kRecordChecks) {
    if (user[key].IsNone() || isSound(user[key])) continue;
    Log::Warning(Str("The server's ", key, " can't be right: ", user[key].Write().substr(0, 80)));
    user.Remove(isProgress ? "level" : key);
  }
  const std::string& own = Player::Instance().id;
  if (user.Has("id") && own != " " && user["id"].AsText() != own) {
    Log::Warning("The server's answer is another player's");
    return {};
  }
  return user;
}

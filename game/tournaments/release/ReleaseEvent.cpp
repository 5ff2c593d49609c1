/*
 * Holds the state of one release event, fed from two sides. UpdateData copies what the server
 * sends and leaves the player's winnings alone; UpdateWinnings changes those and derives the
 * fortune rank from them. The figures for the progress bar are computed on request from the
 * winnings and the economy's requirements, so they need no updating of their own.
 */
#include "game/tournaments/release/ReleaseEvent.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/tournaments/release/ReleaseEventEconomy.h"
#include "game/ui/avatars/AvatarManager.h"
#include "runtime/Preferences.h"

ReleaseEventRankedPlayer::ReleaseEventRankedPlayer(const Json& entry, int place)
    : fbid(entry["fbid"].AsText()),
      memberId(entry["m_id"].AsText()),
      name(entry["name"].AsText()),
      avatar(entry["avatar"].AsInt()),
      fortuneLevel(entry["f_level"].AsInt()),
      rank(place) {
  if (avatar == -1) avatar = DefaultAvatarsHandler::GetAvatarIdByPlayerId(memberId);
}

bool ReleaseEventRankedPlayer::IsMe() const {
  // Without the first test, an entry that lacks an id would match a player whose own id is still
  // empty.
  return !memberId.empty() && memberId == Preferences::GetText(kMyMemberKey);
}

void ReleaseEvent::UpdateData(GameEventRef eventData) {
  _baseGameEventV2 = std::move(eventData);
  const GameEventV2& base = *_baseGameEventV2;
  eventID = base.id;
  machineName = base.machineName;
  eventStartTime = base.timeStart;
  eventEndTime = base.timeEnd;
  eventExpireTime = base.timeExpire;

  const Json data = Json::Parse(base.eventDataJson);
  rank_count = data["rank_count"].AsInt(rank_count);
  // An update without a leaderboard keeps the list from before, just as a missing rank_count keeps
  // its value.
  if (!data.Has("leaderBoard")) return;
  Top100Players.clear();
  for (const Json& entry : data["leaderBoard"].Items()) {
    // Places are counted from the entries kept, so a malformed one leaves no gap.
    if (entry.IsMap()) Top100Players.emplace_back(entry, std::ssize(Top100Players) + 1);
  }
}

void ReleaseEvent::UpdateWinnings(const Decimal& additionalWinnings) {
  // Winnings can be taken back, but not below zero. The rank may then fall, while highestLevelPaid
  // stays.
  myTotalWinnings = std::max(myTotalWinnings + additionalWinnings, Decimal());
  myFortuneLevel = ReleaseEventEconomy::GetGemLevelFromWinnings(myTotalWinnings);
}

int ReleaseEvent::nextFortuneLevel() const {
  return std::min(myFortuneLevel + 1, ReleaseEventEconomy::MAX_FORTUNE_LEVEL);
}

Decimal ReleaseEvent::MissingToNextLevel() const {
  return std::max(ReleaseEventEconomy::GetReqForLevel(nextFortuneLevel()) - myTotalWinnings,
                  Decimal());
}

float ReleaseEvent::FractionToNextLevel() const {
  const Decimal gained = myTotalWinnings - ReleaseEventEconomy::GetReqForLevel(myFortuneLevel);
  const Decimal step = gained + MissingToNextLevel();
  // If the current rank begins at 100, the next at 250 and 175 is won, 75 of 150 is gained: 0.5.
  // The tests for the top and for an empty step come first and avoid dividing by zero.
  return IsAtTheTop() || step <= 0 ? 1 : static_cast<float>((gained / step).ToDouble());
}

int ReleaseEvent::myRank() const {
  const auto me = std::ranges::find_if(Top100Players, &ReleaseEventRankedPlayer::IsMe);
  return me == Top100Players.end() ? -1 : me->rank;
}

std::string ReleaseEvent::TimeLeftText() const {
  const TimeSpan left = std::max(eventEndTime - GameClock::UtcNow(), TimeSpan());
  return Format("{0}:{1:00}:{2:00}:{3:00}",
                {left.Days(), left.Hours(), left.Minutes(), left.Seconds()});
}

// What the wrappers of the phone's plug-ins learn from above.
#include "game/phone/PhoneSlots.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/tracking/TrackerManager.h"
#include "game/tracking/TrackingComponent.h"

// The slot holds this function and not its result, so each call reads the player afresh and a
// changed level or token shows in the next one. The hacker tag stays empty unless the player is
// marked as one.
static PlayerFacts FactsOfPlayer() {
  const Player& player = Player::Instance();
  return {.id = player.id,
          .uuid = player.uuid,
          .supportId = player.support,
          .offlineSocialId = player.properties.offline_fb_id,
          .accessToken = player.properties.fb_access_token,
          .level = player.level(),
          .vipLevel = VipSlots::GetVIPLevel(-1, 3, false),
          .isPurchaser = player.total_purchased > 0,
          .hackerTag = player.isHacker ? std::optional(player.hackerType) : std::nullopt,
          .lastDailyCredits = player.last_daily_credits};
}

// Filled from here, the slots let the phone's code reach player and tracking without naming them.
FILL_SLOTS {
  PhoneSlots::Track = [](const std::string& event, const Json& properties) {
    TrackerManager::track(event, properties);
  };
  PhoneSlots::PausingForSupport = [] {
    TrackingComponent::CurrentIntent = AppPauseIntent::HelpShift;
  };
  PhoneSlots::Player = FactsOfPlayer;
  PhoneSlots::StoreAccessToken = [](const std::string& token) {
    // Set before SaveState, so that the save has the new token.
    Player::Instance().properties.fb_access_token = token;
    Player::Instance().SaveState(true);
  };
}

#pragma once
// The queue of links, and what the current one asks for. Its document may hold:
//
//   credits, tickets, powerups           gifts               scene       a machine to show
//   perk, perk_duration (minutes)        a timed perk        monolith    a window to open
//   promo, promo_price, promo_duration   a sale to offer     url         a web page to open
//   notification_type, rpn               "helpshift" opens support, "1001" the player's wall
//   onetimekey, expires (Unix seconds)   used twice or late, it gives nothing
//   ref, promo_code, source, campaign_type   for the analytics
//
// Links aren't signed, so anybody can write one: a single value out of bounds voids all of it.
#include <deque>
#include <string>
#include <vector>

#include "game/app/data/Reward.h"
#include "game/phone/links/DeeplinkAction.h"

struct DeeplinkGift {
  Consumable consumable;
  Decimal amount;
};

struct DeeplinkRequests {
  static constexpr float DefaultPromoPrice = 1.99f;
  static constexpr int DefaultPromoDuration = 60, DefaultPerk = -1, DefaultPerkDuration = 60;

  struct Promotion {
    int promo = 0;  // a type of sale; 0 is none
    float promoPrice = DefaultPromoPrice;
    int promoDuration = DefaultPromoDuration;
  } promotion;
  int perk = DefaultPerk;
  int perkDuration = DefaultPerkDuration;
  std::string referal, notificationType, scene, profileAction, OpenUrl, monolith, promoCode;
  std::vector<DeeplinkGift> currentRewards;
};

class DeeplinkComponentHelper {
 public:
  static constexpr const char* WallpostNotificationType = "1001";
  static constexpr const char* WallPostAction = "wallpost";
  static constexpr int CurrentGiftVersion = 5;
  static constexpr Decimal kMostCredits = 1'000'000'000;
  static constexpr int kMostPowerups = 100, kMostMinutes = 7 * 24 * 60, kHighestPrice = 100;

  void EnqueueAction(DeeplinkAction action, std::string source);  // once, however often it comes
  bool HasQueuedAction() const { return !actionDictionary.empty(); }
  // Makes the oldest one current and reads it. False while another one is current.
  bool DequeueAction();
  bool Consumed() const { return consumed; }
  void Consume();  // ends the current one
  void Cleanup();  // forgets what a consumed one asked for; a sale waits until it is offered
  void TrackDeeplinkParsed();

  bool IsValidJSON() const { return json.IsMap(); }
  std::string GiftVersion() const { return json["v"].AsText(); }

  DeeplinkRequests requests;
  bool mustUpdate = false;  // the player needs a newer game to claim

 private:
  bool DeserializeJson(const DeeplinkAction& action);
  bool HasOneTimeKey() const;  // that was claimed before
  bool HasExpired() const;
  void ClaimOneTimeKey() const;
  void CacheTrackingData(const DeeplinkAction& action);

  std::deque<DeeplinkAction> actionDictionary;  // the first is the current one, if any is
  Json json, cachedTrackingData;
  bool consumed = false;
};

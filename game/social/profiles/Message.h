#pragma once
// One message of the inbox, perhaps with a gift.
#include <optional>
#include <string>

#include "core/DateTime.h"
#include "core/Decimal.h"
#include "core/Enum.h"
#include "core/Json.h"
#include "runtime/widgets/PlainText.h"

NAMED_ENUM(MessageAwardType, NONE, COINS, PERK, VIP_POINTS, SPIN_CHANCES, NO_ADS, VAULT)

struct Message {
  // None for a new-player gift, which isn't the inbox's, and for a damaged message, which is
  // logged.
  static std::optional<Message> Decode(const Json& data);
  static std::optional<Message> FromStored(const Json& stored);
  Json ToStored() const;
  std::string GiftKey() const;  // the same for the same gift, whenever it is read
  bool HoldsGift() const { return IsGift && (!Claimed || PendingToCollect); }

  int SenderId = -1;
  PlainText MessageText;
  std::string _timestamp, GiftType, _giftAmount;
  bool Claimed = true, Expired = false;

  bool IsGift = false;
  MessageAwardType AwardType = MessageAwardType::NONE;
  int PerkType = -1;   // a SaleType
  DateTime Timestamp;  // UTC
  Decimal GiftAmount;  // of a perk: minutes
  bool InstantCollect = false;
  bool PendingToCollect = false;  // its card shows the button
};

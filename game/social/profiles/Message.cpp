#include "game/social/profiles/Message.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"

namespace {

struct InboxGiftKind {
  std::string_view name;
  MessageAwardType type;
  bool isInstant;
};
constexpr InboxGiftKind kInboxGiftKinds[] = {{"credits", MessageAwardType::COINS, false},
                                             {"perk", MessageAwardType::PERK, false},
                                             {"vip_points", MessageAwardType::VIP_POINTS, true},
                                             {"chances", MessageAwardType::SPIN_CHANCES, true},
                                             {"no_ads", MessageAwardType::NO_ADS, true},
                                             {"vault", MessageAwardType::VAULT, true}};

// False when its amount can't be read.
bool ReadInboxGift(Message& message) {
  auto kind = std::ranges::find(kInboxGiftKinds, message.GiftType, &InboxGiftKind::name);
  if (kind == std::end(kInboxGiftKinds)) {
    message.MessageText = PlainText("Failed to parse: " + message.GiftType);
    return true;
  }
  message.IsGift = true;
  message.AwardType = kind->type;
  message.InstantCollect = kind->isInstant;
  std::string amount = message._giftAmount;
  if (kind->type == MessageAwardType::PERK) {
    const Json perk = Json::Parse(amount);
    message.PerkType = perk["perk"].AsInt(-1);
    if (message.PerkType < 0) return false;
    amount = perk["value"].AsText();
  }
  message.GiftAmount = Decimal::ParseOr(amount, -1);
  return message.GiftAmount >= 0;
}

}  // namespace

std::optional<Message> Message::Decode(const Json& data) {
  Message message;
  message.SenderId = data["sndr"].AsInt(-1);
  message.MessageText = PlainText(data["msg"].AsText());
  message._timestamp = data["time"].AsText();
  message.GiftType = data["gift"].AsText();
  message._giftAmount = data["value"].AsText();
  message.Claimed = data["claimed"].AsBool(true);
  message.Expired = data["expired"].AsBool();
  if (Contains(message.GiftType, "newbie")) return {};

  const std::optional<DateTime> time = DateTime::Parse(Trim(message._timestamp));
  if (!time || !(message.GiftType.empty() || ReadInboxGift(message))) {
    Log::Warning(Str("PROFILE: skipping a damaged message of member ", message.SenderId));
    return {};
  }
  message.Timestamp = *time;
  return message;
}

// What follows from the server's fields is worked out anew.
std::optional<Message> Message::FromStored(const Json& stored) {
  auto message = Decode(Json::MakeMap({{"sndr", stored["SenderId"]},
                                       {"msg", stored["MessageText"]},
                                       {"time", stored["_timestamp"]},
                                       {"gift", stored["GiftType"]},
                                       {"value", stored["_giftAmount"]},
                                       {"claimed", stored["Claimed"]},
                                       {"expired", stored["Expired"]}}));
  if (message) message->PendingToCollect = stored["PendingToCollect"].AsBool();
  return message;
}

Json Message::ToStored() const {
  return Json::MakeMap({{"SenderId", SenderId},
                        {"MessageText", MessageText},
                        {"_timestamp", _timestamp},
                        {"GiftType", GiftType},
                        {"_giftAmount", _giftAmount},
                        {"Claimed", Claimed},
                        {"Expired", Expired},
                        {"IsGift", IsGift},
                        {"AwardType", static_cast<int>(AwardType)},
                        {"PerkType", PerkType},
                        {"Timestamp", Timestamp.ToText()},
                        {"GiftAmount", GiftAmount},
                        {"InstantCollect", InstantCollect},
                        {"PendingToCollect", PendingToCollect}});
}

std::string Message::GiftKey() const {
  return Str(_timestamp, "|", SenderId, "|", GiftType, "|", PerkType, "|", GiftAmount);
}

#pragma once
// What is known of donations, by the other player's member id. Amounts are counted in the cheapest
// credit pack, which differs between players; only what is shown, taken or paid is in credits.
#include <map>
#include <optional>

#include "core/Decimal.h"
#include "core/Json.h"

struct DonationModel {
  static std::optional<DonationModel> Decode(const Json& data);  // none for what is no record
  Json Encode() const;

  int id = 0;
  Decimal total;     // what the player gave them this month
  Decimal donation;  // what of theirs waits to be collected
};

class Donations : public std::map<int, DonationModel> {
 public:
  void Update(const Json& list, bool additive = false);  // else in place of what was known
  void AddDonation(const DonationModel& record, bool additive);
  void RemoveDonation(int id) { erase(id); }
  std::string Save() const;
};

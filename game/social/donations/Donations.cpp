/*
 * Turns donation records to and from JSON and merges them by member id, so there is one record for
 * each player.
 */
#include "game/social/donations/Donations.h"

std::optional<DonationModel> DonationModel::Decode(const Json& data) {
  // An id may come as number or text; an entry with neither is skipped by Update.
  if (!data["m_id"].IsNumber() && !data["m_id"].IsText()) return std::nullopt;
  return DonationModel{.id = data["m_id"].AsInt(),
                       .total = data["total"].AsDecimal(),
                       .donation = data["donation"].AsDecimal()};
}

// As texts, which keep every digit.
Json DonationModel::Encode() const {
  return Json::MakeMap({{"m_id", id}, {"total", total.ToText()}, {"donation", donation.ToText()}});
}

void Donations::Update(const Json& list, bool additive) {
  if (!additive) clear();
  for (const Json& data : list.Items()) {
    if (auto record = DonationModel::Decode(data)) AddDonation(*record, additive);
  }
}

void Donations::AddDonation(const DonationModel& record, bool additive) {
  // A known id is left untouched by try_emplace. With 2 packs waiting and 3 arriving, additive
  // gives 5, otherwise 3.
  auto [known, isNew] = try_emplace(record.id, record);
  if (isNew) return;
  const DonationModel before = known->second;
  known->second = record;
  if (!additive) return;
  known->second.total += before.total;
  known->second.donation += before.donation;
}

std::string Donations::Save() const {
  Json list = Json::MakeList();
  for (const auto& [id, record] : *this) list.Add(record.Encode());
  return list.Write();
}

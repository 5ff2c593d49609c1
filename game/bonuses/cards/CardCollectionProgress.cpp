/*
 * Keeps the counts as a map from group to card to number, and moves it to and from the preferences
 * as JSON. The marks for paid rewards live in the same map: a group's mark is an entry beside its
 * cards, the album's is a group with nothing in it. Changes stay in memory until Save is called,
 * and Load replaces whatever is there.
 */
#include "game/bonuses/cards/CardCollectionProgress.h"

#include <algorithm>

#include "core/Json.h"
#include "runtime/Preferences.h"

static constexpr const char* kProgressKey = "CardCollectionProgress";
static constexpr const char* kGroupPaid = "co";
static constexpr const char* kAlbumPaid = "AllCollectionReward";
static constexpr int kMostCopies = 1'000'000'000;  // leaves room to add

void CardCollectionProgress::Load() {
  data.clear();
  const Json stored = Json::Parse(Preferences::GetText(kProgressKey));
  for (const auto& [group, counts] : stored.Entries()) {
    // The album's mark holds no counts, so the loop below would never create it.
    if (group == kAlbumPaid) CollectAllCollectionsReward();
    for (const auto& [key, count] : counts.Entries()) {
      // A group is created by its first valid count, so one with nothing but damaged entries
      // leaves no trace.
      if (count.GetKind() != Json::Kind::Int || count.AsInt() < 1) continue;
      data[group][key] = std::min(count.AsInt(), kMostCopies);
    }
  }
}

void CardCollectionProgress::Save() const {
  Json stored = Json::MakeMap();
  for (const auto& [group, counts] : data) {
    Json entries = Json::MakeMap();
    for (const auto& [key, count] : counts) entries.Set(key, count);
    stored.Set(group, entries);
  }
  Preferences::Set(kProgressKey, stored.Write());
  Preferences::Save();
}

int CardCollectionProgress::GetCardAmount(const std::string& group, const std::string& card) const {
  auto counts = data.find(group);
  return counts != data.end() && counts->second.contains(card) ? counts->second.at(card) : 0;
}

int CardCollectionProgress::GetCardAmountInCollectionSet(const std::string& group) const {
  auto counts = data.find(group);
  if (counts == data.end()) return 0;
  // The mark of a paid group is not a card: {"3":2,"co":1} has two entries and gives 1.
  return static_cast<int>(counts->second.size() - counts->second.count(kGroupPaid));
}

void CardCollectionProgress::CollectedCard(const std::string& group, const std::string& card,
                                           int amount) {
  // A missing card starts from 0. The amount must be at least 1, or an entry below 1 would stay in
  // the map.
  data[group][card] += amount;
}

void CardCollectionProgress::RemoveCard(const std::string& group, const std::string& card,
                                        int amount) {
  // Without this, the subscripts below would create the group and the card just to remove them.
  if (GetCardAmount(group, card) == 0) return;
  // Taking 1 from 2 leaves 1; taking 1 or more from 1 erases the card, and a group left empty goes
  // with it.
  if ((data[group][card] -= amount) < 1) data[group].erase(card);
  if (data[group].empty()) data.erase(group);
}

bool CardCollectionProgress::IsCollectionCollected(const std::string& group) const {
  return GetCardAmount(group, kGroupPaid) > 0;
}

void CardCollectionProgress::CollectCollectionReward(const std::string& group) {
  data[group][kGroupPaid] = 1;
}

void CardCollectionProgress::CancelCollectionReward(const std::string& group) {
  // No mark is loaded with more than this number, so taking it away leaves nothing, whatever was
  // stored.
  RemoveCard(group, kGroupPaid, kMostCopies);
}

bool CardCollectionProgress::IsAllCollectionsRewardCollected() const {
  return data.contains(kAlbumPaid);
}

void CardCollectionProgress::CollectAllCollectionsReward() { data.try_emplace(kAlbumPaid); }

void CardCollectionProgress::RemoveAllCollectionsReward() { data.erase(kAlbumPaid); }

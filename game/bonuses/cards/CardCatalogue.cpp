/*
 * Reads the card catalogue from its JSON file on the first call of Get and answers lookups from
 * that one copy afterwards. Groups and cards carry no ids in the file: each gets its place there
 * as its id, and since picture names and stored progress are built on these ids, reordering the
 * file changes what they mean.
 */
#include "game/bonuses/cards/CardCatalogue.h"

#include <algorithm>

#include "core/Json.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "runtime/Resources.h"

std::string CollectionCard::GetTitle() const { return Localization::Localize(locKey, Title); }
std::string CardCollection::GetTitle() const { return Localization::Localize(locKey, Title); }

static CardCollection ReadCardGroup(const Json& entry, int index) {
  CardCollection group{.Title = entry["title"].AsText(),
                       .locKey = entry["key"].AsText(),
                       .collectionID = Str(index),
                       .index = index,
                       .multiplier = entry["multiplier"].AsInt(),
                       .Cards = {}};
  for (const Json& card : entry["cards"].Items()) {
    // The size is read before the card is added, so the first card becomes "0" and the next "1".
    group.Cards.push_back({.Title = card["title"].AsText(),
                           .locKey = card["key"].AsText(),
                           .CardID = Str(group.Cards.size()),
                           .collectionID = group.collectionID,
                           .Rarity = CardRarity(card["rarity"].AsInt())});
  }
  return group;
}

static CardCatalogue ReadCardCatalogue() {
  const Json& file = Resources::ReadJson("cards/catalogue.json");
  CardCatalogue all;
  all.allCollectionsMultiplier = file["allCollectionsMultiplier"].AsInt();
  for (const Json& entry : file["groups"].Items()) {
    all.collections.push_back(ReadCardGroup(entry, static_cast<int>(all.collections.size())));
  }
  // This must wait until all groups are in: a vector that still grows moves its elements, and
  // pointers taken earlier would dangle. Returning the catalogue keeps the vectors' storage, so
  // the pointers stay good.
  for (const CardCollection& group : all.collections) {
    for (const CollectionCard& card : group.Cards) all.rarityCards[card.Rarity].push_back(&card);
  }
  for (const auto& [key, pack] : file["purchasePacks"].Entries()) {
    all.purchasePacks.push_back({key, pack["cards"].AsInt(), CardRarity(pack["rarity"].AsInt())});
  }
  // A size listed twice keeps its last weight, as the assignment overwrites the earlier one.
  for (const Json& size : file["spinPacks"]["sizes"].Items()) {
    all.packSizeWeights[size["cards"].AsInt()] = size["weight"].AsInt();
  }
  for (const Json& rarity : file["spinPacks"]["rarities"].Items()) {
    all.rarityWeights[rarity["rarity"].AsInt()] = rarity["weight"].AsInt();
  }
  return all;
}

const CardCatalogue& CardCatalogue::Get() {
  // A local static is built once and lives until the program ends, so callers may keep pointers
  // into it.
  static const CardCatalogue catalogue = ReadCardCatalogue();
  return catalogue;
}

const CardCollection* CardCatalogue::GetCollectionByID(std::string_view id) const {
  auto found = std::ranges::find(collections, id, &CardCollection::collectionID);
  return found == collections.end() ? nullptr : &*found;
}

const PurchasePack* CardCatalogue::GetPurchasePack(std::string_view internalId) const {
  for (const PurchasePack& pack : purchasePacks) {
    // An empty id is part of any key and would otherwise bring the first pack.
    if (!internalId.empty() && Contains(pack.key, internalId)) return &pack;
  }
  return nullptr;
}

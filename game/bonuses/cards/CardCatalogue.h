#pragma once
// What there is to collect, as assets/cards/catalogue.json lists it: groups of cards, and the packs
// in which they come. It is read once; everybody points into it.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/Enum.h"

// Its value is the number of marks that a card shows.
NAMED_ENUM(CardRarity, COMMON = 1, UN_COMMON = 2, RARE = 3, SUPER_RARE = 4, EPIC = 5)

struct CollectionCard {
  std::string Title, locKey;
  std::string CardID, collectionID;  // places as texts, from "0"
  CardRarity Rarity{};

  std::string GetTitle() const;
  std::string CardSprite() const { return "cards/" + collectionID + "_" + CardID; }
};

struct CardCollection {
  std::string Title, locKey;
  std::string collectionID;
  int index = 0;
  int multiplier = 0;  // of its reward, unless the knobs say otherwise
  std::vector<CollectionCard> Cards;

  std::string GetTitle() const;
  std::string bg() const { return "cards/" + collectionID + "_bg"; }
};

using CardPack = std::vector<const CollectionCard*>;  // never one card twice

// What a package of the store brings.
struct PurchasePack {
  std::string key;
  int amount = 0;
  CardRarity rarity{};
};

struct CardCatalogue {
  static const CardCatalogue& Get();

  const CardCollection* GetCollectionByID(std::string_view id) const;
  // The first whose key contains the id; none for a package without cards.
  const PurchasePack* GetPurchasePack(std::string_view internalId) const;

  std::vector<CardCollection> collections;
  std::map<CardRarity, CardPack> rarityCards;
  std::vector<PurchasePack> purchasePacks;
  std::map<int, int> packSizeWeights, rarityWeights;  // of the packs that spins earn
  int allCollectionsMultiplier = 0;
};

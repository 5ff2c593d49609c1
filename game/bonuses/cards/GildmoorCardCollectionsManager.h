#pragma once
// The player's album. Cards come in packs, now and then after a spin and with the store's packages.
// A full group is traded for credits, as often as it fills; when each has been, the whole album
// pays once. A pack is collected before it is shown, so that no window holds anything of value:
//
//   CardPack pack = Cards().GetCardPack();
//   Cards().CollectCards(pack);
//   popup->SetUpCards(pack);
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/bonuses/cards/CardCatalogue.h"
#include "game/bonuses/cards/CardCollectionProgress.h"
#include "game/engine/machine/RandomSet.h"

class GildmoorCardCollectionsManager : public SceneSingleton<GildmoorCardCollectionsManager> {
 public:
  static void Describe(ClassTable<GildmoorCardCollectionsManager>& t);
  static constexpr int kWindowPriority = 128;

  CardCollectionProgress progress;

  // --- what the player holds
  int GetCardAmount(const CollectionCard& card) const;
  bool IsCollectCard() const;  // any at all

  // --- packs
  bool CanGetSpinEndCardPack() const;
  CardPack GetCardPack();
  static CardPack GetStoreCardPack(const std::string& internalId);  // empty for most packages
  void CollectCards(const CardPack& pack);

  // --- rewards, in average bets of the player
  Decimal GetCollectionsReward(const CardCollection& group) const;
  Decimal TotalCollectionsReward() const;
  bool CanCollectionCollectable(const CardCollection& group) const;  // all its cards are held
  const CardCollection* GetCollectableCollection() const;            // the first such, or none
  bool CanCollectAllCollectionsReward() const;
  // Cards, mark and credits change in one step. They answer what was paid: 0 when nothing was due.
  Decimal CollectCollectionReward(const CardCollection& group);
  Decimal CollectAllCollectionsReward();
  // True when the window comes.
  bool ShowCollectionRewardPopupIfAny() const;
  bool ShowAllCollectionsRewardPopupIfAvailable() const;

  // --- for the staff
  bool EnableHack = false;
  int HackChance = 100;  // of a pack after a spin, in per cent
  int hackCompleteCollectionIndex = -1, hackCancelCollectionIndex = -1;
  void HackCompleteCollection(const CardCollection& group);
  void CancelCollectionReward(const CardCollection& group);  // and takes a full set away

  void InitSceneSingleton() override;
  void OnDataReady();

 private:
  void RemoveCollectionCardSet(const CardCollection& group);

  int totalCardCollectionsRewardMultiplier = 0;
  std::vector<int> CollectionsRewardMultipliers;
  RandomSet cardQuantityPackWeightsRandomSet{true}, cardRarityWeightsRandomSet{true};
};

GildmoorCardCollectionsManager& Cards();  // makes the persistent root when needed

/*
 * Draws packs of cards, stores what was drawn and trades full groups for credits. A pack is a list
 * of pointers into the catalogue and counts for the player only once CollectCards has put it into
 * progress. Collecting a group takes one set and marks the group; the marks together open the
 * album's own reward. The getters pass a sum that is due to Show() and the payment gets it from
 * Take(), so both sides must build the prize with the same name.
 */
#include "game/bonuses/cards/GildmoorCardCollectionsManager.h"

#include <algorithm>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/bonuses/cards/CardRewardPopups.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/UnpaidPrize.h"
#include "game/storage/KnobsModel.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/Monolith.h"
#include "game/ui/windows/WindowSlots.h"
#include "runtime/scene/Describe.h"

using CardsManager = GildmoorCardCollectionsManager;

REGISTER_COMPONENT(GildmoorCardCollectionsManager, Component)
void CardsManager::Describe(ClassTable<CardsManager>& t) {
  t.Call(kDataReady, &CardsManager::OnDataReady);
}

FILL_SLOTS {
  WindowSlots::ShowCollectionRewardPopupIfAny =
      CardsManager::IfThere<&CardsManager::ShowCollectionRewardPopupIfAny>();
  WindowSlots::ShowAllCollectionsRewardPopupIfAvailable =
      CardsManager::IfThere<&CardsManager::ShowAllCollectionsRewardPopupIfAvailable>();
}

CardsManager& Cards() {
  if (!CardsManager::Instance()) Monolith::Instance();
  return *CardsManager::Instance();
}

// The multipliers keep the catalogue's order, since GetCollectionsReward looks them up by
// group.index. OnDataReady falls back on these values, so they are filled before the observer is
// added.
void CardsManager::InitSceneSingleton() {
  const CardCatalogue& catalogue = CardCatalogue::Get();
  progress.Load();
  totalCardCollectionsRewardMultiplier = catalogue.allCollectionsMultiplier;
  for (const CardCollection& group : catalogue.collections) {
    CollectionsRewardMultipliers.push_back(group.multiplier);
  }
  for (auto [size, weight] : catalogue.packSizeWeights) {
    cardQuantityPackWeightsRandomSet.add(size, weight);
  }
  for (auto [rarity, weight] : catalogue.rarityWeights) {
    cardRarityWeightsRandomSet.add(rarity, weight);
  }
  NotificationCenter::AddObserver(this, kDataReady);
}

// What the knobs don't name stays as it is.
void CardsManager::OnDataReady() {
  const JsonDictionary knobs = KnobsModel::GetCardCollectiponsKnobs();
  totalCardCollectionsRewardMultiplier =
      knobs.getInt("ac_cr", totalCardCollectionsRewardMultiplier);
  std::size_t i = 0;
  for (int& multiplier : CollectionsRewardMultipliers) {
    // The n-th entry of cr_m goes to the n-th group. The loop follows the vector, so entries
    // beyond its length are not read.
    multiplier = knobs.getList("cr_m")[i++].AsInt(multiplier);
  }
}

int CardsManager::GetCardAmount(const CollectionCard& card) const {
  return progress.GetCardAmount(card.collectionID, card.CardID);
}

bool CardsManager::IsCollectCard() const {
  return std::ranges::any_of(CardCatalogue::Get().collections, [this](const CardCollection& group) {
    return progress.GetCardAmountInCollectionSet(group.collectionID) > 0;
  });
}

// --- packs. They leave the dice of the reels alone.

static void AddRandomRarityCardToList(CardPack& pack, CardRarity rarity) {
  // A copy, thinned by what the pack already holds, so that no card comes twice in a pack. Of five
  // cards with two already drawn, three remain and the die picks 0 to 2. The rarity must still
  // have a card free.
  CardPack free = CardCatalogue::Get().rarityCards.at(rarity);
  std::erase_if(free, [&](const CollectionCard* card) { return std::ranges::count(pack, card); });
  pack.push_back(free.at(Random::Looks().Next(static_cast<int>(free.size()))));
}

bool CardsManager::CanGetSpinEndCardPack() const {
  // The die gives 0 to 99, so a chance of 100 gives a pack every time and a chance of 1 only on a
  // 0.
  return Random::Looks().Next(100) < (EnableHack ? HackChance : 1);
}

CardPack CardsManager::GetCardPack() {
  CardPack pack;
  for (int left = cardQuantityPackWeightsRandomSet.rollEngineRandom(); left > 0; --left) {
    AddRandomRarityCardToList(pack, CardRarity(cardRarityWeightsRandomSet.rollEngineRandom()));
  }
  return pack;
}

CardPack CardsManager::GetStoreCardPack(const std::string& internalId) {
  CardPack pack;
  const PurchasePack* bought = CardCatalogue::Get().GetPurchasePack(internalId);
  // Without a purchase pack for the ID the result stays empty. Cards don't repeat, so the rarity
  // needs at least as many different cards as the amount.
  while (bought && std::ssize(pack) < bought->amount) {
    AddRandomRarityCardToList(pack, bought->rarity);
  }
  return pack;
}

void CardsManager::CollectCards(const CardPack& pack) {
  for (const CollectionCard* card : pack) {
    progress.CollectedCard(card->collectionID, card->CardID, 1);
  }
  progress.Save();
}

// --- rewards

static Decimal AverageBets(int count) {
  const Decimal average = Economy::GetLifetimeAverageBet();
  // A player without an average yet is reckoned at the first bet. Rounding comes last: 150.4 times
  // 20 gives 3008, where rounding the average first would give 3000.
  return ((average.IsZero() ? Economy::getBet(0) : average) * count).Round();
}

static const ShownPrize kAlbumPrize{"Card Album"};
static ShownPrize GroupPrize(const CardCollection& group) {
  return {Str("Card Collection ", group.collectionID)};
}

static Decimal PayForCards(const ShownPrize& prize, Json number) {
  const Decimal reward = prize.Take();
  Player::Instance().AddCredits(reward, "Gildmoor Card Collection",
                                Json::MakeMap({{"Gildmoor Card Collection Number ", number}}));
  return reward;
}

Decimal CardsManager::GetCollectionsReward(const CardCollection& group) const {
  const Decimal reward = AverageBets(CollectionsRewardMultipliers[group.index]);
  // Only a sum that is due goes to Show(); for a group still short of cards the figure is a mere
  // preview.
  return CanCollectionCollectable(group) ? GroupPrize(group).Show(reward) : reward;
}

Decimal CardsManager::TotalCollectionsReward() const {
  const Decimal reward = AverageBets(totalCardCollectionsRewardMultiplier);
  return CanCollectAllCollectionsReward() ? kAlbumPrize.Show(reward) : reward;
}

bool CardsManager::CanCollectionCollectable(const CardCollection& group) const {
  return std::ranges::all_of(group.Cards, [this](auto& card) { return GetCardAmount(card) > 0; });
}

const CardCollection* CardsManager::GetCollectableCollection() const {
  for (const CardCollection& group : CardCatalogue::Get().collections) {
    if (CanCollectionCollectable(group)) return &group;
  }
  return nullptr;
}

bool CardsManager::CanCollectAllCollectionsReward() const {
  return !progress.IsAllCollectionsRewardCollected() &&
         std::ranges::all_of(CardCatalogue::Get().collections, [this](auto& group) {
           return progress.IsCollectionCollected(group.collectionID);
         });
}

// One of each card goes and the spares stay: counts of 3, 1 and 2 become 2, 0 and 1. Saving is
// left to the callers.
void CardsManager::RemoveCollectionCardSet(const CardCollection& group) {
  for (const CollectionCard& card : group.Cards) {
    progress.RemoveCard(card.collectionID, card.CardID, 1);
  }
}

Decimal CardsManager::CollectCollectionReward(const CardCollection& group) {
  if (!CanCollectionCollectable(group)) return 0;
  // Cards and mark are saved before the credits are added, so a stop in between doesn't leave the
  // same set to be traded again. A repeated call finds the group short and answers 0, unless
  // spares make up another full set.
  RemoveCollectionCardSet(group);
  progress.CollectCollectionReward(group.collectionID);
  progress.Save();
  return PayForCards(GroupPrize(group), group.index + 1);
}

Decimal CardsManager::CollectAllCollectionsReward() {
  if (!CanCollectAllCollectionsReward()) return 0;
  // The mark makes the check above fail from now on, so a second call pays nothing.
  progress.CollectAllCollectionsReward();
  progress.Save();
  return PayForCards(kAlbumPrize, "All Collections Completed");
}

bool CardsManager::ShowCollectionRewardPopupIfAny() const {
  return GetCollectableCollection() &&
         CanvasWindowManager::Instance()->ShowCanvasMonolithNext<GildmoorCardCollectionRewardPopup>(
             kWindowPriority);
}

bool CardsManager::ShowAllCollectionsRewardPopupIfAvailable() const {
  return CanCollectAllCollectionsReward() &&
         CanvasWindowManager::Instance()
             ->ShowCanvasMonolithNext<GildmoorCardCollectionAllRewardPopup>(kWindowPriority);
}

// --- for the staff

void CardsManager::HackCompleteCollection(const CardCollection& group) {
  CardPack missing;
  for (const CollectionCard& card : group.Cards) {
    if (GetCardAmount(card) == 0) missing.push_back(&card);
  }
  // Not saved on its own: CollectCards saves it together with the missing cards. Nothing is paid
  // here; the group is merely full and waits to be collected.
  progress.RemoveAllCollectionsReward();
  CollectCards(missing);
}

void CardsManager::CancelCollectionReward(const CardCollection& group) {
  progress.CancelCollectionReward(group.collectionID);
  // A group held once is no longer full after this. With two of each card it still is, and can be
  // collected again.
  if (CanCollectionCollectable(group)) RemoveCollectionCardSet(group);
  progress.Save();
}

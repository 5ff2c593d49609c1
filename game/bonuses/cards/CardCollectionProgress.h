#pragma once
// Which cards the player holds, and which rewards were paid. It is stored as it stands here:
//
//   {"0":{"3":2,"7":1},"4":{"co":1},"AllCollectionReward":{}}
//
// is two of card 3 and one of card 7 in group 0; group 4 has paid, and so has the whole album.
#include <map>
#include <string>

class CardCollectionProgress {
 public:
  void Load();  // what is damaged is left out
  void Save() const;

  int GetCardAmount(const std::string& group, const std::string& card) const;
  int GetCardAmountInCollectionSet(const std::string& group) const;  // different cards
  void CollectedCard(const std::string& group, const std::string& card, int amount);
  void RemoveCard(const std::string& group, const std::string& card, int amount);

  bool IsCollectionCollected(const std::string& group) const;  // at least once
  void CollectCollectionReward(const std::string& group);
  void CancelCollectionReward(const std::string& group);

  bool IsAllCollectionsRewardCollected() const;
  void CollectAllCollectionsReward();
  void RemoveAllCollectionsReward();

 private:
  std::map<std::string, std::map<std::string, int>> data;  // no count is below 1
};

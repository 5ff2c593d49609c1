#pragma once
// The album: a page of all groups, one for each group's cards, and one that tells the rules.
#include "game/bonuses/cards/CardViews.h"

class GildmoorCardCollectionsPopup : public CardWindow {
 public:
  static void Describe(ClassTable<GildmoorCardCollectionsPopup>& t);

  Ref<Object> collectionPopup, CollectionItemsPopup, infoPopup;  // the pages
  Ref<Object> leftArrowBtn, rightArrowBtn, albumPaid;
  Ref<Object> collectionPopupScrollRoot, collectionCardPopupScrollRoot;
  Ref<Label> collectionPopupRewardAmountTxt, collectionCardsPopupRewardAmountTxt;
  Ref<GildmoorCardCollectionsItem> pickedGroup;  // beside its cards

  void Turn(int pages) { Open(currentCollectionIndex + pages); }
  void ShowInfo() { ShowPage(infoPopup); }
  void Back();  // to the groups, and from there out

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowPage(const Object* shown);
  void UpdateItems();
  void Open(int index);
  void UpdateCards(const CardCollection& group);

  int currentCollectionIndex = 0;
};

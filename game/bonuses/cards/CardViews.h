#pragma once
// What all windows of the album are made of: a card, the tile of a group, and the window itself.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/bonuses/cards/CardCatalogue.h"
#include "runtime/scene/Component.h"

class Label;
class PurchaseModel;
class Sprite;

// templates/cards/Card
class GildmoorCardCollectionsCard : public Component {
 public:
  static void Describe(ClassTable<GildmoorCardCollectionsCard>& t);
  static constexpr const char* kTemplate = "cards/Card";
  static constexpr int kThickness = 8;  // the depths of its parts
  // The one at that place below `root`, where those that are missing are made.
  static GildmoorCardCollectionsCard* At(Object* root, std::size_t place);

  Ref<Sprite> cardIcon, frame;
  Ref<Label> titleTxt, balanceTxt;
  Ref<Object> balance, effects, bgLight, darkenOverlay;
  std::vector<Ref<Object>> rarityIcons;

  struct Look {
    bool showEffect = false, darken = false, forceHideBalence = false;
  };
  void SetUp(const CollectionCard& shown, Look look);

  void OnCreated() override;
  void OnLocalize();

 private:
  const CollectionCard* card = nullptr;
};

// templates/cards/Group
class GildmoorCardCollectionsItem : public Component {
 public:
  static void Describe(ClassTable<GildmoorCardCollectionsItem>& t);

  Ref<Sprite> cardSprite, filled;
  Ref<Label> titleTxt, amountTxt, totalTxt;
  Ref<Object> completeStatus, incompleteStatus;

  void SetUp(const CardCollection& shown);

  void OnCreated() override;
  void OnLocalize();

 private:
  const CardCollection* Collection = nullptr;
};

// The store has its own copy of a window, and its own queue for what follows it.
class CardWindow : public Component {
 protected:
  bool inStore() const;
  static void HoldSpins(const char* overlay, bool hold);
};

// Tells what cards a package of the store brings; on one without any it hides.
class CardCollectionDisplayInStore : public Component {
 public:
  static void Describe(ClassTable<CardCollectionDisplayInStore>&) {}
  void Setup(const PurchaseModel& package);

 private:
  virtual void Show(const PurchasePack&) {}
};

void ShowFirstMarks(const std::vector<Ref<Object>>& marks, int count);  // and hides the others

#pragma once
// The windows that pay for cards. Closed unanswered, they come again from the lobby's button.
#include "core/Decimal.h"
#include "game/bonuses/cards/CardViews.h"

class Button;

// Offers one full group after the other.
class GildmoorCardCollectionRewardPopup : public CardWindow {
 public:
  static void Describe(ClassTable<GildmoorCardCollectionRewardPopup>& t);

  Ref<Object> cardsRoot, collectCoinsEffectTransform, collectCoinsEffectEndTransform;
  Ref<Sprite> collectionBg;
  Ref<Label> collectionTitleTxt, rewardAmountTxt;
  Ref<Button> collectButton;
  float rotateAngle = -5;  // of every card

  void Collect();
  void Close();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLocalize();

 private:
  void UpdateUI();
  Routine CountDown(Decimal reward);
  Routine GoOn();

  const CardCollection* collection = nullptr;
};

// For the album in which every group has paid.
class GildmoorCardCollectionAllRewardPopup : public CardWindow {
 public:
  static void Describe(ClassTable<GildmoorCardCollectionAllRewardPopup>& t);

  Ref<Button> collectBtn;
  Ref<Object> CoinsGroup;

  void Collect();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Routine CoinFlow();
};

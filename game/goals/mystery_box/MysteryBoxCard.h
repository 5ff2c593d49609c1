#pragma once
// The two widgets of the mystery box: a card with a hidden multiplier, and a seven that fills.
//
//   auto* card = Template::Make("mystery_box/Card", row)->Get<MysteryBoxCard>();
//   card->Init(7, this);
//   co_await card->SpawnCard();
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/widgets/Sprite.h"

class Label;
class Particles;

// The game that deals the cards derives from this.
class MysteryBoxDealer : public Component {
 public:
  virtual bool ClickCard(int cardValue) = 0;  // whether the pick counts
  virtual void UpdateMulti() = 0;             // the card has turned
  virtual Particles* getSharedParticleSystem() = 0;
};

class MysteryBoxCard : public Component {
 public:
  static void Describe(ClassTable<MysteryBoxCard>& t);

  Ref<Label> myNumberText;
  Ref<Sprite> goldSprite;
  Ref<Object> questionMark;
  Colour darkenColor{0.4f, 0.4f, 0.4f, 1};
  bool revealed = false;  // then it takes no tap

  void Init(int value, MysteryBoxDealer* game);
  bool getClicked() const { return clicked; }
  Routine SpawnCard();  // until it has come in
  Routine RevealMe();   // at the end, one that wasn't picked
  void RevealValueHack();
  void OnClick();

 private:
  Routine FlipCard();
  void RevealStats(bool valid);
  float Width() const { return Owner()->Scale().x; }

  Ref<MysteryBoxDealer> myMiniGame;
  int myValue = 0;
  bool clicked = false;
};

// templates/mystery_box/Seven
class SevenFillEffect : public Component {
 public:
  static void Describe(ClassTable<SevenFillEffect>& t);

  Ref<Sprite> foregroundImage;
  Ref<Object> topOfImage, bottomOfImage;

  void SetFill(float amount);
  Routine FillImage(Ref<Particles> particles);  // it shakes as it fills, and bursts
};

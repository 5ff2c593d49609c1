#pragma once
// A card of double or nothing: large while it is dealt, small once it lies in the row.
#include "runtime/scene/Component.h"

class Sprite;

class TwinvaleCard : public Component {
 public:
  static void Describe(ClassTable<TwinvaleCard>& t);

  void changeCardSuit(int suit);  // one of Game::ZuzEdara's
  Routine TurnOver();
  void LieDown(Vec2 place, float seconds);  // or moves up in the row

 private:
  void ToggleCardTypes();

  Ref<Object> perspectiveCard, tiltedCard, back;
  Ref<Sprite> cardFront;
  std::vector<Ref<Sprite>> suits;
};

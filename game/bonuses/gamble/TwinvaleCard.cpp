#include "game/bonuses/gamble/TwinvaleCard.h"

#include <bit>

#include "core/Text.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(TwinvaleCard, Component)
void TwinvaleCard::Describe(ClassTable<TwinvaleCard>& t) {
  using C = TwinvaleCard;
  t.Field("perspectiveCard", &C::perspectiveCard).Field("tiltedCard", &C::tiltedCard);
  t.Field("back", &C::back).Field("cardFront", &C::cardFront).Field("suits", &C::suits);
}

void TwinvaleCard::changeCardSuit(int suit) {
  constexpr const char* kSuits[] = {"Spade", "Heart", "Club", "Diamond"};
  const char* name = kSuits[std::countr_zero(static_cast<unsigned>(suit)) % 4];
  cardFront->SetSprite(Str("card", name, "_persp"));
  for (Sprite* mark : suits) mark->SetSprite("twinvale_card_" + ToLower(name));
}

Routine TwinvaleCard::TurnOver() {
  back->SetActive(true);
  co_await Finished(Tween::Scale(perspectiveCard, Vec3{0, 1.12f, 1}, 0.3f).Ease(Ease::QuadIn));
  back->SetActive(false);
  co_await Finished(Tween::Scale(perspectiveCard, 1.f, 0.25f).Ease(Ease::BackOut));
}

void TwinvaleCard::LieDown(Vec2 place, float seconds) {
  if (seconds <= 0) {
    Owner()->SetPosition(place);
    return ToggleCardTypes();
  }
  Tween::Move(Owner(), place, seconds);
  Tween::Scale(Owner(), 1.f, seconds);
  constexpr float kSmall = 0.36f;  // the one face beside the other
  Tween::Scale(perspectiveCard, kSmall, seconds).OnComplete(this, [this] { ToggleCardTypes(); });
}

void TwinvaleCard::ToggleCardTypes() {
  perspectiveCard->SetActive(false);
  tiltedCard->SetActive(true);
}

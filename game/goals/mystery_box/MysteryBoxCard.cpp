/*
 * Moves a card by its scale and turn, and a seven by its fill, in routines that take a step per
 * fixed tick. A card is set up by Init, then turns over either in FlipCard after a tap or in
 * RevealMe once the game has ended, and both show its face through RevealStats. The flag revealed
 * shuts out taps, while clicked tells the dealer which cards need no RevealMe. The seven shares
 * none of this and borrows the particles it is handed.
 */
#include "game/goals/mystery_box/MysteryBoxCard.h"

#include <algorithm>

#include "core/Random.h"
#include "core/Text.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

static Vec3 InsideUnitSphere() {
  Random& dice = Random::Looks();
  // Draws from the cube around the sphere until a point falls inside, which happens about every
  // second time: 4.19 of the cube's volume of 8.
  for (;;) {
    const Vec3 at(dice.Range(-1, 1), dice.Range(-1, 1), dice.Range(-1, 1));
    if (at.x * at.x + at.y * at.y + at.z * at.z <= 1) return at;
  }
}

// --- a card

REGISTER_COMPONENT(MysteryBoxCard, Component)
void MysteryBoxCard::Describe(ClassTable<MysteryBoxCard>& t) {
  using Self = MysteryBoxCard;
  t.Field("myNumberText", &Self::myNumberText).Field("goldSprite", &Self::goldSprite);
  t.Field("questionMark", &Self::questionMark).Field("darkenColor", &Self::darkenColor);
  t.Call("OnClick", &Self::OnClick);
}

void MysteryBoxCard::Init(int value, MysteryBoxDealer* game) {
  myValue = value;
  myMiniGame = game;
  revealed = false;
  myNumberText->SetText(Str(value, "X"));
  myNumberText->SetActive(false);
}

Routine MysteryBoxCard::SpawnCard() {
  // Changes nothing itself. It looks at the width every second tick and ends once that is 1, so a
  // dealer that awaits it lays one card after another.
  while (Width() < 1) {
    co_await FixedTick();
    co_await FixedTick();
  }
}

void MysteryBoxCard::OnClick() {
  if (revealed || clicked || !myMiniGame) return;
  revealed = clicked = true;
  Start(FlipCard());
}

// It ducks, trembles and jumps.
Routine MysteryBoxCard::FlipCard() {
  constexpr int kShakeTicks = 20;
  const Vec3 flat(0.8f, 0.8f, 0);
  // The pick is judged before the card moves, so another card tapped during this animation is
  // already measured against the new best.
  const bool valid = myMiniGame->ClickCard(myValue);
  // Each step is 0.8 * speed, so from 1 the width goes 0.984, 0.952, 0.904, 0.84, 0.76: five
  // ticks, faster and faster.
  for (float speed = 0.02f; Width() > 0.8f; speed += 0.02f) {
    Owner()->SetScale(Owner()->Scale() - flat * speed);
    co_await FixedTick();
  }
  for (int tick = 0; tick < kShakeTicks; ++tick) {
    Owner()->SetTurn(InsideUnitSphere() * 10);
    co_await FixedTick();
  }
  // The card would otherwise stay tilted by the last tremble.
  Owner()->SetTurn(Vec3());
  // From 0.76 the width goes 0.84, 1, 1.24. The overshoot is the jump, and SetScale(1) at the end
  // takes it back.
  for (float speed = 0.1f; Width() < 1.1f; speed += 0.1f) {
    Owner()->SetScale(Owner()->Scale() + flat * speed);
    co_await FixedTick();
  }
  RevealStats(valid);
  if (myMiniGame) myMiniGame->UpdateMulti();
  Owner()->SetScale(1);
}

Routine MysteryBoxCard::RevealMe() {
  const Vec3 step(0.15f, 0, 0);
  clicked = true;
  // Only the width changes, which looks like a turn about the upright axis. Seven steps of 0.15
  // lead from 1 to -0.05, where the face is swapped, and seven more lead back to 1.
  while (Width() > 0) {
    Owner()->SetScale(Owner()->Scale() - step);
    co_await FixedTick();
  }
  RevealStats(false);
  while (Width() < 0.9f) {
    Owner()->SetScale(Owner()->Scale() + step);
    co_await FixedTick();
  }
}

void MysteryBoxCard::RevealStats(bool valid) {
  questionMark->SetActive(false);
  myNumberText->SetActive(true);
  goldSprite->SetActive(true);
  Sound::Play(valid ? "rewards/multiplier" : "cards/turn");
  if (!valid) {
    goldSprite->colour = myNumberText->colour = darkenColor;
  } else if (Particles* sparks = myMiniGame ? myMiniGame->getSharedParticleSystem() : nullptr) {
    // The cards share one particle system, so it has to be brought here before it emits.
    sparks->Owner()->SetWorldPosition(Owner()->WorldPosition());
    sparks->Emit(200);
  }
}

void MysteryBoxCard::RevealValueHack() { myNumberText->SetActive(true); }

// --- a seven

REGISTER_COMPONENT(SevenFillEffect, Component)
void SevenFillEffect::Describe(ClassTable<SevenFillEffect>& t) {
  using Self = SevenFillEffect;
  t.Field("foregroundImage", &Self::foregroundImage);
  t.Field("topOfImage", &Self::topOfImage).Field("bottomOfImage", &Self::bottomOfImage);
}

void SevenFillEffect::SetFill(float amount) {
  foregroundImage->amount = std::clamp(amount, 0.f, 1.f);
}

Routine SevenFillEffect::FillImage(Ref<Particles> particles) {
  constexpr float kShakeWhenEmpty = 5, kShakeGained = 10;
  co_await EndOfFrame();
  // Each shake is laid around this start, not added to the last one, so the seven doesn't wander.
  const Vec3 start = Owner()->Position();
  const Vec3 bottom = bottomOfImage->Position(), top = topOfImage->Position();
  particles->spread = 0;
  particles->Owner()->SetParent(Owner());
  particles->Owner()->SetPosition(bottom);
  particles->Play();

  // Takes about a hundred ticks from empty, while the shaking grows from a radius of 5.1 to 15.
  // SetFill clamps at 1, which ends the loop.
  while (foregroundImage->amount < 1) {
    SetFill(foregroundImage->amount + 0.01f);
    const float full = foregroundImage->amount;
    Owner()->SetPosition(start.XY() +
                         InsideUnitSphere().XY() * (kShakeWhenEmpty + kShakeGained * full));
    particles->Owner()->SetPosition(bottom + (top - bottom) * full);
    co_await FixedTick();
  }

  particles->spread = 360;
  for (float size = 1.05f; Owner()->Scale().x < 1.2f; size += 0.05f) {
    Owner()->SetScale(Vec3(size, size, 1));
    particles->Emit(100);
    co_await FixedTick();
  }
  for (float size = Owner()->Scale().x; size > 1;) {
    size = std::max(size - 0.01f, 1.f);
    Owner()->SetScale(Vec3(size, size, 1));
    co_await FixedTick();
  }
  particles->Stop();
  Owner()->SetPosition(start);
  co_await NextFrame();
}

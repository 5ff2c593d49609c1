/*
 * Shows a black hole and sends meteors from random start points to single cells, where each swaps
 * the symbol as it lands. The handler fetches the effect the first time the hole is played and
 * passes later calls down to it; before that, its other calls do nothing. The effect makes its
 * hole and meteors once and uses them again. The swap hangs on the end of a meteor's flight, so
 * the grid on screen changes cell by cell.
 */
#include "machines/OrbitalHive/screens/BlackholeEffect.h"

#include "core/Random.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

class BlackholeMeteor : public Component {
 public:
  static void Describe(ClassTable<BlackholeMeteor>& t) {
    t.Field("rockObject", &BlackholeMeteor::rockObject);
    t.Field("breakParticles", &BlackholeMeteor::breakParticles);
    t.Field("duration", &BlackholeMeteor::duration).Field("sound", &BlackholeMeteor::sound);
  }
  Ref<Object> rockObject;
  std::vector<Ref<Particles>> breakParticles;
  float duration = 0.4f;
  std::string sound;  // of its landing

  void Play(Vec3 start, int column, int row) {
    SetActive(true);
    // Land switches the rock off, so it has to come back on when the meteor is used again.
    rockObject->SetActive(true);
    Owner()->SetWorldPosition(start);
    const Vec3 end =
        SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, column, row + 1);
    Tween::MoveInWorld(Owner(), end, duration)
        .Ease(Ease::QuadIn)
        .OnComplete(this, [this, column, row] { Land(column, row); });
  }
  void Hide() {
    // Stops the flight before its end, as a late landing would put a wild into a grid that has
    // moved on.
    Tween::Kill(Owner());
    SetActive(false);
  }

 private:
  void Land(int column, int row) {
    ReelsManager::Instance()->SwapSymbol(column, row, "wi", true, AnimatedSwapStyle::AnimatedFlipX,
                                         false);
    for (Particles* particles : breakParticles) particles->Play();
    // Only the rock goes. The meteor itself stays active, so that its particles can play out.
    rockObject->SetActive(false);
    SlotsSoundManager::PlaySound(sound, "UI", true);
  }
};
REGISTER_COMPONENT(BlackholeMeteor, Component)

class BlackholeEffect : public Component {
 public:
  static void Describe(ClassTable<BlackholeEffect>& t) {
    t.Field("meteorParent", &BlackholeEffect::meteorParent);
    t.Field("startPoints", &BlackholeEffect::startPoints);
  }
  Ref<Object> meteorParent;
  std::vector<Ref<Object>> startPoints;

  void SetUp() {
    blackholeEffect = Template::Make("machines/OrbitalHive/Blackhole", Owner());
    // One meteor for each cell, so a full grid of wilds never has to share one.
    for (int i = PlayedMachine().numberOfReels * PlayedMachine().numberOfRows; i > 0; --i) {
      blackholeMeteors.emplace_back(
          Template::Make("machines/OrbitalHive/Meteor", meteorParent)->Get<BlackholeMeteor>());
    }
    HideAllMeteors();
  }
  void PlayBlackhole(bool isActive) { blackholeEffect->SetActive(isActive); }
  void CloseBlackhole() { Tween::Scale(blackholeEffect, 0, 0.4f).Ease(Ease::BackIn); }
  void PlayMeteor(int column, int row) {
    // Counts along the rows. On five reels, column 2 in row 1 takes meteor 2 + 1 * 5 = 7. A cell
    // off the grid makes at() throw.
    blackholeMeteors.at(column + row * PlayedMachine().numberOfReels)
        ->Play(GetRandomStartPos(), column, row);
  }
  void HideAllMeteors() {
    for (BlackholeMeteor* meteor : blackholeMeteors) meteor->Hide();
  }

 private:
  Vec3 GetRandomStartPos() const {
    // Needs at least one start point, since the index is drawn from their number.
    return startPoints[Random::Looks().Next(static_cast<int>(startPoints.size()))]->WorldPosition();
  }

  Ref<Object> blackholeEffect;
  std::vector<Ref<BlackholeMeteor>> blackholeMeteors;  // one for each cell
};
REGISTER_COMPONENT(BlackholeEffect, Component)

REGISTER_COMPONENT(ReelFXTypeBlackhole, ReelFXType)
void ReelFXTypeBlackhole::Describe(ClassTable<ReelFXTypeBlackhole>& t) {
  t.Field("blackholeEffect", &ReelFXTypeBlackhole::blackholeEffect);
}

REGISTER_COMPONENT(BlackholeEffectHandler, Component)

void BlackholeEffectHandler::PlayBlackhole() {
  // SetUp belongs to the first play only, because each call would make another hole and another
  // full set of meteors.
  if (!effect_) {
    effect_ = ReelsManager::Instance()->reelFX()->GetReelFX<ReelFXTypeBlackhole>(0);
    effect_->blackholeEffect->SetUp();
  }
  effect_->Play();
  effect_->blackholeEffect->PlayBlackhole(true);
}

void BlackholeEffectHandler::PlayMeteor(int column, int row) {
  if (effect_) effect_->blackholeEffect->PlayMeteor(column, row);
}

void BlackholeEffectHandler::Close() {
  if (effect_) effect_->blackholeEffect->CloseBlackhole();
}

void BlackholeEffectHandler::HideAll() {
  // The reels handler calls this at every spin start, also before any hole has been shown, and
  // then there is nothing to hide.
  if (!effect_) return;
  effect_->blackholeEffect->PlayBlackhole(false);
  effect_->blackholeEffect->HideAllMeteors();
  effect_->Stop();
}

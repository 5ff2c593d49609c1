// Effects that take on the look of this variant's money.
#include "game/app/config/GameCurrencyTheme.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"

NAMED_ENUM(E_PARTICLE_TYPE, _2D = 0, _3D = 1)

namespace {

// The colour of the money.
class VariableGameBasedColor : public Component {
 public:
  void OnStart() override {
    if (auto* widget = Get<Widget>()) widget->colour = GameCurrencyTheme::Current().currencyColor;
  }
};
REGISTER_COMPONENT(VariableGameBasedColor, Component)

// Its particles, which fall as coins or as notes do.
class VariableGameBasedParticle : public Component {
 public:
  static void Describe(ClassTable<VariableGameBasedParticle>& t) {
    using Self = VariableGameBasedParticle;
    t.Field("particleType", &Self::particleType);
    t.Field("affectParticleGravity", &Self::affectParticleGravity);
    t.Field("coinGravity", &Self::coinGravity).Field("cashGravity", &Self::cashGravity);
  }
  E_PARTICLE_TYPE particleType = E_PARTICLE_TYPE::_2D;
  bool affectParticleGravity = false;
  float coinGravity = 1, cashGravity = 1;  // times the particles' own: notes flutter down

  void OnStart() override {
    constexpr float kRim = 0.07f;  // all that a body has more than a picture
    auto* particles = Get<Particles>();
    if (!particles) return;
    GameCurrencyTheme theme = GameCurrencyTheme::Current();
    bool isSolid = particleType == E_PARTICLE_TYPE::_3D;
    std::string picture = isSolid ? theme.GetParticleMaterial3D() : theme.GetParticleMaterial2D();
    if (!picture.empty()) particles->SetPictures({picture});
    if (isSolid) particles->thickness = kRim;
    if (!affectParticleGravity) return;
    bool isCash = theme.mainCurrencyType == StoreCurrencySprites::Cash;
    particles->gravity = particles->gravity * (isCash ? cashGravity : coinGravity);
  }
};
REGISTER_COMPONENT(VariableGameBasedParticle, Component)

}  // namespace

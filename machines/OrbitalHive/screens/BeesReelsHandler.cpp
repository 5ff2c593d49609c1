// Orbital Hive
#include "core/Random.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "machines/OrbitalHive/BeesSlotMachine.h"
#include "machines/OrbitalHive/screens/BlackholeEffect.h"
#include "runtime/sound/Sound.h"

// Bee wilds come down as meteors before the wins are shown.
class BeesReelsHandler : public MachineReelsHandler {
  void Init() override {
    blackholeEffectHandler = ReelsEffectsManager::Instance()->Setup<BlackholeEffectHandler>();
  }

  Routine OnSpinStart() override {
    co_await NextFrame();
    blackholeEffectHandler->HideAll();
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    const auto& rules = dynamic_cast<const BeesSlotMachine&>(machine);
    // Without bee wilds the routine ends at once and costs the spin no time.
    if (!rules.beeWildsTriggered) co_return;
    // Has to come before the first PlayMeteor, as this call fetches the effect, and without it the
    // meteors would be ignored.
    blackholeEffectHandler->PlayBlackhole();
    Sound::Play("machines/OrbitalHive/hole");
    co_await Seconds(0.8f);
    for (int column = 0; column < rules.numberOfReels; ++column) {
      for (int row = 0; row < rules.numberOfRows; ++row) {
        if (!rules.beeWilds.Has(column, row)) continue;
        blackholeEffectHandler->PlayMeteor(column, row);
        // Staggers the meteors by a random pause, drawn apart from the rollers that decide the
        // results.
        co_await Seconds(Random::Looks().Range(0.1f, 0.6f));
      }
    }
    // With the pause after the last meteor at least 0.6 s pass, longer than its default flight of
    // 0.4 s, so it lands before the hole closes.
    co_await Seconds(0.5f);
    blackholeEffectHandler->Close();
  }

  Ref<BlackholeEffectHandler> blackholeEffectHandler;
};
REGISTER_REELS_HANDLER(Bees, BeesReelsHandler)

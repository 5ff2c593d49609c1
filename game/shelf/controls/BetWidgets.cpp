// More ways to choose a bet, and to learn of one.
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "game/ui/hud/BetControls.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

// Sets the highest bet that the balance pays for.
class ButtonSetBestBet : public Component {
 public:
  void OnCreated() override {
    // The object must have a Button of its own, since the listener is added to it right here.
    Get<Button>()->onClick.Add(this, [this] { OnClick(); });
  }
  void OnClick() {
    // The bet changes first and the text is refreshed after it, or the controls would show the old
    // bet. A scene without bet controls still gets the new bet.
    SlotsEngine::Instance()->SetHighestAffordableBet(false);
    if (BetControls* bet = BetControls::Instance()) bet->SetText();
  }
};
REGISTER_COMPONENT(ButtonSetBestBet, Component)

// Tells which bet would be the highest.
class MaxBetTooltip : public Component {
 public:
  static void Describe(ClassTable<MaxBetTooltip>& t) {
    t.Field("betChangeToLabel", &MaxBetTooltip::betChangeToLabel)
        .Field("amountLabel", &MaxBetTooltip::amountLabel);
    t.Call("Setup", &MaxBetTooltip::Setup).Call("SetActive", &MaxBetTooltip::SetActive);
  }
  Ref<Label> betChangeToLabel, amountLabel;

  void Setup(const Decimal& target) {
    // The amount label has to be given, while the other one may be left out. The target is shown
    // as it comes, shortened or in full by the player's setting; nothing is worked out here.
    amountLabel->SetText(Game::useMetricDisplay() ? MetricSystem::Abbreviate(target)
                                                  : FormatNumber(target, Game::numberFormatInt));
    if (betChangeToLabel) betChangeToLabel->SetShrinks(true);
  }
};
REGISTER_COMPONENT(MaxBetTooltip, Component)

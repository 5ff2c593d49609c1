/*
 * Runs an amount on a label from one value to another, then waits half a second and switches its
 * object off if `disableAfterTween` is set.
 */
#include "game/ui/text/TweenCoinsText.h"

#include "core/Text.h"
#include "game/player/Game.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(TweenCoinsText, Component)

void TweenCoinsText::Describe(ClassTable<TweenCoinsText>& t) {
  t.Field("disableAfterTween", &TweenCoinsText::disableAfterTween);
  t.Call("DisableAfter", &TweenCoinsText::DisableAfter);
}

void TweenCoinsText::Set(const Decimal& instantValue) {
  Owner()->GetOrAdd<Label>()->SetText(FormatNumber(instantValue, Game::numberFormatInt));
}

void TweenCoinsText::Tween(const Decimal& startValue, const Decimal& endValue, float seconds) {
  run_.Kill();
  // The hiding may still be pending from the run before, and would make the new one vanish midway.
  CancelCall("DisableAfter");
  auto show = [this, startValue, endValue](float part) {
    // From 1000 to 5000, a quarter of the way shows 2000.
    Set(startValue + (endValue - startValue) * Decimal(part));
  };
  run_ = ::Tween::Value(this, 0, 1, seconds, show).Ease(Ease::Linear).OnComplete(this, [this] {
    CallLater("DisableAfter", 0.5f);
  });
}

void TweenCoinsText::DisableAfter() {
  if (disableAfterTween) SetActive(false);
}

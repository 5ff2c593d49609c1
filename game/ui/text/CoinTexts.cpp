/*
 * Writes coin amounts into the label on the same object, at once or running between two of them.
 * The running texts tween a part from 0 to 1 and work the amount out from it, so the decimals
 * themselves never pass through the tween. A new run kills the one before, since both would write
 * to one label.
 */
#include "game/ui/text/CoinTexts.h"

#include "core/Text.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(CountUpFormatLabel, Component)
REGISTER_COMPONENT(TweenCoinsText, Component)
REGISTER_COMPONENT(TextCreditDisplay, Component)

static Decimal Between(const Decimal& from, const Decimal& to, float part) {
  // From 100 to 500 at part 0.25 this gives 200.
  return from + (to - from) * Decimal(part);
}

static void Write(const Component* beside, const std::string& text) {
  beside->Owner()->GetOrAdd<Label>()->SetText(text);
}

void CountUpFormatLabel::Describe(ClassTable<CountUpFormatLabel>& t) {
  t.Field("countUpOnEnable", &CountUpFormatLabel::countUpOnEnable);
  t.Field("countDuration", &CountUpFormatLabel::countDuration);
  t.Field("startDelay", &CountUpFormatLabel::startDelay);
  t.Field("startValue", &CountUpFormatLabel::startValue);
  t.Field("targetValue", &CountUpFormatLabel::targetValue);
  t.Field("prefixString", &CountUpFormatLabel::prefixString);
  t.Field("formatString", &CountUpFormatLabel::formatString);
  t.Field("suffixString", &CountUpFormatLabel::suffixString);
  t.Field("easeType", &CountUpFormatLabel::easeType);
}

void CountUpFormatLabel::UpdateCoinLabel(const Decimal& value) {
  Write(this, Str(prefixString, FormatNumber(value, formatString), suffixString));
}

void CountUpFormatLabel::SetText(const Decimal& val) {
  count_.Kill();
  // Reads startValue at each step and doesn't move it on, so a second call starts from the same
  // value and not from where the first had come.
  count_ =
      Tween::Value(this, 0, 1, countDuration,
                   [this, val](float part) { UpdateCoinLabel(Between(startValue, val, part)); })
          .Ease(easeType)
          .Delay(startDelay);
}

void CountUpFormatLabel::SetText(const Decimal& target, const Decimal& newStartValue) {
  startValue = newStartValue;
  // Shown at once, since the tween may wait for startDelay before it writes.
  UpdateCoinLabel(newStartValue);
  SetText(target);
}

void CountUpFormatLabel::OnEnabled() {
  if (countUpOnEnable)
    SetText(targetValue);
  else
    UpdateCoinLabel(targetValue);
}

void TweenCoinsText::Describe(ClassTable<TweenCoinsText>& t) {
  t.Field("disableAfterTween", &TweenCoinsText::disableAfterTween);
  t.Call("DisableAfter", &TweenCoinsText::DisableAfter);
}

void TweenCoinsText::Set(const Decimal& instantValue) {
  Write(this, FormatNumber(instantValue, Game::numberFormatInt));
}

void TweenCoinsText::Tween(const Decimal& startValue, const Decimal& endValue, float seconds) {
  run_.Kill();
  // A run that has just ended may still have its switch-off due, which would hide the new run
  // midway.
  CancelCall("DisableAfter");
  run_ = ::Tween::Value(
             this, 0, 1, seconds,
             [this, startValue, endValue](float part) { Set(Between(startValue, endValue, part)); })
             .Ease(Ease::Linear)
             .OnComplete(this, [this] { CallLater("DisableAfter", 0.5f); });
}

void TweenCoinsText::DisableAfter() {
  if (disableAfterTween) SetActive(false);
}

void TextCreditDisplay::OnEnabled() {
  // Read once; later changes of the balance show only after the next enabling.
  Write(this, FormatNumber(Player::Instance().credits(), Game::numberFormatInt));
}

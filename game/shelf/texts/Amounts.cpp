// Labels that show what the player has: coins, or the VIP level.
#include "core/Decimal.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/VipHandler.h"
#include "game/sync/ServerHandler.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Runs between two amounts, by any ease and in any format.
class CountUpFormatLabel : public Component {
 public:
  static void Describe(ClassTable<CountUpFormatLabel>& t) {
    using Self = CountUpFormatLabel;
    t.Field("countUpOnEnable", &Self::countUpOnEnable).Field("easeType", &Self::easeType);
    t.Field("countDuration", &Self::countDuration).Field("startDelay", &Self::startDelay);
    t.Field("startValue", &Self::startValue).Field("targetValue", &Self::targetValue);
    t.Field("prefixString", &Self::prefixString).Field("suffixString", &Self::suffixString);
    t.Field("formatString", &Self::formatString);
  }
  bool countUpOnEnable = true;
  float countDuration = 2, startDelay = 0;
  Decimal startValue, targetValue;
  std::string prefixString, formatString, suffixString;
  Ease easeType = Ease::ExpoInOut;

  // targetValue stays as it is, so the next enabling goes to that amount and not to val.
  void SetText(const Decimal& val) {  // from the start value
    // Two counts at once would both write to the label, so the running one is ended first.
    count_.Kill();
    auto show = [this, val](float part) {
      // With a start of 100 and a val of 300, a part of 0.25 shows 150 and a part of 1 shows 300.
      // startValue is read anew at each step, while val is a copy.
      UpdateCoinLabel(startValue + (val - startValue) * Decimal(part));
    };
    count_ = Tween::Value(this, 0, 1, countDuration, show).Ease(easeType).Delay(startDelay);
  }
  void SetText(const Decimal& target, const Decimal& newStartValue) {
    // Has to be set before the other SetText runs, whose steps count from it.
    startValue = newStartValue;
    // Shows the start at once, so that the old amount doesn't stand there during a startDelay.
    UpdateCoinLabel(newStartValue);
    SetText(target);
  }
  void UpdateCoinLabel(const Decimal& value) {
    // An object without a label gets one. The format applies to the number alone; prefix and
    // suffix go around it unchanged.
    Owner()->GetOrAdd<Label>()->SetText(
        Str(prefixString, FormatNumber(value, formatString), suffixString));
  }
  void OnEnabled() override {
    if (countUpOnEnable)
      SetText(targetValue);
    else
      UpdateCoinLabel(targetValue);
  }

 private:
  Tween count_;
};
REGISTER_COMPONENT(CountUpFormatLabel, Component)

// The balance at the moment in which it appears.
class TextCreditDisplay : public Component {
 public:
  void OnEnabled() override {
    // Read once for each enabling: a balance that changes while the label is visible shows the
    // next time it is enabled.
    Owner()->GetOrAdd<Label>()->SetText(
        FormatNumber(Player::Instance().credits(), Game::numberFormatInt));
  }
};
REGISTER_COMPONENT(TextCreditDisplay, Component)

// The VIP level as a plain number.
class VIPSimpleDisplay : public Component {
 public:
  static void Describe(ClassTable<VIPSimpleDisplay>& t) {
    t.Field("vipLevelLabel", &VIPSimpleDisplay::vipLevelLabel);
    // A notice needs its entry here and its place in the AddObserver list of OnCreated to reach
    // Refresh.
    t.Call(kUpdatePlayerVIPBar, &VIPSimpleDisplay::Refresh);
    t.Call(kServerImportResponded, &VIPSimpleDisplay::Refresh);
  }
  Ref<Label> vipLevelLabel;

  void OnCreated() override {
    NotificationCenter::AddObserver(this, {kUpdatePlayerVIPBar, kServerImportResponded});
  }
  void OnEnabled() override { Refresh(); }
  void Refresh() {
    // The label is a field and may belong to another object; while none is set, nothing happens.
    if (vipLevelLabel) vipLevelLabel->SetText(Str(VipHandler::EarnedLevel()));
  }
};
REGISTER_COMPONENT(VIPSimpleDisplay, Component)

// The small parts around the bet, which only templates name.
#include <algorithm>
#include <string>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/Clusters.h"
#include "game/engine/machine/Ways.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/ui/hud/BetControls.h"
#include "game/ui/hud/HudSlots.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

// --- buttons; each hears the Button beside it, so that a grey one does nothing

NAMED_ENUM(PlusOrMinus, Plus, Minus)

class BetPlusMinusButton : public Component {
 public:
  static void Describe(ClassTable<BetPlusMinusButton>& t) {
    t.Field("plusOrMinus", &BetPlusMinusButton::plusOrMinus);
  }
  PlusOrMinus plusOrMinus = PlusOrMinus::Plus;

  void OnCreated() override {
    // Listens to the Button on the same object, so this component needs one beside it.
    Get<Button>()->onClick.Add(this, [this] { OnClick(); });
  }
  void OnClick() {
    BetControls* bet = BetControls::Instance();
    // Without bet controls a press does nothing.
    if (bet) plusOrMinus == PlusOrMinus::Plus ? bet->BetPlusButton() : bet->BetMinusButton();
  }
};
REGISTER_COMPONENT(BetPlusMinusButton, Component)

// --- labels

class SetLabelToPlayingXLines : public Component {
 public:
  void OnEnabled() override { Refresh(); }
  void Refresh() {
    const MachineFront* machine = SlotsEngine::Instance()->machine();
    // Without a machine or a label the old text stays.
    if (!machine || !Get<Label>()) return;
    // Takes the smaller of the chosen level and the lines really played: level 25 on a machine
    // with 20 played lines gives 20. The comparison with 1 below lets the text differ for a single
    // line.
    long count = std::min<long>(machine->lineLevelSelection, std::ssize(machine->PlayedLines()));
    std::string text = Localization::Localize("playing_lines_upper", {}, count == 1);
    // A machine that pays by ways replaces both text and number, since lines say nothing about it.
    if (PaysByWays(*machine)) {
      text = Localization::Localize("playing_ways_upper");
      count = CountWays(*machine);
    }
    // Checked last, so its text wins over the two before. Only the text changes here; count stays
    // as the steps above left it.
    if (PaysByClusters(*machine)) {
      text = Localization::Localize("playing_clusters_upper");
    }
    Get<Label>()->SetText(Format(text, {count}));
  }
};
REGISTER_COMPONENT(SetLabelToPlayingXLines, Component)

class SetLabelToRubyExpValue : public Component {
 public:
  void OnEnabled() override { Refresh(); }
  void Refresh() {
    // Reads the value at this moment and doesn't follow it, so Refresh has to be called again
    // after a change.
    if (Label* label = Get<Label>())
      label->SetText(MetricSystem::Abbreviate(Economy::rubyPerSymbol()));
  }
};
REGISTER_COMPONENT(SetLabelToRubyExpValue, Component)

// --- tips

// Says what the new bet plays, until a while after the last change.
class UIChangeBetTipInfo : public SceneSingleton<UIChangeBetTipInfo> {
 public:
  static void Describe(ClassTable<UIChangeBetTipInfo>& t) {
    using T = UIChangeBetTipInfo;
    t.Field("effect", &T::effect)
        .Field("tween", &T::tween)
        .Field("timeToShowBar", &T::timeToShowBar);
    t.Field("xlinesLabel", &T::xlinesLabel).Field("rubyExpLabel", &T::rubyExpLabel);
    t.Field("rubies", &T::rubies);
    t.Call(kBetSelectionChange, &T::OnBetSelectionChange).Call("FadeOut", &T::FadeOut);
  }
  Ref<Object> effect;
  Ref<SetLabelToPlayingXLines> xlinesLabel;
  Ref<SetLabelToRubyExpValue> rubyExpLabel;
  Ref<Object> rubies;  // only where experience comes from symbols
  Ref<TweenAlpha> tween;
  float timeToShowBar = 2;

  // Observing starts here and not in OnEnabled, so it doesn't depend on the tip being shown.
  void InitSceneSingleton() override { NotificationCenter::AddObserver(this, kBetSelectionChange); }
  void OnStart() override { OnBetSelectionChange(); }  // the first change wakes it

  // Reached from the bet notice and from the HUD's slot. Both labels and the ruby group are
  // optional, but tween is required.
  void Refresh() {
    if (xlinesLabel) xlinesLabel->Refresh();
    if (rubyExpLabel) rubyExpLabel->Refresh();
    // A share of 0 percent means that spins bring no ruby symbols, so the group is hidden.
    if (rubies) rubies->SetActive(Economy::rubySymbolsPerSpinPercent > 0);
    tween->PlayForward();
    // Restarts the waiting time from the latest change: with timeToShowBar at 2, changes at 0 and
    // 1.5 seconds fade the tip out at 3.5 instead of 2. This drops every pending call of the
    // component, so any other delayed call added later would be lost here too.
    CancelCalls();
    CallLater("FadeOut", timeToShowBar);
  }

 private:
  void OnBetSelectionChange() {
    // Switched on only by this path; FadeOut plays the tween backward and leaves effect active.
    if (effect) effect->SetActive(true);
    Refresh();
  }
  void FadeOut() { tween->PlayBackward(); }
};
REGISTER_COMPONENT(UIChangeBetTipInfo, Component)

FILL_SLOTS {
  // Leads to Refresh and not to OnBetSelectionChange, so a call from the HUD renews the texts and
  // the timer without switching effect on.
  HudSlots::RefreshBetTip = UIChangeBetTipInfo::IfThere<&UIChangeBetTipInfo::Refresh>();
}

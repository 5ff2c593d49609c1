// Climbing Bean Cottage. How high the beanstalk has grown: with each phase one more side of the
// cabinet comes into leaf, and the view climbs from the cottage to the clouds.
#include <utility>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/CellPlace.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXType.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/symbolfx/SpecialSymbols.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/ClimbingBeanCottage/RovavirUdivororSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// The cast is to a reference, so it throws instead of yielding null when another machine is being
// played.
static const RovavirUdivororSlotMachine& PlayedBeanstalk() {
  return dynamic_cast<const RovavirUdivororSlotMachine&>(PlayedMachine());
}

// Rays break out of the symbol that has changed the phase, the wider the higher it is.
class ReelFXTypeSpecialSymbolHighlight : public ReelFXType {
 public:
  // Highlights are made on the first play and reused later. The rules have finished the spin by
  // now, so phase() is the new phase and not the one the spin began with.
  void Play() override {
    ReelFXType::Play();
    const RovavirUdivororSlotMachine& machine = PlayedBeanstalk();
    while (std::ssize(symbolInColumn) < machine.numberOfRows) {
      Object* made = Template::Make("symbolfx/Highlight", Owner());
      made->SetScale(MachineLook::Current().symbolScale);
      symbolInColumn.emplace_back(made->Get<SpecialSymbolHighlightEffect>());
    }
    for (int row = 0; row < machine.numberOfRows; ++row) {
      const Symbol symbol = machine.GetSymbol(reelNumber, row);
      SpecialSymbolHighlightEffect& highlight = *symbolInColumn[row];
      // A row without a phase symbol is switched off explicitly, since its highlight may still be
      // on from an earlier play.
      highlight.SetActive(machine.IsPhaseSymbol(symbol));
      if (!machine.IsPhaseSymbol(symbol)) continue;
      // Rising to phase 1, 2 or 3 gives a scale of 0.5, 1 or 1.5. A fall has already set the phase
      // to 0, which would shrink the glow to nothing, hence the fixed 1.5.
      const float scale = machine.phasedUp ? static_cast<float>(machine.phase()) / 2 : 1.5f;
      highlight.Owner()->SetWorldPosition(CellPlace(reelNumber, row));
      highlight.Owner()->Child("Glow")->SetScale(scale);
      highlight.SetSymbol(symbol.ToText());
      highlight.OnPlay(symbol.ToText());
    }
  }

 private:
  std::vector<Ref<SpecialSymbolHighlightEffect>> symbolInColumn;
};
REGISTER_COMPONENT(ReelFXTypeSpecialSymbolHighlight, ReelFXType)

// The vine of one phase, along one side of the reels.
class BeanstalkFrame : public Component {
 public:
  static void Describe(ClassTable<BeanstalkFrame>& t) {
    using Self = BeanstalkFrame;
    t.Field("frame", &Self::frame).Field("glow", &Self::glow).Field("glowPulse", &Self::glowPulse);
    t.Field("particlesBurst", &Self::particlesBurst).Field("pitch", &Self::pitch);
  }
  Ref<Sprite> frame, glow;
  Ref<Object> glowPulse;  // shown for as long as it is lit
  Ref<Particles> particlesBurst;
  float pitch = 1;  // of its sound

  // Whatever the vine was doing is stopped first, so that only one routine at a time drives its
  // sprites.
  void Light() {
    Stop(change_);
    change_ = Start(Grow());
  }
  // Without the stop, a Grow still waiting out its delay would fade the vine in again after it was
  // put out. The frame fades while the glow flashes once more, and the pulse stays hidden because
  // Flash is told not to leave it lit.
  void PutOut() {
    Stop(change_);
    glowPulse->SetActive(false);
    Fade(*frame, 0, kFadeOutDuration);
    particlesBurst->Play();
    change_ = Start(Flash(0.25f, false));
  }

 private:
  static constexpr float kHighlightDelay = 0.5f, kFadeInDuration = 0.35f, kFadeOutDuration = 0.2f;

  // The sprite's running tween is killed first, or two of them would write the same alpha. Callers
  // may wait for the returned tween or let it run on.
  static Tween Fade(Sprite& sprite, float alpha, float seconds) {
    Tween::Kill(&sprite);
    return Tween::Alpha(&sprite, alpha, seconds).Ease(Ease::Linear);
  }
  Routine Grow() {
    co_await Seconds(kHighlightDelay);
    co_await Finished(Fade(*frame, 1, kFadeInDuration));
    co_await Flash(0.85f, true);
  }
  // The time is split into 25% rise, 40% hold and 35% fall: 0.85 seconds make about 0.21, 0.34 and
  // 0.30. The fall is not awaited, so the routine ends while the glow is still fading.
  Routine Flash(float seconds, bool staysLit) {
    co_await Finished(Fade(*glow, 1, seconds * 0.25f));
    glowPulse->SetActive(staysLit);
    co_await Seconds(seconds * 0.4f);
    Fade(*glow, 0, seconds * 0.35f);
  }

  // Shared by Light and PutOut, so that either can break off the other.
  RoutineHandle change_;
};
REGISTER_COMPONENT(BeanstalkFrame, Component)

class RovavirUdivororUI : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<RovavirUdivororUI>& t) {
    using Self = RovavirUdivororUI;
    t.Field("frames", &Self::frames).Field("phaseLabel", &Self::phaseLabel);
    t.Field("phasePos", &Self::phasePos);
    t.Field("bgPhaseUpParticles", &Self::bgPhaseUpParticles);
    t.Field("bgPhaseDownParticles", &Self::bgPhaseDownParticles);
  }
  std::vector<Ref<BeanstalkFrame>> frames;  // left, top, right: of the phases from 1
  Ref<Label> phaseLabel;
  // Indexed by the phase itself, so it needs an entry for phase 0 too: four in all, against three
  // frames.
  std::vector<float> phasePos;  // how far the view has climbed in each phase
  Ref<Particles> bgPhaseUpParticles, bgPhaseDownParticles;

  // The label is written here because UpdateUI leaves it alone for as long as the phase stays 0.
  void Init() override {
    ReelsManager::Instance()->onPostspinAnims.Add(this, [this] { OnPostspinAnims(); });
    ShowPhaseLabel();
  }
  // UpdateUI does nothing here if the phase was already shown when the last spin stopped.
  void OnSpinStarted(const Notification&) override {
    ReelsManager::Instance()->reelFX()->StopAll<ReelFXTypeSpecialSymbolHighlight>();
    UpdateUI();
  }

 protected:
  void TakePlace() override {
    const Vec3 middle;
    MoveBelow("ReelViewportAdapter", &middle);
  }

 private:
  // A phase symbol can land without effect, such as a falling one in phase 0, so its box and rays
  // depend on the flags and not on the symbol. The rays play on reel 0 alone, as only that reel
  // moves the phase.
  void OnPostspinAnims() {
    const RovavirUdivororSlotMachine& machine = PlayedBeanstalk();
    if (machine.phasedUp || machine.phasedDown) {
      AddWin(RovavirUdivororSlotMachine::IsPhaseSymbol);
      ReelsManager::Instance()->reelFX()->Play<ReelFXTypeSpecialSymbolHighlight>(0);
    }
    // GetSymbol reports scatters as wild in the wild phase and in the spin that ends it, so the
    // beans get boxes here as well.
    AddWin([](Symbol symbol) { return symbol == MachineFront::SYMBOL_WILD; });
    UpdateUI();
  }

  // Their boxes stay while the lines take turns.
  static void AddWin(bool (*isShown)(Symbol)) {
    const MachineFront& machine = PlayedMachine();
    ReelWinProperties win{.reelSymbolPos = {}, .colour = {}, .cyclWithOthers = false};
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        const Symbol symbol = machine.GetSymbol(reel, row);
        if (!isShown(symbol)) continue;
        win.reelSymbolPos.push_back({reel, row});
        win.colour = MachineLook::Current().GetSpecialSymbolColor(symbol.ToText(), {});
      }
    }
    if (!win.reelSymbolPos.empty()) ReelWinCycler::Instance()->AddWinProperty(std::move(win));
  }

  // It is safe to call repeatedly, as an unchanged phase returns early. The exchange comes first
  // because ShowPhaseLabel and Climb read previousPhase and must find the new phase there.
  void UpdateUI() {
    const int phase = PlayedBeanstalk().phase(), before = std::exchange(previousPhase, phase);
    if (phase == before) return;
    ShowPhaseLabel();
    if (phase == 0) {
      // A fall goes straight to 0 from any phase, so every vine lit on the way up goes out: from
      // phase 3 these are frames 0, 1 and 2.
      for (int i = 0; i < before; ++i) frames[i]->PutOut();
      // The higher the fall, the longer it takes: 2.5 seconds from phase 1 and 3.5 from phase 3.
      Climb(static_cast<float>(before) * 0.5f + 2);
      bgPhaseDownParticles->Play();
      PlayPhaseSound("phaseDown", 1);
    } else {
      frames[phase - 1]->Light();
      Climb(2);
      bgPhaseUpParticles->Play();
      PlayPhaseSound("phaseUp", frames[phase - 1]->pitch);
    }
  }

  void ShowPhaseLabel() {
    phaseLabel->SetText(Format(Localization::Localize("bean_phase"), {previousPhase}));
  }

  // The move starts from where the view stands now, so one that breaks off another goes on without
  // a jump. The target is negative because the scenery sinks as the view climbs.
  void Climb(float seconds) {
    Object* view = TransformPositionManager::Instance()->GetPosition("BeanstalkView");
    if (!view) return;
    const float from = view->Position().y, to = -phasePos[previousPhase];
    const auto step = [=](float t) {
      // Applied twice for a softer start and end: a quarter of the time gives 0.156, then 0.066 of
      // the way. The tween itself is linear so that no second curve is laid over this one.
      const auto smooth = [](float x) { return x * x * (3 - 2 * x); };
      view->SetPosition(Vec2{0, from + (to - from) * smooth(smooth(t))});
    };
    Tween::Kill(view);
    Tween::Value(view, 0.f, 1.f, seconds, step).Ease(Ease::Linear);
  }

  static void PlayPhaseSound(std::string_view name, float pitch) {
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(name),
                               {.pitch = pitch, .group = "TumbleStop"});
  }

  // The phase last shown on screen, which can lag behind the machine's until UpdateUI runs.
  int previousPhase = 0;
};
REGISTER_COMPONENT(RovavirUdivororUI, BaseMachineAnimationEffects)

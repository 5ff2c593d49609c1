/*
 * Colours and restarts the decoration that hangs on a win box, and lets its parts follow along.
 * The box hands itself over through SetReel, which has to come first because the reel's delay, the
 * colour and the symbol are read from it later. From then on each SetColor tints the widget,
 * rewinds the clip and passes the reset down to the children, which ask the parent for what they
 * need. The particle component at the end works apart from this: it listens to the win cycler
 * itself and takes its colour from the win that has its turn.
 */
#include "game/reels/winboxes/WinBoxEffects.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/ui/colours/HSBColor.h"
#include "runtime/motion/ClipPlayer.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(WinBoxAnimatedEffect, Component)

void WinBoxAnimatedEffect::Describe(ClassTable<WinBoxAnimatedEffect>& t) {
  using Effect = WinBoxAnimatedEffect;
  t.Field("colorize", &Effect::colorize).Field("brightenColor", &Effect::brightenColor);
  t.Field("adjustBrightness", &Effect::adjustBrightness);
  t.Field("brightnessMult", &Effect::brightnessMult).Field("playStaggered", &Effect::playStaggered);
  // CallLater finds Play by this name, so the string here and the ones in SetColor have to agree.
  t.Field("fitted", &Effect::fitted).Call("Play", &Effect::Play);
}

void WinBoxAnimatedEffect::SetReel(WinBoxHighlighter* box, Vec2 cell) {
  winBoxHighlighter = box;
  // The difference is added, not multiplied: a cell of 230 by 180 makes each fitted widget 30
  // wider and 20 lower. A second call would add it again, so this runs once for each effect made.
  Vec2 more = cell - Vec2{200, 200};
  for (Widget* widget : fitted) {
    // For particles it is the area they come from that has to fit the cell, not the size of the
    // widget.
    auto* particles = dynamic_cast<Particles*>(widget);
    Vec2& size = particles ? particles->area : widget->size;
    size = size + more;
  }
}

void WinBoxAnimatedEffect::SetColor(Colour colour) {
  if (auto* renderer = colorize ? Get<Widget>() : nullptr) {
    if (brightenColor) colour = HSBColor::ChangeHSB(colour, 0, 0.8f, 1.2f);
    // With both options on, the brightness is adjusted on the colour that was already brightened
    // above.
    renderer->colour =
        adjustBrightness ? HSBColor::ChangeHSB(colour, 0, 0, brightnessMult) : colour;
  }
  if (auto* animation = Get<ClipPlayer>()) {
    animation->Rewind();
    // Staggered clips wait 0.2 seconds for each reel to the left: reel 0 waits 0, reel 3 waits 0.6
    // seconds. The older call is cancelled first, so two colours in quick succession leave only
    // one start pending. Without a box there is no reel to count from, and the clip is just
    // rewound.
    if (playStaggered && winBoxHighlighter) {
      animation->Stop();
      CancelCall("Play");
      CallLater("Play", 0.2f * static_cast<float>(winBoxHighlighter->reelPosX));
    }
  }
  // Inactive children are included because a symbol-specific one switches itself off, and must
  // still be reached when its symbol comes.
  for (auto* child : Owner()->GetAllBelow<WinBoxAnimatedEffectChild>(Inactive::Include)) {
    child->OnReset(*this);
  }
}

void WinBoxAnimatedEffect::Play() {
  // A delayed start may arrive after the look was changed or the box hidden, so an inactive effect
  // stays still.
  if (auto* animation = Get<ClipPlayer>(); animation && IsActive()) animation->Play();
}

Colour WinBoxAnimatedEffect::GetColor() const {
  if (!winBoxHighlighter) Log::Error(Str(Name(), " has no win box to take its colour from"));
  return winBoxHighlighter ? winBoxHighlighter->color() : Colour();
}

std::string WinBoxAnimatedEffect::GetSymbol() const {
  if (!winBoxHighlighter) {
    Log::Error(Str(Name(), " has no win box to take its symbol from"));
    return {};
  }
  return PlayedMachine()
      .GetSymbol(winBoxHighlighter->reelPosX, winBoxHighlighter->reelPosY)
      .ToText();
}

// In the box's colour.
class WinBoxAnimatedEffectChildColor : public WinBoxAnimatedEffectChild {
 public:
  static void Describe(ClassTable<WinBoxAnimatedEffectChildColor>& t) {
    t.Field("applyColorMult", &WinBoxAnimatedEffectChildColor::applyColorMult);
    t.Field("colorMult", &WinBoxAnimatedEffectChildColor::colorMult);
  }
  void OnReset(const WinBoxAnimatedEffect& parent) override {
    Get<Widget>()->colour = Shade(parent.GetColor(), applyColorMult ? colorMult : 1);
  }

 private:
  bool applyColorMult = false;
  float colorMult = 1;
};
REGISTER_COMPONENT(WinBoxAnimatedEffectChildColor, Component)

// Only around some symbols.
class WinBoxAnimatedEffectChildSymbolSpecific : public WinBoxAnimatedEffectChild {
 public:
  static void Describe(ClassTable<WinBoxAnimatedEffectChildSymbolSpecific>& t) {
    t.Field("symbols", &WinBoxAnimatedEffectChildSymbolSpecific::symbols);
  }
  void OnReset(const WinBoxAnimatedEffect& parent) override {
    SetActive(std::ranges::count(symbols, parent.GetSymbol()) > 0);
  }

 private:
  std::vector<std::string> symbols{"06", "05", "04", "03", "02", "01"};
};
REGISTER_COMPONENT(WinBoxAnimatedEffectChildSymbolSpecific, Component)

// The particles of a box, which take the colour of each win as it has its turn.
class WinBoxParticleEffect : public Component {
 public:
  static void Describe(ClassTable<WinBoxParticleEffect>& t) {
    using Effect = WinBoxParticleEffect;
    t.Field("useColor", &Effect::useColor).Field("color", &Effect::color);
    t.Field("particleSystems", &Effect::particleSystems).Field("resetTweens", &Effect::resetTweens);
    t.Field("animationToPlay", &Effect::animationToPlay);
  }

  void OnCreated() override {
    if (auto* cycler = ReelWinCycler::Instance()) {
      cycler->onWinLineHighlighted.Add(this, [this] { OnWinningLineColorChange(); });
    }
  }

 private:
  void OnWinningLineColorChange() {
    const ReelWinProperties* win = ReelWinCycler::Instance()->currentCyclingWin();
    // The cycler calls all listeners, also those in boxes that are not showing, and a turn may
    // have no win.
    if (!win || !IsActive()) return;
    Colour flashing = win->highlightColor();
    // The new colour is stored in any case, but the tweens start over only if it differs from the
    // last one. Two wins of the same colour in a row let them run on.
    if (std::exchange(color, flashing) != flashing && resetTweens) {
      for (Tweener* tweener : resetTweens->GetAllBelow<Tweener>()) tweener->Restart(true);
    }
    if (animationToPlay) animationToPlay->Play();
    if (!useColor) return;
    for (Particles* particles : particleSystems) {
      // The old particles go first, or those of the last win's colour would mix with the new ones.
      particles->Clear();
      particles->startColour = color;
      particles->Play();
    }
  }

  bool useColor = false;
  Colour color;
  std::vector<Ref<Particles>> particleSystems;
  Ref<Object> resetTweens;  // those on it and below
  Ref<ClipPlayer> animationToPlay;
};
REGISTER_COMPONENT(WinBoxParticleEffect, Component)

// The lightning of the zapping machines is drawn white, and takes the four colours of its machine's
// scheme when it first shows. A template names the parts that it has.
#include <initializer_list>

#include "game/reels/view/MachineLook.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

// Pairs the place of a key with its new colour, so a caller can recolour some keys of a gradient
// and leave the others.
struct IndexColor {
  std::size_t index;  // of a gradient's key
  Colour colour;
};

// Returns a copy that is exactly four long, so the indices 0 to 3 used below are valid for
// whatever scheme the machine has. Missing colours become a default Colour, the value that OnStart
// calls white, and those past the fourth are dropped.
std::vector<Colour> ZappingScheme() {
  std::vector<Colour> colours = MachineLook::Current().zirozezIroziColorScheme;
  colours.resize(4);
  return colours;
}

// Null is accepted here and in the helpers that follow. A template may leave parts out, so OnStart
// can list them all without a check at each.
void SetUIWidgetColor(Widget* widget, Colour colour) {
  if (widget) widget->colour = colour;
}

void SetPariticleStartColor(Particles* particles, Colour colour) {
  if (particles) particles->startColour = colour;
}

// The keys keep their alpha.
void SetPariticleColorOverLifetime(Particles* particles,
                                   std::initializer_list<IndexColor> colours) {
  if (!particles) return;
  // Changes a copy of the keys and then puts a new gradient in place. An index beyond the last key
  // is skipped: with two keys, an entry for index 2 does nothing.
  std::vector<Gradient::Key> keys = particles->colourOverLife.Keys();
  for (const auto& [index, colour] : colours) {
    if (index < keys.size()) keys[index].colour = colour.WithAlpha(keys[index].colour.a);
  }
  particles->colourOverLife = Gradient(std::move(keys));
}

void SetOutlineColour(Label* label, Colour colour) {
  if (!label) return;
  // Starts from the style in use, so the outline is the only thing that changes.
  TextStyle style = label->CurrentStyle();
  style.outlineColour = colour;
  label->SetOwnStyle(style);
}

// The tween is looked for on the label's own object. No label or no tween both give null, which
// the callers test.
TweenColour* ColourTweenOf(Label* label) { return label ? label->Get<TweenColour>() : nullptr; }

}  // namespace

// Spreads the scheme over the reel effects, the spin button and the labels. It does so once, in
// OnStart, by assigning plain colours, so a scheme that changes afterwards doesn't reach these
// parts.
class ReelFXTypeZappingColorSetting : public Component {
 public:
  static void Describe(ClassTable<ReelFXTypeZappingColorSetting>& t) {
    using Z = ReelFXTypeZappingColorSetting;
    // Templates refer to the parts by these strings, so their spelling, odd as it is, has to stay
    // in step with the templates.
    t.Field("red_01", &Z::red_01).Field("Electric_highlight_mesh", &Z::Electric_highlight_mesh);
    t.Field("GlowRPs", &Z::GlowRPs).Field("GlowTopPs", &Z::GlowTopPs).Field("GlowLps", &Z::GlowLps);
    t.Field("GlowBottom", &Z::GlowBottom).Field("GlowBottomFinale", &Z::GlowBottomFinale);
    t.Field("FreeSpinStartSparksPs", &Z::FreeSpinStartSparksPs);
    t.Field("SpreeSpinFinalePses", &Z::SpreeSpinFinalePses);
    t.Field("RespinGlowMultPs", &Z::RespinGlowMultPs);
    t.Field("FreeSpinGainedGlowPs", &Z::FreeSpinGainedGlowPs);
    t.Field("FreeSpinGainedGlowFinalePses", &Z::FreeSpinGainedGlowFinalePses);
    t.Field("SpinButtonBackgroundSprite", &Z::SpinButtonBackgroundSprite);
    t.Field("SpinButtonFrameSprite", &Z::SpinButtonFrameSprite);
    t.Field("SpinButtonShineSprite", &Z::SpinButtonShineSprite);
    t.Field("SpinButtonTurenOnTxtur", &Z::SpinButtonTurenOnTxtur);
    t.Field("SpinButtonTurenOffTxtur", &Z::SpinButtonTurenOffTxtur);
    t.Field("SpinButtonGlowSprite", &Z::SpinButtonGlowSprite);
    t.Field("SpinButtonLable", &Z::SpinButtonLable);
    t.Field("RespinSlicedSprite", &Z::RespinSlicedSprite);
    t.Field("RespinLableLeft", &Z::RespinLableLeft);
    t.Field("RespinLableEmbiggener", &Z::RespinLableEmbiggener);
    t.Field("FreeSpinGainedLable", &Z::FreeSpinGainedLable);
  }

  void OnStart() override {
    const std::vector<Colour> c = ZappingScheme();
    const Colour white, black{0, 0, 0, 1};

    SetUIWidgetColor(red_01, c[2]);
    SetUIWidgetColor(Electric_highlight_mesh, c[1]);
    SetPariticleStartColor(GlowRPs, c[2]);
    SetPariticleStartColor(GlowTopPs, c[2]);
    // Only the listed keys take the scheme: the first three here, the second alone in the finale,
    // and the first and third in the sparks.
    SetPariticleColorOverLifetime(GlowBottom, {{0, c[0]}, {1, c[1]}, {2, c[2]}});
    SetPariticleColorOverLifetime(GlowBottomFinale, {{1, c[1]}});
    SetPariticleColorOverLifetime(FreeSpinStartSparksPs, {{0, c[1]}, {2, c[1]}});

    SetUIWidgetColor(SpinButtonBackgroundSprite, c[3]);
    SetUIWidgetColor(SpinButtonFrameSprite, white);
    SetUIWidgetColor(SpinButtonShineSprite, white);
    SetUIWidgetColor(SpinButtonTurenOnTxtur, white);
    SetUIWidgetColor(SpinButtonTurenOffTxtur, c[2]);
    SetUIWidgetColor(SpinButtonGlowSprite, c[1]);
    SetPariticleStartColor(GlowLps, c[1]);
    for (Particles* finale : SpreeSpinFinalePses)
      SetPariticleColorOverLifetime(finale, {{1, c[1]}});

    // Both labels get the same look: white with an outline of c[3], and a tween, where there is
    // one, that leads to c[1].
    for (Label* label : {SpinButtonLable.Get(), RespinLableEmbiggener.Get()}) {
      SetUIWidgetColor(label, white);
      SetOutlineColour(label, c[3]);
      if (TweenColour* tween = ColourTweenOf(label)) tween->to = c[1];
    }
    // Only this label has the start of its tween set to white as well; the tween of
    // SpinButtonLable keeps the start it already has.
    if (TweenColour* tween = ColourTweenOf(RespinLableEmbiggener)) tween->from = white;
    SetUIWidgetColor(RespinSlicedSprite, white);
    SetUIWidgetColor(RespinLableLeft, black);
    SetPariticleStartColor(RespinGlowMultPs, c[1]);

    SetPariticleStartColor(FreeSpinGainedGlowPs, c[1]);
    for (Particles* finale : FreeSpinGainedGlowFinalePses) {
      SetPariticleColorOverLifetime(finale, {{1, c[1]}});
      // Particles are widgets too, so these finales get c[1] as their widget colour besides the
      // gradient key. Those in SpreeSpinFinalePses get the key alone.
      SetUIWidgetColor(finale, c[1]);
    }
    SetOutlineColour(FreeSpinGainedLable, c[3]);
  }

 private:
  // Parts that a template doesn't name stay null, here and in the two lists of Refs below.
  Ref<Widget> red_01, Electric_highlight_mesh, SpinButtonBackgroundSprite, SpinButtonFrameSprite,
      SpinButtonShineSprite, SpinButtonTurenOnTxtur, SpinButtonTurenOffTxtur, SpinButtonGlowSprite,
      RespinSlicedSprite;
  Ref<Label> SpinButtonLable, RespinLableLeft, RespinLableEmbiggener, FreeSpinGainedLable;
  Ref<Particles> GlowRPs, GlowTopPs, GlowBottom, GlowBottomFinale, FreeSpinStartSparksPs, GlowLps,
      RespinGlowMultPs, FreeSpinGainedGlowPs;
  // As lists, these may hold a different number of systems in each template; an empty one just
  // skips its loop.
  std::vector<Ref<Particles>> SpreeSpinFinalePses, FreeSpinGainedGlowFinalePses;
};
REGISTER_COMPONENT(ReelFXTypeZappingColorSetting, Component)

// The same for what lies on a zapped symbol.
class ReelFXTypeZappingTopSymbolColorSetting : public Component {
 public:
  static void Describe(ClassTable<ReelFXTypeZappingTopSymbolColorSetting>& t) {
    using Z = ReelFXTypeZappingTopSymbolColorSetting;
    t.Field("realBoader", &Z::realBoader).Field("finaleps", &Z::finaleps);
    t.Field("electricHighlightMesh", &Z::electricHighlightMesh);
  }

  void OnStart() override {
    // Fetches the scheme for itself, so it doesn't depend on the other component being there or
    // having started first.
    const std::vector<Colour> c = ZappingScheme();
    if (realBoader) {
      realBoader->from = c[1], realBoader->to = c[3];
      // Sets the colour itself besides the two ends of the tween, so the border takes c[1] without
      // waiting for the tween to run.
      realBoader->SetValue(c[1]);
    }
    // This mesh takes c[2], while the similarly named one in the other component takes c[1], so
    // the two can't share one assignment.
    SetUIWidgetColor(electricHighlightMesh, c[2]);
    SetPariticleColorOverLifetime(finaleps, {{1, c[1]}});
  }

 private:
  Ref<TweenColour> realBoader;
  Ref<Widget> electricHighlightMesh;
  Ref<Particles> finaleps;
};
REGISTER_COMPONENT(ReelFXTypeZappingTopSymbolColorSetting, Component)

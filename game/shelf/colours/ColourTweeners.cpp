// Tweeners for the colours that TweenColour doesn't reach: those within a text, and materials.
#include <algorithm>

#include "core/Log.h"
#include "game/shelf/texts/EasyFontTextMesh.h"
#include "game/ui/colours/Materials.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/scene/Describe.h"

namespace {

// The tweeners below end at this colour until a field gives another; its channels come to about 1,
// 0.92, 0.02 and 1.
constexpr Colour kTweenYellow{1, 235 / 255.f, 4 / 255.f, 1};

// An ease that overshoots leaves a colour at its end.
Colour Between(Colour from, Colour to, float amount) {
  // The amount is held at both ends: 1.1 counts as 1 and gives the end colour, -0.1 counts as 0
  // and gives the start.
  return Lerp(from, to, std::clamp(amount, 0.f, 1.f));
}

}  // namespace

// Runs the upper, the lower and the outline's colour of a text mesh.
class TweenColorEasyFont : public Tweener {
 public:
  static void Describe(ClassTable<TweenColorEasyFont>& t) {
    using Self = TweenColorEasyFont;
    t.Field("tweenTopColor", &Self::tweenTopColor);
    t.Field("topFrom", &Self::topFrom).Field("topTo", &Self::topTo);
    t.Field("tweenBottomColor", &Self::tweenBottomColor);
    t.Field("bottomFrom", &Self::bottomFrom).Field("bottomTo", &Self::bottomTo);
    t.Field("tweenOutline", &Self::tweenOutline);
    t.Field("outlineFrom", &Self::outlineFrom).Field("outlineTo", &Self::outlineTo);
  }
  // With no fields given, just the lower colour runs. A part whose flag is off keeps whatever the
  // mesh has.
  bool tweenTopColor = false, tweenBottomColor = true, tweenOutline = false;
  Colour topFrom, topTo = kTweenYellow, bottomFrom, bottomTo = kTweenYellow;
  Colour outlineFrom, outlineTo = kTweenYellow;

  void OnCreated() override {
    // Without a mesh there is nothing to colour, so the tweener names its object in the log and
    // switches itself off.
    if (Get<EasyFontTextMesh>()) return;
    Log::Error("No easyfont on " + Name());
    SetEnabled(false);
  }
  void Show(float amount) override {
    // The mesh is looked up at each call, so one that has gone since OnCreated leaves Show with
    // nothing to do.
    auto* text = Get<EasyFontTextMesh>();
    if (!text) return;
    if (tweenTopColor) text->fontColorTop = Between(topFrom, topTo, amount);
    if (tweenBottomColor) text->fontColorBottom = Between(bottomFrom, bottomTo, amount);
    if (tweenOutline) text->outlineColor = Between(outlineFrom, outlineTo, amount);
  }
};
REGISTER_COMPONENT(TweenColorEasyFont, Tweener)

// For any label: its tint, and the shadow, glow and outline of its style.
class TweenColorRichText : public Tweener {
 public:
  static void Describe(ClassTable<TweenColorRichText>& t) {
    using Self = TweenColorRichText;
    t.Field("tweenTint", &Self::tweenTint);
    t.Field("tintFrom", &Self::tintFrom).Field("tintTo", &Self::tintTo);
    t.Field("tweenUnderlay", &Self::tweenUnderlay);
    t.Field("underlayFrom", &Self::underlayFrom).Field("underlayTo", &Self::underlayTo);
    t.Field("tweenGlow", &Self::tweenGlow);
    t.Field("glowFrom", &Self::glowFrom).Field("glowTo", &Self::glowTo);
    t.Field("tweenOutline", &Self::tweenOutline);
    t.Field("outlineFrom", &Self::outlineFrom).Field("outlineTo", &Self::outlineTo);
  }
  bool tweenTint = false, tweenUnderlay = false, tweenGlow = false, tweenOutline = false;
  Colour tintFrom, tintTo = kTweenYellow, underlayFrom, underlayTo = kTweenYellow;
  Colour glowFrom, glowTo = kTweenYellow, outlineFrom, outlineTo = kTweenYellow;

  void OnCreated() override {
    if (Get<Label>()) return;
    Log::Error("No label on " + Name());
    SetEnabled(false);
  }
  void Show(float amount) override {
    auto* label = Get<Label>();
    if (!label) return;
    // The tint isn't part of the style, so it follows the exact amount and stays smooth while the
    // style moves in steps.
    if (tweenTint) label->colour = Between(tintFrom, tintTo, amount);
    // Rounds to eighths: 0.3 becomes 2.4, then 2, then 0.25. A run from 0 to 1 passes through at
    // most nine styles. An overshoot of 1.1 becomes 1.125, which Between takes back to 1.
    float step = std::round(amount * 8) / 8;  // letters are drawn anew for each style
    // This is a copy of the present style, so the parts whose flags are off are handed back as
    // they were.
    TextStyle look = label->CurrentStyle();
    if (tweenUnderlay) look.shadowColour = Between(underlayFrom, underlayTo, step);
    if (tweenGlow) look.glowColour = Between(glowFrom, glowTo, step);
    if (tweenOutline) look.outlineColour = Between(outlineFrom, outlineTo, step);
    // Between two steps the copy equals the present style and nothing is set, which spares the
    // label a redraw in those frames.
    if (look != label->CurrentStyle()) label->SetOwnStyle(look);
  }
};
REGISTER_COMPONENT(TweenColorRichText, Tweener)

// Runs the colour of a material, or one of its named properties.
class TweenColorMaterial : public Tweener {
 public:
  static void Describe(ClassTable<TweenColorMaterial>& t) {
    using Self = TweenColorMaterial;
    t.Field("from", &Self::from).Field("to", &Self::to);
    t.Field("useSharedMaterial", &Self::useSharedMaterial);
    t.Field("setProperty", &Self::setProperty).Field("propertyName", &Self::propertyName);
  }
  Colour from, to = kTweenYellow;
  bool useSharedMaterial = false, setProperty = false;
  std::string propertyName = "_TintColor";

  // What comes back is a plain TweenColour, not a tweener of this class, so the fields below have
  // no part in it.
  static TweenColour* Begin(Object* object, float seconds, Colour colour) {
    TweenColour* tweener = TweenColour::Begin(object, seconds, colour);
    // With no time to run, as with 0 seconds, the tweener is handed back switched off.
    if (seconds <= 0) tweener->SetEnabled(false);
    return tweener;
  }

  void OnStart() override {
    // The users are gathered once, at the start. A widget that joins later isn't coloured, and a
    // Show before this finds an empty list.
    for (Widget* user : Materials::Users(Owner(), useSharedMaterial)) users_.push_back(user);
  }
  void Show(float amount) override {
    for (Widget* user : users_) {
      // A widget may be destroyed while the tweener still holds its reference.
      if (!user) continue;
      // The widget's own colour changes even when setProperty is on; the named property then gets
      // that same colour as well.
      user->colour = Between(from, to, amount);
      if (setProperty) Materials::SetColour(user, propertyName, user->colour);
    }
  }

 private:
  std::vector<Ref<Widget>> users_;
};
REGISTER_COMPONENT(TweenColorMaterial, Tweener)

// A colour or an alpha that an object takes whenever it is shown, whatever faded it meanwhile.
#include <utility>

#include "game/shelf/texts/EasyFontTextMesh.h"
#include "game/ui/colours/Materials.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

// For a widget and a text mesh.
class SetColorOnEnable : public Component {
 public:
  static void Describe(ClassTable<SetColorOnEnable>& t) {
    t.Field("color", &SetColorOnEnable::color).Field("runOnce", &SetColorOnEnable::runOnce);
    t.Field("easyFontTM", &SetColorOnEnable::easyFontTM);
  }
  Colour color;
  bool runOnce = false;
  Ref<EasyFontTextMesh> easyFontTM;  // only its last letter takes the colour

  void OnEnabled() override {
    // The first showing finds the mark unset and goes on; a later one stops here if runOnce is on.
    // The mark is set even while runOnce is off, so switching it on afterwards stops the very next
    // showing.
    if (std::exchange(ranAlready, true) && runOnce) return;
    // If the widget beside it is the text mesh itself, it is left out here, or the whole text
    // would take the colour and not just its last letter.
    if (auto* widget = Get<Widget>(); widget && widget != easyFontTM.Get()) widget->colour = color;
    if (easyFontTM) easyFontTM->SetLastCharacterColor(color);
  }

 private:
  bool ranAlready = false;
};
REGISTER_COMPONENT(SetColorOnEnable, Component)

// For a panel and a widget.
class SetAlphaOnEnable : public Component {
 public:
  static void Describe(ClassTable<SetAlphaOnEnable>& t) {
    t.Field("alpha", &SetAlphaOnEnable::alpha).Field("runOnce", &SetAlphaOnEnable::runOnce);
    t.Call("SetAlpha", &SetAlphaOnEnable::SetAlpha);
  }
  // With no field given, the object turns fully transparent when it is shown.
  float alpha = 0;
  bool runOnce = false;

  void SetAlpha() {
    // A direct call counts as a run too: with runOnce on, calling this before the first showing
    // means that OnEnabled no longer sets the alpha.
    ranAlready = true;
    // An object that has both a panel and a widget gets the alpha on each of them.
    if (auto* panel = Get<Panel>()) panel->SetAlpha(alpha);
    if (auto* widget = Get<Widget>()) widget->SetAlpha(alpha);
  }
  void OnEnabled() override {
    if (!runOnce || !ranAlready) SetAlpha();
  }

 private:
  bool ranAlready = false;
};
REGISTER_COMPONENT(SetAlphaOnEnable, Component)

// For a named colour of a material.
class SetColorPropertyOnEnable : public Component {
 public:
  static void Describe(ClassTable<SetColorPropertyOnEnable>& t) {
    using Self = SetColorPropertyOnEnable;
    t.Field("color", &Self::color).Field("colorProperty", &Self::colorProperty);
    t.Field("onlyRunOnce", &Self::onlyRunOnce);
  }
  Colour color;
  std::string colorProperty;
  bool onlyRunOnce = false;

  void OnEnabled() override {
    // The run is counted before the widget is looked for, so with onlyRunOnce a showing that finds
    // no widget still uses it up.
    if (std::exchange(ranAlready, true) && onlyRunOnce) return;
    if (auto* widget = Get<Widget>()) Materials::SetColour(widget, colorProperty, color);
  }

 private:
  bool ranAlready = false;
};
REGISTER_COMPONENT(SetColorPropertyOnEnable, Component)

// For a material, which others may share.
class SetMaterialColorOnEnable : public Component {
 public:
  static void Describe(ClassTable<SetMaterialColorOnEnable>& t) {
    using Self = SetMaterialColorOnEnable;
    t.Field("color", &Self::color).Field("useSharedMaterial", &Self::useSharedMaterial);
    t.Field("setProperty", &Self::setProperty).Field("propertyName", &Self::propertyName);
  }
  Colour color;
  bool useSharedMaterial = false, setProperty = false;
  std::string propertyName = "_TintColor";

  void OnCreated() override {
    // An object without a widget of its own switches this off, even if useSharedMaterial is on.
    if (!Get<Widget>()) SetEnabled(false);
  }
  void OnEnabled() override {
    // The users are asked for anew at each showing, so widgets that have joined since the last one
    // are coloured too. There is no flag here to stop after the first time.
    for (Widget* user : Materials::Users(Owner(), useSharedMaterial)) {
      Materials::SetColour(user, setProperty ? propertyName : "", color);
    }
  }
};
REGISTER_COMPONENT(SetMaterialColorOnEnable, Component)

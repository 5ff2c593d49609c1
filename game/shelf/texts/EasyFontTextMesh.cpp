/*
 * Draws a label from its own colour, outline and shadow fields, on top of the font and spacing of
 * its style. Shape and look take separate paths: TakeShape copies size, alignment and order to the
 * label in each late frame, while Print asks Look for the colours when drawing. Colours in
 * passing_ take precedence over the fields until RefreshMesh clears them, which happens on
 * creation, on a changed text, when the interval runs out and, if wanted, on enabling.
 */
#include "game/shelf/texts/EasyFontTextMesh.h"

#include <algorithm>

#include "core/Text.h"
#include "game/ui/colours/Materials.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(EasyFontTextMesh, Label)
void EasyFontTextMesh::Describe(ClassTable<EasyFontTextMesh>& t) {
  using Self = EasyFontTextMesh;
  t.Field("fillColorStyle", &Self::fillColorStyle).Field("fillMaterial", &Self::fillMaterial);
  t.Field("fontColorTop", &Self::fontColorTop).Field("fontColorBottom", &Self::fontColorBottom);
  t.Field("customDetailMaterial", &Self::customDetailMaterial);
  t.Field("useAbbreviationColor", &Self::useAbbreviationColor);
  t.Field("abbreviationColor", &Self::abbreviationColor);
  t.Field("enableShadow", &Self::enableShadow).Field("shadowColor", &Self::shadowColor);
  t.Field("shadowDistance", &Self::shadowDistance);
  t.Field("enableOutline", &Self::enableOutline).Field("outlineColor", &Self::outlineColor);
  t.Field("outLineWidth", &Self::outLineWidth).Field("outlineQuality", &Self::outlineQuality);
  t.Field("font", &Self::font).Field("shrinkToFit", &Self::shrinkToFit);
  // fontSize is a second name for regularSize: both write the same field.
  t.Field("regularSize", &Self::regularSize).Field("fontSize", &Self::regularSize);
  t.Field("maxWidth", &Self::maxWidth).Field("maxSize", &Self::maxSize);
  t.Field("textAnchor", &Self::textAnchor).Field("textAlignment", &Self::textAlignment);
  t.Field("sortingLayerName", &Self::sortingLayerName);
  t.Field("sortingLayerOrder", &Self::sortingLayerOrder);
  t.Field("updateAlwaysOnEnable", &Self::updateAlwaysOnEnable);
  t.Field("applyUpdateInterval", &Self::applyUpdateInterval);
  t.Field("updateInterval", &Self::updateInterval);
  // SetColor has two overloads, and the cast picks the one that takes a single colour.
  t.Call("SetColor", static_cast<void (Self::*)(Colour)>(&Self::SetColor));
  t.Call("SetShadowColor", &Self::SetShadowColor).Call("SetOutlineColor", &Self::SetOutlineColor);
  t.Call("SetLastCharacterColor", &Self::SetLastCharacterColor);
  t.Call("RefreshMesh", &Self::RefreshMesh);
}

// Letters are drawn anew for each style, so a colour that glides does so in steps.
static Colour InSteps(Colour c) {
  // Leaves 16 levels from 0 to 1: 0.5 becomes 7.5, rounds to 8 and gives 0.533. Alpha is stepped
  // too, so an alpha below 1/30 becomes 0.
  auto step = [](float channel) { return std::round(channel * 15) / 15; };
  return {step(c.r), step(c.g), step(c.b), step(c.a)};
}

EasyFontTextMesh::EasyFontTextMesh() {
  SetText("Hello World!");
  SetLineSpacing(1);
  SetStyle("number");
}

void EasyFontTextMesh::OnEnabled() {
  if (updateAlwaysOnEnable) RefreshMesh();
  // Starts a full interval at each enabling, whatever was left of the last one.
  updateTimer = updateInterval;
}

void EasyFontTextMesh::OnLateFrame() {
  // The timer runs only while applyUpdateInterval is on. With an interval of 2, a passing colour
  // lasts 2 seconds at most.
  bool isDue = applyUpdateInterval && (updateTimer -= Time::Delta()) <= 0;
  if (isDue) updateTimer = updateInterval;
  if (isDue || Text() != refreshedText_) return RefreshMesh();
  TakeShape();
}

void EasyFontTextMesh::RefreshMesh() {
  passing_ = {};
  refreshedText_ = Text().empty() ? " " : Replace(Text(), "\\n", "\n");
  // The cleaned text is written back so that it equals refreshedText_. Otherwise an empty text,
  // kept as a blank, would differ in each frame and the refresh would clear passing colours at
  // once.
  SetText(refreshedText_);
  TakeShape();
}

void EasyFontTextMesh::TakeShape() {
  if (!font.empty() && font != CurrentStyle().font) SetOwnStyle({.font = font});
  SetFontSize(shrinkToFit ? std::min(regularSize, static_cast<float>(maxSize)) : regularSize);
  size = {shrinkToFit ? static_cast<float>(maxWidth) : 0, 0};
  // Follows the order of both enums: left, right, centre. An anchor is split into row and side, so
  // MiddleCenter, which is 5, gives row 5 / 3 = 1 and side 5 % 3 = 2, the centre.
  constexpr ::Align kSides[] = {::Align::Left, ::Align::Right, ::Align::Centre};
  auto anchor = static_cast<int>(textAnchor);
  SetAlign(kSides[static_cast<int>(textAlignment) % 3]);
  SetVertical(static_cast<VerticalAlign>(anchor / 3));
  // The strict comparison also keeps the division below from meeting a zero width.
  if (shrinkToFit && NaturalSize().x < size.x) {
    // The limit is wider than the text, which is what has to stand at the anchor.
    float part = NaturalSize().x / size.x;
    pivot.x = Lerp(pivot.x, static_cast<float>(kSides[anchor % 3]) / 2, part);
  } else {
    pivot.x = static_cast<float>(kSides[anchor % 3]) / 2;
  }
  if (!sortingLayerName.empty() || sortingLayerOrder != 0) {
    Materials::Sort(this, sortingLayerName, sortingLayerOrder);
  }
}

TextStyle EasyFontTextMesh::Look() const {
  TextStyle look{.font = CurrentStyle().font, .spacing = CurrentStyle().spacing};
  // A passing colour replaces even a texture's face. Outside the gradient style it fills top and
  // bottom alike, and a passing bottom is not used.
  if (fillColorStyle != FILL_COLOR_STYLE::textureGradient || passing_.top) {
    look.top = look.bottom = InSteps(passing_.top.value_or(fontColorTop));
    if (fillColorStyle == FILL_COLOR_STYLE::gradient) {
      look.bottom = InSteps(passing_.bottom.value_or(fontColorBottom));
    }
  } else if (!fillMaterial.empty()) {
    const TextStyle& fill = TextStyle::Find(fillMaterial);
    look.top = fill.top, look.middle = fill.middle, look.bottom = fill.bottom;
  }
  if (!customDetailMaterial.empty()) {
    const TextStyle& detail = TextStyle::Find(customDetailMaterial);
    look.bevel = detail.bevel, look.glow = detail.glow, look.glowColour = detail.glowColour;
  }
  if (enableShadow) {
    // Scaled by 10 like the outline below: the default distance of -1 becomes -10, the default
    // width of 0.3 becomes 3.
    look.shadow = shadowDistance * 10;
    look.shadowColour = InSteps(passing_.shadow.value_or(shadowColor));
  }
  if (enableOutline) {
    look.outline = outLineWidth * 10;
    look.outlineColour = InSteps(passing_.outline.value_or(outlineColor));
  }
  return look;
}

void EasyFontTextMesh::Print(Canvas& canvas, const TextBlock& block, Vec2 origin, float height) {
  TextStyle look = Look();
  auto draw = [&](const TextBlock& part) {
    canvas.DrawText(part, look, Owner()->World(), origin, height, {colour});
  };
  // A passing colour covers the last letter too, so the block is drawn in one go. The test for no
  // glyphs also guards the pop_back below.
  if (!useAbbreviationColor || passing_.top || block.glyphs.empty()) return draw(block);
  TextBlock part = block;
  part.glyphs.pop_back();
  draw(part);
  part.glyphs = {block.glyphs.back()};
  look.top = look.bottom = InSteps(abbreviationColor);
  // A middle colour from fillMaterial would still be in the look, so its alpha is cleared for the
  // last letter.
  look.middle.a = 0;
  draw(part);
}

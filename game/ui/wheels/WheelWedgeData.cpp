/*
 * Dresses one wedge from a grade or a plain setup: its text, its colours and the two angles it
 * stores. Both forms of SetWedge choose between a plain and a jackpot look, which show opposite
 * sprites, though a setup leads to the plain one. Text goes to the flat label; the rich one serves
 * when a format is given and the flat one is missing.
 */
#include "game/ui/wheels/WheelWedgeData.h"

#include <cmath>

#include "core/Text.h"
#include "game/ui/colours/HSBColor.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(WheelWedgeData, Component)
void WheelWedgeData::Describe(ClassTable<WheelWedgeData>& t) {
  using W = WheelWedgeData;
  t.Field("amountLabel", &W::amountLabel).Field("richLabel", &W::richLabel);
  t.Field("wedgeSprite", &W::wedgeSprite).Field("wedgeFrame", &W::wedgeFrame);
  t.Field("wedgeJackpot", &W::wedgeJackpot).Field("meshFilter", &W::meshFilter);
  t.Field("highlightColor", &W::highlightColor);
}

static TextStyle Outlined(const Label& label, Colour outline) {
  TextStyle style = label.CurrentStyle();
  style.outlineColour = outline;
  return style;
}

bool WheelWedgeData::SetWedge(const Decimal& amount, const WedgeGrade& grade, float inAngle,
                              float inHighlightAngle, const std::string& inTextFormat,
                              int wheelVersion) {
  bool madeStyle = false;
  if (inTextFormat.empty()) {
    if (amountLabel) amountLabel->SetText(MetricSystem::Abbreviate(amount, 3, true, false));
  } else {
    const std::string text = Format(inTextFormat, {amount});
    if (amountLabel)
      amountLabel->SetText(text);
    else if (richLabel)
      madeStyle = ShowRich(text, grade, wheelVersion);
    // Without a format the highlight keeps the colour it had.
    highlightColor = HSBColor::ChangeHSB(grade.frameColor, 0, 1.2f, 0.6f);
  }

  if (grade.uniqueName.empty()) {
    ShowPlain(grade.textColor, grade.effectColor, grade.wedgeColor, grade.frameColor);
  } else {
    ShowJackpot(true);
    if (amountLabel && grade.uniqueName == "Jackpot") amountLabel->SetEnabled(false);
  }
  if (meshFilter && !grade.wedgeMesh.empty()) meshFilter->SetPicture(grade.wedgeMesh);
  angle = inAngle;
  highlightAngle = inHighlightAngle;
  return madeStyle;
}

void WheelWedgeData::SetWedge(const WheelWedgeSetup& setup) {
  if (amountLabel) amountLabel->SetText(setup.textInput);
  ShowPlain(setup.textColor, setup.effectColor, setup.wColor, setup.wFrameColor);
  angle = setup.inAngle;
  highlightAngle = setup.inHighlightAngle;
}

// Versions other than 1, 2, 3 and 5 leave the label's text as it was, though colour and style are
// still set.
bool WheelWedgeData::ShowRich(const std::string& text, const WedgeGrade& grade, int wheelVersion) {
  if (wheelVersion == 1) richLabel->SetText(FormatLabel(text));
  if (wheelVersion == 2 || wheelVersion == 3 || wheelVersion == 5) richLabel->SetText(text);
  richLabel->colour = grade.textColor;
  richLabel->SetOwnStyle(grade.textMaterial.value_or(
      Outlined(*richLabel, HSBColor::ChangeHSB(grade.frameColor, 0, 0.3f, 0.8f))));
  // Without a stored style one has just been made. The grade is const here, so it is up to the
  // caller to keep it for later wedges.
  return !grade.textMaterial;
}

void WheelWedgeData::ShowPlain(Colour text, Colour effect, Colour face, Colour frame) {
  if (amountLabel) {
    amountLabel->colour = text;
    amountLabel->SetOwnStyle(Outlined(*amountLabel, effect));
    // An earlier "Jackpot" grade may have switched this label off.
    amountLabel->SetEnabled(true);
  }
  if (wedgeSprite) wedgeSprite->colour = face;
  if (wedgeFrame) wedgeFrame->colour = frame;
  ShowJackpot(false);
}

void WheelWedgeData::ShowJackpot(bool jackpot) {
  if (wedgeSprite) wedgeSprite->SetEnabled(!jackpot);
  if (wedgeFrame) wedgeFrame->SetEnabled(!jackpot);
  if (wedgeJackpot) wedgeJackpot->SetEnabled(jackpot);
}

std::string WheelWedgeData::FormatLabel(const std::string& text) {
  // For "1,000" the head is "1," and the zeros get sizes of 92, 84.64 and about 77.9 percent, each
  // raised a little more than the last. Without a comma, npos + 1 wraps to 0 and the whole text
  // shrinks.
  const std::size_t head = text.find(',') + 1;  // 0 without a comma
  std::string marked = text.substr(0, head);
  float size = 92;
  for (char letter : text.substr(head)) {
    marked += Format("<voffset={0:0.00}em><size={1:0}%>{2}</size></voffset>",
                     {(100 - size) / 300, size, std::string(1, letter)});
    size *= 0.92f;
  }
  return marked;
}

float WheelWedgeData::AngleAtPointer(float turn) {
  // A turn of 0 gives 90, -30 gives 120, and 100 gives -10 and so 350. Results lie above -1 and go
  // up to 359: just past the top, 90.5 stays at -0.5 instead of jumping to 359.5.
  const float angle = 90 - (turn - 360 * std::floor(turn / 360));
  return angle <= -1 ? angle + 360 : angle;
}

#pragma once
// A label whose colours, outline and shadow are its own fields instead of a named style, so that
// code and tweens can change them. Its last letter may differ: the M of 1.5M.
//
//   <EasyFontTextMesh text="1.5M" regularSize="80" textAnchor="MiddleCenter" enableOutline="true"
//                     fillColorStyle="gradient" fontColorBottom="#ffb000"/>
#include <optional>
#include <string>

#include "game/ui/labels/FillColorStyle.h"
#include "runtime/widgets/Label.h"

NAMED_ENUM(TEXT_ANCHOR, UpperLeft, UpperRight, UpperCenter, MiddleLeft, MiddleRight, MiddleCenter,
           LowerLeft, LowerRight, LowerCenter)
NAMED_ENUM(TEXT_ALIGNMENT, left, right, center)
NAMED_ENUM(OUTLINE_QUALITY, low, medium, high)

class EasyFontTextMesh : public Label {
 public:
  static void Describe(ClassTable<EasyFontTextMesh>& t);
  EasyFontTextMesh();

  // --- the look, as of the next picture. Distances are in tenths of the text's size.
  FILL_COLOR_STYLE fillColorStyle = FILL_COLOR_STYLE::single;
  Colour fontColorTop, fontColorBottom;
  std::string fillMaterial;          // a text style, whose face `textureGradient` shows
  std::string customDetailMaterial;  // a text style, whose bevel and glow come on top
  bool useAbbreviationColor = false;
  Colour abbreviationColor;
  bool enableShadow = false, enableOutline = false;
  Colour shadowColor{0, 0, 0, 1}, outlineColor{0, 0, 0, 1};
  Vec2 shadowDistance{0, -1};
  float outLineWidth = 0.3f;
  OUTLINE_QUALITY outlineQuality = OUTLINE_QUALITY::low;  // outlines are round at any

  // --- the shape, as of the end of the frame
  std::string font;  // none: that of its style
  float regularSize = 16;
  bool shrinkToFit = false;
  int maxWidth = 100, maxSize = 100;  // when it shrinks to fit
  TEXT_ANCHOR textAnchor = TEXT_ANCHOR::UpperLeft;
  TEXT_ALIGNMENT textAlignment = TEXT_ALIGNMENT::left;
  std::string sortingLayerName;
  int sortingLayerOrder = 0;

  // Other colours for a while: until the text changes, it is shown again or the interval is over.
  void SetColor(Colour all) { SetColor(all, all); }
  void SetColor(Colour top, Colour bottom) { passing_.top = top, passing_.bottom = bottom; }
  void SetShadowColor(Colour other) { passing_.shadow = other; }
  void SetOutlineColor(Colour other) { passing_.outline = other; }
  bool updateAlwaysOnEnable = true, applyUpdateInterval = true;
  float updateInterval = 2;

  void SetLastCharacterColor(Colour last) { abbreviationColor = last, useAbbreviationColor = true; }
  void RefreshMesh();  // takes its own colours and its shape now
  TextStyle Look() const;

  void OnCreated() override { RefreshMesh(); }
  void OnEnabled() override;
  void OnLateFrame() override;

 protected:
  void Print(Canvas& canvas, const TextBlock& block, Vec2 origin, float height) override;

 private:
  void TakeShape();

  struct {
    std::optional<Colour> top, bottom, shadow, outline;
  } passing_;
  std::string refreshedText_;
  float updateTimer = 1;
};

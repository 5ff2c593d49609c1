#pragma once
// One wedge of a prize wheel: its amount or name, its colours, and the angle at which the wheel
// shows it to the pointer. Unturned, a wedge points to the right.
#include <optional>
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/draw/TextStyle.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

// How the wedges of one worth look.
struct WedgeGrade {
  Decimal value;
  std::string uniqueName;  // any name brings the jackpot look; "Jackpot" hides the amount too
  Colour textColor, effectColor, wedgeColor, frameColor;
  std::string wedgeMesh;                  // the picture of its shape; none: the template's
  std::optional<TextStyle> textMaterial;  // none until a wedge has made it
};

class WheelWedgeData : public Component {
 public:
  static void Describe(ClassTable<WheelWedgeData>& t);

  struct WheelWedgeSetup {
    std::string textInput;
    Colour textColor, effectColor, wColor, wFrameColor;
    float inAngle = 0, inHighlightAngle = 0;
  };

  // Each may be missing. The rich label shows the amount where there is no flat one.
  Ref<Label> amountLabel, richLabel;
  Ref<Sprite> wedgeSprite, wedgeFrame, wedgeJackpot, meshFilter;
  float angle = 0;           // of the wheel
  float highlightAngle = 0;  // its own, on the wheel
  Colour highlightColor{0.5f, 0.5f, 0.5f, 1};

  // True when it has made a style for the rich label, which the grade may keep. Without a format
  // the amount is shortened.
  bool SetWedge(const Decimal& amount, const WedgeGrade& grade, float inAngle,
                float inHighlightAngle, const std::string& inTextFormat = {}, int wheelVersion = 2);
  void SetWedge(const WheelWedgeSetup& setup);

  // The digits after the first comma get smaller, as the wedge does.
  static std::string FormatLabel(const std::string& text);
  // The angle of the wheel that brings a wedge of that turn to the top.
  static float AngleAtPointer(float turn);

 private:
  bool ShowRich(const std::string& text, const WedgeGrade& grade, int wheelVersion);
  void ShowPlain(Colour text, Colour effect, Colour face, Colour frame);
  void ShowJackpot(bool jackpot);
};

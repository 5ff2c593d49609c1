/*
 * Checks that colours survive the trip through hue, saturation and brightness, and that vectors
 * and colours are read from text.
 */
#include "game/ui/colours/HSBColor.h"
#include "game/ui/transforms/TransformExtensions.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TapArea.h"
#include "tests/game/ui/behaviours/Bench.h"

TEST(HSBColor, EverySectorComesBackAndAShiftGoesRound) {
  // Six orders of the three channels cover the six hue sectors; grey and black have no hue.
  for (Colour c : {Colour{0.9f, 0.4f, 0.1f},
                   {0.4f, 0.9f, 0.1f},
                   {0.1f, 0.9f, 0.4f},
                   {0.1f, 0.4f, 0.9f},
                   {0.4f, 0.1f, 0.9f},
                   {0.9f, 0.1f, 0.4f, 0.5f},
                   {0.3f, 0.3f, 0.3f},
                   {0, 0, 0}}) {
    Colour back = HSBColor::ChangeHSB(c, 0, 1, 1);
    EXPECT_LT(Vec3(back.r - c.r, back.g - c.g, back.b - c.b).Length(), 1e-5f);
    EXPECT_EQ(back.a, c.a);
  }
  // Brightness stops at 1 instead of growing to 1.5.
  EXPECT_EQ(HSBColor::ChangeHSB({1, 0, 0}, 0, 1, 1.5f), (Colour{1, 0, 0}));
  // Cyan's hue of 0.5 plus 0.5 wraps round to red at 0.
  EXPECT_EQ(HSBColor::ChangeHSB({0, 1, 1}, 0.5f, 1, 1), (Colour{1, 0, 0}));
}

TEST(Behaviour, VectorsAndColoursAreReadFromTheirTexts) {
  // Surplus numbers are dropped, here the 4.
  EXPECT_EQ(Parse<Vec3>("(1.5, -2, 3, 4)"), Vec3(1.5f, -2, 3));
  EXPECT_EQ(Parse<Colour>("RGBA(1, 0, 0.5, 1)"), (Colour{1, 0, 0.5f, 1}));
  for (const char* wrong : {"", ")", "(1)", "(1, x)", "1, 2"})
    EXPECT_FALSE(Parse<Vec2>(wrong)) << wrong;
}

/*
 * Checks the shapes of the named eases and the text form of curves, which is either an ease with
 * an optional number or a row of keys.
 */
#include <gtest/gtest.h>

#include "core/Convert.h"
#include "runtime/math/Geometry.h"
#include "runtime/motion/Curve.h"

namespace {

TEST(Curve, EveryEaseRunsFromZeroToOneWithoutAJump) {
  for (const auto& [name, number] : NamesOf(Ease()).Members()) {
    auto ease = static_cast<Ease>(number);
    EXPECT_EQ(Evaluate(ease, 0), 0) << name;
    EXPECT_EQ(Evaluate(ease, 1), 1) << name;
    float last = 0;
    // Neighbouring samples a thousandth apart may differ by less than 0.05, which catches a gap
    // where two pieces of an ease meet.
    for (int i = 1; i <= 1000; ++i) {
      float now = Evaluate(ease, static_cast<float>(i) / 1000);
      EXPECT_LT(std::abs(now - last), 0.05f) << name << " at " << i;
      last = now;
    }
    // InOut also ends in "Out" but is slow at both ends, so it is kept from the test for Out.
    bool in = name.ends_with("In"), out = name.ends_with("Out") && !name.ends_with("InOut");
    EXPECT_TRUE(!in || Evaluate(ease, 0.4f) < 0.4f) << name;
    EXPECT_TRUE(!out || Evaluate(ease, 0.6f) > 0.6f) << name;
  }
  EXPECT_GT(Evaluate(Ease::BackOut, 0.5f, 5), Evaluate(Ease::BackOut, 0.5f) + 0.2f);
}

TEST(Curve, ReadsEasesKeysAndSlopes) {
  auto read = [](const char* text) { return TextForm<Curve>::Read(text); };
  EXPECT_EQ(read("BackOut 5")->At(0.5f), Evaluate(Ease::BackOut, 0.5f, 5));
  Curve smooth = *read("0 0, 0.5 2, 1 1");
  EXPECT_FLOAT_EQ(smooth.At(0.5f), 2);
  EXPECT_FLOAT_EQ(smooth.At(-1), 0);
  EXPECT_FLOAT_EQ(smooth.At(3), 1);
  for (float t = 0; t < 1; t += 0.01f) EXPECT_LE(smooth.At(t), 2.0001f);  // no swing over the peak
  // A key is time, value, slope on arrival and slope on leaving. The 9 lies behind the last key
  // and changes nothing before it: with level ends the middle is half of 4.
  Curve sloped = *read("0 0 0; 2 4 0 9");
  EXPECT_FLOAT_EQ(sloped.Length(), 2);
  EXPECT_FLOAT_EQ(sloped.At(1), 2);
  EXPECT_LT(sloped.At(0.2f), 0.2f);
  EXPECT_FLOAT_EQ(read(WriteText(smooth).c_str())->At(0.3f), smooth.At(0.3f));
  for (const char* bad : {"", "BackOut five", "3", "0 0, x 1", "0 0 1, 1 1", "noSuchCurve"}) {
    EXPECT_FALSE(read(bad)) << bad;
  }
}

}  // namespace

/*
 * Opens the "Sample" scene, taps six buttons by name, then checks the balance shown, saves a
 * picture if asked to, and expects that nothing was complained of.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "runtime/app/Stage.h"

namespace {

// SAMPLE_PICTURE=file.png keeps the picture.
TEST(Sample, EveryWidgetWorksOnOneScreen) {
  Stage stage(1920, 1080);
  stage.OpenScene("Sample");
  stage.Wait(4);
  for (const char* button : {"Play", "Collect", "Loud", "High", "Wolves", "Menu"}) {
    EXPECT_TRUE(stage.Tap(button)) << button;
  }
  stage.Wait(3);
  EXPECT_EQ(stage.Read("Balance"), "10,175,000");
  const char* file = std::getenv("SAMPLE_PICTURE");
  EXPECT_TRUE(!file || stage.Save(file));
  EXPECT_EQ(stage.Complaints(), "");
}

}  // namespace

#include <gtest/gtest.h>

#include "game/shelf/machine/ReelSets.h"
#include "game/shelf/places/Placement.h"

TEST(PlacementTest, WiderWindowsLeaveMoreRoom) {
  ScaleBasedOnAspectRatio scale;
  EXPECT_FLOAT_EQ(scale.ScaleAt(0.5f), 1);
  EXPECT_FLOAT_EQ(scale.ScaleAt(1.165f), 1.1f);
  EXPECT_FLOAT_EQ(scale.ScaleAt(2), 1.2f);
}

TEST(ReelSetsTest, NumbersWithoutASymbolAreNone) {
  for (int number : {-1, 0, 12, 15}) EXPECT_EQ(ReelSetOneDef().GetSpriteName(number), "none");
  EXPECT_EQ(ReelSetOneDef().GetSpriteName(13), "gates");
  EXPECT_EQ(ReelSetStackedDef().GetSpriteName(12), "gates");
  EXPECT_EQ(ReelSetZovaZivuDef().GetSpriteName(11), "wild");
  EXPECT_EQ(ReelSetSorrelwickDef().GetSpriteName(8), "none");
}

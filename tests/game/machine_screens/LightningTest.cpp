/*
 * Steps a stage holding the storm for 54,000 frames and notes each frame on which the flash panel
 * gets darker, failing once four such frames fall within 60.
 */
#include <gtest/gtest.h>

#include <deque>

#include "runtime/app/Stage.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Panel.h"

// More may harm a player with epilepsy.
TEST(PaddyLightning, FlashesNoMoreThanThreeTimesWithinASecond) {
  Stage stage;
  Object* storm = Template::MakeFromText(R"(<Object>
      <RerivoDavudovFreeSpinLightning lightningLight="#Flash"/>
      <Object name="Flash"><Panel/></Object></Object>)");
  const Object* flash = storm->Child("Flash");
  std::deque<int> ends;  // of the last ones
  float before = 0;
  int rows = 0;
  for (int frame = 0; frame < 15 * 60 * 60; ++frame) {
    stage.Step();
    const float light = flash->IsActive() ? flash->Get<Panel>()->Alpha() : 0;
    if (std::exchange(before, light) <= light) continue;
    ends.push_back(frame);
    while (ends.front() <= frame - 60) ends.pop_front();
    ASSERT_LE(ends.size(), 3u) << frame;
    rows += ends.size() == 3;
  }
  // Makes sure the limit was really reached, since a storm that hardly flashes would pass the
  // check above.
  EXPECT_GT(rows, 20);
}

/*
 * Turns the sample showroom through its pages, lets each run for three seconds and expects no
 * complaints.
 */
#include <gtest/gtest.h>

#include "runtime/app/Stage.h"
#include "runtime/scene/Object.h"
#include "runtime/scene/Template.h"

namespace {

TEST(SamplePages, EveryPageRunsWithoutComplaintAndTheLastLeadsToTheFirst) {
  Stage stage(640, 360);
  stage.OpenScene("Sample");
  for (const std::string& page : Template::List("sample/pages")) {
    stage.Find("Showroom")->Call("Turn", 1);
    stage.Wait(3);
    EXPECT_FALSE(stage.Find("Showroom/Widgets")) << page;
    EXPECT_EQ(stage.Complaints(), "") << page;
  }
  // One turn more than there are listed pages brings Widgets up, which none of the turns before
  // may show.
  stage.Find("Showroom")->Call("Turn", 1);
  EXPECT_TRUE(stage.Find("Showroom/Widgets"));
}

}  // namespace

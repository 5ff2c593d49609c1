#include <gtest/gtest.h>

#include "runtime/app/Stage.h"
#include "runtime/scene/Object.h"
#include "runtime/scene/Template.h"

namespace {

// Names every unknown class, field, operation, picture, sound and text of every template there is.
TEST(TemplatesTest, EveryTemplateKnowsWhatItNames) {
  for (const std::string& path : Template::List("")) {
    Stage stage(320, 180);
    Object* made = Template::MakeLoose(path);
    ASSERT_TRUE(made) << path << "\n" << stage.Complaints();
    for (Component* component : made->GetAllBelow<Component>(Inactive::Include)) {
      component->Call("Check");  // what else its fields name: clips, styles ...
    }
    made->DestroyNow();
    EXPECT_EQ(stage.Complaints(), "") << path;
  }
}

}  // namespace

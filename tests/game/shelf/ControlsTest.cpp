#include <gtest/gtest.h>

#include "game/shelf/controls/ScrollHelpers.h"
#include "runtime/app/Stage.h"
#include "runtime/input/Keys.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TextInput.h"

TEST(Lists, ArrowsStepByWholeStepsAndPagesSnapWithinTheirRange) {
  Stage stage;
  Object* strip = Template::MakeFromText(R"(<Object name="Strip">
      <ScrollView size="600 200" direction="Horizontal"/><DragPanelScrollArrows draggablePanel="#Strip"/>
      <Object><Object><Sprite picture="ui/coin" size="4000 100"/></Object></Object></Object>)");
  auto* view = strip->Get<ScrollView>();
  for (auto [arrow, end] : {std::pair{"ScrollRight", 500}, {"ScrollLeft", 0}}) {
    view->Jump(250);
    strip->Call(arrow);
    stage.Wait(1);
    EXPECT_EQ(view->Offset(), end) << arrow;
  }
  strip->Add<DragPanelSnap>();
  stage.Wait(1);
  EXPECT_EQ(view->Offset(), 320);
  for (auto [from, end] : {std::pair{2400.f, 1920}, {100.f, 640}, {930.f, 960}}) {
    view->Jump(from);
    stage.Drag({0, 0}, {-60, 0});
    stage.Wait(2);
    EXPECT_EQ(view->Offset(), end) << from;
  }
}

TEST(Canvas, InputsFilterButtonsTintFlyoutsCloseAndFadesWaitAnew) {
  Stage stage;
  Object* all = Template::MakeFromText(R"(<Object>
      <Object name="Name" base="ui/Input"><InputFieldPlus WhiteSpace="false" Punctuation="false" Additional="-"/></Object>
      <Object name="Tinted" at="0 300"><CanvasMultiGraphicsButton excludeText="true"/>
        <Object name="Mark"><Sprite picture="ui/coin"/></Object><Object name="Words"><Label/></Object></Object>
      <Object name="Flyout"><EventSystemFlyoutCloser/></Object>
      <Object name="Fading"><Panel alpha="0.3"/><CanvasFadeCanvasGroup delay="0.5" duration="0.1"/></Object></Object>)");
  stage.Wait(0.3f);
  all->Child("Fading")->Call("Execute");
  all->Child("Tinted")->Get<Button>()->SetUsable(false);
  all->GetBelow<TextInput>()->Focus();
  Keys::Type("Å-s a!+9");
  stage.Wait(0.4f);
  EXPECT_EQ(all->GetBelow<TextInput>()->Text(), "Å-sa9");
  EXPECT_NEAR(all->FindBelow("Mark")->Get<Sprite>()->colour.r, 0.6f, 0.01f);
  EXPECT_EQ(all->FindBelow("Words")->Get<Label>()->colour.r, 1);
  EXPECT_EQ(all->Child("Fading")->Get<Panel>()->Alpha(), 0.3f);
  stage.Wait(2.4f);
  EXPECT_EQ(all->Child("Fading")->Get<Panel>()->Alpha(), 1);
  EXPECT_TRUE(stage.Find("Flyout"));
  stage.Wait(0.2f);
  EXPECT_FALSE(stage.Find("Flyout"));
}

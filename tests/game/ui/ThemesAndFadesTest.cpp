/*
 * Checks what themes, icons, fades and afterimages leave on the screen. Small objects are put
 * together from markup, with the component under test beside the sprite, label or panel it works
 * on, and the result is read from that neighbour. Themes and fades need frames or time to act,
 * while an icon's picture is read right after the change.
 */
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/ui/frames/Afterimage.h"
#include "game/ui/themes/GameColorTheme.h"
#include "game/ui/themes/VariableGameBasedSprite.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

namespace {

Object* MakeWith(const std::string& components) {
  return Template::MakeFromText("<Object>" + components + "</Object>");
}

TEST(Themes, AButtonTakesItsStatesAndShapeFromTheVariantsTheme) {
  Stage stage;
  // An unknown name must only report failure and not keep the next line from getting a theme.
  EXPECT_FALSE(GameColorTheme::LoadGameColorTheme("Nowhere"));
  const GameColorTheme* theme = GameColorTheme::currentGameColorTheme();  // tries again
  ASSERT_TRUE(theme);
  EXPECT_EQ(theme->titleText.effect, LabelEffect::Outline);
  Object* button = MakeWith(
      "<Sprite alpha='0.5'/><Button usable='false'/><ApplyGameColorTheme "
      "applyColor='ButtonImportant' "
      "colorMultiply='0.5' preserveAlpha='true' setSprite='true'/>");
  stage.Step(2);
  EXPECT_EQ(button->Get<Sprite>()->Picture(), "theme/sliced_btn_fill_bg");
  // The factor 0.25 is the 0.5 of colorMultiply halved once more for the button that can't be
  // used. The alpha of 0.5 is the sprite's own, kept by preserveAlpha.
  EXPECT_EQ(button->Get<Sprite>()->colour,
            (theme->buttonImportant * Colour{0.25f, 0.25f, 0.25f, 0.5f}));
}

TEST(Themes, EveryIconOfTheCurrencyHasItsPicture) {
  Stage stage;
  Object* icon = MakeWith("<Sprite/><VariableGameBasedSprite/>");
  auto* variable = icon->Get<VariableGameBasedSprite>();
  // Goes through 2 * 6 * 10 = 120 combinations; a failure prints the name of the picture that
  // wasn't found.
  for (bool atlas : {true, false}) {
    variable->useCurrencyAtlas = atlas;
    for (int type = 0; type < 6; ++type) {
      for (int size = 0; size <= 9; ++size) {
        variable->ChangeSprite(static_cast<VariableSpriteType>(type), size);
        EXPECT_TRUE(icon->Get<Sprite>()->Shown()) << icon->Get<Sprite>()->Picture();
      }
    }
  }
}

TEST(Fades, APanelFadesAndGoesWhateverTheTime) {
  Stage stage;
  for (const char* time : {"0", "0.5"}) {
    for (const char* fade : {"FadeOutOnNotification disableWhenComplete='Self'",
                             "FadeOutWhenTriggered autoFadeOutOnActivate='true'"}) {
      Object* object = MakeWith(Str("<Panel/><", fade, " fadeTime='", time, "'/>"));
      // Starts the first kind of fade; the second kind starts by itself when it becomes active.
      NotificationCenter::PostNotification(nullptr, kMachinesRepositioned);
      stage.Wait(0.25f);
      // The time serves as the expected alpha too: 0.25 s into a fade of 0.5 s leaves 1 - 0.25 /
      // 0.5 = 0.5, and a fade of no length has already reached 0.
      EXPECT_NEAR(object->Get<Panel>()->Alpha(), *ParseFloat(time), 0.1f) << fade;
      stage.Wait(0.4f);
      EXPECT_FALSE(object->IsOn()) << fade << time;
    }
  }
  // It must not be disabled at the end of the fade, since it has to come back afterwards.
  Object* back = MakeWith(
      "<Panel/><FadeOutWhenTriggered autoFadeOutOnActivate='true' disableWhenComplete='false' "
      "fadeOutThenFadeBackIn='true'/>");
  stage.Wait(1);
  EXPECT_LT(back->Get<Panel>()->Alpha(), 0.1f);
  stage.Wait(3);
  EXPECT_EQ(back->Get<Panel>()->Alpha(), 1);
}

TEST(Fades, WhatIsSeenLeavingSaysWhatItSaidLast) {
  Stage stage;
  Object* sign = MakeWith("<Label key='collect_upper'/>");
  // The text now differs from what the key would give, so an afterimage that looked the key up
  // again would say the wrong thing.
  sign->Get<Label>()->SetText("12 COINS");
  LeaveAfterimage(sign, 1);
  sign->GetOrAdd<Panel>()->SetAlpha(0);
  LeaveAfterimage(sign, 1);  // nobody saw it any more
  sign->Destroy();
  stage.Step();
  // The step has removed the sign itself, so the one label left is the first afterimage.
  const std::vector<Label*> seen = Scenes::FindAll<Label>();
  ASSERT_EQ(seen.size(), 1u);
  EXPECT_EQ(seen[0]->Text(), "12 COINS");
}

}  // namespace

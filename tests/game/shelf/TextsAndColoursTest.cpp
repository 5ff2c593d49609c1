/*
 * Checks the components that set a label's text from keys and parameters, those that tint sprites,
 * the text mesh and the themed widgets. Most cases build an object from a line of markup, let the
 * stage step so that the components do their work, and then read the label, sprite or look that
 * results. The language is shared by the whole process, so the test that changes it puts it back.
 */
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/shelf/colours/Tinting.h"
#include "game/shelf/controls/NiceWidgets.h"
#include "game/shelf/texts/EasyFontTextMesh.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TapArea.h"
#include "tests/game/ui/behaviours/Bench.h"

TEST_F(Behaviours, TextsByKey) {
  std::string before = Localization::currentLanguage();
  Localization::SetCurrentLanguage("en");
  std::string filled = Format(Localization::Get("save_progress_mail_subject"), {25});
  // A missing text comes back as its key; the cases below would then prove nothing about filling
  // in 25.
  ASSERT_NE(filled, "save_progress_mail_subject");
  // Where the key is unknown, the label's own text stays and still takes the parameters: "{1} of
  // {0}" with "9, 3" gives "3 of 9".
  const std::pair<const char*, std::string> cases[] = {
      {R"(<Label/><UILocalize key="save_progress_mail_subject" keyParams="25"/>)", filled},
      {R"(<Label text="{1} of {0}"/><UILocalize key="nowhere" keyParams="9, 3"/>)", "3 of 9"},
      {R"(<Label/><UILocalize key="save_progress_mail_subject" keyParams="25"/><LocalizeConcat sufix="!"/>)",
       filled + "!"},
      {R"(<Label text="own"/><CanvasLocalizeText key="nowhere"/>)", "own"},
      {R"(<Label text="own {0}"/><CanvasLocalizeText key="nowhere" keyParams="1"/>)", "own 1"},
      {R"(<Label/><UILocalizeParams Key="save_progress_mail_subject" Params="25"/>)", filled},
      {R"(<Label text="hi you"/><OnLocalizeChangeTextCase changeCaseTo="Title"/>)", "Hi you"},
      {R"x(<Label text="9 Coins"/><OnLocalizeReplaceStringAll oldValue="(credits)" newValue="(CREDITS)"/>)x",
       "9 COINS"}};
  for (const auto& [inside, shown] : cases) {
    Object* it = Make(inside);
    // The second round shows the same object again, which must not add the suffix or change the
    // text once more.
    for (int showing = 0; showing < 2; ++showing, ShowAnew(it)) {
      stage.Step(2);
      EXPECT_EQ(it->Get<Label>()->Text(), shown) << inside;
    }
  }
  Object* limited =
      Make(R"(<Label size="90 0"/><OnLocalizeChangeMaxWidth languages="en | 1; de | 2; en | 3"/>)");
  stage.Step(2);
  // The language en is listed twice, and the later entry wins: 3, not 1.
  EXPECT_EQ(limited->Get<Label>()->size.x, 3);
  Localization::SetCurrentLanguage(before);
}

TEST_F(Behaviours, ATintIsNeverLaidOnTwiceAndTheBorderKeepsItsHues) {
  Object* it = Make(R"(<SetChildColor/><SetReelsBorderAlpha widgets="#Part"/>
      <Object name="Part"><Sprite colour="1 0.5 0"/></Object>)");
  stage.Step();
  Colour& colour = it->GetBelow<Sprite>()->colour;
  // Each call starts from the first colour: 1 and 0.5 become 0.5 and 0.25. Laid on twice they
  // would be 0.25 and 0.125.
  for (int i = 0; i < 2; ++i) it->Get<SetChildColor>()->MultiplyColor({0.5f, 0.5f, 0.5f});
  EXPECT_EQ(colour, (Colour{0.5f, 0.25f, 0}));
  it->Get<SetChildColor>()->SetColoBack();
  NotificationCenter::PostNotification(nullptr, kReelsBorderChangeAlpha, 0.5f);
  EXPECT_EQ(colour, (Colour{1, 0.5f, 0, 0.5f}));
}

TEST_F(Behaviours, ATextMeshBreaksShrinksAndGetsItsColoursBack) {
  auto* text = Make(R"(<EasyFontTextMesh text="a\nb" regularSize="40" fillColorStyle="gradient"
      fontColorBottom="#ff0000" shrinkToFit="true" textAnchor="MiddleCenter"/>)")
                   ->Get<EasyFontTextMesh>();
  // In a raw string the \n is a backslash and a letter, and it still has to become a line break.
  EXPECT_EQ(text->CountLines(), 2);
  text->SetText("1,000,000,000,000");
  stage.Step();
  EXPECT_NEAR(text->NaturalSize().x, 100, 0.1f);

  // A colour set by hand holds for a while only: it is still there after one second, and after 2.1
  // the red of the markup is back.
  text->SetColor({0, 0, 1});
  stage.Wait(1);
  EXPECT_EQ(text->Look().bottom, (Colour{0, 0, 1}));
  stage.Wait(1.1f);
  EXPECT_EQ(text->Look().bottom, (Colour{1, 0, 0}));
}

TEST_F(Behaviours, ThemedWidgetsFollowTheirSizeAndKeepAColourSetByHand) {
  NiceWindow* window = NiceWidgetGenerator::GenerateNiceWindow(nullptr);
  EXPECT_EQ(window->size, (Vec2{500, 400}));
  window->size = {1440, 840};
  // The size is a plain field, so the parts learn of a change only by this call. The tap area then
  // reaches 4 beyond the window: 1440 becomes 1444.
  window->OnSizeChange();
  EXPECT_EQ(window->Get<TapArea>()->size, (Vec2{1444, 844}));

  NiceButton* button = NiceWidgetGenerator::GenerateNiceButton(window->Owner(), "OK");
  stage.Step();
  EXPECT_EQ(button->background()->colour, GameColorTheme::currentGameColorTheme()->buttonDefault);
  button->SetColor({1, 0, 0});
  button->UpdateColorTheme();
  stage.Step();
  EXPECT_EQ(button->background()->colour, (Colour{1, 0, 0}));
  EXPECT_TRUE(stage.Tap("Button"));
}

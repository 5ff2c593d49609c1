#include <gtest/gtest.h>

#include "runtime/app/Stage.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

namespace {

Object* Make(const char* xml) { return Template::MakeFromText(xml); }

Vec2 Window(Vec2 world) { return View{.window = SceneView::Size()}.ToWindow(world); }

TEST(Sprite, AtlasAndNameChangeApart) {
  Stage stage;
  Sprite* sprite = Make("<Object><Sprite sprite='close' atlas='ui'/></Object>")->Get<Sprite>();
  EXPECT_EQ(sprite->Picture(), "ui/close");
  EXPECT_GT(sprite->Size().x, 0);
  sprite->SetSprite("button-green");
  EXPECT_EQ(sprite->Size(), Picture::Find("ui/button-green").Size());
  sprite->size = {1, 1};
  sprite->FitPicture();
  EXPECT_EQ(sprite->Owner()->Scale().XY(), Picture::Find("ui/button-green").Size());
  EXPECT_EQ(stage.Complaints(), "");
}

TEST(Label, LimitsShrinkOrBreakTheText) {
  Stage stage;
  Label* label = Make("<Object><Label text='One two three four five' fontSize='40'/></Object>")
                     ->Get<Label>();
  float whole = label->Size().x;
  label->size = {whole / 2, 0};
  EXPECT_NEAR(label->ShownFontSize(), 20, 0.1f);
  label->SetLines(2);
  EXPECT_EQ(label->CountLines(), 2);
  EXPECT_GT(label->ShownFontSize(), 30);
  label->SetLines(0);
  label->size = {whole / 3, 0};
  EXPECT_EQ(label->ShownFontSize(), 40);
  EXPECT_GE(label->CountLines(), 3);
  label->SetLines(2);
  label->SetShrinks(false);
  EXPECT_EQ(label->CountLines(), 2);
  EXPECT_LT(label->CountLetters(), 19);

  // The older habit: the object's scale is the font's size, the limit stays in units.
  label->SetFontSize(1);
  label->SetLines(1);
  label->SetShrinks(true);
  label->size = {};
  label->Owner()->SetScale(40);
  EXPECT_NEAR(label->Size().x * 40, whole, 0.5f);
  label->size = {whole / 2, 0};
  EXPECT_NEAR(label->ShownFontSize() * 40, 20, 0.1f);
}

TEST(Label, KeysSpeakThePlayersLanguage) {
  Stage stage;
  Label* label = Make("<Object><Label key='play' text='Play'/></Object>")->Get<Label>();
  EXPECT_EQ(label->CountLetters(), 4);
  Label::SetTranslator([](std::string_view key, std::string_view otherwise) {
    return key == "play" ? "Spielen" : std::string(otherwise);
  });
  label->Owner()->Send("OnLocalize");
  EXPECT_EQ(label->CountLetters(), 7);
  label->SetKey("unknown");
  EXPECT_EQ(label->CountLetters(), 4);
  Label::SetTranslator({});
}

struct Counter {
  explicit Counter(Button* button) {
    button->onClick.Add(button, [this] { ++clicks; });
    button->onHold.Add(button, [this] { ++holds; });
  }
  int clicks = 0, holds = 0;
};

TEST(Button, ClicksHoldsAndRests) {
  Stage stage;
  Button* button = stage.Make("ui/Button")->Get<Button>();
  button->SetText("PLAY");
  Counter counter(button);
  stage.Step();
  EXPECT_EQ(stage.Read("Button"), "PLAY");
  EXPECT_TRUE(stage.Tap("Button"));
  EXPECT_EQ(counter.clicks, 1);

  // Held: no click follows, unless nobody listens to holds.
  Pointer::Down(Window({}));
  stage.Step(20);
  EXPECT_LT(button->Owner()->Scale().x, 0.95f);
  stage.Step(20);
  EXPECT_EQ(counter.holds, 1);
  Pointer::Up(Window({}));
  stage.Step(60);
  EXPECT_EQ(counter.clicks, 1);
  EXPECT_NEAR(button->Owner()->Scale().x, button->hoverScale, 0.001f);

  button->restAfter = 0.5f;
  stage.Tap("Button");
  stage.Tap("Button");
  EXPECT_EQ(counter.clicks, 2);
  stage.Wait(0.6f);
  button->SetUsable(false);
  EXPECT_TRUE(stage.Tap("Button"));  // and nothing below it is hit
  EXPECT_EQ(counter.clicks, 2);
  button->SetUsable(true);
  stage.Tap("Button");
  EXPECT_EQ(counter.clicks, 3);
}

TEST(Button, MayEndItselfAndKeepsTheSizeThatOthersGiveIt) {
  Stage stage;
  Button* button = stage.Make("ui/Button")->Get<Button>();
  Pointer::Down(Window({}));
  stage.Step(5);
  button->Owner()->SetScale(2);
  stage.Step(5);
  Pointer::Up(Window({}));
  Pointer::Move(Window({900, 500}));
  stage.Step(60);
  EXPECT_EQ(button->Owner()->Scale().x, 2);
  button->onClick.Add(button, [button] { button->Owner()->DestroyNow(); });
  EXPECT_TRUE(stage.Tap("Button"));
  EXPECT_FALSE(stage.Find("Button"));
  EXPECT_EQ(stage.Complaints(), "");
}

}  // namespace

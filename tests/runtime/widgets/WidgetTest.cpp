/*
 * Plays with the widgets as a user would and checks what they show and report. A test first
 * creates a Stage, then makes its objects from XML, feeds input through Stage, Pointer, Keys or
 * Clipboard, and reads the results. Input given straight to Pointer or Keys waits until the stage
 * steps, so a Step or Wait has to come between such input and its expectation. Many expected
 * numbers follow from places in world units, with the origin in the middle and y growing upwards;
 * two fixtures share a ready form and a ready list.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "core/Convert.h"
#include "runtime/app/Stage.h"
#include "runtime/draw/Screen.h"
#include "runtime/input/Clipboard.h"
#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/CheckBox.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/LineEditor.h"
#include "runtime/widgets/ListView.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Pin.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Slider.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TableLayout.h"
#include "runtime/widgets/TextInput.h"
#include "runtime/widgets/Typewriter.h"

namespace {

Object* Make(const char* xml) { return Template::MakeFromText(xml); }

// Pointer takes places in the window, while objects lie in world units. The window's size is asked
// for at each call, and the rest of the View keeps its defaults, so this suits tests that set up
// no camera of their own.
Vec2 Window(Vec2 world) { return View{.window = SceneView::Size()}.ToWindow(world); }

TEST(Sprite, AtlasAndNameChangeApart) {
  Stage stage;
  Sprite* sprite = Make("<Object><Sprite sprite='close' atlas='ui'/></Object>")->Get<Sprite>();
  EXPECT_EQ(sprite->Picture(), "ui/close");
  EXPECT_GT(sprite->Size().x, 0);
  // Only the name is replaced: the atlas "ui" stays, and the size follows the new picture because
  // none was set by hand.
  sprite->SetSprite("button-green");
  EXPECT_EQ(sprite->Size(), Picture::Find("ui/button-green").Size());
  sprite->size = {1, 1};
  // With the size at 1 by 1, it is the object's scale that has to take on the picture's measures.
  sprite->FitPicture();
  EXPECT_EQ(sprite->Owner()->Scale().XY(), Picture::Find("ui/button-green").Size());
  EXPECT_EQ(stage.Complaints(), "");
}

TEST(Sprite, BothHabitsOfSizeLookTheSame) {
  Stage stage;
  std::vector<Pixels> pictures;
  // Size times scale is 600 by 300 both times: once all of it is in the sprite's size, once all of
  // it is in the object's scale.
  for (const char* xml :
       {"<Object name='A'><Sprite picture='ui/panel' size='600 300'/><TapArea/></Object>",
        "<Object name='A' scale='600 300 1'><Sprite picture='ui/panel' size='1 "
        "1'/><TapArea/></Object>"}) {
    Object* object = Make(xml);
    Screen screen(640, 360);
    screen.SetStill(true);
    screen.Begin();
    SceneView::Draw(screen);
    screen.End();
    pictures.push_back(screen.Capture());
    // The panel reaches 300 to the side and 150 up, so {290, 140} is still on it and {290, 160} is
    // just above it.
    EXPECT_EQ(SceneView::WidgetAt(Window({290, 140})), object->Get<TapArea>());
    EXPECT_FALSE(SceneView::WidgetAt(Window({290, 160})));
    EXPECT_EQ(Widget::Bounds(object), (Rect{-300, -150, 600, 300}));
    // Without this the first object would still be in the scene when the second is drawn and hit,
    // and the comparison would prove nothing.
    object->DestroyNow();
  }
  EXPECT_EQ(pictures[0].data, pictures[1].data);
}

TEST(Label, LimitsShrinkOrBreakTheText) {
  Stage stage;
  Label* label =
      Make("<Object><Label text='One two three four five' fontSize='40'/></Object>")->Get<Label>();
  float whole = label->Size().x;
  // Half the width on a single line needs half the font: 40 becomes 20.
  label->size = {whole / 2, 0};
  EXPECT_NEAR(label->ShownFontSize(), 20, 0.1f);
  // Broken in two, the longer line takes little more than half of the whole width, so the font
  // hardly has to shrink.
  label->SetLines(2);
  EXPECT_EQ(label->CountLines(), 2);
  EXPECT_GT(label->ShownFontSize(), 30);
  // With 0 there is no limit to the lines, so the text breaks as often as it must and keeps its
  // size of 40.
  label->SetLines(0);
  label->size = {whole / 3, 0};
  EXPECT_EQ(label->ShownFontSize(), 40);
  EXPECT_GE(label->CountLines(), 3);
  label->SetLines(2);
  label->SetShrinks(false);
  EXPECT_EQ(label->CountLines(), 2);
  // The five words have 19 letters without their spaces; a smaller count shows that the end was
  // cut off, as shrinking is no longer allowed.
  EXPECT_LT(label->CountLetters(), 19);

  // The older habit: the object's scale is the font's size, the limit stays in units.
  label->SetFontSize(1);
  label->SetLines(1);
  label->SetShrinks(true);
  // An empty size lifts the limit, so that the natural width can be compared: font 1 at scale 40
  // is as wide as font 40 at scale 1.
  label->size = {};
  label->Owner()->SetScale(40);
  EXPECT_NEAR(label->Size().x * 40, whole, 0.5f);
  // The limit is not multiplied by the scale of 40. The font shrinks from 1 to 0.5, which is seen
  // as 0.5 * 40 = 20.
  label->size = {whole / 2, 0};
  EXPECT_NEAR(label->ShownFontSize() * 40, 20, 0.1f);
}

TEST(Label, NoWordIsLeftAloneInTheLastLine) {
  Stage stage;
  Label* label =
      Make("<Object><Label text='One two three four five' lines='0'/></Object>")->Get<Label>();
  const float whole = label->Size().x;
  for (Align align : {Align::Left, Align::Centre}) {
    label->SetAlign(align);
    // Slightly too narrow for one line. Filling the first line as far as possible would leave
    // "five" alone and a first line of over three quarters of the whole; a width below 0.65 shows
    // that the words are shared out evenly.
    label->size = {whole * 0.95f, 0};
    EXPECT_EQ(label->CountLines(), 2);
    EXPECT_LT(label->NaturalSize().x, whole * 0.65f);
  }
}

TEST(Label, KeysSpeakThePlayersLanguage) {
  Stage stage;
  Label* label = Make("<Object><Label text='Start' key='play'/></Object>")->Get<Label>();
  // Four letters fit the key "play" and not the five of "Start": without a translator the key
  // itself is shown.
  EXPECT_EQ(label->CountLetters(), 4);
  Label::SetTranslator([](std::string_view key, std::string_view otherwise) {
    return key == "play" ? "Spielen" : std::string(otherwise);
  });
  label->Owner()->Send("OnLocalize");
  EXPECT_EQ(label->CountLetters(), 7);
  // A text set directly takes the place of what the key gave.
  label->SetText("Go");
  EXPECT_EQ(label->CountLetters(), 2);
  // The translator returns its second argument for a key it does not know. Seven letters fit
  // "unknown", not the two of "Go", so the key stands in for the missing translation.
  label->SetKey("unknown");
  EXPECT_EQ(label->CountLetters(), 7);
  // The translator belongs to the class and not to this label, so it would otherwise stay in force
  // for the tests that run after this one.
  Label::SetTranslator({});
}

// Counts what a button reports. Both listeners keep a pointer to this object, so it must not be
// copied or moved and has to live as long as the button may still be pressed. Because it listens
// to holds as well, a long press on its button is counted as a hold and not as a click.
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
  // After 20 frames the button has visibly shrunk under the finger, and after 40 the press has
  // become a hold, which is reported once.
  EXPECT_LT(button->Owner()->Scale().x, 0.95f);
  stage.Step(20);
  EXPECT_EQ(counter.holds, 1);
  Pointer::Up(Window({}));
  stage.Step(60);
  EXPECT_EQ(counter.clicks, 1);
  // The pointer was released over the button and still lies there, so it settles at its hover size
  // and not at 1.
  EXPECT_NEAR(button->Owner()->Scale().x, button->hoverScale, 0.001f);

  // The second of these taps falls within the half second of rest and is dropped, so the count
  // goes from 1 to 2 and not to 3.
  button->restAfter = 0.5f;
  stage.Tap("Button");
  stage.Tap("Button");
  EXPECT_EQ(counter.clicks, 2);
  // Lets the rest run out first, so that it is SetUsable alone that keeps the next tap from
  // counting.
  stage.Wait(0.6f);
  button->SetUsable(false);
  EXPECT_TRUE(stage.Tap("Button"));  // and nothing below it is hit
  EXPECT_EQ(counter.clicks, 2);
  button->SetUsable(true);
  stage.Tap("Button");
  EXPECT_EQ(counter.clicks, 3);
}

TEST(Button, AHandMaySlipButNotOffIt) {
  Stage stage;
  Button* button = stage.Make("ui/Button")->Get<Button>();
  Counter counter(button);
  // Measured before the press, 2 units inside the right edge. A pressed button shrinks, so its
  // picture can draw back from this point while the finger stays still.
  Vec2 edge = button->Area().Centre() + Vec2{button->Area().width / 2 - 2, 0};
  stage.Drag({0, 0}, {60, 20});
  EXPECT_EQ(counter.clicks, 1);
  stage.Wait(1);
  stage.Drag(edge, edge, 20);  // it gives way under the finger
  EXPECT_EQ(counter.clicks, 2);
  // The release is what decides: the press began on the button but ended 600 units away, so the
  // count stays at 2.
  stage.Drag({0, 0}, {600, 0});
  EXPECT_EQ(counter.clicks, 2);
}

// A slow computer hears at once what the hands have done since its last picture.
TEST(Button, TapsAndKeysOfOneMomentAreHeardOneByOne) {
  Stage stage;
  Counter counter(stage.Make("ui/Button")->Get<Button>());
  for (int taps = 0; taps < 2; ++taps) {
    Pointer::Down(Window({}));
    Pointer::Up(Window({}));
  }
  Keys::Press("Space");
  // Each step takes in one change of the pointer: down, up, down, up. A click is counted at the
  // release, so after the first step of a round only the clicks of earlier rounds are there. The
  // key was pressed last and has to wait for its turn, until the fourth step.
  for (int clicks = 0; clicks < 2; ++clicks) {
    stage.Step();
    EXPECT_TRUE(Pointer::IsDown());
    EXPECT_EQ(counter.clicks, clicks);
    EXPECT_FALSE(Keys::WasPressed("Space"));
    stage.Step();
    EXPECT_FALSE(Pointer::IsDown());
  }
  EXPECT_EQ(counter.clicks, 2);
  EXPECT_TRUE(Keys::WasPressed("Space"));
}

TEST(Button, AnAutoclickerIsHeardNoLongerThanItClicks) {
  Stage stage;
  Counter counter(stage.Make("ui/Button")->Get<Button>());
  for (int frames = 0; frames < 60; ++frames) {
    for (int clicks = 0; clicks < 2; ++clicks) {
      Pointer::Down(Window({}));
      Pointer::Up(Window({}));
    }
    stage.Step();
  }
  // 120 clicks were sent in 60 frames, but each needs one frame down and one frame up, so 30 are
  // heard.
  EXPECT_EQ(counter.clicks, 30);
  stage.Wait(0.5f);
  const int heard = counter.clicks;
  // Were the whole backlog kept, half a second at 60 frames a second would bring 15 more clicks
  // and make 45. Fewer than that, and none in the second after it, show that old clicks are given
  // up.
  EXPECT_LT(heard, 45);
  stage.Wait(1);
  EXPECT_EQ(counter.clicks, heard);
  stage.Tap("Button");
  EXPECT_EQ(counter.clicks, heard + 1);
}

TEST(Button, MayEndItselfAndKeepsTheSizeThatOthersGiveIt) {
  Stage stage;
  Button* button = stage.Make("ui/Button")->Get<Button>();
  Pointer::Down(Window({}));
  stage.Step(5);
  // Comes in the middle of the press, while the button is changing the same scale itself. Its own
  // movement must end at the new size of 2 and not at the one it had when the press began.
  button->Owner()->SetScale(2);
  stage.Step(5);
  Pointer::Up(Window({}));
  // Away from the button, so that its hover size does not take part in the result.
  Pointer::Move(Window({900, 500}));
  stage.Step(60);
  EXPECT_EQ(button->Owner()->Scale().x, 2);
  // The punch starts from within the click, so it and the button's own movement work on one scale
  // at the same time; neither may leave a lasting change.
  button->onClick.Add(button, [button] { Tween::PunchScale(button->Owner(), {1, 1, 0}, 0.3f); });
  stage.Tap("Button");
  Pointer::Move(Window({900, 500}));
  stage.Wait(1);
  EXPECT_NEAR(button->Owner()->Scale().x, 2, 0.001f);
  button->onClick.Clear();
  // The button ends during its own callback, so whatever runs after the listeners must not touch
  // it again. From here on the pointer is dangling, and the test asks the stage by name instead.
  button->onClick.Add(button, [button] { button->Owner()->DestroyNow(); });
  EXPECT_TRUE(stage.Tap("Button"));
  EXPECT_FALSE(stage.Find("Button"));
  EXPECT_EQ(stage.Complaints(), "");
}

TEST(CheckBox, OfAGroupJustOneIsOn) {
  Stage stage;
  Make(R"(<Object name="Tabs">
    <Object name="A" base="ui/CheckBox"><CheckBox group="tab" checked="true"/></Object>
    <Object name="B" base="ui/CheckBox" at="300 0"><CheckBox group="tab" text="Second"/></Object>
    <Object name="C" base="ui/CheckBox" at="0 200"/>
  </Object>)");
  auto* a = stage.Find("A")->Get<CheckBox>();
  auto* b = stage.Find("B")->Get<CheckBox>();
  int changes = 0;
  b->onChange.Add(b, [&] { ++changes; });
  // The text beside it counts as well.
  Vec2 onText = Window({300 + b->Area().Right() - 5, 0});
  Pointer::Down(onText);
  Pointer::Up(onText);
  // Two steps, since the press and the release are taken in one frame each.
  stage.Step(2);
  EXPECT_TRUE(b->IsChecked());
  EXPECT_FALSE(a->IsChecked());
  EXPECT_TRUE(stage.Tap("B"));  // stays on
  EXPECT_TRUE(b->IsChecked());
  // The tap on a box of a group that is already on changes nothing, so it is not reported either.
  EXPECT_EQ(changes, 1);
  // C belongs to no group and can be switched off again: two taps bring it back to where it was.
  stage.Tap("C");
  stage.Tap("C");
  EXPECT_FALSE(stage.Find("C")->Get<CheckBox>()->IsChecked());
  EXPECT_EQ(stage.Complaints(), "");
}

TEST(Slider, FollowsTheFingerInSteps) {
  Stage stage;
  auto* slider = Make(R"(<Object name="S" base="ui/Slider">
    <Slider value="3" least="1" most="5" step="1"/></Object>)")
                     ->Get<Slider>();
  // The value 3 lies halfway from 1 to 5: (3 - 1) / (5 - 1) = 0.5, which puts the knob in the
  // middle, at 0.
  EXPECT_EQ(slider->Part(), 0.5f);
  EXPECT_EQ(slider->knob->Position().x, 0);
  int changes = 0;
  slider->onChange.Add(slider, [&] { ++changes; });
  stage.Drag({0, 0}, {900, 0});
  EXPECT_EQ(slider->Value(), 5);
  // The finger ends far beyond the slider, so the value stops at 5. On the way it passes 4 and 5,
  // and each whole step is reported once.
  EXPECT_EQ(changes, 2);
  stage.Drag({0, 0}, {-80, 0});
  // The value comes from where the finger is and not from how far it moved: it stood at 5, yet a
  // little left of the middle means 2.
  EXPECT_EQ(slider->Value(), 2);
}

TEST(ProgressBar, GlidesToItsValue) {
  Stage stage;
  auto* bar = stage.Make("ui/ProgressBar")->Get<ProgressBar>();
  bar->Jump(0.5f);
  EXPECT_EQ(bar->fill->amount, 0.5f);
  int full = 0;
  bar->onFull.Add(bar, [&] { ++full; });
  // More than full counts as full: the fill glides from 0.5 and stops at 1. Jump, in contrast,
  // took effect at once.
  bar->SetValue(3);
  stage.Step(5);
  EXPECT_GT(bar->fill->amount, 0.5f);
  EXPECT_LT(bar->fill->amount, 0.9f);
  stage.Wait(2);
  EXPECT_EQ(bar->fill->amount, 1);
  EXPECT_EQ(full, 1);
}

TEST(TextInput, TakesWhatItAccepts) {
  Stage stage;
  auto* input =
      Make("<Object name='Name' base='ui/Input'><TextInput hint='Name' most='8'/></Object>")
          ->Get<TextInput>();
  auto* label = input->Owner()->GetBelow<Label>();
  EXPECT_EQ(label->Text(), "Name");
  int entered = 0;
  input->onEnter.Add(input, [&] { ++entered; });
  // No field has the focus, so these letters go nowhere; they are not saved up for the field that
  // is tapped next.
  Keys::Type("lost");
  stage.Step();
  EXPECT_EQ(input->Text(), "");
  stage.Tap("Name");
  EXPECT_TRUE(input->IsFocused());
  Keys::Type("Wölf[-]");
  stage.Step();
  EXPECT_EQ(input->Text(), "Wölf[-]");
  EXPECT_EQ(label->CountLetters(), 7);  // no mark-up
  // Home and Delete take the "W", End and three times Backspace take "[-]", and Left puts the
  // caret before the "f".
  for (const char* key : {"Home", "Delete", "End", "Backspace", "Backspace", "Backspace", "Left"}) {
    stage.Press(key);
  }
  EXPECT_EQ(input->Text(), "ölf");
  input->accepts = Letters::Digits;
  // The digits are picked out of the text, without the letter and the line break. Three of the 8
  // places are taken, so only 12345 fits, and it goes in at the caret. The letters that were there
  // before stay, though they are no digits.
  Clipboard::Write("1a2\n3456789");
  Keys::Press({.key = "V", .control = true});
  stage.Step();
  EXPECT_EQ(input->Text(), "öl12345f");
  stage.Press("Return");
  EXPECT_EQ(entered, 1);
  EXPECT_FALSE(input->IsFocused());

  input->password = true;
  input->SetText("123");
  EXPECT_EQ(label->Text(), "•••");
  input->Focus();
  // A field that is switched off must give up the focus, or keys would go on to a field that
  // nobody sees.
  input->Owner()->SetActive(false);
  EXPECT_FALSE(TextInput::Focused());
}

// What a press of each key leaves; "|" is the caret, and "<" and ">" are the selection's ends.
TEST(LineEditor, MovesSelectsAndErasesLikeADesktopsFields) {
  using Way = LineEditor::Way;
  using By = LineEditor::By;
  LineEditor line(U"Fog at sea");
  // The end is marked before the start, because a mark put in at the start would move the place of
  // the end by one.
  auto now = [&] {
    std::u32string text = line.Text();
    if (!line.Selects()) return text.insert(line.Caret(), U"|");
    return text.insert(line.To(), U">").insert(line.From(), U"<");
  };
  line.Move(Way::Back, By::Word);
  EXPECT_EQ(now(), U"Fog at |sea");
  // The selection stays fastened at 7, where the caret was, while the caret goes back to 4 and
  // then to 3.
  line.Move(Way::Back, By::Word, true);
  line.Move(Way::Back, By::Letter, true);
  EXPECT_EQ(now(), U"Fog< at >sea");
  line.Move(Way::On, By::Letter);
  EXPECT_EQ(now(), U"Fog at |sea");  // to the selection's side
  line.Erase(Way::Back, By::Word);
  EXPECT_EQ(now(), U"Fog |sea");
  // Selects all up to the end of the line, so that the next letter replaces "sea".
  line.Move(Way::On, By::Line, true);
  line.Insert(U'?');
  EXPECT_EQ(now(), U"Fog ?|");
  // There is nothing after the caret, so this does nothing; the plain Erase that follows goes
  // backwards and takes the "?".
  line.Erase(Way::On);
  line.Erase();
  EXPECT_EQ(now(), U"Fog |");
  line.MoveTo(1);
  line.SelectWord();
  EXPECT_EQ(now(), U"<Fog> ");
  line.SelectAll();
  // The first Erase removes the selection; the second one and the move then meet an empty line and
  // must leave it as it is.
  line.Erase(Way::On);
  line.Erase();
  line.Move(Way::Back, By::Word);
  EXPECT_EQ(now(), U"|");
}

// A form with three fields one above the other. The lowest, "Hidden", lies under a nameless panel
// of greater depth with a tap area of 900 by 200, so neither a tap nor Tab should reach it. The
// stage is a member and therefore exists before the constructor's body makes the form.
class TextFieldTest : public testing::Test {
 protected:
  TextFieldTest() {
    Make(R"(<Object name="Form">
      <Object name="Id" base="ui/Input" at="0 200"><TextInput/></Object>
      <Object name="Code" base="ui/Input"><TextInput hint="Code"/></Object>
      <Object name="Hidden" base="ui/Input" at="0 -200"><TextInput/></Object>
      <Object at="0 -200"><Panel depth="9"/><Sprite size="900 200"/><TapArea/></Object>
    </Object>)");
    stage.Step();
  }
  TextInput* Field(const char* name) { return stage.Find(name)->Get<TextInput>(); }
  void Shortcut(const char* key) { Keys::Press({.key = key, .control = true}); }

  Stage stage;
};

// Follow the clipboard: "owl 7" is cut from Id and pasted into Code, then Shift and Left select
// the "7", which is copied. The next Tab skips the covered field and comes round to Id, where the
// "7" is pasted twice. All of it is handled in a single step, in the order in which it was sent.
TEST_F(TextFieldTest, AllThatComesWithinOneFrameCounts) {
  stage.Tap("Id");
  Keys::Type("owl 7");
  Shortcut("A");
  Shortcut("X");
  Keys::Press("Tab");  // what is covered is passed over
  Shortcut("V");
  Keys::Press({.key = "Left", .shift = true});
  Shortcut("C");
  Keys::Press("Tab");
  Shortcut("V");
  Shortcut("V");
  stage.Step();
  EXPECT_EQ(Field("Id")->Text(), "77");
  EXPECT_EQ(Field("Code")->Text(), "owl 7");
  Keys::Press({.key = "Tab", .shift = true});
  Keys::Type("new");  // a field that Tab leads to is selected
  stage.Step();
  EXPECT_EQ(Field("Code")->Text(), "new");
  EXPECT_FALSE(Keys::WasPressed("Tab"));  // the game hears nothing of it
}

TEST_F(TextFieldTest, TheMouseSelects) {
  TextInput* field = Field("Id");
  field->SetText("two words");
  stage.Drag({-200, 200}, {250, 200});
  Shortcut("C");
  stage.Step();
  EXPECT_EQ(Clipboard::Read(), "two words");
  // Two quick taps select the word at that place, here "words"; the space before it is not part of
  // it and remains.
  stage.Tap("Id");
  stage.Tap("Id");
  Keys::Press("Backspace");
  stage.Step();
  EXPECT_EQ(field->Text(), "two ");
  stage.Tap("Code");
  EXPECT_FALSE(field->IsFocused());
}

TEST_F(TextFieldTest, ShowsWhatIsComposedAtTheCaret) {
  TextInput* field = Field("Id");
  auto* label = field->Owner()->GetBelow<Label>();
  field->SetText("up");
  stage.Tap("Id");
  // Puts the caret between "u" and "p", so that composed text has a letter on either side.
  for (const char* key : {"End", "Left"}) stage.Press(key);
  const Rect caret = field->CaretInWindow();
  const Vec2 middle = *SceneView::PlaceToTap(field->Owner());
  // The short text starts at the left, so its caret lies left of the field's middle, while its
  // height spans the middle.
  EXPECT_LT(caret.x, middle.x);
  EXPECT_LT(caret.y, middle.y);
  EXPECT_GT(caret.y + caret.height, middle.y);

  // Each call replaces what was being composed before. The label shows it at the caret, but the
  // field's own text stays "up" until something is typed.
  auto compose = [&](const char* text) {
    Keys::Compose(text);
    stage.Step();
    return label->Text();
  };
  EXPECT_EQ(compose("ni'h"), "uni'hp");
  EXPECT_EQ(compose("ni'hao"), "uni'haop");
  EXPECT_EQ(field->Text(), "up");
  EXPECT_EQ(field->CaretInWindow(), caret);  // what there is to choose from keeps its place
  Keys::Type("你好");
  stage.Step();
  EXPECT_EQ(label->Text(), "u你好p");
  EXPECT_EQ(field->Text(), "u你好p");

  compose("ma");
  // Leaving the field drops the unfinished "ma"; only typed text is kept.
  stage.Tap("Code");
  EXPECT_EQ(label->Text(), "u你好p");
}

TEST_F(TextFieldTest, KeepsItsColourHoweverOftenItIsShownEmpty) {
  TextInput* field = Field("Code");
  auto* label = field->Owner()->GetBelow<Label>();
  // The hint is shown at half the label's alpha. If each showing halved what it found, four rounds
  // would leave it almost invisible, and text entered later would not get back to 1.
  for (int i = 0; i < 4; ++i) {
    field->SetActive(false);
    field->SetActive(true);
  }
  EXPECT_EQ(label->Alpha(), 0.5f);
  field->SetText("seen");
  EXPECT_EQ(label->Alpha(), 1);
}

// Lists the places of the children that are on, relative to the parent and in the order of the
// children, which need not be the order of the layout.
std::string Places(const Object* parent) {
  std::string places;
  for (const Object* child : parent->Children()) {
    if (child->IsOn()) places += WriteText(child->Position().XY()) + "; ";
  }
  return places;
}

TEST(GridLayout, FillsLinesAndCentres) {
  Stage stage;
  Object* grid = Make(R"(<Object><GridLayout perLine="2" centre="Both"/>
    <Object name="5"/><Object name="4"/><Object name="3"/><Object name="2"/><Object name="1"/>
  </Object>)");
  // Five cells of 200 by 200 make three lines of two; with both directions centred, the columns
  // are at -100 and 100. The fifth stays in the left column.
  EXPECT_EQ(Places(grid), "-100 200; 100 200; -100 0; 100 0; -100 -200; ");
  auto* layout = grid->Get<GridLayout>();
  layout->sorted = true;
  layout->centresLines = true;
  // The fields are plain values, and the places are read before another frame passes, so the
  // layout is asked to work at once.
  layout->Arrange();
  // Sorted by name, "1" comes first, but the children are still listed from "5" to "1". So "5" has
  // the last place, alone and centred in its line at 0.
  EXPECT_EQ(Places(grid), "0 -200; 100 0; -100 0; 100 200; -100 200; ");
  // Comes and goes by itself.
  layout->centre = Centring::None;
  // Left are "4", "3" and "2". Sorted, "2" is at 0 0, "3" at 200 0, and "4" is alone in the second
  // line, centred at 100.
  grid->Child("1")->SetActive(false);
  grid->Child("5")->DestroyNow();
  stage.Step();
  EXPECT_EQ(Places(grid), "100 -200; 200 0; 0 0; ");
}

TEST(TableLayout, ColumnsAreAsWideAsTheirWidest) {
  Stage stage;
  Object* table = Make(R"(<Object><TableLayout columns="2" gap="10 20" align="Left"/>
    <Object><Sprite size="100 50"/></Object><Object><Sprite size="40 10" pivot="0 0"/></Object>
    <Object><Sprite size="60 10"/></Object>
  </Object>)");
  // The first column is 100 wide and the first row 50 high. The second cell starts at 100 + 10 and
  // is placed by its lower left corner: 10 high and centred in the row, its bottom is at -30. The
  // third is 60 wide at the left, so its middle is at 30; its row starts at -50 - 20 = -70.
  EXPECT_EQ(Places(table), "50 -25; 110 -30; 30 -75; ");
}

TEST(Pin, HoldsToTheWindowAndToWidgets) {
  Stage stage(1280, 720);
  Object* corner = Make(R"(<Object at="50 0" scale="2"><Object name="X">
    <Pin side="TopRight" offset="-10 -20"/></Object></Object>)")
                       ->Child("X");
  // The view is 1920 units wide, so its right edge is at 960. The offset of -10 is doubled by the
  // parent's scale, which gives 940; the parent's own place of 50 has no influence.
  EXPECT_NEAR(corner->WorldPosition().x, 940, 0.01f);
  Object* back = Make("<Object><Sprite picture='ui/night'/><Pin fit='Cover'/></Object>");
  Object* ground =
      Make("<Object><Sprite picture='ui/night'/><Pin fit='Cover' above='1'/></Object>");
  // One window is much wider than the first one and the other is taller than it is wide, so
  // covering is decided once by the width and once by the height.
  for (Vec2 window : {Vec2{2560, 1080}, Vec2{800, 1200}}) {
    stage.Resize(static_cast<int>(window.x), static_cast<int>(window.y));
    stage.Step();
    Rect seen = SceneView::Visible();
    EXPECT_NEAR(corner->WorldPosition().x, seen.Right() - 20, 0.1f);
    Vec2 size = back->Get<Sprite>()->size, natural = back->Get<Sprite>()->NaturalSize();
    EXPECT_GE(size.x, seen.width - 0.1f);
    EXPECT_GE(size.y, seen.height - 0.1f);
    EXPECT_NEAR(size.x / size.y, natural.x / natural.y, 0.001f);
    EXPECT_NEAR(ground->Position().y - size.y / 2, seen.y, 0.1f) << "all is cut off at the top";
  }
  Object* badge = Make(R"(<Object name="Box"><Sprite size="100 60"/>
    <Object name="B"><Pin to="#Box" side="BottomLeft"/></Object></Object>)")
                      ->Child("B");
  // Half of the box's 100 by 60, to the left and down, relative to the box.
  EXPECT_EQ(badge->Position().XY(), (Vec2{-50, -30}));
}

class ScrollTest : public testing::Test {
 protected:
  // Makes ten rows of 100 units each, 1000 in all; the XML passed in supplies the scroll widget.
  // In a view 300 high, three rows are seen at a time, and at offset 0 "Row1" is in the middle.
  Object* MakeList(const char* view) {
    std::string xml = std::string("<Object name='List'>") + view + R"(
      <Object name="Rows"><TableLayout columns="1" gap="0 0" centre="Horizontal"/>)";
    for (int i = 0; i < 10; ++i) {
      xml += "<Object name='Row" + std::to_string(i) +
             "'><Sprite size='200 100'/><Button sound=''/></Object>";
    }
    return Make((xml + "</Object></Object>").c_str());
  }
  Stage stage;
};

TEST_F(ScrollTest, DragsScrollAndTapsReachTheButtons) {
  auto* view = MakeList("<ScrollView size='200 300'/>")->Get<ScrollView>();
  int taps = 0;
  auto* second = stage.Find("Row1")->Get<Button>();
  second->onClick.Add(second, [&] { ++taps; });
  // The content's 1000 less the 300 that are seen.
  EXPECT_EQ(view->Range(), 700);
  EXPECT_TRUE(stage.Tap("Row1"));
  EXPECT_FALSE(stage.Tap("Row8"));  // outside the window
  EXPECT_EQ(taps, 1);
  stage.Drag({0, 0}, {0, 100}, 20);
  EXPECT_EQ(taps, 1);
  EXPECT_GE(view->Offset(), 100);
  stage.Wait(3);
  EXPECT_GT(view->Offset(), 110);  // it ran on
  EXPECT_FALSE(view->IsMoving());

  // A tap that stops it is no click.
  stage.Drag({0, 100}, {0, 0}, 8);
  stage.Step(2);
  ASSERT_TRUE(view->IsMoving());
  // Whichever row has come to lie under the finger, a click on it would now be counted.
  for (const char* row : {"Row0", "Row1", "Row2", "Row3"}) {
    auto* button = stage.Find(row)->Get<Button>();
    button->onClick.Add(button, [&] { ++taps; });
  }
  Pointer::Down(Window({0, 50}));
  stage.Step();
  Pointer::Up(Window({0, 50}));
  stage.Step();
  EXPECT_EQ(taps, 1);
  EXPECT_FALSE(view->IsMoving());

  // Beyond its end it comes back.
  view->Jump(0);
  stage.Drag({0, 100}, {0, -100}, 20);
  // The finger pulls the list past its start, where the offset is below zero.
  EXPECT_LT(view->Offset(), -20);
  stage.Wait(2);
  EXPECT_EQ(view->Offset(), 0);
  const Vec2 pointer = Window({0, 50});
  Pointer::Scroll(pointer, {0, -2});
  stage.Wait(1);
  EXPECT_EQ(view->Offset(), 2 * view->wheelStep);
  // The key takes the list back by one wheel step, which leaves one of the two, and it does not
  // move the pointer.
  stage.Press("Up");
  EXPECT_EQ(Pointer::Position(), pointer);
  Pointer::Scroll(Window({}), {9, 0});  // sideways is not its way
  stage.Wait(1);
  EXPECT_EQ(view->Offset(), view->wheelStep);
  view->ScrollToChild(stage.Find("Row9"));
  stage.Wait(1);
  // The last row cannot come to the middle; the list stops at its range of 700, where "Row8" is in
  // the middle and can be tapped.
  EXPECT_EQ(view->Offset(), 700);
  EXPECT_TRUE(stage.Tap("Row8"));
}

TEST_F(ScrollTest, SnapsToTheNearest) {
  auto* view = MakeList("<ScrollView size='200 300' snaps='true'/>")->Get<ScrollView>();
  stage.Drag({0, 0}, {0, 230}, 40);
  stage.Wait(2);
  float rest = view->Offset() / 100;
  EXPECT_GE(rest, 2);
  EXPECT_EQ(rest, std::round(rest));
  // At an offset of 200 the rows 2, 3 and 4 are seen and the middle one is "Row3", hence the 1
  // that is added.
  EXPECT_EQ(view->Nearest()->Name(), "Row" + std::to_string(static_cast<int>(rest) + 1));
}

TEST_F(ScrollTest, AListReusesItsRows) {
  auto* view = Make(R"(<Object name="List"><ScrollView size="520 400"/>
    <ListView row="ui/ListRow" length="84" gap="16"/></Object>)")
                   ->Get<ScrollView>();
  auto* list = view->Get<ListView>();
  int fills = 0;
  // The list calls this again whenever scrolling gives a row a new index, so what it refers to has
  // to outlive the scrolling.
  list->Show(1000, [&](Object* row, int index) {
    ++fills;
    row->GetBelow<Label>()->SetText(std::to_string(index));
  });
  // Each row takes 84 + 16 = 100, and there is no gap after the last one.
  EXPECT_EQ(view->Length(), 1000 * 100 - 16);
  EXPECT_LE(fills, 6);
  list->ScrollTo(500);
  stage.Wait(2);
  ASSERT_TRUE(list->RowAt(500));
  EXPECT_EQ(list->RowAt(500)->GetBelow<Label>()->Text(), "500");
  EXPECT_NEAR(list->RowAt(500)->WorldPosition().y, 0, 1);
  // However far it scrolls, the rows that leave the view are filled anew for those that enter it.
  EXPECT_LE(view->content->Children().size(), 6u);
  list->Show(2, [](Object*, int) {});
  stage.Wait(1);
  // Two rows are 184 long and fit into the 400 of the view, so the old offset, far down the list,
  // must not remain.
  EXPECT_EQ(view->Offset(), 0);
  EXPECT_FALSE(list->RowAt(500));
  EXPECT_TRUE(list->RowAt(1));
}

TEST(ListView, HasCardsBesideEachOther) {
  Stage stage;
  Object* object = Make(R"(<Object><ScrollView size="700 300"/>
    <ListView row="ui/ListRow" length="84" gap="16" columns="2"/></Object>)");
  auto* list = object->Get<ListView>();
  list->Show(101, [](Object* row, int index) { row->SetName(std::to_string(index)); });
  // 101 cards in two columns need 51 lines, the last with a single card.
  EXPECT_EQ(object->Get<ScrollView>()->Length(), 51 * 100 - 16);
  const Vec3 first = list->RowAt(0)->Position(), second = list->RowAt(1)->Position();
  EXPECT_EQ(first.y, second.y);
  EXPECT_EQ(first.x, -second.x);
  EXPECT_LT(first.x, 0);
  list->ScrollTo(100);
  stage.Wait(2);
  // At the end the last three lines are in view, with the cards 96 to 100. The last one stands in
  // the left column and is not centred.
  for (int index : {96, 99, 100}) {
    ASSERT_TRUE(list->RowAt(index)) << index;
    EXPECT_EQ(list->RowAt(index)->Name(), std::to_string(index));
  }
  EXPECT_FLOAT_EQ(list->RowAt(100)->Position().x, first.x);
}

TEST(Typewriter, ShowsLetterByLetter) {
  Stage stage;
  Object* object = Make("<Object><Label text='Hello there'/><Typewriter speed='10'/></Object>");
  auto* label = object->Get<Label>();
  stage.Wait(0.55f);
  // At 10 letters a second, 0.55 seconds show five; when all are shown, -1 takes the place of a
  // count.
  EXPECT_EQ(label->letters, 5);
  stage.Wait(1);
  EXPECT_EQ(label->letters, -1);
}

TEST(SceneView, ACamerasBackgroundAndASidewaysShadeLieWhereTheyShould) {
  Stage stage;
  Make("<Object><Camera background='#00ff00' viewport='0 0 1 0.5'/></Object>");
  auto* bar = Make(
                  "<Object><Sprite size='1000 100' colour='#ff0000' bottom='#0000ff' "
                  "sideways='true'/></Object>")
                  ->Get<Sprite>();
  bar->Show(Picture::Plain());
  Screen screen(1280, 720);
  screen.SetStill(true);
  screen.Begin();
  SceneView::Draw(screen);
  screen.End();
  const Pixels pixels = screen.Capture();
  // Takes the second lowest byte of a pixel near the left edge. Rows count from the top of the
  // window, so row 700 lies in the camera's lower half and row 20 above it.
  auto green = [&](int y) { return pixels.Row(y)[10] >> 8 & 0xff; };
  EXPECT_EQ(green(700), 255u);
  EXPECT_LT(green(20), 100u);
  // Row 540 is the middle of the lower half, where the bar lies. Its colour changes from left to
  // right, but not from one row to another.
  EXPECT_NE(pixels.Row(540)[540], pixels.Row(540)[740]);
  EXPECT_EQ(pixels.Row(535)[540], pixels.Row(545)[540]);
}

TEST(SceneView, ACameraIsTouchedOnlyInItsPartOfTheWindow) {
  Stage stage;
  Make("<Object><Camera depth='0' layers='Default'/></Object>");
  Make("<Object><Camera depth='1' layers='Map' viewport='0.5 0 0.5 1'/></Object>");
  Make("<Object name='Back'><TapArea size='5000 5000'/></Object>");
  Make("<Object name='Map' layer='Map'><TapArea size='5000 5000'/></Object>");
  // Both areas are larger than the window, so only the cameras decide. At 200 the second camera
  // has no part; at 900 it lies above the first, and it sees only the layer "Map".
  EXPECT_EQ(SceneView::WidgetAt({200, 300})->Name(), "Back");
  EXPECT_EQ(SceneView::WidgetAt({900, 300})->Name(), "Map");
}

}  // namespace

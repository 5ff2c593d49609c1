/*
 * Checks the queue that shows one window after another, the layers that darken the screen behind
 * them, and the popup and canvas managers that feed it. A window asked for waits switched off
 * until a frame lets the queue turn it on, and switching it off makes room for the next; so the
 * tests alternate requests, frames and SetActive(false). Darkening also takes time to come and go,
 * hence the half-second waits before layers are read.
 */
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/layout/TemplatesFromSlots.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QConsts.h"
#include "game/ui/windows/QueuedWindow.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "tests/game/app/AppTest.h"

namespace {

// A window without a template of its own, which may find that it has nothing to show.
class NewsWindow : public Component {
 public:
  // Counts each opening, even one without news, in which the window switches itself off while it
  // is still being switched on.
  void OnEnabled() override {
    ++shown;
    if (hasNews)
      Get<WindowFrame>()->Show("News", "A new machine!", {{"PLAY"}, {"LATER"}});
    else
      SetActive(false);
  }
  // Both are static because the managers create the window by its class, and a test has to set
  // them before there is an object. The fixture resets them.
  static inline bool hasNews = true;
  static inline int shown = 0;
};
REGISTER_COMPONENT(NewsWindow, Component)

class GiftWindow : public Component {};
REGISTER_COMPONENT(GiftWindow, Component)

class FocusListener : public Component {
 public:
  static void Describe(ClassTable<FocusListener>& t);
  void OnCreated() override {
    NotificationCenter::AddObserver(this, kShowOtherWindowFocus);
    NotificationCenter::AddObserver(this, kCloseOtherWindowFocus);
  }
  void OnShow() { heard += "show "; }
  void OnClose() { heard += "close "; }
  std::string heard;
};
REGISTER_COMPONENT(FocusListener, Component)
void FocusListener::Describe(ClassTable<FocusListener>& t) {
  t.Call(kShowOtherWindowFocus, &FocusListener::OnShow);
  t.Call(kCloseOtherWindowFocus, &FocusListener::OnClose);
}

class WindowsTest : public AppTest {
 protected:
  // The layers have to be there before the queue is asked for. The static fields of NewsWindow
  // outlast a test and are put back here.
  WindowsTest() {
    NewsWindow::hasNews = true;
    NewsWindow::shown = 0;
    layers = Template::Make("windows/WindowLayers");
    queue = OtherWindowsManager::Instance();
  }
  // The window is built loose and switched off, and only then moved to the root, so its components
  // don't wake before the queue turns it on.
  static Object* MakeWindow(std::string name) {
    Object* window = Object::MakeLoose(std::move(name));
    window->SetActive(false);
    window->Add<QueuedWindow>();
    window->MoveToRoot();
    return window;
  }
  std::string Shown() const { return queue->DebugGetCurrentWindowName(); }
  bool IsOn(const char* layer) const { return layers->Child(layer)->IsActive(); }

  Object* layers;
  OtherWindowsManager* queue;
};

TEST_F(WindowsTest, ShowsTheLowestPriorityFirstThenInOrderOfArrival) {
  Object* windows[] = {MakeWindow("A"), MakeWindow("B"), MakeWindow("C"), MakeWindow("D")};
  queue->ShowWindow(windows[0]);
  queue->ShowWindow(windows[1], 4);
  queue->ShowWindow(windows[2]);
  queue->ShowWindow(windows[3], -5);
  // A is in the queue already, so the 1 is ignored; otherwise it would come before B with its 4,
  // and the order would be DABC.
  queue->ShowWindow(windows[0], 1);  // keeps its first number
  std::string order;
  for (int i = 0; i < 4; ++i) {
    Frame::Step();
    order += Shown();
    // The window on screen no longer counts as waiting, and A, asked for twice, counts once.
    EXPECT_EQ(queue->GetQueuedWindowsCount(), 3 - i);
    queue->CurrentActiveWindow()->SetActive(false);
  }
  EXPECT_EQ(order, "DBAC");
}

// After a spin what it has won, from the coins to the wheel, and then that none are left; in the
// lobby the welcome, an offer, gifts and the goals.
TEST_F(WindowsTest, WhateverComesFirstTheyShowInTheOrderOfTheirPlaces) {
  namespace At = QConsts;
  // Written in the order in which they should show. The loop below asks for them in a mixed order,
  // each once, so only the numbers can restore this one.
  const int places[] = {
      At::priority_big_win, At::priority_level_up,   At::priority_new_star, At::priority_star_spin,
      At::MultiplierWheel,  At::OutOfCreditsMessage, At::LoginWelcome,      At::Sales,
      At::Awards,           At::DailyGoals};
  std::vector<Object*> windows;
  for (int place : places) windows.push_back(MakeWindow(Str(place)));
  for (int i : {5, 0, 8, 3, 9, 1, 6, 2, 4, 7}) queue->ShowWindow(windows[i], places[i]);
  for (Object* window : windows) {
    Frame::Step();
    EXPECT_EQ(Shown(), window->Name());
    window->SetActive(false);
  }
}

TEST_F(WindowsTest, DarkensAndTakesTheFocusWhileWindowsShow) {
  auto* listener = Object::Make("Listener")->Add<FocusListener>();
  Object* a = MakeWindow("A");
  Object* b = MakeWindow("B");
  // B differs from A in both respects: it darkens with another layer and lets clicks through, so
  // the click stop has to go when B follows.
  b->Get<QueuedWindow>()->DarkenBackgroundType = WindowDarkenType::Vignette;
  b->Get<QueuedWindow>()->AllowClickThrough = true;
  queue->ShowWindow(a);
  queue->ShowWindow(b);
  Wait(0.5f);
  EXPECT_TRUE(IsOn("Full") && IsOn("ClickStop") && !IsOn("Vignette"));
  a->SetActive(false);
  Wait(0.5f);
  EXPECT_TRUE(!IsOn("Full") && !IsOn("ClickStop") && IsOn("Vignette"));
  b->SetActive(false);
  Wait(0.5f);
  EXPECT_FALSE(IsOn("Vignette"));
  // Each window announces itself, but the focus is given back only when the last one has closed,
  // not between A and B.
  EXPECT_EQ(listener->heard, "show show close ");
  // A layer on its way out comes back for the next window.
  queue->ShowWindow(a);
  Wait(0.5f);
  a->SetActive(false);
  Frame::Step(3);
  queue->ShowWindow(a);
  Wait(0.5f);
  EXPECT_TRUE(IsOn("Full"));
}

TEST_F(WindowsTest, WaitsWhileBlockedAndClosesAllForAnotherScene) {
  Object* a = MakeWindow("A");
  Object* b = MakeWindow("B");
  queue->SetBlocked(true);
  queue->ShowWindow(a);
  queue->ShowWindow(b);
  Frame::Step(3);
  // A block holds back even the first window, and nothing is lost: A appears in the frame after
  // the block ends.
  EXPECT_EQ(Shown(), "");
  queue->SetBlocked(false);
  Frame::Step();
  EXPECT_EQ(Shown(), "A");
  queue->ClearQueueAndDisableCurrentWindow();
  Frame::Step(3);
  // B never showed and must not show now, because clearing empties the queue as well as closing A.
  // The layers go with them.
  EXPECT_TRUE(!a->IsOn() && !b->IsOn() && !IsOn("Full") && !IsOn("ClickStop"));
}

TEST_F(WindowsTest, AWindowThatClosesItselfWhileItOpensDoesNotHoldTheScreen) {
  NewsWindow::hasNews = false;
  Object* window = Object::MakeLoose("Quick");
  window->SetActive(false);
  window->Add<NewsWindow>();  // before its QueuedWindow, which therefore never wakes
  window->Add<QueuedWindow>();
  window->MoveToRoot();
  queue->ShowWindow(window);
  Object* next = MakeWindow("Next");
  queue->ShowWindow(next);
  Frame::Step(3);
  // It was opened once and not tried again, and the queue went on to the next window by itself.
  EXPECT_EQ(NewsWindow::shown, 1);
  EXPECT_EQ(Shown(), "Next");
  next->SetActive(false);
  Wait(0.5f);
  // The window that closed itself must not leave the screen shut once the last real one has gone.
  EXPECT_FALSE(IsOn("ClickStop"));
}

TEST_F(WindowsTest, NoWindowWaitsForAStripThatGoesByItself) {
  Object *strip = MakeWindow("Strip"), *first = MakeWindow("First"), *second = MakeWindow("Second");
  // A window whose panel can't be touched doesn't hold up the queue.
  strip->GetOrAdd<Panel>()->touchable = false;
  queue->ShowWindow(strip);
  Frame::Step(3);
  EXPECT_EQ(Shown(), "Strip");
  queue->ShowWindow(first);
  queue->ShowWindow(second);
  Frame::Step(3);
  EXPECT_EQ(Shown(), "First");
  // First is on screen when the strip goes, so this must neither close it nor bring Second
  // forward.
  strip->SetActive(false);
  Frame::Step(3);
  EXPECT_EQ(Shown(), "First");
  // With 1 the strip is ahead of Second, yet Second needn't wait for it to close. Once Second has
  // gone, the strip is the window that remains.
  queue->ShowWindow(strip, 1);
  first->SetActive(false);
  Frame::Step(3);
  EXPECT_EQ(Shown(), "Second");
  second->SetActive(false);
  Frame::Step(3);
  EXPECT_EQ(Shown(), "Strip");
}

TEST_F(WindowsTest, PopupsByClassAreLoadedOnceAndFillTheCommonOne) {
  auto* news = ConnectionlessPopupManager::EnableWindow<NewsWindow>(128, true);
  ASSERT_TRUE(news);
  // The call returns the window at once, but it becomes active only when the queue gets its next
  // frame.
  EXPECT_FALSE(news->IsActive());
  Frame::Step();
  EXPECT_EQ(Shown(), "NewsWindow");
  EXPECT_EQ(news->Owner()->FindBelow("Title")->Get<Label>()->Text(), "News");
  // Two buttons were given to the frame, so its second is on and its third is off.
  EXPECT_TRUE(news->Owner()->FindBelow("Second")->IsActive());
  EXPECT_FALSE(news->Owner()->FindBelow("Third")->IsActive());
  news->Get<WindowFrame>()->Close();
  // Closing keeps the object, and the next request gets the same one.
  EXPECT_EQ(ConnectionlessPopupManager::GetWindow<NewsWindow>(), news);
  news->Owner()->DestroyNow();
  // After the object is destroyed the manager must load a new one and not hand out the old
  // pointer.
  EXPECT_TRUE(ConnectionlessPopupManager::GetWindow<NewsWindow>());
  // Stands before the unknown name below, which is meant to cause a complaint.
  EXPECT_EQ(complaints, "");
  EXPECT_FALSE(ConnectionlessPopupManager::GetWindow("NoSuchWindow"));
  EXPECT_TRUE(Contains(complaints, "Unable to load Component type NoSuchWindow"));
}

TEST_F(WindowsTest, CanvasWindowsTakeOnePlaceInTheQueue) {
  auto* canvas = CanvasWindowManager::Instance();
  auto* news = canvas->ShowCanvasMonolith<NewsWindow>(128);
  auto* gift = canvas->ShowCanvasMonolith<GiftWindow>(4);
  Object* other = MakeWindow("Other");
  queue->ShowWindow(other, 200);
  // News and gift share the one place of the canvas; the other place is Other's.
  EXPECT_EQ(queue->GetQueuedWindowsCount(), 2);
  Frame::Step();
  // News was asked for first and shows first, though gift has the lower number.
  EXPECT_TRUE(news->IsActive() && !gift->IsActive());
  news->SetActive(false);
  // No frame is needed between two windows of the same canvas. Other has to wait until both are
  // done.
  EXPECT_TRUE(gift->IsActive());
  gift->SetActive(false);
  Frame::Step(2);
  EXPECT_EQ(Shown(), "Other");
  other->SetActive(false);

  // One with nothing to show makes way for the next.
  NewsWindow::hasNews = false;
  canvas->ShowCanvasMonolith<NewsWindow>(128);
  canvas->ShowCanvasMonolith<GiftWindow>(128);
  Frame::Step(3);
  // News switched itself off while opening, and gift took over within the canvas's place.
  EXPECT_TRUE(gift->IsActive());
  canvas->ClearQueueAndDisableCurrentWindow();
  Frame::Step(3);
  EXPECT_EQ(Shown(), "");
}

TEST_F(WindowsTest, APopupOutlivesTheSceneAndItsQueue) {
  auto* gift = ConnectionlessPopupManager::EnableWindow<GiftWindow>(128, true);
  Frame::Step();
  EXPECT_TRUE(gift->IsActive());
  // The popup is still open when the layers are destroyed and is closed without them. From here on
  // the fixture's own pointer to them must not be used.
  layers->DestroyNow();
  gift->SetActive(false);
  Template::Make("windows/WindowLayers");
  // The same popup comes back and can be queued again with the new layers; having been shown in
  // the old ones must not keep it out.
  EXPECT_EQ(ConnectionlessPopupManager::EnableWindow<GiftWindow>(128, true), gift);
  Frame::Step();
  EXPECT_TRUE(gift->IsActive());
  EXPECT_EQ(complaints, "");
}

TEST_F(AppTest, AFolderOfTemplatesIsLoadedOnceAndByTag) {
  auto make = [](const char* filter) {
    return Template::MakeFromText(
               Str("<Object><TemplatesFromSlots folder=\"effects\" ", filter, "/></Object>"))
        ->Get<TemplatesFromSlots>();
  };
  TemplatesFromSlots* all = make("");
  // The number is taken from the folder, so a new effect doesn't break the test.
  std::size_t count = Template::List("effects").size();
  EXPECT_EQ(all->Owner()->Children().size(), count);
  EXPECT_NE(all->Owner()->Child("CoinRain"), nullptr);
  // Loading again must not add second copies.
  all->LoadAll();
  EXPECT_EQ(all->Owner()->Children().size(), count);
  // With no tags given, including by tag lets nothing in and excluding by tag keeps nothing out.
  EXPECT_TRUE(make("tagFilterMode=\"Include\"")->Owner()->Children().empty());
  EXPECT_EQ(make("tagFilterMode=\"Exclude\"")->Owner()->Children().size(), count);
}

}  // namespace

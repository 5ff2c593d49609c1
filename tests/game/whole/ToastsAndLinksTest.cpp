/*
 * Checks what reaches the player unasked, such as toasts and server messages, and where links and
 * the back action lead. The tests fill a queue or a path directly, let game time pass, and read
 * the order back from the screen or from a recorded story. Some of them change state that outlives
 * a WholeGame, such as the clock and the replaced profile slots, and put it back at the end.
 */
#include <gtest/gtest.h>

#include "core/DateTime.h"
#include "core/Json.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/challenges/GoalInfo.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/links/NavigationTracker.h"
#include "game/lobby/links/ShowSceneManager.h"
#include "game/sync/ServerMessages.h"
#include "game/ui/toasts/ToastNotificationManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

using Toasts = ToastNotificationManager;

// The name goes into the goal twice, so that the test can recognise the toast by the description
// it shows.
Notification GoalToast(const char* name) {
  return {nullptr, Toasts::DAILY_GOAL, {{"goal", GoalInfoPair{{name, 1, 8, name, true}, 7}}}};
}

TEST(Toasts, ShowInTheirSeatByPriorityQuickerWhenTheyPileUpAndEndAtATap) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  Toasts* toasts = Toasts::Instance();
  int completed = 0;
  toasts->onNotifsComplete.Add(toasts, [&] { ++completed; });
  auto shown = [&] { return game.Read("Notice/Toast/SimpleMessageToast/Message"); };
  ASSERT_TRUE(toasts->CanShowToasts());
  // Held back while the queue fills, so that priority decides and not arrival. The lower number
  // goes first and equals keep their order: B at 40, A at 1 and C at 40 come out as A, B, C.
  Toasts::SetCanShowToasts(false);
  Toasts::ShowMessage("B", 40);
  Toasts::ShowMessage("A", 1);
  Toasts::ShowMessage("C", 40);
  toasts->AddNotificationToQueue(GoalToast("not in the lobby"), 0);
  game.Wait(1);
  Toasts::SetCanShowToasts(true);
  game.Wait(1);
  TakePicture("Lobby-Toast");
  for (const char* text : {"A", "B", "C"}) {
    EXPECT_EQ(shown(), text);
    EXPECT_EQ(completed, 0);
    game.Wait(3.5f);
  }
  EXPECT_EQ(completed, 1);
  Toasts::ShowMessage("Alone", 1);
  game.Wait(4.2f);
  // After 4.2 seconds the lone toast is still up, though 3.5 were enough for each of those that
  // had others waiting.
  EXPECT_EQ(completed, 1);

  // That one goes with the lobby.
  ASSERT_TRUE(game.EnterMachine("Knight"));
  toasts->AddNotificationToQueue(GoalToast("Spin"), 40);
  toasts->AddNotificationToQueue(GoalToast("Win"), 40);
  // This pair leaves out the last two goal fields that GoalToast fills in, and must still find the
  // queued "Spin" and spare "Win".
  toasts->EmergencyRemoveFromQueue(Toasts::DAILY_GOAL, "goal", GoalInfoPair{{"Spin", 1, 8}, 7});
  game.Wait(1);
  TakePicture("Knight-Toast");
  EXPECT_EQ(game.Read("Goal/Description") + game.Read("Goal/Index"), "Win2.");
  ASSERT_TRUE(game.Tap("PurseDrop/Toast/DailyGoalsBannerToast"));
  game.Wait(0.5f);
  EXPECT_FALSE(game.Find("DailyGoalsBannerToast"));
  // One for the lobby's queue, one for "Alone" which left with the lobby, and one for the toast
  // that was tapped.
  EXPECT_EQ(completed, 3);
  EXPECT_EQ(game.Complaints(), "");
}

TEST(ServerMessages, ComeOneAfterTheOtherAndCannotBeTappedAwayUnread) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  ServerMessages::Process(
      Json::Parse(R"([{"msg": "Welcome back!", "ack": "OK"}, {"msg": "Bye", "ack": "CLOSE"}])"));
  NotificationCenter::PostNotification(nullptr, kDataReady);
  game.Wait(0.6f);
  EXPECT_FALSE(game.Find("MessagePopup/Close"));
  ASSERT_TRUE(game.Tap("MessagePopup/Buttons/First"));
  for (const char* left : {"Bye", ""}) {
    game.Wait(1);
    game.Press("Escape");
    game.Step(2);
    // With no message left, value_or supplies a default one, so both turns can compare the same
    // field.
    EXPECT_EQ(ServerMessages::First().value_or(MessageParams()).Message, left);
  }
  EXPECT_FALSE(game.Find("MessagePopup"));
}

TEST(Links, TheLatestMachineOpensAfterTheWindowsThatWait) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(30);
  ConnectionlessPopupManager::EnableWindow("SettingsWindow", 110, true);
  EXPECT_FALSE(ShowSceneManager::ShowScene("NoSuchMachine"));
  EXPECT_TRUE(ShowSceneManager::ShowScene("Stacked"));
  EXPECT_TRUE(ShowSceneManager::ShowScene("Knight"));
  // The open window must hold the transition back; it starts only after the tap on Close.
  game.Wait(4);
  ASSERT_TRUE(game.Tap("SettingsWindow/Close"));
  ASSERT_TRUE(game.WaitUntil(WholeGame::InMachine));
  EXPECT_EQ(LevelManager::currentLevelName(), "Knight");

  auto ago = [](int days) { return (SystemClock::UtcNow() - TimeSpan::Days(days)).ToText(); };
  Preferences::Set(
      "promo_unlocked_scenes",
      Json::MakeMap({{"Young", ago(59)}, {"Old", ago(61)}, {"Ahead", ago(-999)}}).Write());
  EXPECT_TRUE(ShowSceneManager::IsTemporaryUnlockScene("Young"));
  EXPECT_TRUE(ShowSceneManager::IsTemporaryUnlockScene("Ahead"));  // the clock was wrong
  EXPECT_FALSE(ShowSceneManager::IsTemporaryUnlockScene("Old"));
  // "Ahead" was dated 999 days ahead and would still lie 938 days in the future now. That it has
  // run out shows that the future date was not kept as it stood.
  SystemClock::Advance(TimeSpan::Days(61));
  EXPECT_FALSE(ShowSceneManager::IsTemporaryUnlockScene("Ahead"));
  SystemClock::Thaw();
  EXPECT_FALSE(Contains(Preferences::GetText("promo_unlocked_scenes", ""), "Old"));
}

TEST(Links, BackLeadsFromProfileToProfileToTheMachineAndThenToTheLobby) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight"));
  // Static, so that the replacements below can write to it without capturing anything.
  static std::string story;
  ProfileScreenSlots::ShowPlayerProfile.Replace([](const std::string& member, ProfileTab tab) {
    story += Str(member, ":", EnumName(tab), " ");
    NavigationTracker::Instance()->AddScreen(ScreenType::Profile, member);
  });
  ProfileScreenSlots::ClosePlayerProfile.Replace([] { story += "closed "; });
  NavigationTracker* way = NavigationTracker::Instance();
  // The path is anna, bo, cy, with the second cy adding no step. Three times back therefore shows
  // bo, then anna on the tab she was left on, then closes the profile. The replacement adds each
  // shown profile again, which must not lengthen the path.
  way->AddScreen(ScreenType::Profile, "anna")->tab = ProfileTab::Friends;
  for (const char* member : {"bo", "cy", "cy"}) way->AddScreen(ScreenType::Profile, member);
  for (int i = 0; i < 3; ++i)
    NotificationCenter::PostNotification(nullptr, NavigationTracker::OnExecuteBackAction);
  game.Wait(2);
  EXPECT_EQ(story, "bo:Profile anna:Friends closed ");
  EXPECT_TRUE(WholeGame::InMachine());
  way->ExecuteBackAction();
  EXPECT_TRUE(game.WaitUntil(WholeGame::InLobby));
  ProfileScreenSlots::ShowPlayerProfile.Restore();
  ProfileScreenSlots::ClosePlayerProfile.Restore();
}

}  // namespace

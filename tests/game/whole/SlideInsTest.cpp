/*
 * Plays the game without a window and compares Player's credits before, during and after a reward
 * slides in, then tries smaller interface parts one at a time. The SlideIns tests trigger a gain,
 * let game time pass in measured waits, and check that the money arrives once, even when the scene
 * is left early. The SmallPieces tests build their objects from template text on a bare Stage
 * where the whole game isn't needed. The waits are tuned to the length of the animations, so a
 * change of timing there shows up here as a wrong balance or text.
 */
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/labels/RandomMessage.h"
#include "game/ui/slide_ins/CreditsGainedFrictionless.h"
#include "game/ui/slide_ins/SlideInSlots.h"
#include "game/ui/slide_ins/StatViewReplicator.h"
#include "game/ui/text/WinMessage.h"
#include "game/ui/textures/UIAtlasSerialization.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

TEST(SlideIns, WithoutTheStarJackpotALevelSlidesInAndPaysOnce) {
  WholeGame game;
  // WholeGame's constructor replaces this slot with one that grants nothing, so the real handler
  // has to be put back before any level is gained.
  BonusSlots::HandleLevelUpRewards.Restore();
  game.SetLevel(12);
  std::vector<LockedFeature> features = FeatureLocker::Instance()->FeatureList();
  const LockedFeature* stars =
      FeatureLocker::Instance()->GetFeatureFromName(FeatureNames::PLAYER_LEVEL_STAR_JACKPOT);
  // The pointer leads into the locker's own list while features is a copy, so only its offset
  // carries over: a feature at data() + 2 is erased at begin() + 2. This has to happen before
  // SetFeatureList replaces that list.
  features.erase(features.begin() + (stars - FeatureLocker::Instance()->FeatureList().data()));
  ASSERT_TRUE(game.EnterLobby());
  FeatureLocker::Instance()->SetFeatureList(features);
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  // Fills the experience up to the threshold and runs the check that a spin would lead to. The
  // bonus is read after the check, when the level has already risen.
  auto levelUp = [] {
    Player::Instance().SetExperience(Economy::xpNeeded);
    PlayerScore::CheckForLevelUp();
    return Economy::levelCreditBonus();
  };
  // The balance expected so far, which runs one reward behind the levels. From P, the first turn
  // still finds P one second after levelling; the second finds P + r1, so the first reward has
  // landed while the second is still on its way.
  Decimal paid = Player::Instance().credits();
  for (int levels = 0; levels < 2; ++levels) {
    const Decimal reward = levelUp();
    game.Wait(1);
    EXPECT_EQ(Player::Instance().credits(), paid);
    paid += reward;
  }
  TakePicture("level");
  game.Wait(5);
  TakePicture("club");
  EXPECT_EQ(game.Read("ClubPoints/SlideIn/Panel/Amount"), "+50");
  EXPECT_FALSE(SlotsEngine::WaitForLevelUp);
  game.Wait(5);
  // Both rewards are in by now, and the club panel that followed has added no credits.
  EXPECT_EQ(Player::Instance().credits(), paid);

  ASSERT_TRUE(game.CloseWindows());
  game.SetLevel(15);
  paid += levelUp();  // cut short, it comes again in the next machine
  // EnterMachine goes by way of the lobby, so the slide-in loses its scene before it has paid. The
  // reward must still arrive exactly once.
  ASSERT_TRUE(game.EnterMachine("Knight"));
  game.Wait(5);
  EXPECT_EQ(Player::Instance().credits(), paid);
  EXPECT_EQ(game.Complaints(), "");
}

TEST(SlideIns, AGainHangsBelowTheBalanceOfEachSceneAndPaysAsItGoes) {
  WholeGame game;
  for (bool inLobby : {true, false}) {
    ASSERT_TRUE((inLobby ? game.EnterLobby() : game.EnterMachine("Knight")) && game.CloseWindows());
    Decimal before = Player::Instance().credits();
    auto* slideIn = CreditsGainedFrictionless::Instance();
    slideIn->Show("TAP FOR COINS", 65, 117);
    game.Wait(2);
    TakePicture("gain");
    EXPECT_EQ(slideIn->amountLabel->Text(), "+65");
    EXPECT_GT(Widget::Bounds(slideIn->amountLabel->Owner()).height, 20);
    Vec3 balance = Scenes::FindTag("PlayerCreditsStatView")->WorldPosition();
    Vec3 copy = slideIn->statViewReplicator->StatViewDuplicateObject->WorldPosition();
    // Only X and Y are compared, as the copy may lie at another depth than the balance it covers.
    EXPECT_LT((copy - balance).XY().Length(), 0.1f);
    // Two seconds in, the gain is announced but not yet booked; two seconds later it is booked and
    // the slide-in is gone.
    EXPECT_EQ(Player::Instance().credits(), before);
    game.Wait(2);
    EXPECT_FALSE(slideIn->IsActive());
    EXPECT_EQ(Player::Instance().credits(), before + 65);
  }
  const Decimal before = Player::Instance().credits();
  CreditsGainedFrictionless::Instance()->Show("TAP FOR COINS", 65, 117);
  // One second is too early for the payment, as the loop above has shown, so the 65 must survive
  // the change of scene.
  game.Wait(1);
  game.Press("Escape");  // leads home all the same
  EXPECT_TRUE(game.WaitUntil(WholeGame::InLobby, 30));
  EXPECT_EQ(Player::Instance().credits(), before + 65);
  EXPECT_EQ(game.Complaints(), "");
}

TEST(SmallPieces, ASecondWinMessageIsNotCutOffByTheFirst) {
  Stage stage;
  auto* message = Template::MakeFromText(R"(<Object name="Message"><Label/>
      <WinMessage messageLabel="#Message" usePanelForFading="false" messageShowDelay="0.5"/></Object>)")
                      ->Get<WinMessage>();
  message->ShowMessage("one");
  stage.Wait(2.6f);  // it is fading out
  // Shown in the middle of the first message's fade. If that fade ran on, it would pull the alpha
  // of the new text down or switch the object off.
  message->ShowMessage("two");
  stage.Wait(1);
  EXPECT_EQ(stage.Read("Message"), "two");
  EXPECT_EQ(message->messageLabel->Alpha(), 1);
  message->ShowMessage("three");
  // The check comes before each step, so the state right after ShowMessage is tested too, before a
  // frame has passed.
  for (int frame = 0; frame < 60; ++frame, stage.Step()) {
    ASSERT_EQ(message->messageLabel->Alpha(), 1);  // nor does it blink
  }
  stage.Wait(2);
  EXPECT_FALSE(message->IsActive());
}

TEST(SmallPieces, ASwitchStartsAsSavedAndTakesItsPartnersAlong) {
  Stage stage;
  Template::MakeFromText(R"(<Object name="Switch">
      <ToggleableButton OnButton="#On" OffButton="#Off" isSavedState="true" savedStateKey="lamp"/>
      <Object name="On"><Button size="99 99" onClick="RaiseClicked"/><ButtonClickedEvent/>
        <ActivePartners partners="#Night" useOppositeStates="true"/></Object>
      <Object name="Off"><Button size="99 99" onClick="RaiseClicked"/><ButtonClickedEvent/></Object>
      <Object name="Night"/></Object>)");
  stage.Step(2);
  // The switch starts on, which hides Off. Night is a partner of On with opposite states, so it is
  // hidden as long as On is shown.
  EXPECT_FALSE(stage.Find("Night") || stage.Find("Off"));
  ASSERT_TRUE(stage.Tap("On"));
  EXPECT_TRUE(stage.Find("Night") && stage.Find("Off"));
  // The fallback is 1, so a 0 can only come from a value that the tap has stored.
  EXPECT_EQ(Preferences::GetInt("lamp", 1), 0);
}

TEST(SmallPieces, MovedChildrenKeepOnlyThePreservedAxes) {
  Stage stage;
  Template::MakeFromText(R"(<Object><Object name="Home"/><Object name="Van">
      <OnAwakeMoveChildrenToElsewhere elsewhereParent="#Home" preservePosX="true" childTransforms="1 2 3 0 0 0 4 4 4"/>
      <Object name="A" at="7 8" scale="2"/><Object name="B" at="5 6" scale="2"/></Object></Object>)");
  stage.Step(2);
  // The nine numbers describe one child, A. Its x of 7 is preserved, while y and z come from the
  // list as 2 and 3.
  EXPECT_EQ(stage.Find("Home/A")->Position(), Vec3(7, 2, 3));
  // B has no entry left in the list: it keeps its x of 5, and the rest falls back to zero, with a
  // scale of 1 instead of its former 2.
  EXPECT_EQ(stage.Find("Home/B")->Position(), Vec3(5, 0, 0));
  EXPECT_EQ(stage.Find("Home/B")->Scale(), Vec3(1, 1, 1));
  EXPECT_FALSE(stage.Find("Van"));
}

TEST(SmallPieces, HintsAreFilledInAndNeverComeTwiceInARow) {
  WholeGame game;
  std::string last;
  for (int i = 0; i < 300; ++i) {
    std::string hint = RandomMessageSetting::GetRandomLocalizedMessage(true, MessagesSet::Standard);
    ASSERT_EQ(hint.find_first_of("{#"), hint.npos) << hint;
    // std::exchange stores the new hint and hands back the one before it, so each is compared with
    // its direct predecessor.
    ASSERT_NE(std::exchange(last, hint), hint);
  }
}

TEST(SmallPieces, ASpriteListIsReadWholeOrNotAtAll) {
  using namespace UIAtlasSerialization;
  Stage stage;
  UIAtlas atlas{{{"wi", {0, 2, 200, 100}, {1.5f, 3, 20, 10}, true, 1, 2, 3, 4.25f}}}, read;
  std::string text = GetSerializedSpriteData(atlas);
  ASSERT_TRUE(SetSpriteDataFromSerializedData(read, text));
  // Each pair spoils the text in one way: a key renamed, a flag turned into a number, a number
  // into a string, the closing bracket lost. The quotes around w keep the sprite's name "wi" from
  // matching.
  for (auto [from, to] :
       {std::pair{"\"w\"", "\"v\""}, {"true", "2"}, {"4.25", "\"x\""}, {"]", ""}}) {
    EXPECT_FALSE(SetSpriteDataFromSerializedData(read, Replace(text, from, to))) << from;
  }
  // After four refusals the atlas still holds what the first reading gave it, so a failed reading
  // must not leave half a list behind.
  EXPECT_EQ(GetSerializedSpriteData(read), text);
  EXPECT_EQ(read.spriteList.at(0).paddingBottom, 4.25f);
  EXPECT_TRUE(SetSpriteDataFromSerializedData(read, "[]") && read.spriteList.empty());
}

}  // namespace

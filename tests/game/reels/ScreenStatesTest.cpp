// The machine's screen as a whole, and the small components that follow its spins.
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/reels/screen/FullScreenManager.h"
#include "game/reels/states/SpinValues.h"
#include "machines/Dragonkeep/KnightSlotMachine.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class ScreenStates : public testing::Test {
 protected:
  // If the machine cannot be entered, closing windows is not tried. A fatal failure in SetUp also
  // keeps the test's body from running.
  void SetUp() override { ASSERT_TRUE(game_.EnterMachine("Knight") && game_.CloseWindows()); }
  // Wraps the markup in an object named Probe. Components can thus point at their own object with
  // "#Probe" and at a child with "#A". The two steps let the new components run before anything is
  // checked.
  Object* Make(const std::string& inside) {
    Object* made = Template::MakeFromText("<Object name='Probe'>" + inside + "</Object>");
    game_.Step(2);
    return made;
  }
  WholeGame game_;
};

TEST_F(ScreenStates, TheScreenIsFullWhileAnybodyWantsItAndComesBackAsItWas) {
  EXPECT_EQ(game_.Find("MachineBackground")->Get<Sprite>()->Picture(),
            "machines/Dragonkeep/background");
  FullScreenManager* screen = FullScreenManager::Instance();
  Panel* border = screen->panelFG_ReelsBorder->Get<Panel>();
  screen->GoFullScreen("Window", true, true);
  game_.Wait(1);
  // Requests are kept by name, not counted. Picker asks twice here, and further down a single
  // release is enough to bring the screen back.
  screen->GoFullScreen("Picker", true, false);
  screen->GoFullScreen("Picker", true, false);
  screen->GoFullScreen("Window", false, false);
  game_.Wait(1);
  // Window has let go, but Picker still wants the full screen, so it stays.
  EXPECT_TRUE(FullScreenManager::isFullScreenView);
  EXPECT_EQ(border->Alpha(), 0);
  EXPECT_LT(game_.Find("Controls/Spin")->WorldPosition().y, -540);

  screen->ToggleFullScreen("Picker", false, false);
  game_.Wait(0.2f);
  // The same release is repeated while the first is still moving, and once more when it is done.
  // Neither may turn the movement round: the border must end at alpha 1 and the background at
  // scale 1, exactly.
  screen->ToggleFullScreen("Picker", false, false);  // half-way back
  game_.Wait(1);
  TakePicture("full-screen");
  screen->ToggleFullScreen("Picker", false, false);
  game_.Wait(1);
  EXPECT_EQ(border->Alpha(), 1);
  EXPECT_EQ(screen->panelBG_ReelsBackground->Scale().x, 1);
  // A spin that works shows that the controls are back within reach, not just that the frame looks
  // right.
  EXPECT_TRUE(game_.Spin());
}

TEST_F(ScreenStates, SelectorsHideWhatDoesNotBelong) {
  // Each row gives a component with its settings and tells whether its object stays on in the
  // Knight machine. Missing settings are cases of their own: HideBasedOnReelSets without a list
  // keeps its object, while HideBasedOnPlayerLevel without limits hides it.
  const std::pair<const char*, bool> stays[] = {
      {"HideBasedOnGameMode hideIfKnight='true'", false},
      {"HideBasedOnGameMode hideIfNotKnight='true' hideIfStacked='true'", true},
      {"HideBasedOnIsClassicStyle invertNormalLogic='true'", false},
      {"HideBasedOnLevelName levelNames='Age1, Knight'", false},
      {"HideBasedOnReelSet reelSet='Knight' invert='true'", true},
      {"HideBasedOnReelSets", true},
      {"HideBasedOnReelSets reelSets='Knight' factoryModes='Tarvossen' doWhen='0'", false},
      {"HideBasedOnGame exceptFor='true'", false},
      {"HideBasedOnGame CanopexGameNames='Skarnholt' exceptFor='true'", true},
      {"HideBasedOnPlayerLevel", false},
      {"ShowBasedOnGameName showIfGame='Canopex'", true},
      {"ShowBasedOnGameName showIfGame='Oakhavel'", false},
      {"VideoClassicStyleSwitcher videoStyleObjects='#Probe' videoGridDetail='#Probe'", true},
      {"VideoClassicStyleSwitcher classicGoldDetail='#Probe'", false},
      {"HideForVIPIOS", true}};
  for (const auto& [component, stay] : stays) {
    EXPECT_EQ(Make(Str("<", component, "/>"))->IsOn(), stay) << component;
  }
  // Each entry pairs a machine with a child, and semicolons part the entries. On Knight only A
  // goes; B is tied to Age1 and stays.
  Object* group = Make(
      "<HideChildrenDuringMachines machines='Knight A; Age1 B'/><Object name='A'/><Object "
      "name='B'/>");
  EXPECT_FALSE(group->Child("A")->IsOn());
  EXPECT_TRUE(group->Child("B")->IsOn());
  EXPECT_EQ(game_.Complaints(), "");
}

TEST_F(ScreenStates, WidgetsFollowSpinsAndTheMachinesNumbers) {
  MachineFront& machine = PlayedMachine();
  Object* hint = Make("<Panel/><HideOnSpinFinished delay='1' showOnSpinStart='true'/>");
  hint->Send("OnSpinEnded");
  // The next spin starts before the delay of one second is over, so the hiding that was pending
  // has to be dropped.
  hint->Send("OnSpinStarted");
  game_.Wait(2);
  EXPECT_EQ(hint->Get<Panel>()->Alpha(), 1) << "the last spin's hiding";
  hint->Send("OnSpinEnded");
  game_.Wait(2);
  // This time no spin follows, and the hiding takes its course.
  EXPECT_EQ(hint->Get<Panel>()->Alpha(), 0);

  Object* badge = Make("<ShowBasedOnCreditsMult root='#Badge'/><Object name='Badge'/>");
  EXPECT_FALSE(badge->Child("Badge")->IsOn());
  // Changed before the spin starts, so that the component meets the new number in the course of
  // the spin. The badge then shows for a limited time: it is on two seconds after the end and off
  // one second later.
  machine.creditWinningsMult = 2;
  badge->Send("OnSpinStarted");
  game_.Step(2);
  badge->Send("OnSpinEnded");
  game_.Wait(2);
  EXPECT_TRUE(badge->Child("Badge")->IsOn());
  game_.Wait(1);
  EXPECT_FALSE(badge->Child("Badge")->IsOn());

  Object* label = Make("<Label/><SetLabelToMachineVariable machineVariable='CreditWinningsMult'/>");
  // The cast holds because SetUp has opened the Knight machine. creditWinningsMult is still 2 from
  // above, yet the label must read "X5", so this machine answers with its free game multiplier.
  static_cast<KnightSlotMachine&>(machine).freegameMult = 5;
  NotificationCenter::PostNotification(nullptr, kUpdateLabelToMachineVariable,
                                       MachineVariables::CreditWinningsMult);
  EXPECT_EQ(label->Get<Label>()->Text(), "X5");

  Object* group =
      Make("<HideChildrenDuringBetLock ignoreChildren='#B'/><Object name='A'/><Object name='B'/>");
  SlotsEngine::Instance()->LockBetSelection();
  NotificationCenter::PostNotification(nullptr, kBetLockRefresh);
  // No second notice follows the unlocking, so A must still be hidden below: the children change
  // on the notice, not on the lock itself. B is exempt by ignoreChildren.
  SlotsEngine::Instance()->UnlockBetSelection();
  EXPECT_FALSE(group->Child("A")->IsOn());
  EXPECT_TRUE(group->Child("B")->IsOn());
}

TEST_F(ScreenStates, WhatShowsAfterASpinDependsOnWhatItBrought) {
  using enum SpinType;
  // A case sets the type of the spin that ended, the type queued next, the amount won, and whether
  // child A is shown before and after. NONE as the next type means that nothing is queued. Several
  // rows differ in one setting only: a respin after a normal spin hides A when Knight is among the
  // machines and leaves it alone when no machine is named.
  const struct {
    const char* component;
    SpinType ended, next;
    int won;
    bool wasShown, isShown;
  } cases[] = {
      {"HideChildrenDuringFreeSpins", NORMAL, FREESPIN, 0, true, false},
      {"HideChildrenDuringFreeSpins reverseLogic='true'", FREESPIN, NONE, 0, true, false},
      {"HideChildrenDuringStackStreak machines='Knight'", NORMAL, RESPIN, 0, true, false},
      {"HideChildrenDuringStackStreak machines='Knight'", RESPIN, NONE, 0, false, true},
      {"HideChildrenDuringStackStreak machines='Knight'", NORMAL, NONE, 0, false, false},
      {"HideChildrenDuringStackStreak", NORMAL, RESPIN, 0, true, true},
      {"HideChildrenDuringRespinVuzuriZevazu machineType='Knight' freeGame='false'", NORMAL,
       FREESPIN, 0, false, false},
      {"HideOrShowBasedOnSpinState whoToHide='#A' hideType='HideByActive' whenSpinning='Hide'",
       NORMAL, NONE, 0, false, true},
      {"ShowOnWin target='#A' showType='ShowByActive'", NORMAL, NONE, 0, false, false},
      {"ShowOnWin target='#A' showType='ShowByActive'", NORMAL, NONE, 1, false, true},
      {"ShowOnWinLineStyle target='#A' showType='ShowByActive'", NORMAL, NONE, 1, true, false},
      {"ShowOnGainedSpins root='#A' spinEnd='Show'", FREESPIN, FREESPIN, 1, false, true},
      {"ShowOnGainedSpins root='#A' spinEnd='Show'", NORMAL, FREESPIN, 1, true, false}};
  MachineFront& machine = PlayedMachine();
  for (const auto& c : cases) {
    Object* group = Make(Str("<", c.component, "/><Object name='A'/>"));
    // Starting from a given state tells "leaves it alone" apart from "shows it" or "hides it".
    group->Child("A")->SetActive(c.wasShown);
    machine.spinType = c.ended;
    // One number serves both as payout and as free spins gained, so the same column feeds the rows
    // on wins and those on gained spins.
    machine.finalCreditPayout = machine.freespinsGained = c.won;
    // The token has to be queued before the message, because the components judge by what comes
    // next.
    if (c.next != NONE) machine.InsertToken(c.next, 1, 1);
    group->Send("OnSpinEnded");
    // Emptied so that the next case does not find this one's token.
    machine.tokens.clear();
    game_.Step(2);
    EXPECT_EQ(group->Child("A")->IsOn(), c.isShown) << c.component;
  }
}

TEST_F(ScreenStates, AWindowMayClearTheBarsAndAPartMakesRoomForItsMachine) {
  // Two entries name Knight, and the later one, with height 440, is the one that counts. The entry
  // for Age1 must not apply here.
  Object* part = Make(R"(<UISavedLayoutTransformBasedOnReelSet defaultLayout="0 400"
      additionalLayouts="Knight | 0 1 | 0 | 1 | 0 2; Knight | 0 440 | 0 | 1 | 0 3; Age1 | 0 4"/>)");
  EXPECT_EQ(part->Position().y, 440);
  for (bool full : {true, false}) {
    FullScreenManager::Instance()->GoFullScreen("Window", full, false);
    game_.Wait(1);
    // In full screen the part goes to its default place at 400, and afterwards returns to the
    // machine's own at 440.
    EXPECT_EQ(part->Position().y, full ? 400 : 440);
  }

  Object* spin = game_.Find("Controls/Spin");
  Object* window =
      Make("<HideMainUIWhenEnabled whatToHide='Bottom' showAgainWhenDisabled='true'/>");
  game_.Wait(1);
  EXPECT_LT(spin->WorldPosition().y, -540);
  // The bars come back only because showAgainWhenDisabled is set; the spin below needs them.
  window->SetActive(false);
  game_.Wait(1);
  EXPECT_TRUE(game_.Spin());
  EXPECT_EQ(game_.Complaints(), "");
}

TEST_F(ScreenStates, APartGoesWhereItsPictureOrItsModeIsMissing) {
  for (auto [picture, isShown] : {std::pair{"ui/coin", true}, {"ui/none", false}}) {
    Object* part = Make(Str("<Sprite picture='", picture, "'/><HideIfSpriteDoesNotExist/>"));
    // Only the sprite is switched off, so the object itself can still be asked for it.
    EXPECT_EQ(part->Get<Sprite>()->IsEnabled(), isShown) << picture;
  }
  // Here the whole object is removed, hence the search for a missing child.
  EXPECT_EQ(Make("<Object name='A'><DestroyIfNotInAdventure/></Object>")->Child("A"), nullptr);
}

TEST_F(ScreenStates, ACarouselNotesTheMachineAndATweenPlaysOnlyOnTheWayIn) {
  Object* part = Make(R"(<SaveRotation uniqueKey="probe"/><PlayTweenOnLevelLoadingSoon/>
                         <TweenPosition to="100 0" duration="0.1" enabled="false"/>)");
  // The order matters: the notice for the menu must leave the part at 0 before the one for a level
  // moves it to 100. The wait of 0.3 seconds covers the tween's 0.1.
  for (auto [notice, x] : {std::pair{"OnMenuLoadingSoon", 0.f}, {"OnLevelLoadingSoon", 100.f}}) {
    NotificationCenter::PostNotification({nullptr, notice, {}});
    game_.Wait(0.3f);
    EXPECT_EQ(part->Position().x, x) << notice;
  }
  // The default of -1 tells a key that was never written from a stored index.
  EXPECT_EQ(Preferences::GetInt("probe", -1), LevelManager::Instance()->GetLevelIndex("Knight"));
}

TEST_F(ScreenStates, SmallPiecesFollowTheFlowOfScenes) {
  // Some rows show what happens without the deciding setting: DisableOnNotification turns its
  // object off only when disableWhenComplete says so.
  const struct {
    const char *component, *notice;
    bool wasShown, isShown;
  } cases[] = {
      {"ActivateAfterDataIsLoaded enableObject='#A'", "OnDataReady", false, true},
      {"ShowChildrenBasedOnPlayerLevel", "OnDataReady", false, true},
      {"ShowChildrenBasedOnPlayerLevel showIfAboveLevel='2'", "OnDataReady", false, false},
      {"HideOnLevelLoadingSoon", "OnLevelLoadingSoon", true, false},
      {"DisableOnNotification disableWhenComplete='Self'", "OnMachinesRepositioned", true, false},
      {"DisableOnNotification", "OnMachinesRepositioned", true, true},
      {"FadeOutOnGameState disableWhenComplete='Self'", "Disable", true, false},
      {"DisableSelfWhenTold delay='0.5'", "DisableSelf", true, false}};
  for (const auto& c : cases) {
    Object* group = Make(Str("<Panel/><", c.component, "/><Object name='A'/>"));
    group->Child("A")->SetActive(c.wasShown);
    group->Send(c.notice);
    // Long enough for the slowest case, which includes a delay of half a second.
    game_.Wait(1.1f);
    EXPECT_EQ(group->Child("A")->IsActive(), c.isShown) << c.component;
  }

  Object* curtain = Make("<Panel/><FadeOutOnLevelWasLoaded fadeTime='0.1' fadeToAlpha='0.5'/>");
  // Without this the curtain would go with the machine's scene, and there would be nothing left to
  // fade in the lobby.
  curtain->KeepAcrossLoads();
  ASSERT_TRUE(game_.EnterLobby());
  game_.Wait(0.2f);
  EXPECT_EQ(curtain->Get<Panel>()->Alpha(), 0.5f);
  EXPECT_EQ(game_.Complaints(), "");
}

}  // namespace

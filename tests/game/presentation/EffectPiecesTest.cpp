// Pieces that wait for their machines, each in a small template on a real one.
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/presentation/pieces/SpinSwitches.h"
#include "game/reels/effects/FlyToTarget.h"
#include "game/reels/symbolfx/SymbolFX.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Enters the Knight machine for each test and fails it if the game has complained by the end.
class EffectPiecesTest : public testing::Test {
 protected:
  void SetUp() override { ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows()); }
  void TearDown() override { EXPECT_EQ(game.Complaints(), ""); }

  // Its components may name "#A", "#B" and "#C", which have sprites.
  Object* Make(std::string_view components) {
    // The components sit on the outer object, and A, B and C are its children. Only A starts with
    // a picture.
    Object* made = Template::MakeFromText(Str("<Object>", components, R"(
        <Object name="A"><Sprite picture="machine/08"/></Object>
        <Object name="B"><Sprite/></Object><Object name="C"><Sprite/></Object></Object>)"));
    // A few frames let the components start before a test looks at them.
    game.Step(3);
    return made;
  }
  // Joins the names of the children that are switched on, in their order, so "AC" means that B is
  // off.
  static std::string Shown(Object* made) {
    std::string names;
    for (Object* child : made->Children()) names += child->IsOn() ? child->Name() : "";
    return names;
  }
  static Sprite& SpriteOf(Object* made, const char* name) {
    return *made->Child(name)->Get<Sprite>();
  }

  WholeGame game;
};

TEST_F(EffectPiecesTest, SwitchesHearOnlyWhatIsMeantForThem) {
  Object* made = Make(R"(<HideObjectsOnMessage controlType="TotalWinAll" NeedToHide="#A #B"/>
                         <ActivateOnCreditsCountingUp target="#B"/>)");
  // A message for other controls changes nothing. Only the type named in the template hides A and
  // B.
  HideObjectsOnMessage::Post(false, {HudControlsType::Other});
  EXPECT_EQ(Shown(made), "ABC");
  HideObjectsOnMessage::Post(false, {HudControlsType::TotalWinAll});
  EXPECT_EQ(Shown(made), "C");
  // The second piece switches on its own target alone, so A stays hidden.
  NotificationCenter::PostNotification(nullptr, kPlayerCreditsCountingUp);
  EXPECT_EQ(Shown(made), "BC");
  HideObjectsOnMessage::Post(true, {HudControlsType::TotalWinAll});
  EXPECT_EQ(Shown(made), "ABC");
  // The player is no high roller here, so the piece switches its object off unless it is inverted.
  EXPECT_FALSE(Make("<ActivateOnHighRollerDelegate/>")->IsOn());
  EXPECT_TRUE(Make(R"(<ActivateOnHighRollerDelegate invert="true"/>)")->IsOn());
}

TEST_F(EffectPiecesTest, AButtonsPicturesCrossOver) {
  Object* made = Make(R"(<UIButtonSwitch normal="#A" highlight="#B" closeNormal="true"/>)");
  game.Wait(0.2f);
  EXPECT_EQ(Shown(made), "AC");
  // Both pictures are on while they cross over, and the normal one goes off when the highlight has
  // fully come in.
  made->Send("OnHover", true);
  EXPECT_EQ(Shown(made), "ABC");
  game.Wait(0.2f);
  EXPECT_EQ(Shown(made), "BC");
  // Switching the object off in the middle of a hover resets the pictures, or it would come back
  // highlighted.
  made->SetActive(false);
  EXPECT_EQ(Shown(made), "AC");
}

TEST_F(EffectPiecesTest, TheSkyIsDarkUntilTheResultsOfFreeSpinsClose) {
  Object* sky = Make(R"(<FreeSpinBgDarker BG="#A" GOInFreespin="#B"/>)");
  EXPECT_EQ(Shown(sky), "C");
  // The order is that of a real round: the sky stays dark when the spins end and clears only when
  // the results are closed.
  for (auto [notice, shown] : {std::pair{"StartFreeSpin", "ABC"},
                               {"OnFreeSpinsEnd", "ABC"},
                               {"OnCloseFreeSpinResults", "C"}}) {
    sky->Send(notice, Notification{.name = notice});
    EXPECT_EQ(Shown(sky), shown) << notice;
  }
}

TEST_F(EffectPiecesTest, PicturesFollowTheMachine) {
  Object* logo = Make(R"(<FixShader/>
      <CurrentMachineLogo machineSprite="#A" machineTitleSprite="#B" machineTexture="#C"/>)");
  EXPECT_EQ(Shown(logo), "AB");
  EXPECT_EQ(SpriteOf(logo, "A").Picture(), "machines/Dragonkeep/hero");
  EXPECT_GT(SpriteOf(logo, "B").NaturalSize().x, 0);

  // Of the three overrides the second decides: picture 08 becomes 02 although an entry for
  // "Knight" stands before it.
  Object* changed = Make(R"(<Sprite picture="machine/08"/>
      <ChangeSpriteByLevelName spriteNameOverrides="Knight 01, KNIGHT 02, Stacked 03"/>)");
  EXPECT_EQ(changed->Get<Sprite>()->Picture(), "machine/02");

  // The height is checked on B, the second name, to show that the whole list is handled.
  Object* column = Make(R"(<ReelColumCrispEdge reelBG="#A #B"/>)");
  EXPECT_EQ(column->Child("B")->Scale().y, MachineLook::Current().reelColumnBGHeight);

  // The view has to show the very texture that the manager keeps for the symbol "wi", not a copy.
  Object* view = Make(R"(<SharedSceneView/><AssignRenderToTexture update="true"/>)");
  EXPECT_EQ(view->Get<SharedSceneView>()->scene.Get(),
            SymbolFXRenderManager::Instance()->GetSymbolFXRenderToTexture("wi"));
}

TEST_F(EffectPiecesTest, ZappingTakesTheMachinesColours) {
  const Colour red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};
  // The look is handed out as const, so the colours are forced in, and before the pieces are made.
  // Index 0 stays empty; 1 is red, 2 green and 3 blue.
  const_cast<MachineLook&>(MachineLook::Current()).zirozezIroziColorScheme = {{}, red, green, blue};
  Object* made = Make(R"(
      <ReelFXTypeZappingColorSetting red_01="#A" SpinButtonBackgroundSprite="#B"/>
      <ReelFXTypeZappingTopSymbolColorSetting electricHighlightMesh="#C" finaleps="#Finale"/>
      <Object name="Finale"><Particles colourOverLife="0 #ffffff, 1 #ffffff00"/></Object>)");
  EXPECT_EQ(SpriteOf(made, "A").colour, green);
  EXPECT_EQ(SpriteOf(made, "B").colour, blue);
  EXPECT_EQ(SpriteOf(made, "C").colour, green);
  // The particles take on red but keep their own fading, so the end of their life is still fully
  // transparent.
  EXPECT_EQ(made->Child("Finale")->Get<Particles>()->colourOverLife.At(1), red.WithAlpha(0));
}

TEST_F(EffectPiecesTest, ACoinThatArrivesFlashesThePurseAndStays) {
  Object* coin = Make(R"(<FlyToTarget time="0.2"/><PlayCoinHighlight/>)");
  auto* flash = Scenes::FindTag("CoinDestinationParticle")->Get<Particles>();
  // The flash must be still beforehand, or particles seen later would prove nothing about the
  // coin.
  ASSERT_FALSE(flash->IsAlive());
  coin->Get<FlyToTarget>()->Fly({{0, 0}, {100, 100}});
  // The flight takes 0.2 seconds, so half a second is enough for the coin to arrive and set off
  // the flash.
  EXPECT_TRUE(game.WaitUntil([&] { return flash->Count() > 0; }, 0.5f));
  EXPECT_TRUE(coin->IsOn());
}

TEST_F(EffectPiecesTest, AChainOfRespinsShadesTheWholeOfBrassfell) {
  MachineFront& machine = PlayedMachine();
  Object* shade = Scenes::FindTag("ReelDarkener");
  // Plays one spin with the machine posing as Brassfell for the two notices only, then turns it
  // back into Knight before time passes. A respin token stands for a respin that is still to come.
  // The wait lets the shade finish fading before its strength is read.
  auto play = [&](SpinType type, bool isFollowed) {
    machine.type = MachineType::Brassfell;
    machine.spinType = type;
    if (isFollowed) machine.InsertToken(SpinType::RESPIN, 1, 1);
    shade->Send("OnSlotsEngine_SpinStarted");
    shade->Send("OnSlotsEngine_SpinEnded");
    machine.tokens.clear();
    machine.type = MachineType::Knight;
    game.Wait(0.6f);
    return SpriteOf(shade->Child("Deeper"), "OverAll").Alpha();
  };
  // The four calls form one sequence and depend on their order. The normal spin that starts the
  // chain stays clear, both respins are shaded, even the last with nothing after it, and the next
  // normal spin is clear again.
  EXPECT_EQ(play(SpinType::NORMAL, true), 0);
  EXPECT_GT(play(SpinType::RESPIN, true), 0.5f);
  EXPECT_GT(play(SpinType::RESPIN, false), 0.5f);
  EXPECT_EQ(play(SpinType::NORMAL, false), 0);
}

}  // namespace

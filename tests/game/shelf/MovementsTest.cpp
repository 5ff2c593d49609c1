#include "game/reels/places/TransformPositionManager.h"
#include "game/shelf/motion/AnimatorCallBack.h"
#include "game/shelf/motion/TweenMovers.h"
#include "game/shelf/places/AssignFlyingPositions.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/ui/behaviours/Bench.h"

TEST_F(Behaviours, TweensPlayAgainAtEveryShowing) {
  for (const char* reset :
       {"OnDisableResetTweens", "OnDisableResetTweensAdvanced", "ResetUITweensAfterDisable"}) {
    Object* it =
        Make(Str("<", reset, R"(/><Object name="Part"><TweenPosition to="100 0"/></Object>)"));
    for (int showing = 0; showing < 2; ++showing, ShowAnew(it)) {
      stage.Wait(0.5f);
      EXPECT_NEAR(it->Child("Part")->Position().x, 50, 4) << reset;
      stage.Wait(1);
    }
  }
}

TEST_F(Behaviours, ATapSendsAPopupBackEarlyAndOnlyOnce) {
  Object* it = Make(R"(<ReversePlayTweensAfterDelay/><TweenScale from="0" duration="0.2"/>
                       <TweenPosition to="100 0" duration="0.2" group="1"/>)");
  stage.Wait(0.5f);
  it->Send("OnClick");
  stage.Wait(0.3f);
  EXPECT_FALSE(it->IsOn());
  EXPECT_EQ(it->Position().x, 100);  // another group
  it->SetActive(true);
  stage.Wait(1.4f);
  EXPECT_EQ(it->Scale().x, 1);
  stage.Wait(0.4f);
  EXPECT_FALSE(it->IsOn());
}

TEST_F(Behaviours, AMoverThatIsHiddenOnItsWayStaysAtItsStart) {
  Object* it = Make(R"(<TweenMoveTo points="100 0; 100 100"/>)");
  stage.Wait(0.75f);
  EXPECT_NEAR(it->Position().y, 50, 5);
  it->SetActive(false);
  stage.Step(5);
  EXPECT_EQ(it->Position(), Vec3());
}

TEST_F(Behaviours, ASliderRunsEvenlyAndKeepsASliver) {
  Object* it = Make("<ProgressBar/><TweenSlider/>");
  int told = 0;
  it->Get<TweenSlider>()->OnTweenComplete = [&] { ++told; };
  it->Get<TweenSlider>()->AnimateSlider(1, 0, 1);
  stage.Wait(0.5f);
  EXPECT_NEAR(it->Get<ProgressBar>()->Value(), 0.5f, 0.04f);
  stage.Wait(1);
  EXPECT_EQ(it->Get<ProgressBar>()->Value(), 0.01f);
  EXPECT_EQ(told, 1);
}

TEST_F(Behaviours, ASwayTurnsBackAtItsEndsAndACabinStaysUpright) {
  Object* it = Make(R"(<sway left="0 0 -10" right="0 0 10" speed="20"/>
      <Object name="Cabin" at="0 90"><KeepWorldNormal target="#Cabin"/></Object>)");
  stage.Wait(0.5f);
  EXPECT_NEAR(it->Turn().z, 10, 0.5f);
  stage.Wait(1);
  EXPECT_NEAR(it->Turn().z, -10, 0.5f);
  EXPECT_NEAR(it->Child("Cabin")->World().x.y, 0, 1e-4f);
}

TEST_F(Behaviours, WhatAnObjectIsLikeSoonAfterItWasShown) {
  Make("<UISavedLayoutsManager/>");
  const std::tuple<const char*, const char*, MovingField::Numbers> cases[] = {
      {R"(<SetScaleOnEnable scale="4 1 1"/><FreezeScale manualScale="true" cachedScale="2 2 1"/>)",
       "scale",
       {2, 0.5f, 1}},
      {R"(<TweenPosition to="8 8 8" duration="0"/><FreezeLocalPosition freezeY="true"/>)",
       "at",
       {8, 0, 8}},
      {R"(<SetPositionOnStart setPositon="0 0 5"/><ToggleOtherTransformWhenActive transformToEffect="#It"
          whenEnabled="1 2 3 | 0 0 45" onlyEffectZPos="true"/>)",
       "turn",
       {0, 0, 45}},
      {R"(<AlwaysAlignToCamera camera="#Eye" alignToCameraPlane="true"/><SetRotationOnEnable setRotation="20 0 30"/>
          <Object name="Eye"><KeepWorldNormal target="#Eye"/></Object>)",
       "turn",
       {0, 0, 0}},
      {R"(<Sprite/><SetColorPropertyOnEnable colorProperty="bottom" color="1 0 0"/>)",
       "bottom",
       {1, 0, 0, 1}},
      {R"(<Sprite/><SetMaterialColorOnEnable setProperty="true" color="0 1 0"/>)",
       "colour",
       {0, 1, 0, 1}},
      {R"(<Panel/><SetAlphaOnEnable alpha="0.25"/>)", "alpha", {0.25f}},
      {R"(<Sprite/><SetMeshRenderQueue useSharedMaterial="false"/>)", "depth", {-1}},
      {R"(<Sprite/><UIButtonAdvanced usable="false" otherComponents="#It"/>)",
       "colour",
       {0.5f, 0.5f, 0.5f, 1}},
      {R"(<Camera/><OnEnableChangeCameraDepth depthValue="7"/>)", "depth", {7}},
      {R"(<TapArea/><UISavedLayoutBoxCollider landscape="0 25 | 200 100"/>)",
       "pivot",
       {0.5f, 0.25f}},
      {R"(<GridLayout/><UIGridOrientation grid="#It" landscape="Horizontal | 2 | 30 | 40"/>)",
       "cell",
       {30, 40}},
      {R"(<TextureView/><TextureUpdateUV sheetCount="4" updateSpeed="0.06"/>)",
       "part",
       {0, 0.25f, 1, 1}},
      {R"(<Sprite picture="ui/coin"/><SetPositionOnStart setPositon="1.4 2.6 0"/>
          <MakePixelPerfectOnStart yieldFrame="true"/>)",
       "at",
       {1, 3, 0}},
      {R"(<TextureView/><UITextureScrollUV scrollSpeed="1 15"/>)", "part", {0.1f, 0.5f, 1, 1}},
      {R"(<Label/><FramesPerSecondLabel updateInterval="0.05" minusFramesDebug="55"/>)",
       "colour",
       {1, 0, 0, 1}}};
  for (const auto& [inside, field, wanted] : cases) {
    Object* it = Make(inside);
    stage.Step(6);
    MovingField::Numbers found = MovingField::Need(it, field).Get();
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(found[i], wanted[i], 1e-3f) << inside;
    it->DestroyNow();
  }
}

TEST_F(Behaviours, AChildMayLeaveItsParentAndKeepsItsPlace) {
  Object* it = Make(R"(<Object name="Arm" at="10 0">
      <Object name="Up" at="5 0"><UnparentOnAwake unparentType="MoveUpOneLevel"/></Object>
      <Object name="Out" at="7 0"><UnparentOnAwake/></Object>
      <Object name="Last"><SetScaleOnEnable scale="2"/></Object></Object>)");
  EXPECT_EQ(PlacesOf(it), "10 0; 15 0");
  EXPECT_FALSE(stage.Find("Out")->Parent());
  EXPECT_EQ(stage.Find("Out")->Position().x, 17);
  EXPECT_EQ(stage.Find("Last")->Scale().x, 2) << "those after them still wake";
}

// These are heard by what they say in the log.

// From one named place to another, wherever the object's parent stands.
TEST_F(Behaviours, WhatMovesFindsNamedPlaces) {
  TransformPositionManager::Instance()->RegisterPosition("Goal", Object::Make("Goal"));
  Object* parent = Object::Make("Parent");
  parent->SetPosition(Vec2{300, 40});
  Object* star = Object::Make("Star", parent);
  star->SetActive(false);
  star->Add<AssignFlyingPositions>()->to = "Goal";
  star->Add<TweenPosition>()->duration = 0.2f;
  star->SetActive(true);
  stage.Wait(0.3f);
  EXPECT_EQ(star->WorldPosition(), Vec3());
}

TEST_F(Behaviours, AClipsMomentCallsAllWhoWaitForIt) {
  auto* moments = Make(R"(<AnimatorCallBack OnCompleteCount="1"/>)")->Get<AnimatorCallBack>();
  std::string heard;
  moments->SetOnCompletet(0, moments, [&] { heard += "a"; });
  moments->SetOnCompletet(0, moments, [&] { heard += "b"; });
  moments->SetOnCompletet(1, moments, [&] { heard += "beyond the count"; });
  moments->PlayOnCompletet(0);
  moments->PlayOnCompletet(1);
  EXPECT_EQ(heard, "ab");
}

// Bayou Paddle Wheels. The paddle wheels replay what the rules have drawn: the outer one turns, and
// where it stops on JACKPOT the inner one comes forward and turns too. Nobody presses anything.
#include <algorithm>
#include <cmath>
#include <map>
#include <vector>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "game/presentation/minigames/MiniGameManager.h"
#include "game/ui/text/MetricSystem.h"
#include "machines/BayouPaddleWheels/MossaloonSlotMachine.h"
#include "runtime/motion/ClipPlayer.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// Shows the prize and ends the game. Both ways in meet in CloseWheelMiniGame: credits from the
// outer wheel call it directly, a jackpot goes through ShowWinEffects first. TellPrize then plays
// the closing clip, and OnCloseMiniGameAnimationDown leads to Complete.
class MossaloonMiniGame : public MachineMiniGame {
 public:
  static void Describe(ClassTable<MossaloonMiniGame>& t) {
    using Self = MossaloonMiniGame;
    t.Field("InnerWheelWinEffect", &Self::InnerWheelWinEffect);
    t.Field("prizeSign", &Self::prizeSign).Field("prizeLabel", &Self::prizeLabel);
    t.Call("OnCloseMiniGameAnimationDown", &Self::OnCloseMiniGameAnimationDown);
  }
  Ref<Object> InnerWheelWinEffect, prizeSign;
  Ref<Label> prizeLabel;

  // Effect and sign are hidden at each opening, since the last game left them on.
  void OnEnabled() override {
    InnerWheelWinEffect->SetActive(false);
    prizeSign->SetActive(false);
  }
  void ShowWinEffects() {
    InnerWheelWinEffect->SetActive(true);
    Sound::Play("wins/jackpot");
    CloseWheelMiniGame();
  }
  void CloseWheelMiniGame() { Start(TellPrize()); }
  void OnCloseMiniGameAnimationDown() { Start(Leave()); }

 private:
  Routine TellPrize() {
    // The amount is read when the sign appears and not when the wheels start.
    prizeLabel->SetText(FormatNumber(PlayedMachine().jackpotCreditValue, Game::numberFormatInt));
    prizeSign->SetActive(true);
    co_await Seconds(4);
    Get<ClipPlayer>()->PlayClip("machines/BayouPaddleWheels/MossaloonMiniGameClose");
  }
  Routine Leave() {
    // Complete runs at the end of the frame, and so not inside the call that asked for it.
    co_await EndOfFrame();
    Complete();
  }
};
REGISTER_COMPONENT(MossaloonMiniGame, MachineMiniGame)

class MossaloonWheelController : public Component {
 public:
  static void Describe(ClassTable<MossaloonWheelController>& t) {
    using C = MossaloonWheelController;
    t.Field("game", &C::game).Field("creditLabels", &C::creditLabels);
    t.Field("OuterWheel", &C::OuterWheel).Field("innerWheel", &C::innerWheel);
    t.Field("OuterWheelLight", &C::OuterWheelLight).Field("innerWheelLight", &C::innerWheelLight);
    t.Field("ballSparyEffect", &C::ballSparyEffect);
    t.Field("ballLight", &C::ballLight).Field("headLight", &C::headLight);
    // RunOuterWheel plays a clip and does not start the inner wheel itself. The inner turn begins
    // through this named call.
    t.Call("StartRunInnerWheel", &C::StartRunInnerWheel);
  }
  Ref<MossaloonMiniGame> game;
  std::vector<Ref<Label>> creditLabels;  // of the outer wheel's segments 0, 2, 4 and 6
  Ref<Object> OuterWheel, innerWheel, OuterWheelLight, innerWheelLight, ballSparyEffect;
  Ref<Sprite> ballLight, headLight;

  void OnEnabled() override {
    const auto* machine = dynamic_cast<MossaloonSlotMachine*>(&PlayedMachine());
    // With another machine the pointer is null, and no wheel is set up or started.
    if (!machine) return;
    using enum WheelStopType;
    // These lists turn a drawn index into a kind of stop and must keep the order of the machine's
    // wheel values. The credit names only choose where the wheel halts; the amounts on the labels
    // come from outerWheelValues.
    constexpr WheelStopType kOuter[] = {C1000, JACKPOT, C1500, JACKPOT,
                                        C2000, JACKPOT, C1200, JACKPOT};
    constexpr WheelStopType kInner[] = {GRAND, MINI, MINOR, MINI, MAJOR, MINI, MINOR, MINI};
    firstStopType_ = kOuter[machine->outerWheelResultIndex];
    secondStopType_ = kInner[machine->innerWheelResultIndex];
    for (std::size_t i = 0; i < creditLabels.size(); ++i) {
      // Credits stand on the even segments, so label 3 reads segment 6. More than four labels
      // would read past the eight segments.
      const Decimal prize = machine->outerWheelValues[2 * i] * machine->spinBetLevel;
      creditLabels[i]->SetText(MetricSystem::Abbreviate(prize, 3, true, false));
    }
    for (Object* wheel : {OuterWheel, innerWheel}) SetIdle(wheel, true);
    for (Object* light : {OuterWheelLight, innerWheelLight, ballSparyEffect})
      light->SetActive(false);
    // FadeLights leaves both lights almost at zero, so they are restored for the next game.
    for (Sprite* light : {ballLight, headLight}) light->SetAlpha(1);
    Start(RunOuterWheel());
  }
  void StartRunInnerWheel() { Start(RunInnerWheel()); }

 private:
  enum class WheelStopType { NONE, JACKPOT, C1000, C1200, C1500, C2000, MINI, MINOR, MAJOR, GRAND };

  static void SetIdle(Object* wheel, bool on) {
    wheel->Get(ClassInfo::Find("rotate"))->SetEnabled(on);
  }

  // Of wedges that pay the same, any will do.
  static Routine Turn(Ref<Object> wheel, WheelStopType stop, int leastTurns, float leastSeconds) {
    using enum WheelStopType;
    // Segment i lies at 360 - 45 * i degrees, with segment 0 at 0. Outer segment 2, C1500, is
    // therefore at 270, and the JACKPOT segments 1, 3, 5 and 7 are at 315, 225, 135 and 45.
    static const std::map<WheelStopType, std::vector<int>> goalDegreeMap = {
        {JACKPOT, {45, 135, 225, 315}},
        {C1000, {0}},
        {C1200, {90}},
        {C1500, {270}},
        {C2000, {180}},
        {MINI, {45, 135, 225, 315}},
        {MINOR, {90, 270}},
        {MAJOR, {180}},
        {GRAND, {0}}};
    Random& dice = Random::Looks();
    const std::vector<int>& angles = goalDegreeMap.at(stop);
    // Next(3) adds 0 to 2 turns, so the outer wheel makes 14 to 16 whole turns and the inner one
    // 18 to 20.
    const int turns = leastTurns + dice.Next(3);
    // For C1200 with 15 turns the goal is 90 + 5400 = 5490 degrees.
    const int goal = angles[dice.Next(static_cast<int>(angles.size()))] + 360 * turns;
    // The idle rotation has to stop first, or it would turn the wheel against the tween.
    SetIdle(wheel, false);
    co_await Finished(Tween::Turn(wheel, static_cast<float>(goal), dice.Range(leastSeconds, 9))
                          .Ease(Ease::ExpoInOut));
    // The wheel looks the same at 5490 and at 90 degrees, but the small number lets the next turn
    // cover its full way again.
    wheel->SetTurn(static_cast<float>(goal % 360));
    Sound::Play("wheels/win");
  }

  Routine RunOuterWheel() {
    co_await Seconds(3);
    co_await Turn(OuterWheel, firstStopType_, 14, 7);
    OuterWheelLight->SetActive(true);
    // Credits end the game here. For a jackpot the routine goes on to the clip and leaves the rest
    // to the inner wheel.
    if (firstStopType_ != WheelStopType::JACKPOT) {
      game->CloseWheelMiniGame();
      co_return;
    }
    co_await Seconds(3);
    Sound::Play("machines/BayouPaddleWheels/whistle");
    Get<ClipPlayer>()->PlayClip("machines/BayouPaddleWheels/MossaloonWheelAnima");
  }

  Routine RunInnerWheel() {
    ballSparyEffect->SetActive(true);
    co_await Turn(innerWheel, secondStopType_, 18, 8);
    // The fading is started without waiting for it, so it runs on while the win effects appear
    // half a second later.
    Start(FadeLights());
    co_await Seconds(0.5f);
    game->ShowWinEffects();
    co_await Seconds(0.25f);
    innerWheelLight->SetActive(true);
  }

  Routine FadeLights() {
    // Each frame keeps nine tenths of the light, which comes near zero but does not reach it,
    // hence the limit. From 1 it takes 66 frames.
    while (std::max(ballLight->colour.a, headLight->colour.a) >= 0.001f) {
      co_await EndOfFrame();
      for (Sprite* light : {ballLight, headLight}) light->SetAlpha(light->colour.a * 0.9f);
    }
  }

  WheelStopType firstStopType_ = WheelStopType::NONE, secondStopType_ = WheelStopType::NONE;
};
REGISTER_COMPONENT(MossaloonWheelController, Component)

// The light that runs around the hub's lantern.
class MossaloonWheelBallRotate : public Component {
 public:
  static void Describe(ClassTable<MossaloonWheelBallRotate>& t) {
    t.Field("scrollSpeed", &MossaloonWheelBallRotate::scrollSpeed);
  }
  float scrollSpeed = 0.5f;  // rounds a second

  void OnFrame() override {
    // The angle comes from the clock and not from a running sum, so the frame rate does not change
    // the speed. At 0.5 rounds a second and 3.5 seconds, 1.75 rounds leave 0.75, which is 270
    // degrees.
    Owner()->SetTurn(360 * static_cast<float>(std::fmod(Time::Now() * scrollSpeed, 1)));
  }
};
REGISTER_COMPONENT(MossaloonWheelBallRotate, Component)

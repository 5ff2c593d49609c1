#include "game/reels/flights/FlyingExperience.h"

#include <algorithm>

#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Economy.h"
#include "game/player/PlayerScore.h"
#include "game/reels/effects/FlyToTarget.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(FlyingExpSymbolHandler, Component)

void FlyingExpSymbolHandler::Describe(ClassTable<FlyingExpSymbolHandler>& t) {
  t.Field("flyingEffect", &FlyingExpSymbolHandler::flyingEffect);
  t.Call("End", &FlyingExpSymbolHandler::End);
}

void FlyingExpSymbolHandler::CreateFlyingEffect(int reel, int pos) {
  Object* bar = Scenes::FindTag("RubyExpBar");
  if (!bar) return;
  WinBoxes::Instance()->CreateFlyingGenericEffect(
      flyingEffect, {.reel = reel, .row = pos, .target = bar->WorldPosition(), .flightTime = 0.62f},
      Ease::QuadIn);
}

void FlyingExpSymbolHandler::OnAnimationEnd(float delay) {
  delay > 0 ? CallLater("End", delay) : End();
}

void FlyingExpSymbolHandler::End() {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  if (machine && machine->NextToken() == SpinType::NONE) PlayerScore::CheckForLevelUp();
}

// Whenever it is shown, lets as many rubies fly as a symbol is worth, if it has so many.
class FlyingRubiesSequence : public Component {
 public:
  static void Describe(ClassTable<FlyingRubiesSequence>& t) {
    using Rubies = FlyingRubiesSequence;
    t.Field("rubies", &Rubies::rubies).Field("lastObject", &Rubies::lastObject);
    t.Field("interval", &Rubies::interval);
    t.Field("deactivateSelfWhenFinished", &Rubies::deactivateSelfWhenFinished);
    t.Call("Show", &Rubies::Show);
  }

  void OnEnabled() override {
    HideRubies();
    lastObject->SetActive(false);
    Start(Pour());
  }
  void OnDisabled() override { HideRubies(); }

 private:
  void Show() { SetActive(true); }
  void HideRubies() {
    for (FlyToTarget* ruby : rubies) {
      if (ruby) ruby->SetActive(false);
    }
  }
  Routine Pour() {
    Decimal worth = Economy::rubyPerSymbol();
    for (int i = 0; i < std::ssize(rubies) && worth >= i + 1; ++i) {
      rubies[i]->SetActive(true);
      co_await Seconds(interval);
    }
    lastObject->SetActive(true);
    FlyingExpSymbolHandler::Instance()->OnAnimationEnd(rubies.at(0)->time + interval);
    if (deactivateSelfWhenFinished) SetActive(false);
  }

  std::vector<Ref<FlyToTarget>> rubies;
  Ref<Object> lastObject;
  float interval = 0.083f;
  bool deactivateSelfWhenFinished = false;
};
REGISTER_COMPONENT(FlyingRubiesSequence, Component)

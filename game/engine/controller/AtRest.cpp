#include "game/engine/controller/AtRest.h"

#include <algorithm>
#include <vector>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SlotsEngine.h"
#include "runtime/app/AppLife.h"

namespace {

using State = SlotsEngineState;

SpinType NextSpin() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  return engine && engine->machine() ? engine->machine()->NextToken() : SpinType::NONE;
}

bool IsSpinOrFeatureUnderWay() {
  return AtRestSlots::AreFreeSpinsShown() || IsFeatureNext() ||
         SlotsEngine::Instance()->HasState(State::WINDUP | State::SPINNING | State::MINIGAME);
}

// Holds the next spin. Whatever else holds it goes first, except for the others that wait here:
// they would wait for each other.
class Turn {
 public:
  Turn() = default;
  Turn(const Turn&) = delete;
  ~Turn() { StepBack(); }

  bool HasCome() {
    const bool inGame = GameLevelLoadLogic::InGame(), isBuying = AtRestSlots::IsPlayerBuying();
    if (!inGame || isBuying || IsSpinOrFeatureUnderWay()) {
      StepBack();
      return !inGame && !isBuying;
    }
    SlotsEngine& engine = *SlotsEngine::Instance();
    if (std::ranges::find(waiting_, this) == waiting_.end()) {
      waiting_.push_back(this);
      engine.AddOverlay(kOverlay);
    }
    // A window that closes may bring the next one, or pay: in the queue behind it, this one would
    // cover the count.
    return waiting_.front() == this && engine.GetOverlayCount() <= std::ssize(waiting_) &&
           !AtRestSlots::IsPlayCovered() && !AtRestSlots::IsWinNew();
  }

 private:
  void StepBack() {
    SlotsEngine* engine = SlotsEngine::IfMade();
    if (std::erase(waiting_, this) > 0 && engine) engine->RemoveOverlay(kOverlay);
  }

  static constexpr const char* kOverlay = "ShowBetweenSpins";
  using Turns = std::vector<const Turn*>;
  static inline Turns& waiting_ = *new Turns;  // outlives what still waits as the program ends
};

}  // namespace

Routine ShowBetweenSpins(std::function<void()> show) {
  Turn turn;
  co_await Until([&turn] { return turn.HasCome(); });
  show();
  if (GameLevelLoadLogic::InGame()) co_await Seconds(0.1f);  // until the window stands
}

Routine ComeToRest() {
  while (!IsPlayAtRest() || AtRestSlots::IsWinNew()) {
    const SlotsEngine& engine = *SlotsEngine::IfMade();
    if (engine.HasState(State::AUTOSPIN) && engine.machine()->spinType == SpinType::NORMAL &&
        NextSpin() == SpinType::NONE) {
      NotificationCenter::PostNotification(nullptr, kSlotsEngineCancelAutospin);
    }
    co_await NextFrame();
  }
}

Routine LetWinBeSeen() {
  co_await Until([] { return !AtRestSlots::IsWinNew(); });
}

bool IsPlayAtRest() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  if (!GameLevelLoadLogic::InGame() || !engine || !engine->machine()) return true;
  return engine->IsIdle() && NextSpin() == SpinType::NONE && !AtRestSlots::IsPlayShown();
}

bool IsFeatureNext() { return NextSpin() == SpinType::FREESPIN || NextSpin() == SpinType::RESPIN; }

bool MayBetNow() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  return !IsFeatureNext() && !(engine && engine->HasState(State::OVERLAY)) && !IsPlayCovered();
}

bool IsPlayCovered() { return AppLife::IsOutOfSight() || AtRestSlots::IsPlayCovered(); }

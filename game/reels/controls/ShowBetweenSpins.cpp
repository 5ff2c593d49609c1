/*
 * Delays a show until no spin or feature runs, and holds back the next spin meanwhile with an
 * overlay on the engine. Each waiting routine owns a Turn and asks it through HasCome; the shared
 * list waiting_ gives their order.
 */
#include "game/reels/controls/ShowBetweenSpins.h"

#include <algorithm>
#include <vector>

#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/view/FreeSpinSlots.h"

namespace {

bool IsSpinOrFeatureUnderWay() {
  using State = SlotsEngineState;
  const FreeSpinStatus freeSpins = FreeSpinSlots::Status();
  return (freeSpins != FreeSpinStatus::Disabled && freeSpins != FreeSpinStatus::Ended) ||
         IsFeatureNext() ||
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
    if (IsSpinOrFeatureUnderWay()) {
      // Once a spin or feature is under way, the Turn gives up its overlay and its place, and
      // later joins again at the end.
      StepBack();
      return false;
    }
    SlotsEngine& engine = *SlotsEngine::Instance();
    if (std::ranges::find(waiting_, this) == waiting_.end()) {
      waiting_.push_back(this);
      engine.AddOverlay(kOverlay);
    }
    // Each waiting Turn has added one overlay. With two waiting, a count of 2 means that nothing
    // else holds the reels, while 3 means that something does.
    return waiting_.front() == this && engine.GetOverlayCount() <= std::ssize(waiting_);
  }

 private:
  void StepBack() {
    SlotsEngine* engine = SlotsEngine::IfMade();
    if (std::erase(waiting_, this) > 0 && engine) engine->RemoveOverlay(kOverlay);
  }

  static constexpr const char* kOverlay = "ShowBetweenSpins";
  static inline std::vector<const Turn*> waiting_;
};

}  // namespace

Routine ShowBetweenSpins(std::function<void()> show) {
  if (!GameLevelLoadLogic::InGame()) {
    show();
    co_return;
  }
  // Lives until the routine ends, so its overlay also covers the short wait after the show.
  Turn turn;
  co_await Until([&turn] { return turn.HasCome(); });
  show();
  co_await Seconds(0.1f);  // until the window holds the reels itself
}

/*
 * Makes the machine's mini-game when the reels are built and opens it on request. The opener's
 * callback is kept in the mini-game itself until the end, and is what marks a game as still being
 * waited for.
 */
#include "game/presentation/minigames/MiniGameManager.h"

#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(MachineMiniGame, Component)
REGISTER_COMPONENT(MiniGameManager, Component)

void MachineMiniGame::Complete() {
  // Emptied before the call, so a callback that opens the mini-game again can store its own
  // without losing it.
  std::function<void()> complete = std::exchange(onMinigameComplete, nullptr);
  SetActive(false);
  if (complete) complete();
  NotificationCenter::PostNotification(this, kMiniGameComplete);
}

void MiniGameManager::Describe(ClassTable<MiniGameManager>& t) {
  t.Call(kReelsBuilt, &MiniGameManager::MakeMiniGame);
}

void MiniGameManager::InitSceneSingleton() { NotificationCenter::AddObserver(this, kReelsBuilt); }

void MiniGameManager::MakeMiniGame() {
  const std::string& own = MachineLook::Current().MiniGameTemplate;
  if (minigame_ || own.empty()) return;
  if (Object* made = Template::Make(own, Owner())) minigame_ = made->Get<MachineMiniGame>();
}

void MiniGameManager::OpenMiniGame(std::function<void()> onComplete) {
  if (!minigame_) return onComplete();
  std::function<void()>& complete = minigame_->onMinigameComplete;
  if (minigame_->IsActive() && complete) {
    // With A waiting and B asking now, the end runs A, then B.
    complete = [first = complete, onComplete] {
      first();
      onComplete();
    };
    return;
  }
  complete = std::move(onComplete);
  // Switching on starts the game, so the callback must be in place before.
  minigame_->SetActive(true);
}

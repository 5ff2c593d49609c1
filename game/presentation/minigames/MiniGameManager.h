#pragma once
// A machine's one mini-game: the template that its lobby.json names as "MiniGameTemplate", made
// once, switched off, and with a MachineMiniGame on its root. The reels handler opens it:
//
//   void PlayMiniGame() override {
//     MiniGameManager::Instance()->OpenMiniGame([this] { ...release the hold... });
//   }
#include <functional>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"

// Starts when its object is switched on.
class MachineMiniGame : public Component {
 public:
  std::function<void()> onMinigameComplete;

 protected:
  void Complete();  // switches itself off, tells its opener, and posts kMiniGameComplete
};

class MiniGameManager : public SceneSingleton<MiniGameManager> {
 public:
  static void Describe(ClassTable<MiniGameManager>& t);

  // Somebody waits for `onComplete`, so it always runs: at once without a mini-game, and with the
  // end of one that is open already.
  void OpenMiniGame(std::function<void()> onComplete);
  void InitSceneSingleton() override;

 private:
  void MakeMiniGame();
  Ref<MachineMiniGame> minigame_;
};

inline constexpr Notice<> kMiniGameComplete{"OnMiniGameComplete"};

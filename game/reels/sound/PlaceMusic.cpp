// Music of a window where players stay for a while, as its pieces "store-..." in assets/music:
//   <PlaceMusic place="store"/>
// In a machine, and as long as the place has no piece, what plays goes on.
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/sound/Music.h"

class PlaceMusic : public Component {
 public:
  static void Describe(ClassTable<PlaceMusic>& t) { t.Field("place", &PlaceMusic::place); }

 private:
  void OnEnabled() override {
    const bool isMachine = GameLevelLoadLogic::GetCurrentLoadedScene() == GameScenes::game;
    if (!isMachine && Music::HasPlaylist(place)) SlotsSoundManager::PlayConnection(place);
  }
  void OnDisabled() override {
    if (Music::CurrentPlaylist() == place && !Frame::IsQuitting())
      SlotsSoundManager::PlaySceneMusic();
  }

  std::string place;
};
REGISTER_COMPONENT(PlaceMusic, Component)

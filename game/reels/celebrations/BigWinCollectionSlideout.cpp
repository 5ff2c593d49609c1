// The stars and diamonds that the best win on this machine has earned, whenever there is one more.
#include <string>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/celebrations/SpinNewsSlideout.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

class BigWinCollectionSlideout : public SpinNewsSlideout {
 public:
  static void Describe(ClassTable<BigWinCollectionSlideout>& t) {
    t.Field("bigWinCollectionDisplay", &BigWinCollectionSlideout::bigWinCollectionDisplay);
    t.Call(kSpinEnded, &BigWinCollectionSlideout::OnSpinEnded);
  }
  Ref<Object> bigWinCollectionDisplay;

  void OnCreated() override {
    SpinNewsSlideout::OnCreated();
    NotificationCenter::AddObserver(this, kSpinEnded);
  }

  void OnStart() override {
    // During an adventure the base's OnStart is left out too, and machine_ and lastCollected_ keep
    // their initial values.
    if (LobbySlots::IsAdventureRunning()) return;
    SpinNewsSlideout::OnStart();
    machine_ = LevelManager::currentLevelName();
    // This count is what OnSpinEnded compares with, so it has to be taken before the first spin
    // ends.
    lastCollected_ = BigWinCollectionSlots::GetCollectionLevel();
    panel->SetActive(true);
    // The picture is drawn once with the present count and then hidden, so that the slideout first
    // appears with the old stars and OnShown can add the new one.
    OnShown();
    Hide();
  }

 private:
  // The new star is added before the player's eyes.
  void OnShown() override { BigWinCollectionSlots::updateUI(bigWinCollectionDisplay); }

  void OnSpinEnded() {
    if (LobbySlots::IsAdventureRunning()) return;
    if (LevelManager::currentLevelName() != machine_) return;  // behind the curtain
    int collected = BigWinCollectionSlots::GetCollectionLevel();
    // A count that falls is only logged, and lastCollected_ keeps the higher value.
    if (collected < lastCollected_) {
      return Log::Error(Str("Something's weird, last collection was ", lastCollected_,
                            " but new collection is ", collected));
    }
    // The exchange stores the new count and hands back the old one. From 2 to 3 it compares 2 < 3
    // and shows the slideout; at the next spin 3 < 3 is false, so one gain is shown once.
    if (std::exchange(lastCollected_, collected) < collected) ShowSoon();
  }

  std::string machine_;
  int lastCollected_ = -1;
};
REGISTER_COMPONENT(BigWinCollectionSlideout, SpinNewsSlideout)

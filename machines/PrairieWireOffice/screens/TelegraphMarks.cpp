// Prairie Wire Office
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/PrairieWireOffice/TelegraphSlotMachine.h"
#include "runtime/scene/Describe.h"

// A lamp above each reel. Between spins it says that the reel turns wild next; while the reels
// turn, that it is wild now.
class TelegraphMarks : public Component {
 public:
  static void Describe(ClassTable<TelegraphMarks>& t) {
    t.Field("coming", &TelegraphMarks::coming).Field("live", &TelegraphMarks::live);
  }
  std::vector<Ref<Object>> coming, live;  // by reel

  void OnFrame() override {
    const auto* machine = dynamic_cast<const TelegraphSlotMachine*>(&PlayedMachine());
    const ReelsManager* reels = ReelsManager::Instance();
    if (!machine || !reels) return;
    const bool idle = reels->GetSpinState() == ReelsSpinState::Idle;
    const PerReel<bool> none{}, next = idle ? machine->ComingWildReels() : none;
    if (next != announced_ && next != none)
      SlotsSoundManager::PlaySFX("machines/PrairieWireOffice/morse");
    announced_ = next;
    for (int reel = 0; reel < machine->numberOfReels; ++reel) {
      coming.at(reel)->SetActive(next[reel]);
      live.at(reel)->SetActive(!idle && machine->wildReelsTelegraph[reel]);
    }
  }

 private:
  PerReel<bool> announced_{};
};
REGISTER_COMPONENT(TelegraphMarks, Component)

// Glassblower Canal. The two ladders of jackpots, the respin counter, and what lies on the jackpot
// symbols.
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/JackpotTable.h"
#include "game/machine_screens/base/RespinIndicator.h"
#include "game/machines/jackpots/HoldAndRespinSlotMachine.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "machines/GlassblowerCanal/screens/VideravEdorevSymbolHighlighter.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

// Throws std::bad_cast if the machine being played is not a hold and respin one.
static HoldAndRespinSlotMachine& GlassMachine() {
  return dynamic_cast<HoldAndRespinSlotMachine&>(PlayedMachine());
}

// The row of the symbols that show is lit, so in respins the light climbs.
class VideravEdorevTopUI : public JackpotTable {
 public:
  static void Describe(ClassTable<VideravEdorevTopUI>& t) {
    t.Call(kSlotsEnginePostspin, &VideravEdorevTopUI::ShowWin);
  }
  // Describe binds this same notice to ShowWin, so the two must change together.
  void OnCreated() override { NotificationCenter::AddObserver(this, kSlotsEnginePostspin); }

 private:
  void ShowWin() {
    // Leaves before any row is told, so on such a bet the rows stay as they were.
    if (!betIsEligible()) return;
    const bool pays = GlassMachine().spinType != SpinType::TOURNAMENT;
    const int count = GlassMachine().numFeatureSymbols();
    // Every row is told, not just the winner, so the old light goes out: when the count climbs
    // from 4 to 5, pool 4 gets false and pool 5 true. A count without a pool, or a tournament
    // spin, darkens them all.
    for (JackpotPayoutGroup* row : payoutItems) row->Win(pays && row->pool == count);
  }
};
REGISTER_COMPONENT(VideravEdorevTopUI, JackpotTable)

// It is gone before the jackpot is celebrated.
class VideravEdorevFreeRespinIndicator : public RespinIndicator {
  void OnSlotsEngine_SpinEnded(const Notification&) override {
    if (GlassMachine().EndsRespins()) Hide();
  }
};
REGISTER_COMPONENT(VideravEdorevFreeRespinIndicator, RespinIndicator)

class VideravEdorevSymbolDecoration : public SymbolDecoration {
 public:
  static void Describe(ClassTable<VideravEdorevSymbolDecoration>& t) {
    t.Field("jj_txt", &VideravEdorevSymbolDecoration::jj_txt);
    t.Field("jr_txt", &VideravEdorevSymbolDecoration::jr_txt);
  }
  Ref<Sprite> jj_txt, jr_txt;

  void Init() override { SetDecoration("", 0); }
  // At most one sprite shows. Any name other than "jj" and "jr" hides both, and the depth is set
  // on both even while hidden.
  void SetDecoration(const std::string& spriteName, int depth) override {
    jj_txt->SetActive(spriteName == "jj");
    jr_txt->SetActive(spriteName == "jr");
    jj_txt->depth = jr_txt->depth = depth;
  }
};
REGISTER_COMPONENT(VideravEdorevSymbolDecoration, Component)

// --- the frames

REGISTER_COMPONENT(VideravEdorevSymbolHighlighter, BaseMachineAnimationEffects)

void VideravEdorevSymbolHighlighter::Describe(ClassTable<VideravEdorevSymbolHighlighter>& t) {
  t.Field("frame", &VideravEdorevSymbolHighlighter::frame);
}

void VideravEdorevSymbolHighlighter::ShowHighLights() {
  const HoldAndRespinSlotMachine& machine = GlassMachine();
  // The reels handler calls this after every spin, so the test here is what limits the frames to
  // the spin that begins the respins.
  if (!machine.BeginsRespins()) return;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.numberOfRows; ++row) {
      if (!machine.symbolsLocked.Has(reel, row)) continue;
      Object* made = Template::Clone(frame, Owner());
      // The row is passed counted from one, the reel from zero: the top left cell is asked for as
      // reel 0, row 1.
      made->SetWorldPosition(
          SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, reel, row + 1));
      // Switched on only once it is in place, so the frame it is copied from can itself stay
      // inactive.
      made->SetActive(true);
      highlighters_.emplace_back(made);
    }
  }
}

void VideravEdorevSymbolHighlighter::OnSpinStarted(const Notification&) {
  // Runs at the start of every spin, but the list holds something only after the spin that began
  // the respins. Clearing it keeps a later start from destroying the same copies again.
  for (Object* made : highlighters_) made->Destroy();
  highlighters_.clear();
}

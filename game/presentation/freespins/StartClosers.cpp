// For start windows of free spins that close by themselves, a moment after their show has ended.
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "runtime/scene/Describe.h"

class FreeSpinStartCloser : public Component {
 public:
  static void Describe(ClassTable<FreeSpinStartCloser>& t) {
    t.Call("Deactivate", &FreeSpinStartCloser::Deactivate);
  }
  void Deactivate() {
    // Further calls during the wait are ignored, so one showing of the window starts the free
    // spins once.
    if (!closing_.IsRunning()) closing_ = Start(Close());
  }

 protected:
  explicit FreeSpinStartCloser(float wait) : wait_(wait) {}

 private:
  // What closing means is decided after the wait, by isRetrigger at that moment. A retrigger lifts
  // the overlay named for it and brings back the free-spin music, because the spins are already
  // under way; otherwise closing counts as the player's press on start. Without a FreeSpinUI the
  // window just goes away.
  Routine Close() {
    co_await Seconds(wait_);
    FreeSpinUI* screen = FreeSpinUI::Instance();
    if (screen && screen->isRetrigger) {
      SlotsEngine::Instance()->RemoveOverlay("FreeSpinUI.WaitingForRetriggerFreeSpinStart");
      screen->PlayFreeSpinMusic();
    } else if (screen) {
      screen->OnStartFreeSpinPressed();
    }
    SetActive(false);
  }
  // Seconds from Deactivate to closing, set by the derived types below.
  float wait_;
  RoutineHandle closing_;
};
REGISTER_COMPONENT(FreeSpinStartCloser, Component)

struct DisableMossaloonFreeStartWhenTold : FreeSpinStartCloser {
  DisableMossaloonFreeStartWhenTold() : FreeSpinStartCloser(2) {}
};
REGISTER_COMPONENT(DisableMossaloonFreeStartWhenTold, FreeSpinStartCloser)

struct DisableBrassfellWhenTold : FreeSpinStartCloser {
  DisableBrassfellWhenTold() : FreeSpinStartCloser(0.5f) {}
};
REGISTER_COMPONENT(DisableBrassfellWhenTold, FreeSpinStartCloser)

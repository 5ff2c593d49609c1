// Giraffe Waterhole
#include <algorithm>
#include <vector>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/FreeSpinLockedSymbolsIndicator.h"
#include "game/machine_screens/base/HeldSymbols.h"
#include "machines/GiraffeWaterhole/VazidSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

// Which kinds of symbols are locked.
class FreeSpinLockedSymbols : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<FreeSpinLockedSymbols>& t) {
    using Self = FreeSpinLockedSymbols;
    t.Field("unlockedWild", &Self::unlockedWild).Field("unlockedHigh", &Self::unlockedHigh);
    t.Field("lockedIn", &Self::lockedIn);
  }
  Ref<Object> unlockedWild, unlockedHigh, lockedIn;

 private:
  void Init() override { RefreshLocked(); }
  void OnSpinEnded(const Notification&) override { RefreshLocked(); }

  // Runs at Init and after each spin and works the three flags out afresh from symbolsLocked, so
  // no state is carried from one spin to the next.
  void RefreshLocked() {
    const MachineFront& machine = PlayedMachine();
    bool wild = false, high = false;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        // Cells that are not locked are passed over. A locked wild sets wild and any other locked
        // symbol sets high, so one of each lights all three objects, and no locked cell leaves all
        // three dark.
        if (!machine.symbolsLocked.Has(reel, row)) continue;
        (machine.IsWild(machine.GetSymbol(reel, row)) ? wild : high) = true;
      }
    }
    // Despite its name this is lit while at least one wild is locked. unlockedHigh does the same
    // for the other locked symbols.
    unlockedWild->SetActive(wild);
    unlockedHigh->SetActive(high);
    lockedIn->SetActive(wild || high);
  }
};

// Counts the respins. In free spins its counter stays, and is dark between them.
class FreeSpinLockedSymbolsIndicatorVazid : public FreeSpinLockedSymbolsIndicator {
 public:
  static void Describe(ClassTable<FreeSpinLockedSymbolsIndicatorVazid>& t) {
    using Self = FreeSpinLockedSymbolsIndicatorVazid;
    t.Field("lockSymbolGroup", &Self::lockSymbolGroup);
    t.Field("respinsRemainingLabels", &Self::respinsRemainingLabels);
    t.Field("respinsCounterGroup", &Self::respinsCounterGroup);
    t.Field("respinsCounterFreeSpinsGroup", &Self::respinsCounterFreeSpinsGroup);
    t.Field("respinDarkener", &Self::respinDarkener);
    t.Field("banner", &Self::banner).Field("tallSymbol", &Self::tallSymbol);
  }
  Ref<Object> lockSymbolGroup, respinsCounterGroup, respinsCounterFreeSpinsGroup, respinDarkener;
  std::vector<Ref<Label>> respinsRemainingLabels;
  Ref<Object> banner;
  Ref<Object> tallSymbol;  // over the held reel

  void InitializeFreeGameDisplay() override { ShowForm(Form::FreeSpins); }
  void SetActiveRespinFade(bool isActive) { respinDarkener->SetActive(isActive); }

 private:
  enum class Form { None, MainGame, FreeSpins };

  static int Respins() {
    // The cast is to a reference, so it throws std::bad_cast if the machine being played is not a
    // VazidSlotMachine.
    return dynamic_cast<VazidSlotMachine&>(PlayedMachine()).respinFeatureSpins;
  }

  void Init() override { ShowForm(Form::None); }
  // The spin now starting is already taken off: with 3 in respinFeatureSpins the labels read 2. On
  // a spin with none left, Count turns the -1 into 0.
  void OnSpinStarted(const Notification&) override { Count(Respins() - 1); }

  // Before the wins are shown: the last respin's begin on that reel.
  void OnSlotsEngine_SpinEnded(const Notification&) override {
    tallSymbol->SetActive(Respins() > 0);
  }

  void OnSpinEnded(const Notification&) override {
    const SpinType next = PlayedMachine().NextToken();
    const bool was = PlayedMachine().spinType == SpinType::RESPIN, will = next == SpinType::RESPIN;
    // The bet is held or let go only where respins begin or end, not between two respins.
    if (was != will) HoldBet(will);
    if (will && !was) {
      ShowForm(Form::MainGame);
      NotificationCenter::PostNotification(this, kRespinStarted);
    } else if (!will && next != SpinType::FREESPIN) {
      // This branch doesn't ask whether a respin was played, so kRespinEnded is also posted after
      // an ordinary spin followed by another. A free spin coming next reaches neither branch and
      // leaves the form as it is.
      ShowForm(Form::None);
      NotificationCenter::PostNotification(this, kRespinEnded);
    }
    // Must come before Count overwrites shown_. If the spin began with 3, shown_ is 2: a machine
    // value of 3 at the end means respins were won, and the banner is called, while 2 means none
    // were.
    if (Respins() > shown_) CallRespins(*banner);
    SetActiveRespinFade(Respins() < 1);
    Count(Respins());
  }

  void ShowForm(Form form) {
    // None matches neither comparison, so it turns all three groups off.
    lockSymbolGroup->SetActive(form == Form::MainGame);
    respinsCounterGroup->SetActive(form == Form::MainGame);
    respinsCounterFreeSpinsGroup->SetActive(form == Form::FreeSpins);
  }

  void Count(int respins) {
    shown_ = std::max(respins, 0);
    for (Label* label : respinsRemainingLabels) label->SetText(Str(shown_));
  }

  // The number last written to the labels, never below zero. OnSpinEnded measures new respins
  // against it.
  int shown_ = 0;
};

}  // namespace

REGISTER_COMPONENT(FreeSpinLockedSymbols, BaseMachineAnimationEffects)
REGISTER_COMPONENT(FreeSpinLockedSymbolsIndicatorVazid, FreeSpinLockedSymbolsIndicator)

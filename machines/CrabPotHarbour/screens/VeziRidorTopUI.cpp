// Crab Pot Harbour. The three jackpots above the reels.
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/machine_screens/base/JackpotTable.h"
#include "game/player/Game.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "machines/CrabPotHarbour/VeziRidorSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

// One of them. It has a panel, by which the one that was won comes before the others.
class VeziRidorJackpot : public JackpotPayoutGroup {
 public:
  static void Describe(ClassTable<VeziRidorJackpot>& t) {
    t.Field("face", &VeziRidorJackpot::face).Field("darkened", &VeziRidorJackpot::darkened);
  }
  Ref<Panel> face;  // what darkens
  Colour darkened{0.2f, 0.2f, 0.2f, 1};
  Decimal reward;  // as last shown

  void SetHightLight(bool on) {
    // A shrink begun by SetToNormal may still be running; it would fight the new scale and lower
    // the panel when it completes.
    Tween::Kill(Owner());
    isHighting_ = on;
    Lift(on);
    face->tint = on ? Colour() : darkened;
    if (on)
      Tween::Scale(Owner(), 1.3f, 0.5f).Ease(Ease::BackOut);
    else
      Owner()->SetScale(1);
  }

  void SetToNormal() {
    face->tint = {};
    // A jackpot that was only darkened already has scale 1 and depth 1, so it is done once its
    // tint is back. The one that was won stays in front until it has shrunk, or its neighbours
    // could cover it on the way.
    if (!std::exchange(isHighting_, false)) return;
    Tween::Scale(Owner(), 1, 0.5f).Ease(Ease::BackOut).OnComplete(this, [this] { Lift(false); });
  }

 private:
  void Lift(bool up) {
    Win(up);
    Get<Panel>()->depth = up ? 8 : 1;
  }

  bool isHighting_ = false;
};
REGISTER_COMPONENT(VeziRidorJackpot, JackpotPayoutGroup)

class VeziRidorTopUI : public JackpotTable {
 public:
  static void Describe(ClassTable<VeziRidorTopUI>& t) {
    using UI = VeziRidorTopUI;
    t.Field("requestLabel", &UI::requestLabel).Field("jackpotWinSound", &UI::jackpotWinSound);
    t.Call(kSlotsEnginePostspin, &UI::ShowJackpotWinInfo);
  }
  Ref<Label> requestLabel;
  std::string jackpotWinSound;

  void Init() override {
    JackpotTable::Init();
    NotificationCenter::AddObserver(this, kSlotsEnginePostspin);
    Refresh();
  }
  void OnSpinStarted(const Notification&) override { Refresh(); }
  void OnBetSelectionChange(const Notification&) override { Refresh(); }

 private:
  std::vector<VeziRidorJackpot*> Jackpots() const {
    return Owner()->GetAllBelow<VeziRidorJackpot>();
  }

  void Refresh() {
    UpdateUI();
    requestLabel->SetText(Format(Localization::Get("requires_x_bet_upper"),
                                 {FormatNumber(MinJackpotBet(), Game::numberFormatInt)}));
    for (VeziRidorJackpot* jackpot : Jackpots()) {
      // Read when a spin starts or the bet changes and then kept, so that ShowJackpotWinInfo
      // reports this sum and not one read after the win.
      jackpot->reward = GetJackpotValue(jackpot->pool, false);
      // A bet too small for the jackpots darkens each of them; SetHightLight(false) also drops a
      // highlight at once, without the shrink.
      betIsEligible() ? jackpot->SetToNormal() : jackpot->SetHightLight(false);
    }
  }

  void ShowJackpotWinInfo() {
    auto& machine = dynamic_cast<VeziRidorSlotMachine&>(PoolsMachine());
    // Below the required bet the jackpots stay dark even when WonPool has a value, and nothing is
    // tracked.
    if (!betIsEligible() || !machine.WonPool()) return;
    for (VeziRidorJackpot* jackpot : Jackpots()) {
      const bool isWon = jackpot->pool == machine.WonPool();
      // Those that weren't won darken, and it stays so until the next Refresh, at a spin or a
      // change of bet.
      jackpot->SetHightLight(isWon);
      if (isWon) machine.tracking.WinJackpot(jackpot->reward);
    }
    SlotsSoundManager::PlaySFX(jackpotWinSound);
  }
};
REGISTER_COMPONENT(VeziRidorTopUI, JackpotTable)

#include "machines/TortoiseCountyRace/screens/RacetrackPopup.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/player/UnpaidPrize.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/tracking/Events.h"
#include "game/ui/hud/HudSlots.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(RacetrackPopup, Component)
void RacetrackPopup::Describe(ClassTable<RacetrackPopup>& t) {
  using Self = RacetrackPopup;
  t.Field("initialPopup", &Self::initialPopup).Field("playerWinPopup", &Self::playerWinPopup);
  t.Field("playerLostPopup", &Self::playerLostPopup).Field("closeButton", &Self::closeButton);
  t.Field("playerWinAmountLabel", &Self::playerWinAmountLabel);
  t.Call("JustClosePopup", &Self::JustClosePopup).Call("CollectWinnings", &Self::CollectWinnings);
  t.Call("Dismissed", &Self::Dismissed).Call("OnBackKey", &Self::Dismissed);
  t.Call("GetMoreChips", &Self::GetMoreChips);
}

static constexpr UnpaidPrize kRacePrize{Events::RACETRACK_WIN};

void RacetrackPopup::OwePrize(const Decimal& prize) { kRacePrize.Add(prize); }

static constexpr const char* kRaceHold = "RacetrackPopup";
void RacetrackPopup::OnEnabled() {
  isOpen_ = true;
  SlotsEngine& engine = *SlotsEngine::Instance();
  if (showsResult_ && !engine.HasOverlay(kRaceHold)) engine.AddOverlay(kRaceHold);
}
void RacetrackPopup::OnDisabled() {
  isOpen_ = false;
  if (auto* engine = SlotsEngine::IfMade()) engine->RemoveOverlay(kRaceHold);
}

void RacetrackPopup::Show(const Object* panel) {
  for (Object* one : {initialPopup.Get(), playerWinPopup.Get(), playerLostPopup.Get()}) {
    one->SetActive(one == panel);
  }
  closeButton->SetActive(panel != playerWinPopup.Get());
  showsResult_ = panel != initialPopup.Get();
  if (isOpen_) return OnEnabled();  // the race ended behind its rules
  ConnectionlessPopupManager::EnableWindow<RacetrackPopup>(0, true);
}

void RacetrackPopup::ShowPlayerWinPopup(const Decimal& winAmount) {
  playerWinAmountLabel->SetText(FormatNumber(winAmount, "#,##0"));
  Show(playerWinPopup);
}

void RacetrackPopup::CollectWinnings() {
  FreeTimeBonusSlots::AddCurrentFreeWin(kRacePrize.Amount());
  kRacePrize.Pay();
  ClosePopup();
}

void RacetrackPopup::ClosePopup() {
  NotificationCenter::PostNotification(this, kResetDisplay);
  SetActive(false);
}

// The back key must not leave a prize behind.
void RacetrackPopup::Dismissed() { CollectWinnings(); }

void RacetrackPopup::GetMoreChips() {
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Racetrack_You_Lost_Popup;
  HudSlots::ShowBuyWindow(VariableSpriteType::credits);
}

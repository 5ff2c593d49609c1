/*
 * Leads the player through offers after a spin that can't be paid, as a chain of notices. Begin
 * opens the first step; the end of a video, sale or store comes back through the handlers bound in
 * Describe, which pick the next step from the flags. While showing is false these handlers do
 * nothing, so the same notices outside a flow are harmless to it. StoreQueuePlaceHolder opens the
 * store once its turn in the popup queue comes. CancelFlow clears the flags and counts the run.
 */
#include "game/store/OOCFlow.h"

#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/config/CompanyDevices.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/SaleType.h"
#include "game/player/Player.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/storage/KnobsModel.h"
#include "game/store/StoreController.h"
#include "game/store/StoreSlots.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/QConsts.h"
#include "game/vip/ConsolationAward.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(OOCFlow, Component)
void OOCFlow::Describe(ClassTable<OOCFlow>& t) {
  t.Call(kStoreClose, &OOCFlow::OnStoreClose).Call(kSalesClosed, &OOCFlow::OnSalesClosed);
  t.Call(kVideoAdsResolved, &OOCFlow::VideoAdsResolved).Call("CancelFlow", &OOCFlow::CancelFlow);
}

static constexpr const char* kTimesOutOfCredits = "times_ooc";

static void ShowOutOfCreditsMessage() {
  ConnectionlessPopupManager::EnableWindow("OutOfCreditsMessage", QConsts::OutOfCreditsMessage,
                                           true);
}

static void MarkAutomaticSale() {
  PurchaseProxy::CurrentPurchasePoint = AdsSlots::IsAdventureMachineRunning()
                                            ? TrackerPurchasePoints::Adventure_OOC_sale_popup
                                            : TrackerPurchasePoints::Auto_Sale_Popup_Game;
}

OOCFlow* OOCFlow::Instance() {
  static Ref<OOCFlow> instance;
  if (!instance) instance = Scenes::Find<OOCFlow>();
  return instance;
}

void OOCFlow::OnCreated() {
  NotificationCenter::AddObserver(this, {kStoreClose, kSalesClosed, kVideoAdsResolved});
  // Set here so that usesOOCV2 has an answer before the first Show; Begin reads it again, as the
  // knobs may have changed since.
  SetOOCVersion();
}

// --- who gets which

void OOCFlow::SetOOCVersion() {
  // A copy, because popup refers into it and the dictionary that Section returns is gone after
  // this line.
  const Json ads = KnobsModel::Section("ad_display").getData();
  const Json& popup = ads["video_ads"]["popup"];
  // "2" and " 2.0 " both choose version 2; another value, or none, means version 1.
  isVersion2_ = ParseFloat(Trim(popup["ooc_fv"].AsText())) == 2.0f;
  if (popup.IsMap()) Player::Instance().properties.oocVersionUsed = isVersion2_ ? 2 : 1;
}

bool OOCFlow::usesOOCV2() { return Instance() && Instance()->isVersion2_; }

bool OOCFlow::isWhale() { return Player::Instance().total_purchased > 90; }

// Holds through the whole first flow, because CancelFlow raises the count only at its end. The
// later steps rely on that.
bool OOCFlow::IsFirstTimer() {
  return GetTimesGoneOOC() == 0 && Player::Instance().total_purchased <= 0;
}

int OOCFlow::GetTimesGoneOOC() { return Preferences::GetInt(kTimesOutOfCredits); }

int OOCFlow::IncrementTimesOOC() {
  int before = GetTimesGoneOOC();
  Preferences::Set(kTimesOutOfCredits, before + 1);
  Preferences::Save();
  return before;
}

// The order of the tests matters: a whale has purchases too, so it must be asked about before the
// plain purchaser.
std::string OOCFlow::FlowToShow() {
  if (!usesOOCV2()) return AdsManager::PlayerIsPurchaser() ? "PurchaserFlow" : "NonPurchaserFlow";
  if (IsFirstTimer()) return "V2 FTUX";
  if (isWhale()) return "V2 WhaleFlow";
  return Player::Instance().num_purchase != 0 ? "V2 PurchaserFlow" : "V2 NonPurchaserFlow";
}

VideoAdEntryPoint OOCFlow::GetVideoAdTracking() {
  using enum VideoAdEntryPoint;
  if (IsFirstTimer()) return Rewarded_Ad_OOC_FTUX;
  if (Player::Instance().num_purchase == 0) return Rewarded_Ad_OOC_Non_Purchaser;
  // A whale who got no consolation goes through the purchaser's steps and is tracked as one.
  bool isConsoled = isWhale() && Instance() && Instance()->showingWhale;
  return isConsoled ? Rewarded_Ad_OOC_Whale : Rewarded_Ad_OOC_Purchaser;
}

// --- the steps

bool OOCFlow::Showing() { return Instance() && Instance()->showing; }

bool OOCFlow::Show() {
  // A call during a running flow changes nothing and still answers true.
  if (Instance() && !Showing()) Instance()->Begin();
  return Instance() != nullptr;
}

void OOCFlow::Begin() {
  showing = true;
  showingWhale = OOCFlowWaitingForPostVideoClose = false;
  SetOOCVersion();
  SceneSlots::CancelAutoSpin();
  ShowOutOfCreditsMessage();
  // Noted before any consolation or offer, so that credits gained from them count as richer at the
  // end.
  initialPlayerAmount = Player::Instance().credits();
  // The consolation is tried for whales alone, and at most once in a flow.
  const bool isConsoled = isWhale() && ConsolationAward::TryShowConsolation();
  // FlowToShow doesn't know whether a consolation was shown, so a whale without one is logged here
  // as a purchaser.
  Trace("CS: FLOW TO SHOW= " +
        (isVersion2_ && isWhale() && !isConsoled ? "V2 PurchaserFlow" : FlowToShow()));

  if (isVersion2_) {
    // Must be set before the video is offered: the tracking and VideoAdsResolved both read it.
    showingWhale = isConsoled;
    OfferVideoIf(AdsManager::Instance()->VideoEnabled());
  } else if (isConsoled) {
    Trace("CS: Purchaser is Whale with consolation. Aborting.");
    showing = false;
  } else {
    OfferSaleAndStore();
  }
}

void OOCFlow::OfferVideoIf(bool allowed) {
  Stop(videoOffer_);  // the store was opened from the sale before: its end goes on
  videoOffer_ = Start(OfferVideo(allowed));
}

Routine OOCFlow::OfferVideo(bool allowed) {
  // A payment still under way would be covered by the popup, so the offer waits for it.
  co_await Until([] { return !StoreViewUI::IsPlayerBuying(); });
  BonusVideoController* videos = BonusVideoController::Instance();
  // Without a video the step counts as resolved at once; otherwise the flow would wait for a
  // notice that never comes.
  if (allowed && videos)
    videos->OpenWatchVideoPopup(GetVideoAdTracking());
  else
    VideoAdsResolved();
}

// The sale goes first and the place holder after it, which keeps the store's turn in the queue.
void OOCFlow::OfferSaleAndStore() {
  MarkAutomaticSale();
  CurrentSaleSlots::ShowCurrentSale(QConsts::SalesTrigger);
  ConnectionlessPopupManager::EnableWindow("StoreQueuePlaceHolder", QConsts::StoreQueuePlaceHolder,
                                           true);
}

void OOCFlow::VideoAdsResolved() {
  if (!showing) return;
  if (!isVersion2_) {
    // In version 1 only the video after the store matters. Clearing the flag here makes a second
    // notice do nothing.
    if (!std::exchange(OOCFlowWaitingForPostVideoClose, false)) return;
    Trace("CS: Showing network bonus prompt");
    // If no more games are shown, nothing will close, so the closing is reported directly.
    if (!StoreSlots::ShowMoreGames()) OnMoreGamesClosed();
  } else if (showingWhale) {
    // After a consolation the video is the only step.
    CancelFlow();
  } else if (OOCFlowWaitingForPostVideoClose) {
    // This was the last video. CancelFlow leaves initialPlayerAmount alone, so ShowWayOn can still
    // compare with it.
    CancelFlow();
    ShowWayOn();
  } else if (!IsFirstTimer()) {
    OfferSaleAndStore();
  } else {
    MarkAutomaticSale();
    // True only if there is a current sale and the reminder was shown; otherwise no closing will
    // follow and the flow ends below.
    waitsForSale_ = CurrentSaleSlots::GetCurrentSale() &&
                    CurrentSaleSlots::SetSaleAndShow(SaleType::non_purchasers_reminder, false,
                                                     QConsts::Sales, 0, "");
    if (waitsForSale_) return;
    CancelFlow();
    ShowWayOn();
  }
}

void OOCFlow::OnSalesClosed() {
  if (!showing || EndIfRicher()) return;
  // Only a first timer's sale leads on from here: video, sale, this handler, last video. After
  // other sales the place holder brings the store.
  if (!std::exchange(waitsForSale_, false)) return;
  OOCFlowWaitingForPostVideoClose = true;
  OfferVideoIf(AdsManager::Instance()->VideoEnabled());
}

void OOCFlow::OnStoreClose() {
  if (!showing || EndIfRicher()) return;
  OOCFlowWaitingForPostVideoClose = true;
  // In version 1 a buyer gets no video after the store, but the call is still made, since its
  // resolving moves the flow on to more games.
  bool isSpared = !isVersion2_ && Player::Instance().num_purchase != 0;
  OfferVideoIf(!isSpared && AdsManager::Instance()->PostStoreVideoAdEnabled());
}

void OOCFlow::OnMoreGamesClosed() {
  if (!Showing()) return;
  OOCFlow& flow = *Instance();
  // CancelFlow would raise the count, so the flag is cleared directly.
  flow.showing = false;  // and it isn't counted
  flow.ShowWayOn();
}

// --- the end

bool OOCFlow::EndIfRicher() {
  // Equal credits are not richer. Version 2 goes on with its steps whatever was gained.
  if (isVersion2_ || Player::Instance().credits() <= initialPlayerAmount) return false;
  CancelFlow();
  return true;
}

void OOCFlow::CancelFlow() {
  showing = showingWhale = waitsForSale_ = OOCFlowWaitingForPostVideoClose = false;
  IncrementTimesOOC();
}

void OOCFlow::ShowWayOn() const {
  if (Player::Instance().credits() <= initialPlayerAmount) ShowOutOfCreditsMessage();
}

void OOCFlow::Trace(const std::string& message) {
  if (CompanyDevices::CompanyDevice()) Log::Info(message);
}

// The store's place in the scene's queue of popups, held for as long as the store is open.
class StoreQueuePlaceHolder : public Component {
 public:
  // The same object serves later flows, so each enabling starts afresh.
  void OnEnabled() override { hasOpened_ = false; }
  void OnFrame() override {
    // Before the opening the store isn't showing either; hasOpened_ tells that wait from the
    // store's closing.
    if (hasOpened_ && !StoreViewUI::IsShowing()) return SetActive(false);
    // The sale before may have led to a payment.
    if (!hasOpened_ && !InAppPurchasesManager::inPurchaseIntent()) Open();
  }

 private:
  void Open() {
    // What was bought, or the free credits of the message, may be enough.
    if (!OOCFlow::Showing() || OOCFlow::Instance()->EndIfRicher()) return SetActive(false);
    // Set even if the store is already up, as when the sale led there: the place is then held
    // until that store closes.
    hasOpened_ = true;
    if (StoreViewUI::IsShowing()) return;
    StoreController::ShowBuyWindow();
    PurchaseProxy::CurrentPurchasePoint = AdsSlots::IsAdventureMachineRunning()
                                              ? TrackerPurchasePoints::Adventure_OOC_store_popup
                                              : TrackerPurchasePoints::Auto_Store_Popup_OOC;
  }

  bool hasOpened_ = false;
};
REGISTER_COMPONENT(StoreQueuePlaceHolder, Component)

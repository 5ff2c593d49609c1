#include "game/sales/windows/SaleWindowManager.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/app/AppComponent.h"
#include "game/app/ServiceSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/logs/D.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/app/time/GameClock.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/phone/links/DeeplinkComponent.h"
#include "game/player/PlayerProperties.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/windows/SaleWindow.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

static constexpr Notice<> kSaleStarted{"OnSaleStarted"};

// Holds the sale's place in the scene's queue of windows, and shows nothing itself.
class SalesTrigger : public Component {
 public:
  static void Describe(ClassTable<SalesTrigger>& t) {
    t.Call(kSalesClosed, &SalesTrigger::OnSalesClosed);
  }
  void OnCreated() override { NotificationCenter::AddObserver(this, kSalesClosed); }
  void OnEnabled() override {
    auto* windows = SaleWindowManager::Instance();
    windows ? windows->ShowWindow() : SetActive(false);
  }
  void OnDisabled() override {
    if (auto* windows = SaleWindowManager::Instance()) windows->CloseCurrentWindow();
  }
  void OnSalesClosed() { SetActive(false); }
};
REGISTER_COMPONENT(SalesTrigger, Component)

// Makes the manager when the first lobby stands.
class SaleWindowInstantiator : public Component {
 public:
  static void Describe(ClassTable<SaleWindowInstantiator>& t) {
    t.Call(kMachinesCreated, &SaleWindowInstantiator::OnMachinesCreated);
    t.Call("Load", &SaleWindowInstantiator::Load);
  }
  void OnCreated() override { NotificationCenter::AddObserver(this, kMachinesCreated); }
  void OnMachinesCreated() { CallLater("Load", 1); }
  void Load() {
    if (!SaleWindowManager::Instance()) {
      Object* manager = Template::Make("sales/SaleWindowManager", Owner()->Parent());
      if (manager) manager->SetName("SaleWindowManager (Instanced)");
    }
    Owner()->Destroy();
  }
};
REGISTER_COMPONENT(SaleWindowInstantiator, Component)

REGISTER_COMPONENT(SaleWindowManager, Component)
void SaleWindowManager::Describe(ClassTable<SaleWindowManager>& t) {
  using Self = SaleWindowManager;
  t.Field("salesCamera", &Self::salesCamera).Field("background", &Self::background);
  t.Field("onSaleChange", &Self::onSaleChange);
  t.Call(kDataReady, &Self::OnDataReady).Call(kSalesClosed, &Self::OnSalesClosed);
  t.Call("InvokedCheckIn", &Self::InvokedCheckIn).Call("ShowOnClick", &Self::ShowOnClick);
}

FILL_SLOTS {
  using Self = SaleWindowManager;
  CurrentSaleSlots::SetSaleAndShow = Self::IfThere<&Self::SetSaleAndShow>();
  CurrentSaleSlots::OnStoreClose = Self::IfThere<&Self::OnStoreClose>();
  CurrentSaleSlots::ShowCurrentSale = [](int priority) {
    if (Self::Instance()) Self::Instance()->CheckIn();
    return Self::Instance() && Self::Instance()->ShowCurrentSale(priority);
  };
  SceneSlots::CloseWindows.Add(Self::IfThere<&Self::CloseCurrentWindow>());
  LobbySlots::OfferVipMachine = [](const std::string& machine, const Decimal& price) {
    PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Sale_Lobby;
    CurrentSaleSlots::SetSaleAndShow(SaleType::TimedSaleSS_VipLockedMachine, true, QConsts::Sales,
                                     price.ToFloat(), machine);
  };
}

void SaleWindowManager::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, kDataReady);
  NotificationCenter::AddObserver(this, kSalesClosed);
}

void SaleWindowManager::OnStart() {
  NotificationCenter::PostNotification(this, kSaleStarted);
  OnDataReady();  // they were before the lobby, and without a server nobody says so again
}

// --- keeping up with SalesHandler

void SaleWindowManager::OnDataReady() {
  if (!std::exchange(hasInit, true)) DoAsync(0);
}

void SaleWindowManager::OnFrame() {
  constexpr int kFramesBetweenChecks = 60;
  if (!hasInit || ++currentFrame < kFramesBetweenChecks) return;
  currentFrame = 0;
  // On a desktop a link comes without a return from the background.
  if (!IsCallPending("InvokedCheckIn")) InvokedCheckIn();
}

void SaleWindowManager::OnAppPause(bool paused) {
  if (!paused && std::ranges::none_of(AppComponent::All(), &AppComponent::CoversTheGame))
    DoAsync(0);
}

void SaleWindowManager::SimulateStart() {
  Instance() ? Instance()->DoAsync(3) : Log::Warning("CS:::null");
}

void SaleWindowManager::DoAsync(float delay) {
  CallLater("InvokedCheckIn", delay + QConsts::Init_Sales_w_Deeplink);
}

void SaleWindowManager::InvokedCheckIn() {
  if (ServiceSlots::InPurchaseIntent()) return;
  ShowPromoOfLink();
  UpdateProgression();
}

void SaleWindowManager::ShowPromoOfLink() {
  DeeplinkComponent* links = DeeplinkComponent::Instance();
  if (!links || !links->HasPromo()) return;
  if (GameLevelLoadLogic::InGame() && !AdsSlots::IsSpinReallyOver()) return;
  const auto asked = std::exchange(links->Requests().promotion, {});
  const auto type = static_cast<SaleType>(asked.promo);
  // A link may name any number, and what is no perk would be paid for nothing.
  if (Sale::IsTimeSale(type) && !Sale::IsPerkByType(type) &&
      type != SaleType::TimedSaleSS_VipLockedMachine) {
    return;
  }
  SetSaleAndShow(type, false, QConsts::Sales_w_Deeplink, asked.promoPrice);
}

void SaleWindowManager::CheckIn() {
  const SaleRef old = std::exchange(currentSale, CurrentSaleSlots::GetCurrentSale());
  if (currentSale != old) onSaleChange.Fire();
}

void SaleWindowManager::UpdateProgression() {
  CheckIn();
  ShowOnlyIfNewSale();
}

// --- showing

void SaleWindowManager::ShowOnlyIfNewSale() {
  if (!currentSale || currentSale->seen() || !GameLevelLoadLogic::InLobby()) return;
  // Not in the place of one that the player is reading, nor over the store or behind a curtain.
  if (IsShowing() || StoreViewUI::IsPlayerBuying() || LevelManager::Instance()->transitionStarted ||
      Scenes::Find<MainSceneLoaderWindow>()) {
    return;
  }
  using enum TrackerPurchasePoints;
  SaleEntryPoint =
      PurchaseProxy::CurrentPurchasePoint == Renew_Perk ? Renew_Perk : Auto_Sale_Popup_Lobby;
  ShowCurrentSale(QConsts::Sales);
}

bool SaleWindowManager::ShowOnClick() {
  CheckIn();
  if (!currentSale || !currentSale->IsLeagueSale()) return ShowCurrentSale(QConsts::Sales);
  const bool comes = CheckPowerPlayShow(QConsts::Sales);
  SaleEntryPoint = TrackerPurchasePoints::Sale_Club;
  return comes;
}

bool SaleWindowManager::SetSaleAndShow(SaleType saleType, bool force, int priority, float price,
                                       const std::string& extraInfo) {
  forceOverMonolith = force;
  SalesHandler::Instance()->ForceSpecificSale(saleType, price, extraInfo);
  CheckIn();
  const bool comes = CurrentSaleType() == SaleType::TimedSale19_LeaguePowerPlay
                         ? CheckPowerPlayShow(priority)
                         : ShowCurrentSale(QConsts::Sales);
  forceOverMonolith = false;
  return comes;
}

void SaleWindowManager::ShowActiveSale(int) {
  if (auto perk = TimedSalesHandler::GetFirstActiveLTO(false)) SetSaleAndShow(perk->saleType);
}

void SaleWindowManager::OnStoreClose(const PurchaseModel& lastPurchase) {
  if (!lastPurchase.ContainsInstruction(PurchaseCommands::Show_Sale_After_Store)) return;
  // In the queue it would wait until the free spins that it offers to replay are taken.
  forceOverMonolith = FreeSpinSlots::Status() == FreeSpinStatus::Ended;
  CheckIn();
  ShowCurrentSale(QConsts::Sales);
  forceOverMonolith = false;
}

bool SaleWindowManager::ShowCurrentSale(int priority) {
  return currentSale && !currentSale->IsLeagueSale() && Present(priority);
}

bool SaleWindowManager::CheckPowerPlayShow(int priority) {
  if (!currentSale || !PowerPlaySlots::IsAvailable()) return false;
  PowerPlaySlots::CheckAndUpdateStatus();
  return Present(priority);
}

bool SaleWindowManager::Present(int priority) {
  if (PlayerProperties::ShouldShowGdprConsent()) return false;
  const SaleRef sale = currentSale;
  SaleWindowParent* window = PickWindowForSale(*sale);
  HideAll(window);
  currentWindow = window;
  if (!window) {
    sale->SetSeen(true);  // or it would be tried every second
    return false;
  }
  window->SetCurrentSale(sale);
  SalesHandler::Instance()->PurchasesSuccess = false;
  window->CheckIn();
  if (IsShowing()) {
    window->Show();
    return true;
  }
  auto* trigger = ConnectionlessPopupManager::GetWindow<SalesTrigger>();
  auto* queue = AbstractWindowsManager::Instance();
  if (!trigger || !queue) return false;
  if (forceOverMonolith) queue->RemoveFromQueue(trigger->Owner());
  ConnectionlessPopupManager::EnableWindow<SalesTrigger>(priority, !forceOverMonolith);
  return true;
}

void SaleWindowManager::ShowWindow() {
  if (currentWindow) currentWindow->Show();
  if (!IsShowing()) NotificationCenter::PostNotification(this, kSalesClosed);
}

bool SaleWindowManager::IsShowing() const { return currentWindow && currentWindow->IsActive(); }

void SaleWindowManager::ShowBackground(bool on) {
  if (background) background->SetActive(on);
}

void SaleWindowManager::CloseCurrentWindow() {
  if (currentWindow) currentWindow->Hide();
}

void SaleWindowManager::HideAll(const SaleWindowParent* keep) {
  for (SaleWindowParent* window : salesCamera->GetAllBelow<SaleWindowParent>()) {
    if (window != keep) window->Hide();
  }
}

SaleWindowParent* SaleWindowManager::PickWindowForSale(const Sale& sale) {
  using enum SaleType;
  const std::string type = EnumName(sale.saleType);
  switch (sale.saleType) {
    case non_purchasers_reminder:
    case vip_reminder:
      return LoadSaleWindow("ReminderWindow_" + type);
    case game_of_the_week:
      return LoadSaleWindow(type);
    case TimedSaleSS_VipLockedMachine:
      return LoadSaleWindow("SaleWindow_VipUnlockMachine");
    case subscription:
      Log::Info("SaleWindowManager.PickWindowForSale(subscription) returning null.");
      return nullptr;
    default:
      if (sale.IsSeasonalSale()) return LoadSaleWindow(type);
      if (sale.IsTimedSale()) return LoadSaleWindow("SaleWindow_LimitedTimeOffers");
      Log::Error("SaleWindowManager has no window for the sale type " + type);
      return nullptr;
  }
}

SaleWindowParent* SaleWindowManager::LoadSaleWindow(const std::string& name) {
  Ref<SaleWindowParent>& kept = saleWindows[name + EnumName(CurrentSaleType())];
  if (kept) return kept;
  if (!Template::Exists(folder + name)) {
    D::LogClientError(Str("No sale window template exists for ", name, "; skipping the load."));
    return nullptr;
  }
  Object* window = Template::Make(folder + name, salesCamera);
  if (!window) return nullptr;
  if (window->IsOn()) {
    Log::Error(name +
               " is marked active in the project when it probably should be disabled by default. "
               "May cause sale to rudely pop up in front of other windows continuously.");
  }
  window->SetName(name);
  window->SetLayer(salesCamera->Layer(), true);
  return kept = window->Get<SaleWindowParent>();
}

// --- buying

std::string SaleWindowManager::GeneratePurchaseIntentId() {
  return GameClock::UtcNow().ToText("yyyyMMddHHmmssfff");
}

bool SaleWindowManager::Purchase(SaleRef sale) {
  if (!sale) sale = currentSale;
  if (!sale) return false;
  sale->purchaseIntentId = GeneratePurchaseIntentId();
  if (currentSale) currentSale->purchaseIntentId = sale->purchaseIntentId;

  using enum TrackerPurchasePoints;
  TrackerPurchasePoints& point = PurchaseProxy::CurrentPurchasePoint;
  if ((SaleEntryPoint != Resumed || point == Tournament_Jackpot_2nd_Chance) &&
      point != Renew_Perk) {
    point = std::exchange(SaleEntryPoint, Resumed);
  }
  const std::optional<std::string> id = SalesHandler::GetPurchaseIdBySale(*sale);
  return id && PurchaseProxy::PurchaseSale(*id, sale->saleType, sale->originalPrice,
                                           sale->purchaseIntentId, sale->extraInfo);
}

#include "game/sales/spin_event/SpinnersParadiseEventHandler.h"

#include <algorithm>

#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/events/GameEventsManager.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/UnpaidPrize.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/sync/ServerHandler.h"
#include "game/tracking/UserProperties.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

static constexpr UnpaidPrize kReward{"SpinnersParadise"};

REGISTER_COMPONENT(SpinnersParadiseEventHandler, Component)
void SpinnersParadiseEventHandler::Describe(ClassTable<SpinnersParadiseEventHandler>& t) {
  using Self = SpinnersParadiseEventHandler;
  t.Call(kGameEventDataReceived, &Self::OnGameEventDataReceived);
  t.Call(kMachinesCreated, &Self::OnMachinesCreated).Call(kSpinEnded, &Self::OnSpinEnded);
  t.Call(kCloseFreeSpinResults, &Self::CheckReadyToCollect);
  t.Call(kGameSceneVisible, &Self::OnGameSceneVisible);
}

FILL_SLOTS {
  UserProperties::Collect.Add([](Json& user) {
    if (auto* event = SpinnersParadiseEventHandler::Instance()) {
      user.Set("EA Spinner?s Paradise", event->IsRunning());
    }
  });
}

void SpinnersParadiseEventHandler::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, {kGameEventDataReceived, kMachinesCreated, kSpinEnded,
                                         kCloseFreeSpinResults, kGameSceneVisible});
}

bool SpinnersParadiseEventHandler::IsAvailable() const {
  return spinnersParadiseEvent && TimeLeft() >= TimeSpan();
}

bool SpinnersParadiseEventHandler::IsRunning() const {
  return IsAvailable() && (spinProgress < spinReq || kReward.Amount() > 0);
}

bool SpinnersParadiseEventHandler::ReadyToCollect() const {
  return IsAvailable() && kReward.Amount() > 0;
}

TimeSpan SpinnersParadiseEventHandler::TimeLeft() const {
  return spinnersParadiseEvent ? spinnersParadiseEvent->timeEnd - ServerHandler::serverTime()
                               : TimeSpan();
}

void SpinnersParadiseEventHandler::ShowPopup() {
  CanvasWindowManager::Instance()->ShowCanvasMonolith("SpinnersParadisePopup", 128);
}

// --- the event and its record

void SpinnersParadiseEventHandler::OnGameEventDataReceived() {
  if (!spinnersParadiseEvent) Initialize();
  if (!eventMachineButton_Instance) OnMachinesCreated();
}

void SpinnersParadiseEventHandler::Initialize() {
  GameEventRef event = GameEventsManager::Instance()->getEvent("SpinnersParadise");
  if (!event || !ParseEventData(event->eventDataJson)) return;
  spinnersParadiseEvent = event;
  FD::RegisterManager(this);
  LoadPersistantData();
}

bool SpinnersParadiseEventHandler::ParseEventData(const std::string& json) {
  const Json terms =
      Json::Parse(json)["economy"]["android"][ToUpper(Player::Instance().playerBucket)];
  spinReq = ParseInt(terms["req_spins"].AsText()).value_or(0);
  Decimal factor = Decimal::ParseOr(terms["rew"].AsText(), 0);
  if (spinReq <= 0 || factor <= 0) return false;
  reward = (Game::base199CreditPackSize() * factor).Round();
  return true;
}

void SpinnersParadiseEventHandler::LoadPersistantData() {
  const Json record = Json::Parse(Preferences::GetText(kRecordKey));
  if (!record.Has("id") || record["id"].AsInt() != spinnersParadiseEvent->id) {
    SaveData();
    return Preferences::Save();
  }
  spinProgress = std::max(record["spins"].AsInt(), 0);
  hasShownFtux = record["ftux"].AsBool();
  if (spinProgress < spinReq || record["eventCollected"].AsBool()) return;
  kReward.Note(reward);  // earned when the record alone remembered it
  SaveData();
}

void SpinnersParadiseEventHandler::SaveData() const {
  Preferences::Set(kRecordKey, Json::MakeMap({{"id", spinnersParadiseEvent->id},
                                              {"ftux", hasShownFtux},
                                              {"spins", spinProgress},
                                              {"eventCollected", spinProgress >= spinReq}})
                                   .Write());
}

// --- what the player meets

void SpinnersParadiseEventHandler::OnMachinesCreated() {
  auto* slider = MachineButtonSliderController::Instance();
  if (!IsRunning() || !slider) return;
  Ref<Object>& card = eventMachineButton_Instance;
  if (!card) {
    card = Template::Make("NotAutoLoaded/SpinnersParadiseButton", slider->Row());
    card->SetName("2_" + card->Name());  // its place in the row
  }
  card->SetActive(true);
  slider->RefreshSlider();
}

void SpinnersParadiseEventHandler::OnGameSceneVisible() {
  if (hasShownFtux || !IsRunning()) return;
  ShowPopup();
  hasShownFtux = true;
  SaveData();
}

void SpinnersParadiseEventHandler::OnSpinEnded() {
  if (!IsRunning() || !GameLevelLoadLogic::InGame()) return;
  if (AdsSlots::IsSpecialSpin() || FreeTimeBonusSlots::IsRunning()) return;
  if (++spinProgress == spinReq) kReward.Note(reward);
  // Free spins that this spin has won go first.
  FreeSpinStatus status =
      FreeSpinUI::Instance() ? FreeSpinUI::Instance()->status() : FreeSpinStatus::Disabled;
  if (status != FreeSpinStatus::WaitingToShowFreeSpinStart &&
      status != FreeSpinStatus::WaitingForUserToStartFreespins) {
    CheckReadyToCollect();
  }
  SaveData();
}

void SpinnersParadiseEventHandler::CheckReadyToCollect() {
  if (ReadyToCollect()) ShowPopup();
}

void SpinnersParadiseEventHandler::CollectReward() {
  kReward.Pay();
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

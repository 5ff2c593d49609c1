#pragma once
// A server's event: so many paid spins before it ends earn a reward. The count is kept on the
// device. Its card in the lobby and its window are in SpinnersParadiseScreens.cpp.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/bus/FD.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/events/GameEventV2.h"

class SpinnersParadiseEventHandler : public SceneSingleton<SpinnersParadiseEventHandler>,
                                     public IFeature {
 public:
  static void Describe(ClassTable<SpinnersParadiseEventHandler>& t);
  static constexpr const char* kRecordKey = "spinnersParadiseEvent";

  bool IsAvailable() const override;
  bool IsRunning() const;       // and there is something to win or to collect
  bool ReadyToCollect() const;  // the reward is noted as an unpaid prize, which outlasts the event
  TimeSpan TimeLeft() const;    // by the server's clock
  static void ShowPopup();

  // Pays once.
  void CollectReward();

  GameEventRef spinnersParadiseEvent;  // none until one could be read; then it stays for this run
  int spinProgress = 0, spinReq = 0;
  Decimal reward;

  void InitSceneSingleton() override;

 private:
  void OnGameEventDataReceived();
  void Initialize();
  bool ParseEventData(const std::string& json);
  void LoadPersistantData();
  void SaveData() const;

  void OnMachinesCreated();
  void OnGameSceneVisible();
  void OnSpinEnded();
  void CheckReadyToCollect();

  bool hasShownFtux = false;
  Ref<Object> eventMachineButton_Instance;
};

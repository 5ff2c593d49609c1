#pragma once
// Why a machine can't be played yet.
#include <string>

#include "core/DateTime.h"
#include "core/Decimal.h"
#include "game/ui/windows/ConnectionlessPopupSingleton.h"

class Camera;
class Label;

class DownloadInProgressWindow : public ConnectionlessPopupSingleton<DownloadInProgressWindow> {
 public:
  std::string machineName;  // as players read it
  void Init(const std::string& machine);
};

// Counts down to the release.
class MachineComingSoonWindow : public ConnectionlessPopupSingleton<MachineComingSoonWindow> {
 public:
  static void Describe(ClassTable<MachineComingSoonWindow>& t);
  Ref<Label> timerLabel;

  void SetMachine(const std::string& machine);
  void InitTimer(DateTime releaseUtc);
  void UpdateTimer();
  void OnCreated() override;

 private:
  DateTime time;
};

// The VIP level is too low; the machine may be for sale.
class VipLockedMachine : public ConnectionlessPopupSingleton<VipLockedMachine> {
 public:
  static inline const Decimal VIP_MACHINE_PRICE = 19.99_d;
  std::string machineName;

  void Init(const std::string& machine, Object* anchor, Camera* worldCamera = nullptr);
  void ShowBuyLimitedOffer();
  void OnEnabled() override;
};

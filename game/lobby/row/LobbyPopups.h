#pragma once
// Why a machine can't be played yet.
#include <string>

#include "core/Decimal.h"
#include "game/ui/windows/ConnectionlessPopupSingleton.h"

class Camera;

class DownloadInProgressWindow : public ConnectionlessPopupSingleton<DownloadInProgressWindow> {
 public:
  std::string machineName;  // set before it is shown
  void OnEnabled() override;
};

// Counts down to the release.
class MachineComingSoonWindow : public ConnectionlessPopupSingleton<MachineComingSoonWindow> {
 public:
  std::string machineName;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  std::string Countdown() const;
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
